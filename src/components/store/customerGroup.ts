/**
 * Pickers for a store's customer group and its billing headers. They return the whole row, because names are not
 * unique.
 */
import { fetchHeads, searchCustomerGroup, type CustomerGroup, type GroupHeader } from '@/api/beforesaleStore'
import { pick } from '@/components/picker/pick'
import { t } from '@/locale'
import { dataOf } from '@/signin/reply'
import { listOf } from '@/utils/listOf'

const hint = 'storeApplication.placeholders.enterSearchKeyword'

/** The search starts with the chosen group. */
export const pickCustomerGroup = (chosen: CustomerGroup = {}) =>
  pick<CustomerGroup>({
    title: t('storeApplication.form.pleaseSelectCustomerGroup'),
    search: t(hint),
    kept: { keyword: chosen.merchantName ?? '' },
    code: 'merchantCode',
    label: 'merchantName',
    note: 'merchantCode',
    chosen: listOf(chosen.merchantCode),
    unpaged: true,
    emptyText: keyword => t(keyword ? 'storeApplication.common.noData' : hint),
    async load(_page, merchantName) {
      if (!merchantName) return []
      const reply = await searchCustomerGroup({ merchantName })
      const groups = dataOf(reply) ?? reply.rows
      return Array.isArray(groups) ? groups : []
    },
  })

const codeOf = (header: GroupHeader) => header.sapCustomerCode || header.customerCode || header.sapCode || ''

/** `side`: "1" for a sales header, "2" for a service header. */
export async function pickGroupHeader(merchantCode: string, side: '1' | '2', title: string) {
  const header = await pick<GroupHeader & { at: number }>({
    title: t(title),
    // identified by position, because several headers may have no code
    code: 'at',
    label: 'customerName',
    note: codeOf,
    unpaged: true,
    async load() {
      const data = dataOf(await fetchHeads(merchantCode))
      return ((Array.isArray(data) ? data : data?.data) ?? [])
        .filter(one =>
          listOf(one.customerCategoryList ?? one.customerCategory).some(code => `${code}`.trim() === side),
        )
        .map((one, at) => ({ ...one, at }))
    },
  })
  return { name: header.customerName ?? '', code: codeOf(header) }
}
