/*
 * Builds the bank card section of a store form: photos, card type, bank, account and holder. The
 * fields work on the given record, while the family supplies the choices, texts and photo storage
 * that differ between screens. `arrange` combines both into the section.
 */
import { bankRead } from './recognised'
import { arrange, type Family, type Values } from './section'
import { banksIn, searchBankByName } from '@/api/finance'
import { bankField, type BankSearch } from '@/components/dossier/bankField'
import { photoField, type Photos } from '@/components/dossier/photoField'
import { dataOf } from '@/signin/reply'

type Key = 'photos' | 'bankType' | 'bankName' | 'unionPayNumber' | 'paymentBankAccount' | 'cardholderName'

interface BankFamily extends Family<Key> {
  /** Each type of screen stores the card's photos differently. A slot with a `cardType` is recognised. */
  photos: Photos<Values>
  /** Loads banks page by page, not only the first 500. */
  paged?: boolean
  searchTexts?: BankSearch<Values>['texts']
}

export function bankFields<T extends object>(record: T, family: BankFamily) {
  // A cast, not a copy, so the fields share the caller's object.
  const account = record as Values

  async function find(bankName: string, { current, size }: { current: number; size: number }) {
    // Without paging, the first request has already asked for up to 500 banks, so later pages are
    // empty and need no request.
    if (current > 1 && !family.paged) return []
    const pageSize = family.paged ? size : 500
    return banksIn(dataOf(await searchBankByName({ bankName, pageSize, currentPage: current })))
  }

  return arrange<T, Key>(
    {
      photos: photoField(account, { label: '' }, { read: bankRead, readsAll: true, ...family.photos }),
      bankType: family.choices('store_bank_card_type'),
      bankName: bankField(
        account,
        { name: 'bankName', label: (family.rows.bankName || undefined)?.label ?? '' },
        { code: 'unionPayNumber', codeIsTyped: true, startsFromName: true, find, texts: family.searchTexts },
      ),
      unionPayNumber: { type: 'account', maxlength: 30 },
      paymentBankAccount: { type: 'account', maxlength: 30 },
      cardholderName: { maxlength: 50 },
    },
    family,
  )
}
