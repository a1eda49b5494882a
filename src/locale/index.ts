import { createI18n } from 'vue-i18n'

export const locales = ['zh-CN', 'en-US'] as const
export type Locale = (typeof locales)[number]

type Messages = { [key: string]: string | Messages }
const files = import.meta.glob<Messages>('./*/*.json', { import: 'default' })

/** What the sign-in and tab pages say. Everything else follows once they stand on the screen. */
export const startNamespaces = ['app', 'common', 'login', 'index', 'locale', 'tabbar', 'home', 'todo', 'notice', 'mine']

export const i18n = createI18n({
  legacy: false,
  globalInjection: true,
  locale: 'zh-CN' as Locale,
  fallbackLocale: 'zh-CN',
  messages: { 'zh-CN': {}, 'en-US': {} } as Record<Locale, Messages>,
  // a missing key shows itself, which is enough to find it
  missingWarn: false,
  fallbackWarn: false,
})

export const t = i18n.global.t
export const locale = i18n.global.locale

const loaded = new Map<string, Promise<void>>()

/** Fetches the texts of a language once: those of the first pages, or all of them. */
export function loadTexts(language: Locale, part: 'start' | 'all'): Promise<void> {
  const key = `${language}/${part}`
  const running = loaded.get(key) ?? fetchTexts(language, part)
  loaded.set(key, running)
  running.catch(() => loaded.delete(key))
  return running
}

async function fetchTexts(language: Locale, part: 'start' | 'all') {
  if (part === 'all') await loadTexts(language, 'start')
  const wanted = Object.keys(files).filter(file => {
    const [, folder, name = ''] = file.split('/')
    return folder === language && startNamespaces.includes(name.replace('.json', '')) === (part === 'start')
  })
  const texts = await Promise.all(wanted.map(file => files[file]!()))
  i18n.global.mergeLocaleMessage(
    language,
    Object.fromEntries(wanted.map((file, i) => [file.split('/')[2]!.replace('.json', ''), texts[i]])),
  )
}

/** Every text on the screen follows at once. */
export async function setLocale(language: Locale) {
  await loadTexts(language, 'all')
  locale.value = language
  document.documentElement.lang = language
}
