/*
 * Measures single interface pieces on the gallery pages, apart from the business pages: scrolling
 * a long list, scrolling a wide table, and opening a picker with many options. The two scroll
 * cases share one way to open the gallery and leave the measuring to scrollThrough. The picker
 * keeps its own clock inside the browser.
 */
import { gallery, median, report, scrollThrough, signIn, takePhone } from '../phone.mjs'

/** Signs in first, so that the watermark is above the rows, as in use. */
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

export async function picker() {
  const { page, top } = await takePhone()
  await page.goto(gallery('Choosing'))
  await top().getByText('1000 个选项').waitFor()
  const times = []
  for (let run = 0; run < 7; run++) {
    times.push(
      await page.evaluate(async () => {
        // Resolves at the start of the next frame, so the loop below looks once per frame and lets
        // the browser draw in between.
        const frame = () => new Promise(resolve => requestAnimationFrame(resolve))
        const start = performance.now()
        const buttons = [...document.querySelectorAll('button')]
        buttons.find(button => button.textContent.includes('1000 个选项')).click()
        while (!document.querySelector('[role=dialog] .row')) await frame()
        // A row that is found in the document is not drawn yet. One more frame puts its painting
        // inside the measured time.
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
