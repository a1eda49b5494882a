/*
 * Times how long a task order takes to open, once as a detail page for a store and once as a panel
 * in the maker's approval. Both functions prepare their list first, then hand timeOpenings a way
 * to find the entry and a selector that marks the opened content. That helper opens the entry,
 * goes back and repeats, so the list must still show the entry after a step back.
 */
import { median, report, signIn, takePhone } from '../phone.mjs'
import { timeToShow } from '../timeToShow.mjs'

/** The times to open a page, without the first one, which also loads the page's code. */
async function timeOpenings(page, target, selector) {
  // The target is a function, so each use asks for the entry anew after the page has changed.
  const times = []
  for (let run = 0; run < 6; run++) {
    await target().waitFor()
    await page.waitForTimeout(1500)
    times.push(await timeToShow(target(), selector))
    await page.goBack()
  }
  return `${Math.round(median(times.slice(1)))} ms`
}

export async function taskDetail() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'store')
  await page.goto('/pages/task-order/task-list/index')
  const time = await timeOpenings(page, () => top().getByText('RW2570004'), '[role=tabpanel] .fold-card')
  report('task order: its detail, beyond the backend', time, '300 ms')
  await page.context().close()
}

export async function taskApproval() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'maker')
  // the longest process has six records when it waits, so two copies are added
  await page.route('**/detailByFlowNo*', async route => {
    const json = await (await route.fetch()).json()
    const records = json.data.taskResponsibilityRecordVOList
    // Takes the last two records again, so six become eight. The other fields of the reply stay as
    // they are.
    records.push(...records.slice(-2))
    await route.fulfill({ json })
  })
  await page.goto('/pages/todo/index')
  await top().getByPlaceholder('请输入订单号').fill('RWS2570017')
  // Looks within the current top page each time; first() settles the case where several buttons
  // carry this number.
  const task = () => top().getByRole('button', { name: 'RWS2570017' }).first()
  report(
    'task order: the panel in an approval, beyond the backend',
    await timeOpenings(page, task, '.progress-line'),
    '400 ms',
  )
  await page.context().close()
}
