import { watch } from 'vue'
import { fetchInvoiceList, fetchTicketPageUrl, pollInvoiceStatus } from '@/api/financeExpense'
import { numberItems } from '@/components/settlement/rules'
import { t } from '@/locale'
import { toast } from '@/shell/message'
import { usePageShown } from '@/shell/page'
import { openInBrowser } from '@/shell/system'
import { failsWith, quietly } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import { usePagedList } from '@/utils/usePagedList'
import { useSubmit } from '@/utils/useSubmit'

const pollingInterval = 5000

/**
 * The invoices of an application. They are uploaded on an external page. While `polls` is true, new ones appear by
 * themselves.
 */
export function useInvoices(number: () => string | undefined, polls: () => boolean) {
  const invoices = usePagedList(
    async page => {
      const asked = number()
      return asked ? fetchInvoiceList({ ...page, items: numberItems('afterSaleExpenseNumber', asked) }) : []
    },
    { size: 100 },
  )

  // The backend reports a change only once. So it is remembered until the rows have loaded, and a lost reply counts as
  // a change.
  let isOutdated = false
  let isAsking = false
  async function poll(expenseNumber: string) {
    if (isAsking) return
    isAsking = true
    try {
      isOutdated = dataOf(await pollInvoiceStatus(expenseNumber))?.hasUpdate === true || isOutdated
      if (!isOutdated) return
      const before = invoices.reply
      await invoices.refresh({ quiet: true })
      isOutdated = invoices.reply === before
    } catch (error) {
      quietly(error)
      isOutdated = true
    } finally {
      isAsking = false
    }
  }

  const shown = usePageShown()
  watch(
    () => shown.value && polls() && number(),
    (expenseNumber, _before, onCleanup) => {
      if (!expenseNumber) return
      void poll(expenseNumber)
      const timer = setInterval(() => void poll(expenseNumber), pollingInterval)
      onCleanup(() => clearInterval(timer))
    },
    { immediate: true },
  )

  const openInvoicePage = useSubmit(
    async () => {
      const asked = number()
      if (!asked) return toast(t('afterSales.expenseApplication.missingExpenseNumber'))
      const page = await fetchTicketPageUrl(asked)
        .then(dataOf)
        .catch(failsWith(t('afterSales.expenseApplication.getInvoicePageUrlFailed')))
      if (page?.data) await openInBrowser(String(page.data))
      else toast(t('afterSales.expenseApplication.noInvoicePageUrl'))
    },
    { loading: t('afterSales.expenseApplication.loading') },
  )

  return { invoices, openInvoicePage }
}
