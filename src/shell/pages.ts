/**
 * The page stack: pages lie on top of each other as on a phone, and those below keep their state. The four tab pages
 * are the bottom of the stack and stay alive until a relaunch. The browser's history only mirrors the stack.
 */
import { computed, nextTick, ref, shallowReactive, shallowRef, watch, type Component } from 'vue'
import { buildAddress, parseAddress, type Query, type QueryInput } from './address'

export interface Page {
  readonly id: number
  /** Tells this opening of the page from every other, and stays when the app is reloaded on it. */
  readonly visit: string
  readonly path: string
  readonly query: Query
  readonly title: string
  readonly component: Component
  /** The page's own element: popups are put into it, so that they are covered together with it. */
  element?: HTMLElement
  /** The part of the page that scrolls. */
  scroller?: HTMLElement
  /** A page of the web is shown in it, whose own navigations are entries of the browser's history too. */
  hasFrame?: boolean
  /** Closes the popup that lies open on the page; the last one goes first. */
  readonly layers: (() => void)[]
  /** What the user entered on the page. While going back would lose it, the phone's back runs `leave` instead. */
  entries?: { hasChanged(): boolean; forget(): void; leave(): void }
  readonly refreshers: Set<() => unknown>
  readonly bottoms: Set<() => void>
  readonly reloads: Set<() => void>
}

/** What the stack has to be told about the app. Paths begin with "/". */
export interface PageHost {
  /** The tab pages, the one to start from first. */
  tabs: string[]
  /** Pages that are never opened above another one when the app starts with their address. */
  roots: string[]
  load(path: string): Promise<{ component: Component; title: string }>
  /** The page to show instead, where this one may not be opened. */
  guard(path: string): string | undefined
  /** The page's code could not be fetched: nothing was opened. */
  failed(error: unknown): void
}

type Target = ReturnType<typeof parseAddress>
type Move = 'open' | 'replace' | 'relaunch' | 'tab'

let host: PageHost
let lastId = 0
const tabs = shallowReactive(new Map<string, Page>())
const above = shallowReactive<Page[]>([])
/** The tab at the bottom of the stack; none while the bottom is an ordinary page, such as the sign-in page. */
const currentTab = ref<string>()

export const openPages = computed(() => [
  ...tabs.values(),
  ...above,
  ...(leaving.value ? [leaving.value] : []),
])
export const topPage = computed(() => above.at(-1) ?? tabs.get(currentTab.value ?? ''))
/** How the last change of pages moves on the screen, and how long. */
export const motion = ref<'forward' | 'back' | 'none'>('none')
export const motionTime = matchMedia('(prefers-reduced-motion: reduce)').matches ? 0 : 200
/** Slides away after going back, and is closed once it is out of sight. */
export const leaving = shallowRef<Page>()
export const navigating = ref(false)

const depth = () => (currentTab.value ? above.length : above.length - 1)

/** Opens a page above the current one; a tab page's address switches to that tab. */
export const openPage = (address: string, query?: QueryInput) =>
  navigate('open', buildAddress(address, query))
/** `also`: a page that closes together with the current one, if it lies right below it. */
export const replacePage = (address: string, query?: QueryInput, also?: Page) =>
  navigate('replace', buildAddress(address, query), also)
export const switchTab = (address: string) => navigate('tab', address)

/** Changes the address of a page that stays as it is, so that a reload finds what it has saved meanwhile. */
export function amendQuery(page: Page, query: Query) {
  Object.assign(page.query, query)
  // a navigation under way updates the browser's history itself when it ends
  if (!navigating.value) void mirror()
}

let underWay: Promise<unknown> | undefined

/** Closes every page and opens this one. It is never dropped: it waits for the navigation under way. */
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

/**
 * After a finished action: back to that page where it is open, which is told to reload, else it takes the place of
 * the current one. Back then never uncovers a form that was already sent.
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

/** What these pages show has changed: each reloads when it is next on top, or at once if it is. */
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
  // a second tap
  if (coming?.address === address) return false
  return locked(async () => {
    let target = parseAddress(address)
    const instead = host.guard(target.path)
    if (instead) {
      target = parseAddress(instead)
      if (move !== 'relaunch') move = 'open'
    }
    const isTab = host.tabs.includes(target.path)
    const givesWay = move === 'open' || move === 'tab'
    const page =
      (isTab && move !== 'relaunch' && tabs.get(target.path)) ||
      (await (givesWay ? createWhileWanted(target, address) : create(target)))
    if (!page) return false
    const before = depth()
    if (move === 'relaunch') tabs.clear()
    if (isTab) {
      tabs.set(target.path, page)
      currentTab.value = target.path
      above.length = 0
    } else if (move === 'open') {
      above.push(page)
    } else {
      if (move === 'relaunch') above.length = 0
      if (!above.length && currentTab.value) {
        tabs.delete(currentTab.value)
        currentTab.value = undefined
      }
      const closing = also && above.at(-2) === also ? 2 : 1
      above.splice(-closing, closing, page)
    }
    motion.value = move === 'open' && depth() > before ? 'forward' : 'none'
    return !instead
  })
}

/** The page that is still on its way, and gives way to the user's next wish. */
let coming: { address: string; giveUp(): void } | undefined

function createWhileWanted(target: Target, address: string): Promise<Page | undefined> {
  let wanted = true
  const givenUp = new Promise<undefined>(resolve => {
    coming = { address, giveUp: () => resolve(void (wanted = false)) }
  })
  const page = create(target, () => wanted)
  return Promise.race([page, givenUp]).finally(() => (coming = undefined))
}

/** One navigation at a time. It stays the same one when another page is wished for before the first is there. */
function locked(run: () => Promise<boolean>): Promise<boolean> {
  if (navigating.value && !coming) return Promise.resolve(false)
  const before = coming && underWay
  coming?.giveUp()
  navigating.value = true
  const done = (before ? before.then(run) : run()).finally(async () => {
    await mirror()
    if (underWay === ended) navigating.value = false
  })
  const ended = done.catch(() => undefined)
  underWay = ended
  return done
}

/** The page's code comes first, so that no blank page slides in. */
async function create({ path, query }: Target, wanted = () => true): Promise<Page | undefined> {
  try {
    const { component, title } = await host.load(path)
    return {
      id: ++lastId,
      visit: (lastId === 1 && (history.state as Entry | null)?.visit) || `${Date.now()} ${lastId}`,
      path,
      query,
      title,
      component,
      layers: [],
      refreshers: shallowReactive(new Set()),
      bottoms: new Set(),
      reloads: new Set(),
    }
  } catch (error) {
    if (wanted()) host.failed(error)
    return undefined
  }
}

/** Closes the pages above the given depth. The uncovered page passes the guard again, as if it were opened. */
async function uncover(target: number): Promise<boolean> {
  const tab = currentTab.value
  const page = tab ? (above[target - 1] ?? tabs.get(tab)) : above[target]
  const instead = host.guard(page?.path ?? tab!)
  // below a page that was opened by its own address, the workbench has not been created yet
  const fresh = instead || !page ? await create(parseAddress(instead ?? tab!)) : undefined
  if (!page && !fresh) return false
  motion.value = 'back'
  leaving.value = above.splice(tab ? target : target + 1).at(-1)
  setTimeout(() => (leaving.value = undefined), motionTime)
  if (fresh && !instead) tabs.set(fresh.path, fresh)
  else if (fresh) {
    if (!page) currentTab.value = undefined
    above.push(fresh)
  }
  return true
}

/** While something lies open on the page, the phone's back closes it and leaves the page where it is. */
export function openLayer(page: Page | undefined, close: () => void): () => void {
  if (!page) return () => undefined
  page.layers.push(close)
  // Below a root page there is no history entry of ours, and with a frame the last entry may be the frame's. In both
  // cases a spare entry is added, for the phone's back to take.
  const entry = history.state as Entry | null
  if (page === topPage.value && entry && (page.hasFrame || (entry.depth === 0 && !entry.spare))) {
    lastSpare = (entry.spare ?? 0) + 1
    history.pushState({ ...entry, spare: lastSpare }, '')
  }
  return () => {
    const place = page.layers.indexOf(close)
    if (place >= 0) page.layers.splice(place, 1)
  }
}

// ---- the browser's history

interface Entry {
  depth: number
  address: string
  visit: string
  /** Counts the further entries of one page, which were made for its popups. */
  spare?: number
}

/** The `spare` of the entry that was current last: it tells a step back from a step forward. */
let lastSpare = 0

let arrived: (() => void) | undefined

async function mirror() {
  await nextTick()
  const page = topPage.value
  if (!page) return
  const address = buildAddress(page.path, page.query)
  const { visit } = page
  const wanted = depth()
  const shown = () => (history.state as Entry | null)?.depth ?? 0
  // spare entries make the way longer than the depths say
  while (wanted < shown()) if (!(await travel(wanted - shown()))) break
  const { spare } = (history.state as Entry | null) ?? {}
  if (wanted <= shown())
    history.replaceState({ depth: wanted, address, visit, spare } satisfies Entry, '', address)
  for (let next = shown() + 1; next <= wanted; next++) {
    history.pushState({ depth: next, address, visit } satisfies Entry, '', address)
  }
}

/**
 * Moves through the browser's history, which takes time: the next change has to wait for it. False if the move never
 * happened.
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
    // `history.go` counts the navigations inside frames too; `navigation` lists only the app's own entries
    const own = window.navigation as Navigation | undefined
    const entry = own?.currentEntry && own.entries()[own.currentEntry.index + steps]
    if (entry) own.traverseTo(entry.key).committed?.catch(() => undefined)
    else history.go(steps)
  })
}

function onHistoryMove({ state }: PopStateEvent) {
  const entry = state as Entry | null
  const wentForward = (entry?.spare ?? 0) > lastSpare
  lastSpare = entry?.spare ?? 0
  if (arrived) return arrived()
  const target = entry?.depth ?? 0
  const { layers, entries } = topPage.value ?? {}
  const popup = layers?.at(-1) ?? (target < depth() && entries?.hasChanged() ? entries.leave : undefined)
  if (navigating.value) coming?.giveUp()
  else if (popup && target <= depth()) {
    popup()
    void mirror()
  } else if (target === depth()) {
    if (!wentForward) history.back()
  } else if (target < depth()) void locked(() => uncover(target))
  else if (entry && target > depth()) void navigate('open', entry.address)
}

/** Shows the page that the address names. A page that is not a root lies above the workbench, where back leads. */
export function startPages(theHost: PageHost, entryPage: string): Promise<boolean> {
  host = theHost
  window.addEventListener('popstate', onHistoryMove)
  const address = location.pathname === '/' ? entryPage : location.pathname + location.search
  const { path } = parseAddress(address)
  const shown = host.guard(path) ?? path
  if (host.tabs.includes(shown) || host.roots.includes(shown)) return relaunch(address)
  currentTab.value = host.tabs[0]
  return openPage(address)
}
