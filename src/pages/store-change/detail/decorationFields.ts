/*
 * Builds the form rows for a decoration, for force majeure and for the deposit. Each function
 * returns a list of rows over a record of the draft, and the `changed` handlers write straight
 * back into that record. What is required or disabled is decided while the list is built, so a new
 * list is needed before a changed answer shows in the form.
 */
import { workedOutAreas } from '../records/decoration'
import { noOrYes, pleaseSelect, wording, type Scene } from './rows'
import type { Fields } from '@/components/form/useForm'
import type { Values } from '@/components/store/section'
import { sameCode } from '@/utils/sameCode'

const { keyOf, asked } = wording('decorationForm')

export function forceMajeureFields(change: Values): Fields<Values> {
  // A function and not a constant, because `changed` calls it later and must see the answer of
  // that moment.
  const applies = () => sameCode(change.forceMajeure, '1')
  return [
    {
      name: 'forceMajeure',
      ...asked('forceMajeure', pleaseSelect),
      ...noOrYes(),
      // Any answer but "1" empties the reason, or the text of an earlier yes would stay in the
      // record.
      changed: () => applies() || (change.forceMajeureReason = ''),
    },
    { name: 'forceMajeureReason', ...asked('forceMajeureReason'), ...(!applies() && { required: false }) },
  ]
}

export function decorationFields({ draft: { change, store }, kind, choices }: Scene): Fields<Values> {
  const areas = kind?.areas ?? []
  // Writes the derived areas into the same `change` record, so the rows that are only viewed have
  // them too.
  const workOut = () => Object.assign(change, workedOutAreas(areas, change, store))
  const total = 'proposedExpansionTotalArea'
  // The total comes right after `proposedExpansionArea` and only for a kind that has this area.
  // Without a kind there are no area rows at all.
  return [
    { name: 'storeDecorationLevel', ...asked('storeDecorationLevel'), ...choices('store_decoration_level') },
    { name: 'decorationVersion', ...asked('decorationVersion'), ...choices('store_decoration_version') },
    { name: 'decorationMode', ...asked('decorationMode'), ...choices('store_decoration_mode') },
    ...areas.flatMap((name): Fields<Values> => [
      { name, ...asked(name), type: 'integer', changed: workOut },
      name === 'proposedExpansionArea' && {
        name: total,
        label: keyOf(total),
        placeholder: keyOf(`${total}Placeholder`),
        view: true,
      },
    ]),
    { name: 'declarationArea', ...asked('declarationArea'), view: true },
    ...forceMajeureFields(change),
  ]
}

/** The rows for the deposit. In a relocation they are among others, are formatted as amounts, and have no reason. */
export function depositFields({ draft: { deposit } }: Scene, inRelocation = false): Fields<Values> {
  // Hides the module's `keyOf`: texts come from `depositForm` here.
  const { keyOf } = wording('depositForm')
  const isSpecial = () => sameCode(deposit.specialApproval, '1')
  const amount = (name: string, hint = 'autoCalculate') => ({
    name,
    label: keyOf(name),
    placeholder: keyOf(hint),
    type: inRelocation ? ('amount' as const) : ('digit' as const),
  })
  return [
    { ...amount('decorationDeposit'), heading: inRelocation ? 'storeChange.detail.depositInfo' : undefined },
    amount('refundAmount', 'autoFillByStoreName'),
    amount('deductionRequired'),
    {
      name: 'specialApproval',
      label: keyOf('specialApproval'),
      placeholder: keyOf('selectSpecialApprovalPlaceholder'),
      required: keyOf('selectSpecialApprovalRequired'),
      ...noOrYes(),
      changed: () => isSpecial() || (deposit.specialApprovalActualPaymentAmount = ''),
    },
    {
      ...amount('specialApprovalActualPaymentAmount', 'inputAmountPlaceholder'),
      type: 'integer',
      disabled: !isSpecial(),
      required: isSpecial() && keyOf('inputAmountRequired'),
      // Takes whole amounts only, with zeros after the point allowed: "5000" and "5000.00" pass,
      // "5000.5", "-1" and an empty text do not. Without special approval nothing is checked.
      check: paid => isSpecial() && !/^\d+(\.0*)?$/.test(paid) && keyOf('inputAmountRequired'),
    },
    { ...amount('makeUpDeposit'), view: true },
    !inRelocation && {
      name: 'changeReason',
      label: keyOf('changeReason'),
      placeholder: keyOf('inputChangeReasonPlaceholder'),
      required: keyOf('inputChangeReasonRequired'),
    },
  ]
}
