import { createI18n } from 'vue-i18n'

export const locales = ['zh-CN', 'en-US'] as const
export type Locale = (typeof locales)[number]

type Messages = { [key: string]: string | Messages }

/**
 * What the sign-in and tab pages say, in the language of nearly everybody, comes with the app. Everything else follows
 * once they stand on the screen.
 */
const firstTexts = import.meta.glob<Messages>(
  './zh-CN/{app,common,login,index,locale,tabbar,home,todo,notice,mine}.json',
  { import: 'default', eager: true },
)
const allTexts = { 'zh-CN': () => import('./zh-CN'), 'en-US': () => import('./en-US') }

const byNamespace = (files: Record<string, Messages>): Messages =>
  Object.fromEntries(Object.entries(files).map(([file, texts]) => [file.replace(/.*\/|\.json$/g, ''), texts]))

export const i18n = createI18n({
  legacy: false,
  globalInjection: true,
  locale: 'zh-CN' as Locale,
  fallbackLocale: 'zh-CN',
  messages: { 'zh-CN': byNamespace(firstTexts), 'en-US': {} as Messages },
  // a missing key shows itself, which is enough to find it
  missingWarn: false,
  fallbackWarn: false,
})

export const t = i18n.global.t
export const locale = i18n.global.locale

const loaded = new Map<Locale, Promise<void>>()

/** Fetches the texts of a language that did not come with the app, once. */
export function loadTexts(language: Locale): Promise<void> {
  const running = loaded.get(language) ?? fetchTexts(language)
  loaded.set(language, running)
  running.catch(() => loaded.delete(language))
  return running
}

async function fetchTexts(language: Locale) {
  const { texts } = await allTexts[language]()
  i18n.global.setLocaleMessage(language, byNamespace(texts))
}

/** The language to start in. Without a network, Chinese stands in. */
export async function startLocale(language: Locale) {
  locale.value = language
  document.documentElement.lang = language
  if (language === 'zh-CN') return
  const { texts } = await import('./en-US.first')
  // all texts may have come before
  i18n.global.mergeLocaleMessage(language, byNamespace(texts))
}

/** Every text on the screen follows at once. */
export async function setLocale(language: Locale) {
  await loadTexts(language)
  locale.value = language
  document.documentElement.lang = language
}
