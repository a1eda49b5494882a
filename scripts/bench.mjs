// How the built app feels on a slow phone: 4 x CPU slowdown, 1.6 Mbit/s, 150 ms round trip.
import { chromium } from 'playwright-core'
import { preview } from 'vite'
import { findBrowser } from './browser.mjs'

/**
 * Throughput is in bytes per second and latency in milliseconds: 200,000 bytes x 8 bits make the
 * 1.6 Mbit/s.
 */
const slowNetwork = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 100_000 }
const phone = { viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true, locale: 'zh-CN' }

/**
 * Port 0 lets the system pick a free port, so the address can only be read once the server
 * listens. `DIST` names another build directory to measure.
 */
const app = await preview({
  build: { outDir: process.env.DIST ?? 'dist' },
  preview: { port: 0, host: '127.0.0.1' },
  logLevel: 'error',
})
const baseURL = `http://127.0.0.1:${app.httpServer.address().port}`
const browser = await chromium.launch({ executablePath: findBrowser() })

/**
 * Each call opens a context of its own, so storage and cache of one measurement do not reach the
 * next; the caller closes it. `Network.enable` is needed for the events from which `signInPage`
 * counts its bytes.
 */
async function takePhone({ slow = true } = {}) {
  const context = await browser.newContext({ ...phone, baseURL })
  const page = await context.newPage()
  const devtools = await context.newCDPSession(page)
  await devtools.send('Network.enable')
  if (slow) {
    await devtools.send('Network.emulateNetworkConditions', slowNetwork)
    await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  }
  // Pages beneath the front one can stay in the document, marked `inert`. The selector skips them,
  // so that a text found on both is looked up in front only.
  return { page, devtools, top: () => page.locator('.page-host:not([inert])').last() }
}

async function signIn({ page, top }, account) {
  await page.goto('/pages/login/user-code')
  await top().locator('input').nth(0).fill(account)
  await top().locator('input').nth(1).fill('zentrik2026')
  // Without `exact` the name would match as a substring, and a button such as 账号登录 would fit as
  // well.
  await top().getByRole('button', { name: '登录', exact: true }).click()
  await page.waitForURL('**/pages/index')
}

/**
 * Sorts a copy, so the caller's array keeps its order. Of an even count it takes the upper middle
 * value: 1, 2, 3 and 4 give 3.
 */
const median = numbers => numbers.toSorted((a, b) => a - b)[Math.floor(numbers.length / 2)]
const report = (what, value, aim) =>
  console.log(`${what.padEnd(58)} ${String(value).padStart(9)}   aim ${aim}`)

/**
 * Every run takes a new phone, so nothing comes from the cache of the run before. All times count
 * from the start of the navigation.
 */
async function signInPage() {
  const runs = []
  for (let run = 0; run < 5; run++) {
    const { page, devtools } = await takePhone()
    let bytes = 0
    devtools.on('Network.loadingFinished', event => (bytes += event.encodedDataLength))
    // Runs before the page's own scripts. The browser reports a new entry for each larger paint,
    // so the latest one overwrites `window.largest`.
    await page.addInitScript(() => {
      new PerformanceObserver(list => (window.largest = list.getEntries().at(-1).startTime)).observe({
        type: 'largest-contentful-paint',
        buffered: true,
      })
    })
    await page.goto('/pages/login/index')
    await page.getByRole('button', { name: '账号登录' }).waitFor()
    // A timeout set in a frame callback fires once that frame is drawn, so the time includes the
    // drawing.
    const stands = await page.evaluate(
      () => new Promise(resolve => requestAnimationFrame(() => setTimeout(() => resolve(performance.now())))),
    )
    const until = bytes
    const first = await page.evaluate(
      () => performance.getEntriesByName('first-contentful-paint')[0].startTime,
    )
    runs.push({ first, stands, largest: await page.evaluate(() => window.largest), until })
    await page.context().close()
  }
  // Each field gets its own median, so the four figures may stem from different runs.
  const typical = field => median(runs.map(run => run[field]))
  report('sign-in page: first paint', `${Math.round(typical('first'))} ms`, '500 ms')
  report('sign-in page: stands', `${Math.round(typical('stands'))} ms`, '1300 ms')
  report('sign-in page: largest paint', `${Math.round(typical('largest'))} ms`, '1300 ms')
  report('sign-in page: on the wire until then', `${Math.round(typical('until') / 1000)} kB`, '120 kB')
}

/** From the tap to the first drawing of the next page, its code already there. */
async function nextPage() {
  const { page, top } = await takePhone()
  await page.goto('/pages/login/user-code')
  const times = []
  for (let run = 0; run < 7; run++) {
    await top().getByText('短信验证码登录').last().waitFor()
    // The listener must stand before the tap. The braces keep the callback from returning the
    // promise, or `evaluate` would wait for a tap that comes only afterwards.
    await page.evaluate(() => {
      window.shown = new Promise(resolve => {
        document.addEventListener(
          'click',
          event => {
            // The event's time stamp shares its clock with `performance.now()`, so the time a
            // click waits for a busy main thread counts too.
            const start = event.timeStamp
            const look = () =>
              document.querySelector('[data-page="/pages/login/sms-login"]')
                ? requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - start)))
                : requestAnimationFrame(look)
            look()
          },
          { once: true, capture: true },
        )
      })
    })
    await top().getByText('短信验证码登录').last().tap()
    times.push(await page.evaluate(() => window.shown))
    await page.waitForTimeout(400)
    await page.goBack()
    await page.waitForTimeout(400)
  }
  // The first run is dropped, since in it the page's code may still have to load.
  report('from a tap to the next page', `${Math.round(median(times.slice(1)))} ms`, '100 ms')
  await page.context().close()
}

async function memory() {
  const { page, devtools, top } = await takePhone({ slow: false })
  await page.goto('/pages/login/user-code')
  const used = async () => {
    // Garbage goes first, or objects already released would count as growth.
    await devtools.send('HeapProfiler.collectGarbage')
    const { usedSize } = await devtools.send('Runtime.getHeapUsage')
    const { nodes } = await devtools.send('Memory.getDOMCounters')
    return { usedSize, nodes }
  }
  const openAndClose = async times => {
    for (let i = 0; i < times; i++) {
      await top().getByText('短信验证码登录').last().tap()
      await page.locator('[data-page="/pages/login/sms-login"]').waitFor()
      await page.waitForTimeout(250)
      await page.goBack()
      await page.waitForTimeout(250)
    }
  }
  // Ten rounds before the first reading let code and caches that are filled once settle, so the
  // difference shows what the 50 further rounds leave behind.
  await openAndClose(10)
  const before = await used()
  await openAndClose(50)
  const after = await used()
  report(
    'memory after 50 pages opened and closed',
    `${Math.round((after.usedSize - before.usedSize) / 1000)} kB`,
    'no growth',
  )
  report('elements after 50 pages opened and closed', after.nodes - before.nodes, '0')
  await page.context().close()
}

const gallery = area => `/pages/gallery/index?area=${area}`

/**
 * Moves the finger in eight equal steps: from 780 to 150 each is 78.75 pixels, so the first lands
 * at 701.25. `touchEnd` carries an empty list, as no finger is left.
 */
async function flick(devtools, page, from, to) {
  const touch = (type, ...touchPoints) => devtools.send('Input.dispatchTouchEvent', { type, touchPoints })
  await touch('touchStart', { x: 200, y: from })
  for (let step = 1; step <= 8; step++) {
    await touch('touchMove', { x: 200, y: from + ((to - from) * step) / 8 })
    await page.waitForTimeout(8)
  }
  await touch('touchEnd')
  await page.waitForTimeout(400)
}

/** Signed in, so that the watermark lies over the rows as it does in use. */
async function longList() {
  const { page, devtools, top } = await takePhone()
  await signIn({ page, top }, 'provider')
  await page.goto(gallery('Lists'))
  await top().getByRole('button', { name: '5000 条' }).tap()
  await top().locator('.row').first().waitFor()
  await page.evaluate(() => {
    window.frames = []
    window.elements = 0
    let last = performance.now()
    // Records the gap between successive frames and the highest number of elements in the list at
    // one time.
    requestAnimationFrame(function look(now) {
      window.frames.push(now - last)
      window.elements = Math.max(window.elements, document.querySelectorAll('.paged-list *').length)
      last = now
      requestAnimationFrame(look)
    })
  })
  for (let i = 0; i < 12; i++) await flick(devtools, page, 780, 150)
  const { frames, elements } = await page.evaluate(() => ({
    frames: window.frames.slice(1).map(Math.round),
    elements: window.elements,
  }))
  const passed = await top().locator('.row').first().getAttribute('data-index')
  // A list that stands still has short frames too, so the figures count only if the flicks moved
  // it.
  if (Number(passed) < 50) throw new Error(`The list hardly moved: only ${passed} rows went by`)
  const slow = frames.filter(frame => frame > 50).length
  report(`5,000 rows: the longest frame while ${passed} go by`, `${Math.max(...frames)} ms`, '50 ms')
  report(`5,000 rows: frames above 50 ms, of ${frames.length}`, slow, '0')
  report('5,000 rows: elements of rows', elements, '1500')
  await page.context().close()
}

async function picker() {
  const { page, top } = await takePhone()
  await page.goto(gallery('Choosing'))
  await top().getByText('1000 个选项').waitFor()
  const times = []
  for (let run = 0; run < 7; run++) {
    times.push(
      await page.evaluate(async () => {
        const frame = () => new Promise(resolve => requestAnimationFrame(resolve))
        const start = performance.now()
        const buttons = [...document.querySelectorAll('button')]
        buttons.find(button => button.textContent.includes('1000 个选项')).click()
        while (!document.querySelector('[role=dialog] .row')) await frame()
        await frame()
        return performance.now() - start
      }),
    )
    await page.waitForTimeout(600)
    await page.goBack()
    // A row of the old dialog still in the document would end the next run at once.
    await page.waitForTimeout(600)
  }
  report('a picker of 1,000 options opens', `${Math.round(median(times))} ms`, '150 ms')
  await page.context().close()
}

/** The backend's own time is what passes while its calls are under way. */
async function catalogue() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'provider')
  const tile = top().getByText('备件下单').first()
  const times = []
  for (let run = 0; run < 6; run++) {
    await tile.waitFor()
    await page.waitForTimeout(1500)
    times.push(
      await page.evaluate(async () => {
        // The browser's list of resource entries has a limited size and takes no new ones once it
        // is full.
        performance.clearResourceTimings()
        const tiles = [...document.querySelectorAll('.page-host:not([inert]) *')]
        const start = performance.now()
        // Ancestors come before their descendants in `tiles`, so the last match is the innermost
        // element with this text.
        tiles.findLast(element => element.textContent.trim() === '备件下单').click()
        const frame = () => new Promise(resolve => requestAnimationFrame(resolve))
        while (!document.querySelector('[data-page$="item-list/index"] .product-item')) await frame()
        await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
        const end = performance.now()
        const calls = performance
          .getEntriesByType('resource')
          .filter(({ name, startTime }) => name.includes('/zentrik-') && startTime >= start)
          .sort((a, b) => a.startTime - b.startTime)
        // Adds up the time in which at least one call was under way, overlaps once, for which the
        // calls must be sorted by start. With a start at 0 and calls at 10–60 and 40–100, `waited`
        // grows by 50 and then 40; rows drawn at 120 leave 30 ms. A call that ends before `until`
        // adds 0.
        let [waited, until] = [0, start]
        for (const { startTime, responseEnd } of calls) {
          waited += Math.max(0, Math.min(responseEnd, end) - Math.max(startTime, until))
          until = Math.max(until, responseEnd)
        }
        return end - start - waited
      }),
    )
    await page.goBack()
  }
  report('catalogue: first rows, beyond the backend', `${Math.round(median(times.slice(1)))} ms`, '400 ms')
  await page.context().close()
}

/** From a key to the screen that shows it, in a cart of 200 lines of which all are ticked. */
async function cart() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'agent')
  await page.goto('/pages/service-provider-inventory/spare-parts/shop-cart/index')
  await top().locator('.all [role=checkbox]').tap()
  await page.evaluate(() => {
    window.answers = []
    const answered = ({ timeStamp }) =>
      requestAnimationFrame(() => setTimeout(() => window.answers.push(performance.now() - timeStamp)))
    document.addEventListener('keydown', answered, true)
  })
  const quantity = top().getByRole('article').nth(1).getByRole('textbox')
  await quantity.focus()
  for (let i = 0; i < 12; i++) {
    // Keys 0, 3, 6 and 9 delete a character, and the other eight type a 2.
    await page.keyboard.press(i % 3 ? '2' : 'Backspace')
    // every fourth key is followed by a pause, after which the quantity counts
    await page.waitForTimeout(i % 4 ? 120 : 800)
  }
  const answers = await page.evaluate(() => window.answers)
  report('typing a quantity in a cart of 200 lines', `${Math.round(median(answers))} ms`, '50 ms')
  await page.context().close()
}

/**
 * The keys are the names the command line takes: `memory cart` runs those two, in the order given
 * here, and no name runs all.
 */
const parts = { signInPage, nextPage, memory, longList, picker, catalogue, cart }
const wanted = process.argv.slice(2)
for (const [name, measure] of Object.entries(parts))
  if (!wanted.length || wanted.includes(name)) await measure()
await browser.close()
await app.close()
process.exit(0)
