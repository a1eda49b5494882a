/** The deposit for the decoration, used by the three decoration classes and the relocation. */
import { filled, only, texts, type Draft } from './draft'
import type { ChangeMembers } from '@/api/beforesaleStoreChange'
import type { DepositParams } from '@/api/beforesaleStoreDeposit'
import { isEmpty } from '@/components/form/field'
import type { Values } from '@/components/store/section'

// A change stores the amounts and the terms in different places.
const amounts = texts('decorationDeposit', 'refundAmount', 'makeUpDeposit')
const terms = { deductionRequired: '', specialApproval: '0', specialApprovalActualPaymentAmount: '' }

export const depositOf = (stored: ChangeMembers) => ({
  ...filled(amounts, stored.storeDecorationInfoDTO),
  ...filled(terms, stored.features),
})

/** The part stored in `features`: the terms, and the store they were calculated for. */
export const depositFeatures = ({ deposit, store }: Draft) => ({
  ...filled(terms, deposit),
  ...filled(
    texts('cooperationYear', 'storeAuthCode', 'businessLicenseName', 'acreage', 'actualBusinessAddress'),
    store,
  ),
})

/** The part stored with the decoration: the amounts, and the same store. */
export const decorationFacts = ({ deposit, store }: Draft) => ({
  ...filled(amounts, deposit),
  ...filled(texts('storeAuthCode', 'acreage', 'actualBusinessAddress'), store),
  companyName: store.businessLicenseName ?? '',
})

const numbers = (values: Values) =>
  Object.fromEntries(
    Object.entries(values).map(([name, value]) => [
      name,
      isEmpty(value) || !Number.isFinite(Number(value)) ? null : Number(value),
    ]),
  )

/** The parameters for the calculation. Undefined if a required one is missing. */
export function depositParams({ store, change, deposit }: Draft): DepositParams | undefined {
  const codes = {
    ...only(store, 'storeCode', 'cooperationYear'),
    ...only(change, 'storeDecorationLevel', 'decorationVersion', 'decorationMode'),
  }
  const figures = {
    ...only(change, 'declarationArea', 'forceMajeure'),
    ...filled({ specialApproval: '0' }, deposit),
  }
  const paid = only(deposit, 'specialApprovalActualPaymentAmount')
  const needed = { ...codes, ...figures, ...(String(figures.specialApproval) !== '0' && paid) }
  if (Object.values(needed).some(isEmpty)) return undefined

  const shown = only(deposit, 'deductionRequired', 'refundAmount', 'decorationDeposit')
  return { ...codes, ...numbers({ ...figures, ...paid, ...shown }) }
}
