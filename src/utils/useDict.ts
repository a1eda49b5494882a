import { computed, onMounted, shallowRef, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { sameCode } from './sameCode'
import { fetchBizDictionaries, type DictionaryItem } from '@/api/system'
import { locale, t } from '@/locale'
import { onPullDownRefresh, onShow, usePage } from '@/shell/page'
import { failsHere } from '@/signin/failure'

type Dictionaries = Record<string, DictionaryItem[]>

const lists = new Map<string, Promise<DictionaryItem[]>>()

/** Fetches, in one call, the dictionaries that nobody has asked for yet. One that fails is forgotten. */
function ask(codes: string[]) {
  const missing = [...new Set(codes)].filter(code => !lists.has(code))
  if (!missing.length) return
  const reply = fetchBizDictionaries({ codes: missing.join() })
  for (const code of missing) {
    const list = reply.then(({ data }) => (Array.isArray(data?.[code]) ? data[code] : []))
    lists.set(code, list)
    list.catch(() => lists.delete(code))
  }
}

/**
 * The dictionaries of these codes, each asked for once in a run of the app. Never fails, and never leads to the error
 * page: what could not be fetched is told in a toast, is empty, and is asked for again the next time.
 */
export async function getDictionaries(codes?: string | string[]): Promise<Dictionaries> {
  const wanted = String(codes ?? '')
    .split(',')
    .map(code => code.trim())
    .filter(Boolean)
  ask(wanted)
  const found = wanted.map(async code => {
    const list = lists.get(code)!.catch(failsHere)
    return [code, await list.catch(() => [])] as const
  })
  return Object.fromEntries(await Promise.all(found))
}

/** Fails where `getDictionaries` would give an empty list: for a page that must not be decided without its options. */
export async function requireDictionary(code: string) {
  ask([code])
  await lists.get(code)
}

/** What the dictionary itself calls a value. It is sent along with the value, so it must not follow the user's language. */
export async function ownName(code: string, value: unknown) {
  const { [code]: items } = await getDictionaries(code)
  return items!.find(({ dictKey }) => sameCode(dictKey, value))?.dictValue ?? ''
}

/** What each stored value is called in the current language. */
export function localizeDictionary(items?: DictionaryItem[] | null): Record<string, string> {
  const language = locale.value === 'en-US' ? 'en' : 'zh-CN'
  const label = ({ dictLanguageList, dictValue }: DictionaryItem) =>
    dictLanguageList?.find(entry => entry.languageType === language)?.languageValue || dictValue
  return Object.fromEntries((items ?? []).map(item => [item.dictKey, label(item)]))
}

/** The dictionaries that a screen needs, as options to choose from and as labels of stored values. */
export function useDict(codes: MaybeRefOrGetter<string[]>) {
  const dictionaries = shallowRef<Dictionaries>({})
  const wanted = computed(() => toValue(codes).join())
  async function load() {
    const found = await getDictionaries(wanted.value)
    dictionaries.value = { ...dictionaries.value, ...found }
  }
  watch(wanted, load)
  // each time the page comes to the front: what failed on a weak connection is asked for again
  onShow(load)
  // and at a pull, but only on a page that can be pulled anyway
  onMounted(() => usePage()?.refreshers?.size && onPullDownRefresh(load))
  const labels = computed(() =>
    Object.fromEntries(
      Object.entries(dictionaries.value).map(([code, items]) => [code, localizeDictionary(items)]),
    ),
  )

  return {
    /** Asks again for what could not be fetched. */
    load,
    /** It was asked for, and nothing came. */
    lacks: (code: string) => dictionaries.value[code]?.length === 0,
    /** As the backend has them, in the order of `options`. */
    items: (code: string) => dictionaries.value[code] ?? [],

    options: (code: string) =>
      (dictionaries.value[code] ?? []).map(({ dictKey }) => ({
        value: dictKey,
        label: labels.value[code]![dictKey]!,
      })),

    /** None for a value that the dictionary lacks. */
    nameOf: (code: string, value: unknown): string | undefined => labels.value[code]?.[String(value)],

    /**
     * A label that the backend sent ready-made is always Chinese. In English the dictionary's label takes its place,
     * found by the value where one came along, else by the Chinese words.
     */
    translate(code: string, sent: string | null | undefined, value?: unknown): string {
      const key = value ?? dictionaries.value[code]?.find(({ dictValue }) => dictValue === sent)?.dictKey
      return (locale.value === 'en-US' && labels.value[code]?.[String(key)]) || (sent ?? '')
    },

    /**
     * Several values, as a list or joined by commas, give several labels. A value without one shows itself, but not while
     * the dictionary is still on its way.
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
