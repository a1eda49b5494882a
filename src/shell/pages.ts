/**
 * The page stack. As on a phone, pages lie on top of each other, and covered pages keep their state. The tab pages are
 * at the bottom and stay alive until a relaunch. The browser's history only mirrors the stack.
 */
import { computed, nextTick, ref, shallowReactive, shallowRef, watch, type Component } from 'vue'
import { buildAddress, parseAddress, type Query, type QueryInput } from './address'
import type { Entries } from './entries'
import { hasJustPopped, holdTaps } from './justMoved'
import { pace } from './pace'

export interface Page {
  readonly id: number
  /** Identifies this opening of the page. It stays the same when the browser reloads the page. */
  readonly visit: string
  readonly path: string
  readonly query: Query
  readonly title: string
  readonly component: Component
  /** The page's element. Popups are put into it, so that the next page covers them too. */
  element?: HTMLElement
  /** The scrolling part of the page. */
  scroller?: HTMLElement
  /** The page shows another site in a frame, whose navigation also adds entries to the browser's history. */
  hasFrame?: boolean
  /** Functions that close the open popups, the topmost last. */
  readonly layers: (() => void)[]
  /** The title in its header. */
  heading?: string
  readonly entries: Entries
  /** The page stores the user's input itself, so leaving it needs no question. */
  keeps?: boolean
  /** Whether leaving the page would lose input. Then the phone's back button calls `leave`. */
  wouldLose?(): boolean
  /**
   * For the arrow in the header: closes the topmost popup, like the phone's back button, or goes back or elsewhere. Asks
   * first if input would be lost.
   */
  leave?(how?: () => unknown): unknown
  readonly refreshers: Set<() => unknown>
  readonly bottoms: Set<() => void>
  readonly reloads: Set<() => void>
}

/** The app's part of the page stack. Paths begin with "/". */
export interface PageHost {
  /** The paths of the tab pages, the start page first. */
  tabs: string[]
  /** Pages that are never put above another one when the app starts with their address. */
  roots: string[]
  load(path: string): Promise<{ component: Component; title: string }>
  /** The page to show instead, if this one may not be opened. */
  guard(path: string): string | undefined
  /** Called when the page's code could not be loaded. `isNext`: it would have followed a form that has been sent. */
  failed(error: unknown, isNext?: boolean): void
}

/** Something that the user has started on a page, until it has ended. What is `leavable` does not count. */
export interface Action {
  page?: Page
}
export const actions = shallowReactive(new Set<Action>())

/** Resolves when these actions have ended, and any that have begun meanwhile, and the user is where they lead. */
export async function actionsEnded(which: (action: Action) => boolean = () => true) {
  while (navigating.value || [...actions].some(which))
    await new Promise(resolve => watch([navigating, actions], resolve, { once: true, flush: 'sync' }))
}

type Target = ReturnType<typeof parseAddress>
type Move = 'open' | 'replace' | 'relaunch' | 'tab'

let host: PageHost
let lastId = 0
const tabs = shallowReactive(new Map<string, Page>())
const above = shallowReactive<Page[]>([])
/** The tab at the bottom of the stack. Undefined if the bottom is an ordinary page, such as the sign-in page. */
const currentTab = ref<string>()

export const openPages = computed(() => [
  ...tabs.values(),
  ...above,
  ...(leaving.value ? [leaving.value] : []),
])
/** Whether the page is still on the stack, and not just sliding away. */
export const isOpen = (page: Page) => page !== leaving.value && openPages.value.includes(page)
export const topPage = computed(() => above.at(-1) ?? tabs.get(currentTab.value ?? ''))
/** The animation of the last change of pages, and its length in milliseconds. */
export const motion = ref<'forward' | 'back' | 'none'>('none')
export const motionTime = matchMedia('(prefers-reduced-motion: reduce)').matches ? 0 : 200
/** The page that slides away after going back, until it is off the screen. */
export const leaving = shallowRef<Page>()
export const navigating = ref(false)

/** The number of pages above the bottom one. */
const depth = () => (currentTab.value ? above.length : above.length - 1)

/** Opens a page above the current one. For the address of a tab page, it switches to that tab. */
export const openPage = (address: string, query?: QueryInput) =>
  navigate('open', buildAddress(address, query))
/** `also`: a further page to close, if it lies right below the current one. */
export const replacePage = (address: string, query?: QueryInput, also?: Page) =>
  navigate('replace', buildAddress(address, query), also)
export const switchTab = (address: string) => navigate('tab', address)

/** Changes the query of an open page, so that a reload finds the record that it has saved meanwhile. */
export function amendQuery(page: Page, query: Query) {
  Object.assign(page.query, query)
  // a running navigation updates the browser's history at its end
  if (!navigating.value) void mirror()
}

let underWay: Promise<unknown> | undefined

/** Gives up a page that is still loading, because the user has gone on with the current one. */
export const dropComing = () => coming?.giveUp()
/** Whether the next page takes the place of the current one, whose input has been sent. */
export const isClosing = () => navigating.value && !coming?.isAbove

/** Closes all pages and opens this one. Unlike other navigations it is never dropped: it waits for a running one. */
export async function relaunch(address: string, query?: QueryInput): Promise<boolean> {
  coming?.giveUp()
  while (navigating.value) await underWay
  return navigate('relaunch', buildAddress(address, query))
}

export function goBack(steps = 1): Promise<boolean> {
  if (depth() < 1)
    return topPage.value?.path === host.tabs[0] ? Promise.resolve(false) : relaunch(host.tabs[0])
  return locked(() => uncover(Math.max(0, depth() - steps)))
}

/** For a page's own cancel button: the same as its back arrow. `how` replaces going back. */
export const leavePage = (how?: () => unknown) => topPage.value?.leave?.(how)

/**
 * For the end of an action: goes back to this page if it is open and reloads it, or else replaces the current page.
 * Either way, the back button does not lead to a form that was already sent. `query` is needed if that page is not open,
 * because the app was started on the page above it.
 */
export async function returnTo(path: string, query?: QueryInput): Promise<boolean> {
  const below = above.slice(0, -1).findLastIndex(page => page.path === path)
  const open = above[below] ?? tabs.get(path)
  if (open) outdated.add(open)
  const done =
    below >= 0
      ? await locked(() => uncover(currentTab.value ? below + 1 : below))
      : await navigate('replace', buildAddress(path, query))
  catchUp()
  return done
}

const outdated = new WeakSet<Page>()

/** Reloads these pages, because their data has changed: the top page at once, the others when they are next seen. */
export function renewPages(which: (page: Page) => boolean) {
  for (const page of openPages.value.filter(which)) outdated.add(page)
  catchUp()
}

function catchUp() {
  const page = topPage.value
  if (page && outdated.delete(page)) page.reloads.forEach(reload => reload())
}
watch(topPage, catchUp)

async function navigate(move: Move, address: string, also?: Page): Promise<boolean> {
  // the second tap of a double tap
  if (coming?.address === address) return false
  return locked(async () => {
    let target = parseAddress(address)
    const instead = host.guard(target.path)
    if (instead) {
      target = parseAddress(instead)
      if (move !== 'relaunch') move = 'open'
    }
    const isTab = host.tabs.includes(target.path)
    const page =
      (isTab && move !== 'relaunch' && tabs.get(target.path)) || (await load(move, target, address))
    const closing = also && above.at(-2) === also ? 2 : 1
    if (!page) {
      // what it would have replaced has been sent, and must not stay to be sent again
      if (move === 'replace' && depth()) await uncover(Math.max(0, depth() - closing))
      return false
    }
    const before = depth()
    const covered = topPage.value
    if (move === 'relaunch') tabs.clear()
    if (isTab) {
      tabs.set(target.path, page)
      currentTab.value = target.path
      // not the loading screen, which lies above nothing
      if (move !== 'relaunch' && before) slideAway(above.at(-1))
      above.length = 0
    } else if (move === 'open') {
      above.push(page)
    } else {
      if (move === 'relaunch') above.length = 0
      if (!above.length && currentTab.value) {
        tabs.delete(currentTab.value)
        currentTab.value = undefined
      }
      above.splice(-closing, closing, page)
    }
    motion.value = move === 'open' && covered && depth() > before ? 'forward' : 'none'
    return !instead
  })
}

/** The page that is still loading. If the user opens another one, it is dropped. */
let coming: { address: string; isAbove: boolean; giveUp(): void } | undefined

/**
 * The user cannot give up the page that takes the place of a form, which has been sent. But a connection that hangs must
 * not keep them on the form.
 */
function load(move: Move, target: Target, address: string): Promise<Page | undefined> {
  if (move === 'relaunch') return create(target)
  let wanted = true
  const givenUp = new Promise<undefined>(resolve => {
    const giveUp = () => resolve(void (wanted = false))
    if (move === 'replace') setTimeout(giveUp, pace.slow)
    else coming = { address, isAbove: !host.tabs.includes(target.path), giveUp }
  })
  const page = create(target, error => wanted && host.failed(error, move === 'replace'))
  return Promise.race([page, givenUp]).finally(() => (coming = undefined))
}

/**
 * Runs one navigation at a time. If the user opens another page before the first has loaded, it counts as the same
 * navigation.
 */
function locked(run: () => Promise<boolean>): Promise<boolean> {
  if (navigating.value && !coming) return Promise.resolve(false)
  const before = coming && underWay
  coming?.giveUp()
  navigating.value = true
  const runNext = async () => {
    await before
    return run()
  }
  const done = (before ? runNext() : run()).finally(async () => {
    await mirror()
    // unless another navigation has taken over
    if (underWay === ended) navigating.value = false
  })
  const ended = done.catch(() => undefined)
  underWay = ended
  return done
}

/** Loads the page's code first, so that no blank page slides in. */
async function create({ path, query }: Target, failed = host.failed): Promise<Page | undefined> {
  try {
    const { component, title } = await host.load(path)
    return {
      id: ++lastId,
      visit: (lastId === 1 && current().visit) || `${Date.now()} ${lastId}`,
      path,
      query,
      title,
      component,
      layers: shallowReactive([]),
      entries: new Set(),
      refreshers: shallowReactive(new Set()),
      bottoms: new Set(),
      reloads: new Set(),
    }
  } catch (error) {
    failed(error)
    return undefined
  }
}

/**
 * Closes the pages above this depth. The uncovered page has to pass the guard again. `wasSwiped`: the browser has already
 * shown how the page slides away.
 */
async function uncover(target: number, wasSwiped = false): Promise<boolean> {
  const tab = currentTab.value
  const page = tab ? (above[target - 1] ?? tabs.get(tab)) : above[target]
  const instead = host.guard(page?.path ?? tab!)
  // the user has already read that they may no longer open the page below
  if (instead && instead === topPage.value?.path && target && !host.roots.includes(instead))
    return uncover(target - 1, wasSwiped)
  // below a page that was opened by its own address, the workbench does not exist yet
  const fresh = instead || !page ? await create(parseAddress(instead ?? tab!)) : undefined
  if (!page && !fresh) return false
  const closed = above.splice(tab ? target : target + 1).at(-1)
  motion.value = wasSwiped ? 'none' : 'back'
  if (!wasSwiped) slideAway(closed)
  if (fresh && !instead) tabs.set(fresh.path, fresh)
  else if (fresh) {
    if (!page) currentTab.value = undefined
    above.push(fresh)
  }
  return true
}

/** Removes the page after its motion, which a slow phone begins late. By then, the page is off the screen. */
function slideAway(page: Page | undefined) {
  leaving.value = page
  setTimeout(() => {
    if (leaving.value === page) leaving.value = undefined
  }, 2 * motionTime)
}

/** While a popup is open on the page, the phone's back button closes it instead of the page. */
export function openPopup(page: Page | undefined, close: () => void): () => void {
  // it has to be read before it can be answered
  if (page && page === topPage.value) holdTaps(document.body, pace.secondTap)
  return openLayer(page, close)
}

/**
 * Until the returned function is called, each way back from the page leads here instead. An action that holds its page
 * does nothing then.
 */
export function openLayer(page: Page | undefined, close: () => void = () => undefined): () => void {
  if (!page) return () => undefined
  page.layers.push(close)
  void mirror()
  return () => {
    const place = page.layers.indexOf(close)
    if (place >= 0) page.layers.splice(place, 1)
    if (page.hasFrame) void mirror()
  }
}

/** Resolves when this popup of the page has been closed. */
export const popupClosed = ({ layers }: Page, close: () => void) =>
  new Promise(resolve => watch(() => layers.includes(close), resolve, { once: true, flush: 'sync' }))

// ---- the browser's history

interface Entry {
  depth: number
  address: string
  visit: string
  /** The number of this entry above the page's own, which holds nothing new. */
  spare?: number
}

const current = () => (history.state ?? { depth: 0 }) as Entry
const spares = () => current().spare ?? 0

/** The `spare` of the last current entry. It tells whether the user went back or forward. */
let lastSpare = 0

/** The address that the user has just gone back from. Safari before 26.2 has no `navigation` to tell what lies ahead. */
let left: string | undefined

/** Whether the user has touched the app since they last moved in the history. */
let isTouched = false

let arrived: (() => void) | undefined

let mirrored = Promise.resolve()
/** Resolves when the browser's history shows the pages and popups as they are now. */
export const mirror = () => (mirrored = mirrored.then(align, align))

async function align() {
  await nextTick()
  const page = topPage.value
  if (!page) return
  const own: Entry = { depth: depth(), address: buildAddress(page.path, page.query), visit: page.visit }
  // there may be more steps, because of the spare entries of the pages between
  while (own.depth < current().depth) if (!(await travel(own.depth - current().depth - spares()))) break
  // the page's own entry is below the spare one, and has to show the new address too
  const isOutdated = own.depth === current().depth && own.address !== current().address
  if (isOutdated && spares()) await travel(-spares())
  if (own.depth <= current().depth) history.replaceState({ ...own, spare: current().spare }, '', own.address)
  for (let next = current().depth + 1; next <= own.depth; next++) await add({ ...own, depth: next })
  await alignSpare(page)
}

/**
 * Adds an entry, or goes forward to the one that the back button has just left. Browsers skip the entries of a page that
 * adds any without having been touched: the next press would leave the app.
 */
async function add(entry: Entry) {
  if (isAhead(entry) && (await travel(1))) history.replaceState(entry, '', entry.address)
  else history.pushState(entry, '', entry.address)
  lastSpare = entry.spare ?? 0
  left = undefined
}
function isAhead({ address }: Entry) {
  if (isTouched) return false
  const own = window.navigation as Navigation | undefined
  if (!own?.currentEntry) return address === left
  return own.entries()[own.currentEntry.index + 1]?.url === new URL(address, location.href).href
}

/** Whether the back button closes or asks something first. Root pages cannot be closed. */
const needsSpare = ({ layers, entries }: Page) => layers.length > 0 || (depth() > 0 && entries.size > 0)

/**
 * A press of the back button that closes or asks something uses up an entry all the same, so there is a spare one above
 * the page's own. Until the user has touched the page, a press uses up that one, and the app goes forward to it again.
 */
async function alignSpare(page: Page) {
  if (page.hasFrame) return alignOverFrame(page, current())
  const spare = { ...current(), spare: 1 }
  const mayAdd = isTouched || !depth() || isAhead(spare)
  if (needsSpare(page) && !spares() && mayAdd) await add(spare)
}

function onTouch() {
  isTouched = true
  const page = topPage.value
  if (page && needsSpare(page) && !spares()) void mirror()
}

/** The length of the browser's history when the spare entry was added, until the user or the app moves in it. */
let lengthWithSpare = 0

/**
 * Over a frame, the spare entry has to go with the popup, because the site in the frame cannot go back past an entry of
 * the app.
 */
async function alignOverFrame({ layers }: Page, entry: Entry) {
  // an entry that the frame has added since is above the spare one
  const hasSpare = !!entry.spare && history.length === lengthWithSpare
  if (!layers.length && hasSpare) await travel(-1)
  if (!layers.length || hasSpare) return
  lastSpare = (entry.spare ?? 0) + 1
  history.pushState({ ...entry, spare: lastSpare }, '')
  lengthWithSpare = history.length
}

/**
 * Moves through the browser's history. This takes time, and the next change has to wait for it. Returns false if
 * nothing moved.
 */
function travel(steps: number): Promise<boolean> {
  return new Promise(resolve => {
    const end = (came: boolean) => {
      clearTimeout(late)
      arrived = undefined
      resolve(came)
    }
    const late = setTimeout(end, 1000, false)
    arrived = () => end(true)
    // `history.go` also counts navigation inside frames; `navigation` lists only the app's own entries
    const own = window.navigation as Navigation | undefined
    const entry = own?.currentEntry && own.entries()[own.currentEntry.index + steps]
    if (entry) own.traverseTo(entry.key).committed?.catch(() => undefined)
    else history.go(steps)
  })
}

function onHistoryMove({ state, hasUAVisualTransition }: PopStateEvent) {
  const entry = state as Entry | null
  const { depth: target = 0, spare = 0 } = entry ?? {}
  const wentForward = target > depth() || (target === depth() && spare > lastSpare)
  lastSpare = spare
  lengthWithSpare = 0
  // the app itself has moved, in `travel`
  if (arrived) return arrived()
  isTouched = false
  const page = topPage.value
  left = page && !wentForward ? buildAddress(page.path, page.query) : undefined
  const { layers, leave, wouldLose } = page ?? {}
  const popup = layers?.at(-1) ?? (depth() && !wentForward && wouldLose?.() ? leave : undefined)
  if (navigating.value) {
    coming?.giveUp()
    // the next press must not go on from the entry below
    void mirror()
  } else if (popup) {
    // forward would cover it with the page that was open before
    if (!wentForward && !hasJustPopped()) popup()
    void mirror()
  } else if (wentForward) {
    if (entry && target > depth()) void navigate('open', entry.address)
    else void mirror()
  } else if (depth()) void locked(() => uncover(Math.min(target, depth() - 1), hasUAVisualTransition))
  // leaves the app, past the spare entries
  else history.go(-spare || -1)
}

/**
 * Shows the page in the browser's address. Unless it is a root page, it is put above the workbench, so that the back
 * button leads there.
 */
export function startPages(theHost: PageHost, entryPage: string): Promise<boolean> {
  host = theHost
  window.addEventListener('popstate', onHistoryMove)
  for (const type of ['click', 'keydown']) window.addEventListener(type, onTouch, true)
  lastSpare = spares()
  const address = location.pathname === '/' ? entryPage : location.pathname + location.search
  const { path } = parseAddress(address)
  const shown = host.guard(path) ?? path
  if (host.tabs.includes(shown) || host.roots.includes(shown)) return relaunch(address)
  currentTab.value = host.tabs[0]
  return openPage(address)
}
