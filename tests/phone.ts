import {
  chromium,
  type Browser,
  type BrowserContextOptions,
  type FileChooser,
  type Locator,
  type Page,
} from 'playwright-core'
import { preview, type PreviewServer } from 'vite'
import { afterAll, beforeAll, inject } from 'vitest'
import { findBrowser } from '../scripts/browser.mjs'

let browser: Browser
let server: PreviewServer
const switches: string[] = []

/**
 * Call it at the top of a test file: its phones then use this WAV file as microphone and this Y4M film as camera, in a
 * loop.
 */
export function fakeDevices({ sound, film }: { sound: string; film: string }) {
  switches.push(
    '--use-fake-device-for-media-stream',
    // allows camera and microphone without a question, because the headless shell ignores permissions for them
    '--use-fake-ui-for-media-stream',
    `--use-file-for-fake-audio-capture=${sound}`,
    `--use-file-for-fake-video-capture=${film}`,
  )
}

/** Each test file has its own backend, so files do not affect each other. */
beforeAll(async () => {
  browser = await chromium.launch({ executablePath: findBrowser(), args: switches })
  server = await preview({
    build: { outDir: inject('dist') },
    preview: { port: 0, host: '127.0.0.1' },
    logLevel: 'warn',
  })
  // waits for any reply, which shows that the backend has loaded; on a busy machine this takes longer than a sign-in
  // may
  await fetch(`${server.resolvedUrls!.local[0]}vexor-sample/`)
})
afterAll(async () => {
  await browser.close()
  await server.close()
})

interface PhoneOptions extends BrowserContextOptions {
  /** The app expects the taps of people. */
  slowTaps?: boolean
}

/** A frame is the shortest time after which a journey can tap what has appeared. */
const frame = 16

export const password = 'zentrik2026'

/**
 * Opens a new phone. Phones share nothing but the backend. Journeys tap faster than people, which the app would take
 * for second taps, so it gets shorter times for them.
 */
export async function takePhone({ slowTaps, ...options }: PhoneOptions = {}): Promise<Page> {
  const context = await browser.newContext({
    baseURL: server.resolvedUrls!.local[0],
    viewport: { width: 390, height: 844 },
    isMobile: true,
    hasTouch: true,
    locale: 'zh-CN',
    reducedMotion: 'reduce',
    ...options,
  })
  context.setDefaultTimeout(15_000)
  const taps = !slowTaps && { secondTap: frame, longest: frame, aim: frame }
  await context.addInitScript(times => (window.pace = times), {
    ...taps,
    answer: 1500,
    look: 100,
    lastLook: 1000,
  })
  return context.newPage()
}

/** Opens a phone whose clock shows this day of the month. */
export async function phoneOn(day: number) {
  const phone = await takePhone()
  const time = new Date()
  time.setDate(day)
  await phone.clock.setSystemTime(time)
  return phone
}

/** The visible page. Covered pages are also in the document. */
export const top = (page: Page) => page.locator('.page-host:not([inert])').last()

// The gestures. Each is made in a part of the screen or, when it gets a phone, in the page on top and its sheets.
// Names and texts have to match as a whole; a regular expression finds a part.
export type Place = Page | Locator
export const partOf = (place: Place) => ('goto' in place ? top(place) : place)

export const button = (place: Place, name: string | RegExp) =>
  partOf(place).getByRole('button', { name, exact: true })

/** Taps the first such button, as soon as it can be tapped. */
export const tap = (place: Place, name: string | RegExp) => button(place, name).first().tap()

/** Waits until the text is in sight. */
export const see = (place: Place, text: string | RegExp) =>
  partOf(place).getByText(text, { exact: true }).filter({ visible: true }).first().waitFor()

/** Waits for a toast with this text. */
export const said = (phone: Page, words: string | RegExp) =>
  phone.locator('.van-toast:visible', { hasText: words }).waitFor()

/** Waits for the question with these words, taps one of its buttons, and waits until it has closed. */
export async function answer(phone: Page, words: string | RegExp, name = '确定') {
  const question = phone.locator('.van-dialog:visible').filter({ has: phone.getByText(words) })
  await question.waitFor()
  // a tap does not count before the question can have been read
  await phone.waitForTimeout(3 * frame)
  await tap(question, name)
  await question.waitFor({ state: 'hidden' })
}

/** The open sheet with this title; without one, the sheet on top. */
export const sheet = (phone: Page, title?: string | RegExp) =>
  phone
    .getByRole('dialog', { name: title, exact: true })
    .and(phone.locator(':not(.van-toast, .van-dialog):visible'))
    .last()

/** A list's entry with these words: a card, or the row of a table. */
export const listed = (place: Place, words: string | RegExp) =>
  partOf(place).locator('[data-index], article:not([data-index] article)').filter({ hasText: words })

/** Scrolls a list down to this entry. Those far below the screen are not in the document. */
export async function scrollTo(entry: Locator) {
  await listed(entry.page(), '').first().waitFor()
  for (let screens = 0; !(await entry.count()) && screens < 20; screens++) {
    await top(entry.page())
      .locator('.scroller')
      .evaluate(page => page.scrollBy(0, 500))
    await entry.page().waitForTimeout(100)
  }
  return entry
}

/** The value beside this label, in a read-only record. */
export const fact = (phone: Page, label: string, value?: string | RegExp) =>
  top(phone).locator(`dt:text-is("${label}") + dd:visible`, { hasText: value }).first()

/** Enters the scanner's code by hand, because these phones have no camera. */
export async function scan(phone: Page, code: string) {
  const box = phone.getByPlaceholder('请输入二维码或条形码内容')
  await box.fill(code)
  await box.press('Enter')
  await box.waitFor({ state: 'detached' })
}

/** Calls `open`, which has to open a file chooser, and chooses these files in it. */
export async function chooseFiles(
  phone: Page,
  files: Parameters<FileChooser['setFiles']>[0],
  open: () => Promise<unknown>,
) {
  const [chooser] = await Promise.all([phone.waitForEvent('filechooser'), open()])
  await chooser.setFiles(files)
}

/** Swipes a row to the left to show its action. The finger starts `below` pixels under the row's upper edge. */
export async function swipeLeft(row: Locator, below = 20) {
  const y = (await row.boundingBox())!.y + below
  const touch = await row.page().context().newCDPSession(row.page())
  await touch.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: 300, y }] })
  for (const x of [250, 140])
    await touch.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [{ x, y }] })
  await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

export async function signIn(account: string, page?: Page): Promise<Page> {
  const phone = page ?? (await takePhone())
  await phone.goto('/pages/login/user-code')
  await top(phone).getByPlaceholder('请输入账号').fill(account)
  await top(phone).getByPlaceholder('请输入密码').fill(password)
  await tap(phone, '登录')
  await phone.waitForURL('**/pages/index')
  return phone
}

/** Signs in a user with several departments and switches to this one. */
export async function signInFor(account: string, name: string | RegExp, page?: Page) {
  const phone = await signIn(account, page)
  await tap(phone, '切换')
  await phone.getByRole('radio', { name, exact: true }).tap()
  await answer(phone, '切换店铺')
  await said(phone, /切换.*成功/)
  return phone
}
