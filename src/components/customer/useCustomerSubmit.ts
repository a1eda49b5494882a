import {
  checkCustomerVerification,
  fetchCustomerBasicInfoPage,
  submitCustomerInfoFlow,
  type CustomerFlow,
} from '@/api/beforesaleCustomer'
import { t } from '@/locale'
import { alert, Cancelled, confirm } from '@/shell/message'
import { dataOf } from '@/signin/reply'
import { RequestError } from '@/signin/request'
import { listedIn } from '@/utils/listedIn'
import { equals } from '@/utils/query'

interface Options {
  /** Asks about every further warning too. Without this option, the reply to the confirmed check is not read. */
  asksAgain?: boolean
  /** Tells the user why the check failed; by default in a dialog. */
  refused?: (message: string) => unknown
}

const inDialog = (message: string) => alert(message, t('common.tips'))

/**
 * For `write`, with what `useCustomerSubmit` gives. What has arrived already is then found before it is verified, which
 * would warn of it.
 */
export const asNewCustomer = ({ merchantName }: CustomerFlow) => ({
  key: 'new customer',
  ...listedIn(fetchCustomerBasicInfoPage, equals('merchantName', merchantName)),
})

/** Has a customer verified, lets the user decide about a warning, and submits it. */
export function useCustomerSubmit({ asksAgain, refused = inDialog }: Options = {}) {
  async function check(customer: Parameters<typeof checkCustomerVerification>[0]) {
    try {
      const warning = dataOf(await checkCustomerVerification(customer))
      return typeof warning === 'string' ? warning.trim() : ''
    } catch (error) {
      if (!(error instanceof RequestError)) throw error
      await refused(error.claim().message || t('customerProfileCreation.verificationFailed'))
      throw new Cancelled()
    }
  }

  return async (customer: CustomerFlow) => {
    let warning = await check(customer)
    while (warning) {
      await confirm(warning, {
        title: t('common.tips'),
        confirmText: t('customerProfileCreation.verificationDialog.confirm'),
        cancelText: t('customerProfileCreation.verificationDialog.cancel'),
      })
      const next = await check({ ...customer, userConfirmedVerification: true })
      warning = asksAgain ? next : ''
    }
    return submitCustomerInfoFlow(customer)
  }
}
