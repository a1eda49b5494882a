/// <reference types="vite/client" />
/// <reference types="vant" />

interface ImportMetaEnv {
  /**
   * By default, Vite passes a variable to the app only if its name starts with `VITE_`. These
   * types inform the compiler and check nothing at run time. Values from .env files arrive as
   * text, so a number or a flag would need converting.
   */
  readonly VITE_BASE_URL: string
  readonly VITE_H5_DOMAIN: string
  readonly VITE_CLIENT_ID: string
  readonly VITE_CLIENT_SECRET: string
  readonly VITE_PRIVACY_POLICY_URL: string
  readonly VITE_PRIVACY_POLICY_URL_EN: string
  readonly VITE_USER_AGREEMENT_URL: string
  readonly VITE_USER_AGREEMENT_URL_EN: string
  readonly VITE_ABOUT_URL: string
  readonly VITE_MESSENGER_SCHEME: string
  readonly VITE_MESSENGER_CORP_ID: string
  readonly VITE_MESSENGER_AGENT_ID: string
  readonly VITE_STORE_PLATFORM_DOMAIN: string
  readonly VITE_BRIDGE_ENTRY_URL: string
  readonly VITE_BRIDGE_AES_KEY: string
  /**
   * Becomes `trainingProjects.sales` in the config, and the next one `trainingProjects.service`.
   */
  readonly VITE_TRAINING_PROJECT_ID: string
  readonly VITE_SERVICE_TRAINING_PROJECT_ID: string
  readonly VITE_BANNER_PICTURE: string
  readonly VITE_BANNER_CODE: string
  readonly VITE_KNOWLEDGE_BASE_URL: string
  readonly VITE_TAX_QUERY_URL: string
  readonly VITE_CLOCK_PLACE: string
}
