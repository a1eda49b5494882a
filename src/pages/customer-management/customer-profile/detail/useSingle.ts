import { watch } from 'vue'
import type { freezing } from './freezing'
import { idOf, type Loaded, type Profile } from './profile'
import { useComparison } from './useComparison'
import type { CustomerSingles } from '@/api/beforesaleCustomer'
import { changeFields, entriesOf, overlay, type OverlayRule, type Write } from '@/components/dossier/overlay'
import { useDraft } from '@/utils/useDraft'
import type { Fields } from '@/components/form/useForm'
import { t } from '@/locale'
import { failsAloud, failsWith } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import type { ApiResult } from '@/signin/request'
import { readAgain } from '@/utils/sources'
import { useLatest, type Latest } from '@/utils/useLatest'

interface Single<Stored, T extends object> {
  name: keyof CustomerSingles
  fetch: (params: { customerBasicInfoId: string }) => Promise<ApiResult<Stored | null>>
  /** When to load the record with its own call: always, or only if the profile does not contain it. */
  asks: 'always' | 'missing' | 'never'
  failure: string
  read: (stored?: Stored) => T
  table: (record: T, write: Write<T>) => Fields<T>
  freeze?: ReturnType<typeof freezing<T>>
  /** How a change is marked. Without it, the record is edited as in the profile. */
  change?: OverlayRule & { type: string; key?: (stored?: Stored) => unknown }
}

interface Found<Stored> {
  stored?: Stored
  changes?: Loaded['changes']
}

const unlessEmpty = <T>(record: T) => (record && Object.keys(record).length ? record : undefined)

/** A record that a customer has at most once. It is loaded with the profile; if there is none, it is empty. */
export function useSingle<Stored extends object, T extends object>(
  profile: Profile,
  single: Single<Stored, T>,
) {
  const { table, freeze } = single
  const change = profile.isChange ? single.change : undefined

  /** A failure shows a toast, since the record's tab may not be open. The other tabs work without it. */
  const ask = () =>
    single
      .fetch({ customerBasicInfoId: idOf(profile) })
      .then(reply => unlessEmpty(dataOf(reply)))
      .catch(failsWith(t(single.failure)))
      .catch(failsAloud)

  const source: Latest<Found<Stored>, [Loaded]> = useLatest(
    async ({ record, changes }: Loaded): Promise<Found<Stored>> => {
      const own = unlessEmpty(record[single.name]) as Stored | undefined
      const asks = idOf(profile) && (single.asks === 'always' || (single.asks === 'missing' && !own))
      return { stored: (asks ? await ask() : undefined) ?? own, changes }
    },
    undefined,
    // keeps the user's edits when the profile is reloaded
    () => source.data,
  )
  watch(profile.loaded, loaded => loaded && source.load(loaded), { flush: 'sync' })

  const draft = useDraft(
    () => source.data,
    loaded => {
      const { stored, changes }: Found<Stored> = loaded ?? {}
      const entries = change ? entriesOf(changes, change.type, change.key?.(stored) ?? idOf(profile)) : []
      const compared = overlay(single.read(stored), entries, change ?? { marks: 'named' })
      // the names in the record belong to the new values
      for (const name of compared.marked) delete (compared.before as Record<string, unknown>)[`${name}Name`]
      freeze?.settle(compared)
      return compared
    },
  )

  const { values, form } = useComparison(profile, draft, compared => {
    const always = (name: string) => freeze?.isShown(compared, name) ?? true
    return change
      ? changeFields(table, compared, { editable: profile.mode !== 'view', always })
      : table(compared.after, patch => Object.assign(compared.after, patch))
  })

  /** Undefined if the record could not be loaded, so that the stored one does not change. */
  async function edited() {
    if (source.error && draft.edited) await readAgain(source)
    return source.error ? undefined : values.value
  }
  return { section: { form, source }, values, edited }
}
