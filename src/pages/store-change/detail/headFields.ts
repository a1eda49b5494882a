/*
 * Builds the five rows of a head change: a group and a head for each side, and the business range.
 * The sides "from" and "to" are prefixes of the field names, so the same two functions serve both.
 * A tap opens a picker, its choice is written into the draft, and then `headsChosen` is called.
 */
import { wording, type Scene } from './rows'
import type { Field, Fields } from '@/components/form/useForm'
import { pickGroup, pickHead } from '@/components/store/pickHead'
import type { Values } from '@/components/store/section'

const { keyOf, asked } = wording('headerChange')

/** The old and new customer group and head, and the business range. */
export function headFields({ draft, choices, kept, headsChosen }: Scene): Fields<Values> {
  const heads = draft.change as Record<string, string>

  async function chooseGroup(side: string) {
    const before = heads[`${side}MerchantCode`]
    const { code, name } = await pickGroup({ chosen: before, kept: kept(`${side} group`) })
    Object.assign(heads, { [`${side}MerchantCode`]: code, [`${side}MerchantName`]: name })
    // The head was picked within the old group, so another group empties it. Choosing the same
    // group again keeps it.
    if (code !== before) Object.assign(heads, { [`${side}CustomerCode`]: '', [`${side}CustomerName`]: '' })
  }

  async function chooseHead(side: string) {
    const { code, name } = await pickHead(heads[`${side}MerchantCode`], {
      chosen: heads[`${side}CustomerCode`],
      kept: kept(`${side} head`),
    })
    Object.assign(heads, { [`${side}CustomerCode`]: code, [`${side}CustomerName`]: name })
  }

  // Label and complaint are passed separately because their keys do not follow the field name.
  const row = (name: string, label: string, complaint: string, choose: () => Promise<void>): Field => ({
    name,
    label: keyOf(label),
    placeholder: keyOf('selectPlaceholder'),
    required: keyOf(`${complaint}Required`),
    kind: 'tap',
    // Runs `headsChosen` only after the choice is stored; a rejected picker skips it.
    onOpen: () => choose().then(headsChosen),
  })

  return [
    row('fromMerchantName', 'fromCustomerCode', 'customerGroupOut', () => chooseGroup('from')),
    {
      name: 'serviceRange',
      ...asked('serviceRange', keyOf('selectPlaceholder')),
      ...choices('store_service_range'),
      changed: headsChosen,
    },
    row('fromCustomerName', 'fromCustomerName', 'headNameOut', () => chooseHead('from')),
    row('toMerchantName', 'customerGroupIn', 'customerGroupIn', () => chooseGroup('to')),
    row('toCustomerName', 'toStoreName', 'headNameIn', () => chooseHead('to')),
  ]
}
