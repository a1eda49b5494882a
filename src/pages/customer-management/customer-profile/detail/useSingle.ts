import { watch } from 'vue'
import type { freezing } from './freezing'
import { idOf, type Loaded, type Profile } from './profile'
import { useComparison } from './useComparison'
import type { CustomerSingles } from '@/api/beforesaleCustomer'
import { changeFields, entriesOf, overlay, type OverlayRule, type Write } from '@/components/dossier/overlay'
import { useDraft } from '@/utils/useDraft'
import type { Fields } from '@/components/form/useForm'
import { t } from '@/locale'
import { failsWith, RequestError } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import type { ApiResult } from '@/signin/request'
import { readAgain } from '@/utils/sources'
import { useLatest, type Latest } from '@/utils/useLatest'

interface Single<Stored, T extends object> {
  name: keyof CustomerSingles
  fetch: (params: { customerBasicInfoId: string }) => Promise<ApiResult<Stored | null>>
  /** When the record's own call is made: always, or only where the profile came without it. */
  asks: 'always' | 'missing' | 'never'
  failure: string
  read: (stored?: Stored) => T
  table: (record: T, write: Write<T>) => Fields<T>
  freeze?: ReturnType<typeof freezing<T>>
  /** How a change marks it; without this it is edited there as in the profile. */
  change?: OverlayRule & { type: string; key?: (stored?: Stored) => unknown }
}

interface Found<Stored> {
  stored?: Stored
  changes?: Loaded['changes']
}

const unlessEmpty = <T>(record: T) => (record && Object.keys(record).length ? record : undefined)

/** A record of which a customer has one at the most: loaded with the profile, and empty where there is none. */
export function useSingle<Stored extends object, T extends object>(
  profile: Profile,
  single: Single<Stored, T>,
) {
  const { table, freeze } = single
  const change = profile.isChange ? single.change : undefined

  async function ask() {
    const load = async () => dataOf(await single.fetch({ customerBasicInfoId: idOf(profile) }))
    try {
      return unlessEmpty(await load().catch(failsWith(t(single.failure))))
    } catch (error) {
      // its tab may never be opened, and the others go on without it
      if (error instanceof RequestError) error.tellHere()
      throw error
    }
  }

  const source: Latest<Found<Stored>, [Loaded]> = useLatest(
    async ({ record, changes }: Loaded): Promise<Found<Stored>> => {
      const own = unlessEmpty(record[single.name]) as Stored | undefined
      const asks = idOf(profile) && (single.asks === 'always' || (single.asks === 'missing' && !own))
      return { stored: (asks ? await ask() : undefined) ?? own, changes }
    },
    undefined,
    // when the profile is read again, the user's edits stay
    () => source.data,
  )
  watch(profile.loaded, loaded => loaded && source.load(loaded), { flush: 'sync' })

  const draft = useDraft(
    () => source.data,
    loaded => {
      const { stored, changes }: Found<Stored> = loaded ?? {}
      const entries = change ? entriesOf(changes, change.type, change.key?.(stored) ?? idOf(profile)) : []
      const compared = overlay(single.read(stored), entries, change ?? { marks: 'named' })
      // a name that the record carries is that of the new value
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

  /** Nothing of a record that could not be loaded: what is stored then stays as it is. */
  async function edited() {
    if (source.error && draft.edited) await readAgain(source)
    return source.error ? undefined : values.value
  }
  return { section: { form, source }, values, edited }
}
