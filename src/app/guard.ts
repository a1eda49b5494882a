import { pagesMeta, signInPage, tabPages, entryPage } from './routes'
import { loadTexts, locale, t } from '@/locale'
import SignInPage from '@/pages/login/index.vue'
import { confirm, toast } from '@/shell/message'
import type { PageHost } from '@/shell/pages'
import { mayOpen } from '@/signin/rights'
import { getAccessToken } from '@/signin/storage'
import type { Component } from 'vue'

const table = new Map(pagesMeta.map(page => [page.path, page]))

// Route files are lower case; the private parts beside them begin with a capital letter.
const files = import.meta.glob<{ default: Component }>([
  '../pages/**/[a-z0-9]*.vue',
  '!../pages/gallery/*',
  '!../pages/login/index.vue',
])
// The sign-in page is bundled with the app: on a weak connection a further request costs more than its bytes.
files[`..${signInPage}.vue`] = async () => ({ default: SignInPage })

// The shared pieces in all their states: for developers and tests, and no part of what is delivered.
if (import.meta.env.MODE !== 'production') {
  Object.assign(files, import.meta.glob('../pages/gallery/index.vue'))
  table.set('/pages/gallery/index', { path: '/pages/gallery/index', title: '组件总览', access: 'open' })
}

/** Where to go instead, when this page may not be opened now. */
export function routeGuard(path: string): string | undefined {
  const page = table.get(path)
  if (!page) return '/pages/error-page/404'
  if (page.access === 'open') return undefined
  if (!getAccessToken()) return signInPage
  return page.access === 'sign-in' || mayOpen(path) ? undefined : '/pages/error-page/403'
}

/** These pages open before the whole catalogue is loaded, and use only the texts that come with the app. */
const early = (path: string) =>
  /^\/pages\/(login|error-page|common\/webview|mine\/policy|qr-code-bearing)/.test(path) ||
  tabPages.includes(path)

/** Pages opened before are at hand without asking the browser for their code again. */
const opened = new Map<string, Component>()

export const host: PageHost = {
  tabs: tabPages,
  roots: [entryPage, signInPage],
  guard: routeGuard,
  async load(path) {
    const title = table.get(path)?.title ?? ''
    const known = opened.get(path)
    if (known) return { component: known, title }
    const load = files[`..${path}.vue`]!
    const [{ default: component }] = await Promise.all([load(), early(path) || loadTexts(locale.value)])
    opened.set(path, component)
    return { component, title }
  },
  async failed(error) {
    console.error(error)
    toast(t('app.loadFailed'))
    if (!(await isReplaced())) return
    await confirm(t('app.replaced'))
    location.reload()
  },
}

/** Whether a newer build has replaced this one on the server, so that the code of pages not opened yet is gone. */
async function isReplaced(): Promise<boolean> {
  const { pathname } = new URL(document.querySelector<HTMLScriptElement>('script[type=module]')!.src)
  try {
    const reply = await fetch('/', { cache: 'no-store' })
    return reply.ok && !(await reply.text()).includes(pathname)
  } catch {
    return false
  }
}
