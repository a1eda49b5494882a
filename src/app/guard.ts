import { pagesMeta, signInPage, tabPages, entryPage } from './routes'
import { loadTexts, locale, t } from '@/locale'
import SignInPage from '@/pages/login/index.vue'
import { confirm, notice, toast } from '@/shell/message'
import type { PageHost } from '@/shell/pages'
import { mayOpen } from '@/signin/rights'
import { getAccessToken } from '@/signin/storage'
import type { Component } from 'vue'

const table = new Map(pagesMeta.map(page => [page.path, page]))

// Route files have lower-case names; the components that belong to one page start with a capital letter.
const files = import.meta.glob<{ default: Component }>([
  '../pages/**/[a-z0-9]*.vue',
  '!../pages/gallery/*',
  '!../pages/login/index.vue',
])
// The sign-in page is part of the first bundle: on a weak connection, another request costs more than its size.
files[`..${signInPage}.vue`] = async () => ({ default: SignInPage })

// The gallery of shared components, for developers and tests. It is not in the production build.
if (import.meta.env.MODE !== 'production') {
  Object.assign(files, import.meta.glob('../pages/gallery/index.vue'))
  table.set('/pages/gallery/index', { path: '/pages/gallery/index', title: '组件总览', access: 'open' })
}

/** The page to open instead, if the user may not open this one now. */
export function routeGuard(path: string): string | undefined {
  const page = table.get(path)
  if (!page) return '/pages/error-page/404'
  if (page.access === 'open') return undefined
  if (!getAccessToken()) return signInPage
  return page.access === 'sign-in' || mayOpen(path) ? undefined : '/pages/error-page/403'
}

/** Pages that open before all texts have loaded. They use only the texts in the first bundle. */
const early = (path: string) =>
  /^\/pages\/(login|error-page|common\/webview|mine\/policy|qr-code-bearing)/.test(path) ||
  tabPages.includes(path)

/** Pages that have been opened. Their code is there without asking the browser again. */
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
  async failed(error, isNext) {
    console.error(error)
    // first of all, the user has to read that the form has been sent
    if (!isNext || notice.value?.kind !== 'success') toast(t('app.loadFailed'))
    if (!(await isReplaced())) return
    await confirm(t('app.replaced'))
    location.reload()
  },
}

/** Whether the server has a newer build, in which case the code of pages not opened yet is gone. */
async function isReplaced(): Promise<boolean> {
  const { pathname } = new URL(document.querySelector<HTMLScriptElement>('script[type=module]')!.src)
  try {
    const reply = await fetch('/', { cache: 'no-store' })
    return reply.ok && !(await reply.text()).includes(pathname)
  } catch {
    return false
  }
}
