import {
  checkCustomerVerification,
  fetchCustomerBasicInfoPage,
  type CustomerFlow,
} from '@/api/beforesaleCustomer'
import { t } from '@/locale'
import { alert, Cancelled, confirm } from '@/shell/message'
import { dataOf } from '@/signin/reply'
import { RequestError } from '@/signin/request'
import { listedIn } from '@/utils/listedIn'

interface Options {
  /** Shows every further warning too. By default, only the first one is shown. */
  asksAgain?: boolean
  /** Shows why the check failed; by default in a dialog. */
  refused?: (message: string) => unknown
}

const inDialog = (message: string) => alert(message, t('common.tips'))

/** Options for a `write` that creates a customer. */
export const asNewCustomer = (customer: CustomerFlow) => ({
  key: 'new customer',
  name: customer.merchantName ?? '',
  ...listedIn(fetchCustomerBasicInfoPage, customer, 'merchantName'),
})

/**
 * Verifies a customer, and lets the user decide about a warning, before it is submitted. For the body of a `write`: it is
 * read when an earlier try is known to have failed, which the verification would report as a duplicate.
 */
export function useVerified({ asksAgain, refused = inDialog }: Options = {}) {
  async function check(customer: Parameters<typeof checkCustomerVerification>[0]) {
    try {
      const warning = dataOf(await checkCustomerVerification(customer))
      return typeof warning === 'string' ? warning.trim() : ''
    } catch (error) {
      if (!(error instanceof RequestError) || error.claimed) throw error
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
    return customer
  }
}
