/** What a page, or any component mounted in one, learns of its own life. */
import {
  computed,
  inject,
  onBeforeMount,
  onBeforeUnmount,
  onMounted,
  provide,
  ref,
  watch,
  type InjectionKey,
  type Ref,
} from 'vue'
import type { Query, QueryInput } from './address'
import { openLayer, renewPages, returnTo, topPage, type Page } from './pages'

const key: InjectionKey<Page> = Symbol('page')

/** Makes the page known to everything in it, and its element to the popups that belong there. */
export function providePage(page: Page, element: Readonly<Ref<HTMLElement | null>>) {
  provide(key, page)
  onMounted(() => (page.element = element.value ?? undefined))
}

/** The page that the component lives in. */
export const usePage = (): Page | undefined => inject(key, undefined)

/** Whether the app itself is in front, and not some other app or a dark screen. */
export const inFront = ref(document.visibilityState !== 'hidden')
document.addEventListener('visibilitychange', () => (inFront.value = document.visibilityState !== 'hidden'))

/** Whether the user sees the page: on top of the stack, with the app in the foreground. */
export function usePageShown() {
  const page = usePage()
  return computed(() => inFront.value && (!page || page === topPage.value))
}

/** Once, before the first drawing. */
export function onLoad(run: (query: Query) => void) {
  const page = usePage()
  onBeforeMount(() => run(page?.query ?? {}))
}

/** Each time the page comes to the front: opened, uncovered, or the app returns from the background. */
export function onShow(run: () => void) {
  const shown = usePageShown()
  onMounted(() => watch(shown, now => now && run(), { immediate: true, flush: 'post' }))
}

export function onHide(run: () => void) {
  const shown = usePageShown()
  watch(shown, now => now || run(), { flush: 'post' })
}

export const onReady = onMounted
export const onUnload = onBeforeUnmount

/** The page is seen again after a write elsewhere, or was returned to after an action: what it shows may have changed. */
export const onReload = (run: () => void) => register('reloads', run)
/** The user pulls the page down; the indicator stays until the promise settles. */
export const onPullDownRefresh = (run: () => unknown) => register('refreshers', run)
export const onReachBottom = (run: () => void) => register('bottoms', run)

function register(kind: 'reloads' | 'refreshers' | 'bottoms', run: () => void) {
  const hooks = usePage()?.[kind]
  hooks?.add(run)
  onBeforeUnmount(() => hooks?.delete(run))
}

/** While the popup is open, the phone's back closes it and leaves the page where it is. */
export function useBackToClose(open: Ref<boolean | undefined>, close: () => void) {
  const page = usePage()
  watch(open, (now, _before, onCleanup) => now && onCleanup(openLayer(page, close)), { immediate: true })
}

/**
 * `returnTo` for the end of an action. Whoever left its page meanwhile stays where they are, and the page to return to
 * only reloads. The query is for a page that is not open, because the app was started at the one above it.
 */
export function useReturnTo() {
  const page = usePage()
  return async (path: string, query?: QueryInput): Promise<boolean> => {
    if (!page || page === topPage.value) return returnTo(path, query)
    renewPages(one => one.path === path)
    return false
  }
}
