import type { Option } from '@/components/form/options'
import type { Field } from '@/components/form/useForm'
import type { MaybeLate } from '@/utils/late'
import { sameCode } from '@/utils/sameCode'
import { longTermDay, showTime } from '@/utils/showTime'

type Row<T> = Pick<
  Field<keyof T & string>,
  'name' | 'label' | 'required' | 'star' | 'part' | 'rule' | 'check'
> & {
  placeholder?: string
}

interface Validity<T> {
  type: Row<T> & { options: MaybeLate<Option> }
  first: Row<T>
  last: Row<T>
  /** The code for a document that never expires. It differs between dictionaries. */
  longTerm: string
  firstClearsLast?: boolean
  /** Disables the last day while the type is long-term. */
  locksLast?: boolean
}

/** Three rows for the validity of a document: its type, first day and last day. */
export function validityFields<T extends object>(
  record: T,
  validity: Validity<T>,
): Field<keyof T & string>[] {
  const { type, first, last } = validity
  const isLongTerm = () => sameCode(record[type.name], validity.longTerm)
  const setLast = (day: string) => Object.assign(record, { [last.name]: day })

  function followType() {
    if (isLongTerm()) setLast(longTermDay)
    else if (showTime(record[last.name], 'YYYY-MM-DD') === longTermDay) setLast('')
  }

  return [
    { ...type, kind: 'select', onChosen: followType },
    { ...first, kind: 'date', changed: () => validity.firstClearsLast && setLast('') },
    // offered also when the new first day has cleared the last one
    { ...last, kind: 'date', longTerm: isLongTerm(), disabled: validity.locksLast && isLongTerm() },
  ]
}
