import type { DictionaryItem } from '@/api/system'
import { t } from '@/locale'
import { toast } from '@/shell/message'
import { withRows } from '@/utils/late'
import { useDict } from '@/utils/useDict'

/** The dictionaries for the five sections. */
export const sectionDictionaries = [
  'store_decoration_level',
  'store_decoration_version',
  'store_decoration_mode',
  'store_actual_controller_relationship',
  'store_actual_controller_status',
  'store_document_validity',
  'store_warehouse_address',
  'store_address_label',
  'store_bank_card_type',
]

/** Select rows with dictionaries. If a dictionary failed to load, opening the row tries again. */
export function useChoices(codes: string[]) {
  const dict = useDict(codes)

  async function askAgain(code: string) {
    await dict.load()
    if (!dict.items(code).length) toast(t('storeApplication.messages.dictLoadFailed'))
  }

  const optionsOf = (code: string, offers: (item: DictionaryItem) => boolean) =>
    withRows(dict.options(code), rows => rows.filter((_, at) => offers(dict.items(code)[at]!)))

  return (code: string, offers: (item: DictionaryItem) => boolean = () => true) => ({
    kind: 'select' as const,
    options: optionsOf(code, offers),
    onOpen: (isOpen?: boolean) => void (isOpen && !dict.items(code).length && askAgain(code)),
  })
}

export type Choices = ReturnType<typeof useChoices>
