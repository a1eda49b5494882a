import { computed, onMounted, shallowRef, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { optionsIn, withRows, type Offer } from './late'
import { sameCode } from './sameCode'
import { useLatest } from './useLatest'
import { fetchBizDictionaries, getBizDictionaryByCode, type DictionaryItem } from '@/api/system'
import { locale, t } from '@/locale'
import { onPullDownRefresh, onShow, usePage } from '@/shell/page'
import { RequestError, tell } from '@/signin/failure'

type Dictionaries = Record<string, DictionaryItem[]>

const lists = new Map<string, Promise<DictionaryItem[]>>()

/** Loads the dictionaries that have not been loaded yet, in one call. A failed or empty one is loaded again next time. */
function ask(codes: string[]) {
  const missing = [...new Set(codes)].filter(code => !lists.has(code))
  if (!missing.length) return
  const reply = fetchBizDictionaries({ codes: missing.join() }).then(({ data }) => {
    if (!data) throw tell(new RequestError(200, t('common.loadFailed')))
    return data
  })
  for (const code of missing) {
    const list = reply.then(({ [code]: items }) => {
      if (items?.length) return items
      lists.delete(code)
      return []
    })
    lists.set(code, list)
    list.catch(() => lists.delete(code))
  }
}

/**
 * Returns these dictionaries, each loaded once. Never fails: a dictionary that cannot be loaded causes a toast, is empty,
 * and is loaded again next time.
 */
export async function getDictionaries(codes?: string | string[]): Promise<Dictionaries> {
  const wanted = String(codes ?? '')
    .split(',')
    .map(code => code.trim())
    .filter(Boolean)
  ask(wanted)
  const found = wanted.map(async code => [code, await lists.get(code)!.catch(() => [])] as const)
  return Object.fromEntries(await Promise.all(found))
}

/**
 * Like `getDictionaries`, but fails if the dictionary cannot be loaded. For pages where missing options would
 * lead the user to a wrong answer.
 */
export async function requireDictionary(code: string): Promise<DictionaryItem[]> {
  ask([code])
  return lists.get(code)!
}

/**
 * The dictionary's own name for a value. It is sent to the backend, so it must not depend on the user's language. If the
 * dictionary does not come, this fails and tells the user, who can try again. If the backend refuses it, trying again
 * cannot help, and the name is empty.
 */
export async function ownName(code: string, value: unknown) {
  if (value === undefined || value === null || value === '') return ''
  const items = await requireDictionary(code).catch((error: RequestError) =>
    error.reply ? [] : Promise.reject(error),
  )
  return items.find(({ dictKey }) => sameCode(dictKey, value))?.dictValue ?? ''
}

/** The labels in the current language, by value. */
export function localizeDictionary(items?: DictionaryItem[] | null): Record<string, string> {
  const language = locale.value === 'en-US' ? 'en' : 'zh-CN'
  const label = ({ dictLanguageList, dictValue }: DictionaryItem) =>
    dictLanguageList?.find(entry => entry.languageType === language)?.languageValue || dictValue
  return Object.fromEntries((items ?? []).map(item => [item.dictKey, label(item)]))
}

/** Dictionaries for a screen: options for choices, and labels of stored values. */
export function useDict(codes: MaybeRefOrGetter<string[]>) {
  const dictionaries = shallowRef<Dictionaries>({})
  const wanted = computed(() => toValue(codes).join())
  async function load() {
    // what is loaded again is late, not missing
    const known = Object.entries(dictionaries.value).filter(([, items]) => items.length)
    dictionaries.value = Object.fromEntries(known)
    const found = await getDictionaries(wanted.value)
    dictionaries.value = { ...dictionaries.value, ...found }
  }
  watch(wanted, load)
  // whenever the page comes to the front, to retry what failed on a weak connection
  onShow(load)
  // and when the user pulls the page down, but only if the page supports that anyway
  onMounted(() => usePage()?.refreshers?.size && onPullDownRefresh(load))
  const labels = computed(() =>
    Object.fromEntries(
      Object.entries(dictionaries.value).map(([code, items]) => [code, localizeDictionary(items)]),
    ),
  )

  return {
    /** Loads the failed dictionaries again. */
    load,
    /** Whether the dictionary could not be loaded, or is empty. */
    lacks: (code: string) => dictionaries.value[code]?.length === 0,
    /** The backend's items, in the same order as `options`. */
    items: (code: string) => dictionaries.value[code] ?? [],

    options(code: string): Offer<{ value: string; label: string }> {
      const items = dictionaries.value[code]
      if (!items?.length) return { rows: [], late: { state: items ? 'failed' : 'loading', load } }
      return { rows: items.map(({ dictKey }) => ({ value: dictKey, label: labels.value[code]![dictKey]! })) }
    },

    /** The label, or undefined if the dictionary does not have the value. */
    nameOf: (code: string, value: unknown): string | undefined => labels.value[code]?.[String(value)],

    /** The label, or `unknown` if the dictionary does not have the value. Empty while it is loading. */
    nameOr: (code: string, value: unknown, unknown: string) =>
      dictionaries.value[code] && (labels.value[code]![String(value)] ?? unknown),

    /**
     * Labels that the backend sends are always Chinese. In English this returns the dictionary's label, found by
     * `value` or else by the Chinese label.
     */
    translate(code: string, sent: string | null | undefined, value?: unknown): string {
      const key = value ?? dictionaries.value[code]?.find(({ dictValue }) => dictValue === sent)?.dictKey
      return (locale.value === 'en-US' && labels.value[code]?.[String(key)]) || (sent ?? '')
    },

    /**
     * The label of a value. Several values, as a list or with commas, give several labels. An unknown value is shown as
     * it is, but not while the dictionary is loading.
     */
    label(code: string, value: unknown, separator = t('app.listComma')) {
      if (!dictionaries.value[code]) return ''
      return String(value ?? '')
        .split(',')
        .map(one => labels.value[code]?.[one.trim()] ?? one)
        .join(separator)
    },
  }
}

/** For a dictionary that the backend offers by itself, such as the statuses of the maker's deliveries. */
export function useSingleDict(code: string) {
  const dictionary = useLatest(() => getBizDictionaryByCode(code))
  // tries again whenever the page comes to the front
  onShow(() => dictionary.data || dictionary.load())
  const labels = computed(() => localizeDictionary(dictionary.data))
  return {
    nameOf: (value: unknown): string | undefined => labels.value[String(value)],
    options: () =>
      withRows(optionsIn(dictionary), rows =>
        rows.map(({ dictKey }) => ({ value: dictKey, label: labels.value[dictKey]! })),
      ),
  }
}
