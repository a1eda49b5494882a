/*
 * Measures the app's frame rather than its business pages: the load of the sign-in page, the
 * change from one page to the next, and what stays in memory after many such changes. It needs no
 * account, because it stays on the login pages. The load is measured on a new phone per run, while
 * the other two reuse one page, since repeated use is what they are about. Memory is read through
 * the browser's devtools, both as a total and as data alone.
 */
import { median, report, takePhone } from '../phone.mjs'

export async function signInPage() {
  const runs = []
  for (let run = 0; run < 5; run++) {
    const { page, devtools } = await takePhone()
    let bytes = 0
    // Adds up the encoded size, which is what came over the network, not the size after unpacking.
    // The listener must be there before the page is opened.
    devtools.on('Network.loadingFinished', event => (bytes += event.encodedDataLength))
    // Runs before the page's own scripts. The browser reports a new entry whenever a larger
    // element is painted, so the last one kept is the largest.
    await page.addInitScript(() => {
      new PerformanceObserver(list => (window.largest = list.getEntries().at(-1).startTime)).observe({
        type: 'largest-contentful-paint',
        buffered: true,
      })
    })
    await page.goto('/pages/login/index')
    await page.getByRole('button', { name: '账号登录' }).waitFor()
    // In the page, performance.now() counts from the start of the navigation, so this value is the
    // whole time until the button is there and a frame has passed.
    const stands = await page.evaluate(
      () => new Promise(resolve => requestAnimationFrame(() => setTimeout(() => resolve(performance.now())))),
    )
    // Keeps the count at this moment, because the listener goes on adding while the other values
    // are read.
    const until = bytes
    const first = await page.evaluate(
      () => performance.getEntriesByName('first-contentful-paint')[0].startTime,
    )
    runs.push({ first, stands, largest: await page.evaluate(() => window.largest), until })
    await page.context().close()
  }
  // Takes the median of each field on its own, so the four reported values can come from different
  // runs.
  const typical = field => median(runs.map(run => run[field]))
  report('sign-in page: first paint', `${Math.round(typical('first'))} ms`, '500 ms')
  report('sign-in page: stands', `${Math.round(typical('stands'))} ms`, '1300 ms')
  report('sign-in page: largest paint', `${Math.round(typical('largest'))} ms`, '1300 ms')
  report('sign-in page: on the wire until then', `${Math.round(typical('until') / 1000)} kB`, '95 kB')
}

/** The time from a tap until the next page is first drawn. Its code has already been loaded. */
export async function nextPage() {
  const { page, top } = await takePhone()
  await page.goto('/pages/login/user-code')
  const times = []
  for (let run = 0; run < 7; run++) {
    await top().getByText('短信验证码登录').last().waitFor()
    // The listener has to be in place before the tap. The promise is kept on the window and not
    // returned, as evaluate would otherwise wait here for a click that comes only later.
    await page.evaluate(() => {
      window.shown = new Promise(resolve => {
        document.addEventListener(
          'click',
          event => {
            const start = event.timeStamp
            // Looks once per frame for the next page, and stops the clock only after a further
            // frame and a timeout, so that its drawing counts.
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
    // Here the promise is returned, so this waits until the page has been shown.
    times.push(await page.evaluate(() => window.shown))
    await page.waitForTimeout(400)
    await page.goBack()
    await page.waitForTimeout(400)
  }
  report('from a tap to the next page', `${Math.round(median(times.slice(1)))} ms`, '100 ms')
  await page.context().close()
}

/**
 * The size of the data on the heap. The rest belongs to the browser, mostly machine code. That grows for hundreds of
 * pages, as the browser compiles more functions that are often used.
 */
async function dataOnHeap(devtools) {
  // The snapshot arrives as pieces of one JSON text, which can be parsed only when the command has
  // finished.
  let text = ''
  const collect = ({ chunk }) => (text += chunk)
  devtools.on('HeapProfiler.addHeapSnapshotChunk', collect)
  await devtools.send('HeapProfiler.takeHeapSnapshot')
  devtools.off('HeapProfiler.addHeapSnapshotChunk', collect)
  const { snapshot, nodes } = JSON.parse(text)
  const { node_fields: fields, node_types: types } = snapshot.meta
  const [type, size] = [fields.indexOf('type'), fields.indexOf('self_size')]
  let bytes = 0
  // The nodes are one flat list of numbers, with a fixed group for each node. With seven fields,
  // the groups start at 0, 7, 14 and so on. The type is itself a number, which the table of type
  // names translates.
  for (let at = 0; at < nodes.length; at += fields.length)
    if (!['code', 'native'].includes(types[type][nodes[at + type]])) bytes += nodes[at + size]
  return bytes
}

export async function memory() {
  const { page, devtools, top } = await takePhone({ slow: false })
  await page.goto('/pages/login/user-code')
  const used = async () => {
    // Clears what is no longer referenced, so that the difference shows what is really kept.
    await devtools.send('HeapProfiler.collectGarbage')
    const { usedSize } = await devtools.send('Runtime.getHeapUsage')
    const { nodes } = await devtools.send('Memory.getDOMCounters')
    return { usedSize, nodes, data: await dataOnHeap(devtools) }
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
  // Ten rounds come before the first reading, so that code and caches filled by the first openings
  // do not count as growth.
  await openAndClose(10)
  const before = await used()
  await openAndClose(50)
  const after = await used()
  report(
    'memory after 50 pages opened and closed',
    `${Math.round((after.usedSize - before.usedSize) / 1000)} kB`,
    'no growth',
  )
  report(
    'of that, data and not compiled code',
    `${Math.round((after.data - before.data) / 1000)} kB`,
    'no growth',
  )
  report('elements after 50 pages opened and closed', after.nodes - before.nodes, '0')
  await page.context().close()
}
