import { config } from '@/app/config'
import { locale } from '@/locale'

export type Policy = 'userAgreement' | 'privacyPolicy'

/** Where a document is to be read: at the configured address, else in the copy that comes with the app. */
export function policyAddress(policy: Policy): string {
  const info = config.appInfo
  const [address, english] =
    policy === 'userAgreement'
      ? [info.user_agreement_url, info.user_agreement_url_en]
      : [info.site_url, info.privacy_policy_url_en]
  const isEnglish = locale.value === 'en-US'
  const configured = (isEnglish && english) || address
  if (/^https?:\/\//i.test(configured)) return configured
  return `/static/files/${policy}${isEnglish ? '.en' : ''}.html`
}
