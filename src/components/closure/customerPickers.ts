import { fetchCustomerBasicInfoList, type CustomerGroupEntry } from '@/api/beforesaleCustomerClosure'
import { fetchHeaderInfoList, type GroupHeader } from '@/api/beforesaleStore'
import { pick } from '@/components/picker/pick'
import { t } from '@/locale'
import { dataOf } from '@/signin/reply'
import { listOf } from '@/utils/listOf'

/**
 * Searches customer groups by name. It filters the last result if the user only adds to the text, which saves a call.
 */
export function groupSearch() {
  let last = { text: '', groups: [] as CustomerGroupEntry[] }
  return async (search: string) => {
    const text = search.toLowerCase()
    const named = () =>
      last.groups.filter(({ merchantName }) => (merchantName ?? '').toLowerCase().includes(text))
    if (text && !(text.includes(last.text) && named().length))
      last = { text, groups: dataOf(await fetchCustomerBasicInfoList({ search })) ?? [] }
    return named()
  }
}

/** Create it once for a form. `other` is the other group in the succession, which cannot be chosen. */
export function groupPicker(title: string, placeholder: string) {
  const find = groupSearch()
  return (chosen?: string, other?: string) =>
    pick<CustomerGroupEntry>({
      title: t(title),
      search: t(placeholder),
      code: 'merchantCode',
      label: 'merchantName',
      note: 'merchantCode',
      chosen: listOf(chosen),
      unpaged: true,
      emptyText: keyword => t(keyword ? 'customerClosureApply.noData' : placeholder),
      load: (_page, keyword) => find(keyword),
      refuse: ({ merchantCode }) =>
        other && merchantCode === other ? t('customerClosureApply.detail.ownSuccessor') : undefined,
    })
}

export const pickHeader = (title: string, group: { id?: string; code?: string }, chosen: unknown) =>
  pick<GroupHeader>({
    title: t(title),
    code: 'id',
    label: 'customerName',
    note: 'sapCustomerCode',
    chosen: listOf(chosen),
    unpaged: true,
    async load() {
      if (!group.id && !group.code) return []
      const asked = group.id ? { customerBasicInfoId: group.id } : { merchantCode: group.code }
      const headers = dataOf(await fetchHeaderInfoList(asked)) ?? []
      return headers.map(header => ({ ...header, id: header.id ?? header.headerId }))
    },
  })
