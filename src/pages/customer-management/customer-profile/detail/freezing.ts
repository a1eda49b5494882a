import type { Profile } from './profile'
import { about, select } from '@/components/customer/profileRows'
import type { Comparison, Write } from '@/components/dossier/overlay'
import type { Field } from '@/components/form/useForm'
import { listOf } from '@/utils/listOf'
import { sameCode } from '@/utils/sameCode'

type Name<T> = keyof T & string

/** A status that can be "frozen", and the reasons for it, which are required only then. Three sections have both. */
export function freezing<T extends object>(status: Name<T>, reasons: Name<T>) {
  const isFrozen = (record: T) => sameCode(record[status], '2')

  return {
    isFrozen,

    /** Changing the status always writes the reasons too, because a change shows only rows that were written. */
    statusRow: ({ dict }: Profile, record: T, write: Write<T>, label: string): Field<Name<T>> =>
      select(status, dict.options('zentrik_customer_status'), {
        label,
        changed: () => write({ [reasons]: isFrozen(record) ? listOf(record[reasons]) : [] } as Partial<T>),
      }),

    reasonsRow: ({ dict }: Profile, record: T, missing = about('choose', 'freezeReason')): Field<Name<T>> =>
      select(reasons, dict.options('freeze_reason'), {
        label: 'freezeReason',
        multiple: true,
        required: isFrozen(record) && missing,
        disabled: !isFrozen(record),
      }),

    /** Clears the reasons if the record is not frozen, and marks them if the change has ended the freeze. */
    settle({ before, after, marked }: Comparison<T>) {
      if (isFrozen(after)) return
      Object.assign(after, { [reasons]: [] })
      if (marked.includes(status) && listOf(before[reasons]).length) marked.push(reasons)
    },

    /** Whether a change shows the old value of this field. */
    isShown: ({ after, marked }: Comparison<T>, name: string) =>
      name !== reasons || isFrozen(after) || marked.includes(status),
  }
}
