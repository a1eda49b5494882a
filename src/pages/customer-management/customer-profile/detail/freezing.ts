import type { Profile } from './profile'
import { about, select } from '@/components/customer/profileRows'
import type { Comparison, Write } from '@/components/dossier/overlay'
import type { Field } from '@/components/form/useForm'
import { listOf } from '@/utils/listOf'
import { sameCode } from '@/utils/sameCode'

type Name<T> = keyof T & string

/** A status that can be "frozen", and the reasons that only then it has and needs. Three sections have such a pair. */
export function freezing<T extends object>(status: Name<T>, reasons: Name<T>) {
  const isFrozen = (record: T) => sameCode(record[status], '2')

  return {
    isFrozen,

    /** Every choice of a status also writes the freeze reasons: the view of a change shows only rows that were written. */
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

    /** Takes the reasons from a record that is not frozen, and marks them where a change thaws it. */
    settle({ before, after, marked }: Comparison<T>) {
      if (isFrozen(after)) return
      Object.assign(after, { [reasons]: [] })
      if (marked.includes(status) && listOf(before[reasons]).length) marked.push(reasons)
    },

    /** Which old rows a change shows. */
    isShown: ({ after, marked }: Comparison<T>, name: string) =>
      name !== reasons || isFrozen(after) || marked.includes(status),
  }
}
