import { businessLineOf } from './invoices'
import type { BusinessLine } from '@/api/invoices'
import { t } from '@/locale'
import { usePage } from '@/shell/page'
import { closeWithNotice } from '@/utils/closeWithNotice'

/**
 * The business line and other parameters from the page's address. If one is missing, it shows a message and closes the
 * page.
 */
export function useInvoiceQuery<Name extends string = never>(...names: Name[]) {
  const query = usePage()?.query ?? {}
  const line = businessLineOf(query.type)
  if (line !== undefined && names.every(name => query[name]))
    return { ...query, line } as Record<Name, string> & { line: BusinessLine; sapCustomerCode?: string }
  void closeWithNotice(t('invoiceMgt.toast.missing'))
  return undefined
}
