import { flick, gallery, median, report, signIn, takePhone } from '../phone.mjs'

/** Signed in, so that the watermark lies over the rows as it does in use. */
async function openGallery(area) {
  const phone = await takePhone()
  await signIn(phone, 'provider')
  await phone.page.goto(gallery(area))
  return phone
}

export async function longList() {
  const phone = await openGallery('Lists')
  await phone.top().getByRole('button', { name: '5000 条' }).tap()
  await scrollThrough(phone, '5,000 rows', '.paged-list', '1500')
}

export async function wideTable() {
  await scrollThrough(await openGallery('Tables'), '2,000 x 20 cells', '.data-table', '4000')
}

async function scrollThrough({ page, devtools, top }, name, list, mostElements) {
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
  if (Number(passed) < 50) throw new Error(`The list hardly moved: only ${passed} rows went by`)
  const slow = frames.filter(frame => frame > 50).length
  report(`${name}: the longest frame while ${passed} go by`, `${Math.max(...frames)} ms`, '50 ms')
  report(`${name}: frames above 50 ms, of ${frames.length}`, slow, '0')
  report(`${name}: elements of rows`, elements, mostElements)
  await page.context().close()
}

export async function picker() {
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
    await page.waitForTimeout(600)
  }
  report('a picker of 1,000 options opens', `${Math.round(median(times))} ms`, '150 ms')
  await page.context().close()
}
