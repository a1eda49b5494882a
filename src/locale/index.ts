import { ref, shallowReactive, type App } from 'vue'

export type Locale = 'zh-CN' | 'en-US'

type Messages = { [key: string]: string | Messages }

/**
 * The Chinese texts of the sign-in page and the main tabs are part of the first bundle, since nearly all users read
 * Chinese. All other texts load after the first page.
 */
const firstTexts = import.meta.glob<Messages>(
  './zh-CN/{app,common,login,index,locale,tabbar,home,todo,notice,mine}.json',
  { import: 'default', eager: true },
)
const allTexts = { 'zh-CN': () => import('./zh-CN'), 'en-US': () => import('./en-US') }

const byNamespace = (files: Record<string, Messages>): Messages =>
  Object.fromEntries(Object.entries(files).map(([file, texts]) => [file.replace(/.*\/|\.json$/g, ''), texts]))

const catalogue = shallowReactive<Record<Locale, Messages>>({ 'zh-CN': byNamespace(firstTexts), 'en-US': {} })
export const locale = ref<Locale>('zh-CN')

function addTexts(language: Locale, files: Record<string, Messages>) {
  catalogue[language] = { ...catalogue[language], ...byNamespace(files) }
}

function lookUp(language: Locale, key: string) {
  let found: string | Messages | undefined = catalogue[language]
  for (const name of key.split('.')) found = typeof found === 'object' ? found[name] : undefined
  return typeof found === 'string' ? found : undefined
}

/**
 * The text for a dotted key. Replaces `{name}` or `{0}` by the values. An unknown key is returned as it is, so plain
 * texts can be passed too. "item[s]" becomes "item" if the first value is 1. A translation library could do more, but
 * would be a fifth of what the sign-in page loads.
 */
export function t(key: string, values: object = {}): string {
  const text = lookUp(locale.value, key) ?? lookUp('zh-CN', key) ?? key
  return text
    .replace('[s]', Number(Object.values(values)[0]) === 1 ? '' : 's')
    .replace(/\{(\w+)\}/g, (marker, name: string) =>
      name in values ? String((values as Record<string, unknown>)[name] ?? '') : marker,
    )
}

/** Adds `$t` to templates. */
export const i18n = { install: (app: App) => void (app.config.globalProperties.$t = t) }

declare module 'vue' {
  interface ComponentCustomProperties {
    $t: typeof t
  }
}

const loaded = new Map<Locale, Promise<void>>()

/** Loads the texts of a language that are not in the first bundle. */
export function loadTexts(language: Locale): Promise<void> {
  const running = loaded.get(language) ?? fetchTexts(language)
  loaded.set(language, running)
  running.catch(() => loaded.delete(language))
  return running
}

async function fetchTexts(language: Locale) {
  const { texts } = await allTexts[language]()
  addTexts(language, texts)
}

/** Sets the initial language. */
export async function startLocale(language: Locale) {
  locale.value = language
  document.documentElement.lang = language
  if (language === 'zh-CN') return
  const { texts } = await import('./en-US.first')
  addTexts(language, texts)
}

/** Switches the language of all texts on the screen. */
export async function setLocale(language: Locale) {
  await loadTexts(language)
  locale.value = language
  document.documentElement.lang = language
}
