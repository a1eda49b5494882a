import { banksIn, searchBankInfo, type Bank } from '@/api/finance'
import type { Field } from '@/components/form/useForm'
import { pick } from '@/components/picker/pick'
import { t } from '@/locale'
import { failsWith } from '@/signin/failure'
import { dataOf } from '@/signin/reply'

type Name<T> = keyof T & string
type Row<T> = Pick<Field<Name<T>>, 'name' | 'label' | 'required' | 'star' | 'part' | 'view'> & {
  placeholder?: string
}

export interface BankSearch<T> {
  /** The record's fields for the bank's code and id. The row's `name` is the field for the bank's name. */
  code: Name<T>
  id?: Name<T>
  /** The user can also type the code. It then stays if they choose a bank without a code, but not from one to another. */
  codeIsTyped?: boolean
  /** Gets the chosen bank's code, which is empty if the search does not know it. */
  chosen?: (code: string) => void
  /** The search starts with the bank name in the record. */
  startsFromName?: boolean
  /** A paged search, instead of the one for customers' banks. */
  find?: (keyword: string, page: { current: number; size: number }) => Promise<Bank[]>
  /** `start` is shown before the user types, `none` when nothing was found. */
  texts?: { title?: string; search?: string; start?: string; none?: string; failed?: string }
}

const findAll = async (bankName: string) => banksIn(dataOf(await searchBankInfo({ bankName })))
const nameOf = (bank: Bank) => bank.bankName || bank.name || ''
const codeOf = (bank: Bank) => bank.bankCode || bank.unionPayNumber || bank.code || ''

/**
 * A form's row to search for a bank. The code always comes from the chosen bank, since two banks may have the same
 * name.
 */
export function bankField<T extends object>(record: T, row: Row<T>, search: BankSearch<T>): Field<Name<T>> {
  const { texts = {}, find = findAll } = search
  const hint = texts.search ?? 'dossier.bankSearch'

  async function choose() {
    const bank = await pick<Bank & { key: string }>({
      title: t(texts.title ?? row.label),
      search: t(hint),
      kept: search.startsFromName ? { keyword: String(record[row.name] ?? '') } : undefined,
      code: 'key',
      label: nameOf,
      note: codeOf,
      unpaged: !search.find,
      emptyText: keyword => t(keyword.trim() ? (texts.none ?? 'app.noMatch') : (texts.start ?? hint)),
      async load(page, keyword) {
        if (!keyword.trim()) return []
        const found = find(keyword.trim(), page)
        const banks = await (texts.failed ? found.catch(failsWith(t(texts.failed))) : found)
        return banks.map((bank, at) => ({ ...bank, key: `${keyword} ${page.current} ${at}` }))
      },
    })
    const isAnother = !!record[row.name] && record[row.name] !== nameOf(bank)
    const code = codeOf(bank) || (search.codeIsTyped && !isAnother ? record[search.code] : '')
    Object.assign(record, { [row.name]: nameOf(bank), [search.code]: code })
    if (search.id) Object.assign(record, { [search.id]: bank.id ?? '' })
    search.chosen?.(codeOf(bank))
  }

  return { ...row, kind: 'tap', onOpen: choose }
}
