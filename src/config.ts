/**
 * Gathers the settings of the build and a few fixed values in one `config` object. The settings
 * come from variables with the prefix `VITE_`, which Vite puts into the code when it builds, so a
 * changed variable takes effect only with a new build. A variable that is not set is undefined
 * here, although env.d.ts types it as a string. A new setting needs an entry in both files, or the
 * type checker does not know its name.
 */
const env = import.meta.env

/** Fixed at build time. See .env for the meaning of each setting. */
export const config = {
  baseUrl: env.VITE_BASE_URL,
  h5Domain: env.VITE_H5_DOMAIN,
  appInfo: {
    name: 'zen-trik',
    title: 'ZenTrik',
    version: '1.0.0',
    logo: '/static/logo.svg',
    site_url: env.VITE_PRIVACY_POLICY_URL,
    privacy_policy_url_en: env.VITE_PRIVACY_POLICY_URL_EN,
    user_agreement_url: env.VITE_USER_AGREEMENT_URL,
    user_agreement_url_en: env.VITE_USER_AGREEMENT_URL_EN,
    about_zentrik_url: env.VITE_ABOUT_URL,
    /** The lifetime of an access token, in seconds. */
    tokenTime: 3600,
    clientId: env.VITE_CLIENT_ID,
    clientSecret: env.VITE_CLIENT_SECRET,
  },
  messenger: {
    scheme: env.VITE_MESSENGER_SCHEME,
    corpId: env.VITE_MESSENGER_CORP_ID,
    agentId: env.VITE_MESSENGER_AGENT_ID,
  },
  storePlatformDomain: env.VITE_STORE_PLATFORM_DOMAIN,
  bridgeEntryUrl: env.VITE_BRIDGE_ENTRY_URL,
  bridgeAesKey: env.VITE_BRIDGE_AES_KEY,
  trainingProjects: {
    sales: env.VITE_TRAINING_PROJECT_ID,
    service: env.VITE_SERVICE_TRAINING_PROJECT_ID,
  },
  banner: {
    picture: env.VITE_BANNER_PICTURE,
    code: env.VITE_BANNER_CODE,
  },
  knowledgeBaseUrl: env.VITE_KNOWLEDGE_BASE_URL,
  taxQueryUrl: env.VITE_TAX_QUERY_URL,
  clockPlace: env.VITE_CLOCK_PLACE,
  /** Backend paths that differ between installations. */
  paths: {
    smsCode: '/vexor-resource/sms/endpoint/send-code',
    captchaGet: '/vexor-system/captcha/get',
    captchaCheck: '/vexor-system/captcha/check',
    messengerLogin: '/vexor-auth/oauth/messenger-login',
  },
}
