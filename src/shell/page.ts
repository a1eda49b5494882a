/** The lifecycle hooks of a page, for any component in it. */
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
import type { Query } from './address'
import { confirmLoss, haveChanged, holdEntries } from './entries'
import { dropComing, goBack, isClosing, navigating, openPopup, topPage, type Page } from './pages'

const key: InjectionKey<Page> = Symbol('page')

/** Makes the page available to the components in it, and its element to their popups. */
export function providePage(page: Page, element: Readonly<Ref<HTMLElement | null>>) {
  provide(key, page)
  holdEntries(page.entries)
  onMounted(() => (page.element = element.value ?? undefined))
  const wouldLose = (page.wouldLose = () => !page.keeps && haveChanged(page.entries))
  page.leave = async (how = goBack) => {
    if (isClosing() || (navigating.value && !wouldLose())) return how()
    // the page that is on its way would open over the question
    dropComing()
    const popup = page.layers.at(-1)
    if (popup) return popup()
    if (wouldLose()) await confirmLoss()
    await how()
  }
}

/** The page that contains the component. */
export const usePage = (): Page | undefined => inject(key, undefined)

/** Whether the app is in the foreground. */
export const inFront = ref(document.visibilityState !== 'hidden')
document.addEventListener('visibilitychange', () => (inFront.value = document.visibilityState !== 'hidden'))

/** Whether the user sees the page: it is on top of the stack, and the app is in the foreground. */
export function usePageShown() {
  const page = usePage()
  return computed(() => inFront.value && (!page || page === topPage.value))
}

/** Runs once, before the page is first drawn. */
export function onLoad(run: (query: Query) => void) {
  const page = usePage()
  onBeforeMount(() => run(page?.query ?? {}))
}

/**
 * Runs whenever the page comes to the front: when it is opened or uncovered, and when the app returns to the
 * foreground.
 */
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

/**
 * Runs when the page is seen again after a write on another page, or after an action has returned to it: its data may
 * have changed.
 */
export const onReload = (run: () => void) => register('reloads', run)
/** Runs when the user pulls the page down. The indicator stays until the promise settles. */
export const onPullDownRefresh = (run: () => unknown) => register('refreshers', run)
export const onReachBottom = (run: () => void) => register('bottoms', run)

function register(kind: 'reloads' | 'refreshers' | 'bottoms', run: () => void) {
  const hooks = usePage()?.[kind]
  hooks?.add(run)
  onBeforeUnmount(() => hooks?.delete(run))
}

/** While the popup is open, the phone's back button closes it instead of the page. */
export function useBackToClose(open: Ref<boolean | undefined>, close: () => void) {
  const page = usePage()
  watch(open, (now, _before, onCleanup) => now && onCleanup(openPopup(page, close)), { immediate: true })
}
