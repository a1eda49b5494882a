// Measurements that need all pages: their size, and the memory that is left after a day of use.
import { readFileSync } from 'node:fs'
import { median, report, signIn, takePhone } from '../phone.mjs'

const routes = readFileSync(new URL('../../../src/app/routes.ts', import.meta.url), 'utf8')
const businessPages = [...routes.matchAll(/'(pages\/[^']+)'/g)]
  .map(([, path]) => `/${path}`)
  .filter(path => !/^\/pages\/(login|error-page)\//.test(path))

/** The area of a page. The two sides' folders contain several areas each. */
const areaOf = path => path.match(/^\/pages\/((?:\w+-\w+-inventory\/)?[^/]+)/)[1]

/** Runs in the browser: the files that were loaded until the first page was visible, with their sizes. */
function weighFirstPage() {
  window.weighed = new Promise(resolve => {
    new MutationObserver((_, observer) => {
      const page = document.querySelector('.page-host')?.dataset.page
      if (!page) return
      observer.disconnect()
      const files = [
        ...performance.getEntriesByType('navigation'),
        ...performance.getEntriesByType('resource'),
      ]
      resolve({ page, files: files.map(({ name, transferSize }) => [name, transferSize]) })
    }).observe(document, { childList: true, subtree: true })
  })
}

const kB = files => Math.round([...files].reduce((sum, [, bytes]) => sum + bytes, 0) / 1000)
const heaviest = weights => [...weights].sort((a, b) => b[1] - a[1])[0]

export async function coldPages() {
  const pages = new Map()
  const loadedAnyway = new Set()
  for (const account of ['maker', 'provider', 'agent', 'store', 'agentstore', 'direct']) {
    const phone = await takePhone({ slow: false })
    const { page, devtools } = phone
    await signIn(phone, account)
    await page.waitForTimeout(2000)
    const loaded = await page.evaluate(() => performance.getEntriesByType('resource').map(({ name }) => name))
    loaded.forEach(name => loadedAnyway.add(name))
    await page.addInitScript(weighFirstPage)
    for (const path of businessPages.filter(path => !pages.has(path))) {
      await devtools.send('Network.clearBrowserCache')
      await page.goto(path, { waitUntil: 'commit' })
      const first = await page.evaluate(() => window.weighed)
      // a user without the right for a page gets another one
      if (first.page === path) pages.set(path, first.files)
    }
    await page.context().close()
  }

  const added = new Map()
  for (const [path, files] of pages) {
    // a file is listed again, without a size, when it is taken from the cache
    const own = files.filter(([name, bytes]) => bytes && name.includes('/assets/') && !loadedAnyway.has(name))
    added.set(areaOf(path), new Map([...(added.get(areaOf(path)) ?? []), ...own]))
  }
  const weights = [...pages].map(([path, files]) => [path, kB(files)])
  const [page, weight] = heaviest(weights)
  const [area, addition] = heaviest([...added].map(([area, files]) => [area, kB(files)]))
  report(
    `a link opened cold: median of ${pages.size} of ${businessPages.length} pages`,
    `${median(weights.map(([, weight]) => weight))} kB`,
    '300 kB',
  )
  report(`a link opened cold: ${page}`, `${weight} kB`, '300 kB')
  report(`the area that adds most: ${area}`, `${addition} kB`, '60 kB')
}

/** Runs in the browser: the time from a tap on a tile until its page is first drawn. Undefined if it opens no page. */
async function timeTile(tile) {
  const here = tile.closest('.page-host')
  const start = performance.now()
  tile.click()
  while (!here.inert) {
    if (performance.now() - start > 5000) return undefined
    await new Promise(requestAnimationFrame)
  }
  await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
  return performance.now() - start
}

/** Runs in the browser: goes back to the app centre. The first step back may only close a sheet of the page. */
async function comeBack(tile) {
  for (let steps = 0; tile.closest('.page-host').inert; steps++) {
    if (steps === 4) throw new Error(`Could not go back from ${location.pathname}`)
    history.back()
    await new Promise(resolve => setTimeout(resolve, 700))
  }
}

/** Opens every tile of the app centre twice. The first time loads the code and fills the caches. */
export async function wholeMenu() {
  const centre = '[data-page="/pages/home/apps/index"]'
  for (const account of ['maker', 'agent', 'store']) {
    const phone = await takePhone({ slow: false })
    const { page, devtools } = phone
    await signIn(phone, account)
    await page.goto('/pages/home/apps/index')
    await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
    // the finance board is a tab, and opening it closes the app centre
    const tiles = page
      .locator(`${centre} .card:not(:first-of-type) button:has(.app-icon)`)
      .filter({ hasNotText: '财务看板' })
    await tiles.first().waitFor()

    async function round() {
      const times = []
      for (const tile of await tiles.all()) {
        const time = await tile.evaluate(timeTile)
        if (time) times.push([(await tile.textContent()).trim(), Math.round(time)])
        await page.waitForTimeout(600)
        await tile.evaluate(comeBack)
      }
      // until the last toast has disappeared
      await page.waitForTimeout(3000)
      await devtools.send('HeapProfiler.collectGarbage')
      await devtools.send('HeapProfiler.collectGarbage')
      const { usedSize } = await devtools.send('Runtime.getHeapUsage')
      return { times, usedSize, ...(await devtools.send('Memory.getDOMCounters')) }
    }
    const first = await round()
    const { times, usedSize, nodes } = await round()
    const [slowest, longest] = heaviest(times)
    report(
      `${account}: from a tile to its page, median of ${times.length}`,
      `${median(times.map(([, time]) => time))} ms`,
      '100 ms',
    )
    report(`${account}: from a tile to its page, ${slowest}`, `${longest} ms`, '100 ms')
    report(
      `${account}: the second round adds to the heap`,
      `${Math.round((usedSize - first.usedSize) / 1000)} kB`,
      '1000 kB',
    )
    report(`${account}: elements that it leaves behind`, nodes - first.nodes, '0')
    await page.context().close()
  }
}
