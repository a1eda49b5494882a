import { choiceOf } from '@/components/form/choiceOf'
import { useDict } from '@/utils/useDict'

/** The catalogue key of a text on this page. */
export const key = (name: string) => `customerProfileCreation.${name}`

/** Makes the rows of a step. The keys of the label and the message contain the row's name, or `text`. */
export const rowsOfStep =
  (step: number) =>
  <Name extends string>(name: Name, text: string = name, message = text) => ({
    name,
    label: key(`step${step}.fields.${text}.label`),
    required: key(`step${step}.validation.${message}`) as string | false,
  })

/** A text field with a message of its own for a text that is too long. */
export const atMost = (maxlength: number, name: string) => ({ maxlength, tooLong: key(`tooLong.${name}`) })

export const photoTexts = {
  add: key('common.takePhotoUpload'),
  stored: key('common.uploadSuccess'),
  failed: key('common.uploadFailed'),
}

/** When a card has both sides, its button says so, and a tap shows `full`. */
export const cardTexts = (sides: string[], full: string) => ({
  ...photoTexts,
  ...(sides.every(Boolean) && { add: key('common.uploaded') }),
  full: key(full),
})

const dictionaries = [
  'customer_category',
  'taxpayer_qualification_type',
  'legal_relation',
  'effective_type',
  'service_network',
  'service_function',
  'service_category',
  'authorization_type',
  'bank_card_type',
  'after_sales_deposit',
  'billing_type',
  'is_true',
  'address_type',
  'store_address_label',
]

export function useChoices() {
  const dict = useDict(dictionaries)
  const one = (code: string) => choiceOf(dict, code)
  const several = (code: string) => ({
    ...one(code),
    multiple: true,
    maxNames: 2,
    placeholder: key('common.multiSelect'),
  })
  return { one, several, items: dict.items }
}

export type Choices = ReturnType<typeof useChoices>
