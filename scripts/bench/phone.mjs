// The built app on a slow phone: 4 x CPU slowdown, 1.6 Mbit/s, 150 ms round trip.
import { chromium } from 'playwright-core'
import { preview } from 'vite'
import { findBrowser } from '../browser.mjs'
import { testBuild } from '../testBuild.mjs'

const slowNetwork = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 100_000 }
const phone = { viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true, locale: 'zh-CN' }

const app = await preview({
  build: { outDir: testBuild() },
  preview: { port: 0, host: '127.0.0.1' },
  logLevel: 'error',
})
const baseURL = `http://127.0.0.1:${app.httpServer.address().port}`
const browser = await chromium.launch({
  executablePath: findBrowser(),
  args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
})

export async function takePhone({ slow = true } = {}) {
  const context = await browser.newContext({ ...phone, baseURL })
  const page = await context.newPage()
  const devtools = await context.newCDPSession(page)
  await devtools.send('Network.enable')
  if (slow) {
    await devtools.send('Network.emulateNetworkConditions', slowNetwork)
    await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  }
  return { page, devtools, top: () => page.locator('.page-host:not([inert])').last() }
}

export async function signIn({ page, top }, account) {
  await page.goto('/pages/login/user-code')
  await top().locator('input').nth(0).fill(account)
  await top().locator('input').nth(1).fill('zentrik2026')
  await top().getByRole('button', { name: '登录', exact: true }).click()
  await page.waitForURL('**/pages/index')
}

export const median = numbers => numbers.toSorted((a, b) => a - b)[Math.floor(numbers.length / 2)]
export const report = (what, value, aim) =>
  console.log(`${what.padEnd(58)} ${String(value).padStart(9)}   aim ${aim}`)

export const gallery = area => `/pages/gallery/index?area=${area}`

export async function flick(devtools, page, from, to) {
  const touch = (type, ...touchPoints) => devtools.send('Input.dispatchTouchEvent', { type, touchPoints })
  await touch('touchStart', { x: 200, y: from })
  for (let step = 1; step <= 8; step++) {
    await touch('touchMove', { x: 200, y: from + ((to - from) * step) / 8 })
    await page.waitForTimeout(8)
  }
  await touch('touchEnd')
  await page.waitForTimeout(400)
}

export async function scrollThrough({ page, devtools, top }, name, list, mostElements, leastRows = 50) {
  const firstRow = top().locator(`${list} [data-index]`).first()
  await firstRow.waitFor()
  await page.evaluate(list => {
    const inList = document.querySelector(list).getElementsByTagName('*')
    window.frames = []
    window.elements = 0
    let last = performance.now()
    requestAnimationFrame(function look(now) {
      window.frames.push(now - last)
      window.elements = Math.max(window.elements, inList.length)
      last = now
      requestAnimationFrame(look)
    })
  }, list)
  for (let i = 0; i < 12; i++) await flick(devtools, page, 780, 150)
  const { frames, elements } = await page.evaluate(() => ({
    frames: window.frames.slice(1).map(Math.round),
    elements: window.elements,
  }))
  const passed = await firstRow.getAttribute('data-index')
  if (Number(passed) < leastRows) throw new Error(`The list hardly scrolled: only ${passed} rows passed`)
  const slow = frames.filter(frame => frame > 50).length
  report(`${name}: the longest frame while ${passed} go by`, `${Math.max(...frames)} ms`, '50 ms')
  report(`${name}: frames above 50 ms, of ${frames.length}`, slow, '0')
  report(`${name}: elements of rows`, elements, mostElements)
  await page.context().close()
}

/** Taps an element by its text. Returns the time until another element is drawn, without the call to `path`. */
export const timeUntil = (page, among, text, drawn, path) =>
  page.evaluate(
    async ([among, text, drawn, path]) => {
      const onTop = selector => [...document.querySelectorAll(`.page-host:not([inert]) ${selector}`)]
      const target = onTop(among).findLast(element => element.textContent.trim() === text)
      performance.clearResourceTimings()
      const start = performance.now()
      target.click()
      while (!onTop(drawn).some(element => element.offsetParent)) await new Promise(requestAnimationFrame)
      await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
      const end = performance.now()
      const call = performance.getEntriesByType('resource').find(({ name }) => name.includes(path))
      return end - start - (call?.duration ?? 0)
    },
    [among, text, drawn, path],
  )

/** Measures the time from a keystroke until it is visible. */
export async function typeQuantity(page, quantity, where) {
  await page.evaluate(() => {
    window.answers = []
    const answered = ({ timeStamp }) =>
      requestAnimationFrame(() => setTimeout(() => window.answers.push(performance.now() - timeStamp)))
    document.addEventListener('keydown', answered, true)
  })
  await quantity.focus()
  for (let i = 0; i < 12; i++) {
    await page.keyboard.press(i % 3 ? '2' : 'Backspace')
    // a pause after every fourth key, so that the quantity takes effect
    await page.waitForTimeout(i % 4 ? 120 : 800)
  }
  const answers = await page.evaluate(() => window.answers)
  report(`typing a quantity in ${where}`, `${Math.round(median(answers))} ms`, '50 ms')
  await page.context().close()
}

export const closePhones = () => Promise.all(browser.contexts().map(context => context.close()))

export async function close() {
  await browser.close()
  await app.close()
}
