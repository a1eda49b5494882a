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
import { useWrite } from '@/utils/useWrite'

interface Options {
  /** Asks about every further warning too. Without this option, the reply to the confirmed check is not read. */
  asksAgain?: boolean
  /** Tells the user why the check failed; by default in a dialog. */
  refused?: (message: string) => unknown
}

const inDialog = (message: string) => alert(message, t('common.tips'))

/** Has a customer verified, lets the user decide about a warning, and submits it. For use inside a `useSubmit`. */
export function useCustomerSubmit({ asksAgain, refused = inDialog }: Options = {}) {
  const write = useWrite()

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

  async function submit(customer: CustomerFlow) {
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

  // what has arrived already is looked for before the check, which would warn of it
  return (customer: CustomerFlow) =>
    write(submit, customer, {
      key: customer.id ? `customer ${customer.id}` : 'new customer',
      ...listedIn(
        fetchCustomerBasicInfoPage,
        ...(customer.id
          ? [equals('id', customer.id), equals('approvalStatus', 2)]
          : [equals('merchantName', customer.merchantName)]),
      ),
    })
}
