import { config } from '@/config'
import { locale } from '@/locale'

const info = config.appInfo

/** The configured addresses: Chinese, then English. */
const addresses = {
  userAgreement: [info.user_agreement_url, info.user_agreement_url_en],
  privacyPolicy: [info.site_url, info.privacy_policy_url_en],
} satisfies Record<string, string[]>

export type Policy = keyof typeof addresses

/** The configured address of a document, or else the address of the copy in the app. */
export function policyAddress(policy: Policy): string {
  const [address, english]: string[] = addresses[policy]
  const isEnglish = locale.value === 'en-US'
  const configured = (isEnglish && english) || address
  if (/^https?:\/\//i.test(configured)) return configured
  return `/static/files/${policy}${isEnglish ? '.en' : ''}.html`
}
