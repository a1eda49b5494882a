/*
 * Checks the data table in the gallery and on one page of the app: how few rows it draws, how
 * ticks, keyboard and swipes behave, and how it shares scrolling with its page. Only part of a
 * long table is in the document, so a row's place among the drawn rows is not its place in the
 * data, which data-index gives. Positions are polled because scrolling takes time to settle.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { signIn, takePhone, top } from './phone'

async function open() {
  const phone = await takePhone()
  await phone.goto('/pages/gallery/index?area=Tables')
  const table = phone.locator('.data-table').first()
  const rows = table.locator('[data-index]')
  await rows.first().waitFor()
  return { phone, table, rows }
}

async function swipe(phone: Page, y: number, from: number, to: number) {
  const devtools = await phone.context().newCDPSession(phone)
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: from, y }] })
  // The finger passes the halfway point first, so a swipe from 160 to 40 moves to 100 and then to
  // 40, as a drag and not one jump.
  for (const x of [(from + to) / 2, to])
    await devtools.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [{ x, y }] })
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

it('fills the page with few of 2,000 rows, and keeps the head and the ticks in sight', async () => {
  const { phone, table, rows } = await open()
  await expect.poll(() => table.evaluate(box => box.getBoundingClientRect().bottom)).toBeGreaterThan(820)
  expect(await phone.locator('.scroller').evaluate(page => page.scrollHeight - page.clientHeight)).toBe(0)
  expect(await rows.nth(2).getByRole('cell').nth(1).innerText()).toBe('-')

  // Ticking all counts 1,999 of the 2,000 rows, so one is left out.
  await table.getByRole('checkbox', { name: '全选' }).tap()
  await phone.getByText('已选 1999 项').waitFor()
  await table.evaluate(box => box.scrollTo(box.scrollWidth, box.scrollHeight / 2))
  await expect.poll(async () => Number(await rows.first().getAttribute('data-index'))).toBeGreaterThan(500)
  expect(await rows.count()).toBeLessThan(45)
  // rows.nth(10) is looked up afresh at each use, so it stays the same row only while the table
  // does not scroll.
  const tick = rows.nth(10).getByRole('checkbox')
  // The table now stands at its far right, so a checkbox at 0 or more shows that its column stays
  // put.
  expect((await tick.boundingBox())!.x).toBeGreaterThanOrEqual(0)
  expect((await table.locator('thead').boundingBox())!.y).toBe((await table.boundingBox())!.y)
  await tick.tap()
  await phone.getByText('已选 1998 项').waitFor()
  // these rows do not open anything, so a tap anywhere ticks them
  await rows.nth(10).getByRole('cell').nth(2).tap()
  await phone.getByText('已选 1999 项').waitFor()
  await tick.tap()
  expect(await table.getByRole('checkbox', { name: '全选' }).isChecked()).toBe(false)
})

it('explains a column, and scrolls by keyboard', async () => {
  const { phone, table } = await open()
  await table.getByRole('button', { name: '期初余额说明' }).tap()
  await phone.getByText('当月期初余额即为上月期末余额').waitFor()
  await phone.getByRole('group', { name: '表格' }).press('ArrowRight')
  await expect.poll(() => table.evaluate(box => box.scrollLeft)).toBeGreaterThan(0)
})

it('offers to delete the row that was swiped, and no other', async () => {
  const { phone, rows } = await open()
  await phone.getByRole('tab', { name: '@remove' }).tap()
  await expect.poll(() => rows.count()).toBe(3)
  await swipe(phone, (await rows.nth(1).boundingBox())!.y + 20, 160, 40)
  const remove = (index: number) => rows.nth(index).getByRole('button', { name: '删除' })
  await remove(1).waitFor()
  expect(await remove(0).isVisible()).toBe(false)
  await remove(1).press('Enter')
  await phone.getByRole('dialog').getByRole('button').last().tap()
  await expect
    .poll(() => rows.locator('td:first-child').allInnerTexts())
    .toEqual(['SP2025100000', 'SP2025100002'])
})

it('comes to the top of its page at the first swipe, and moves its rows at the next', async () => {
  const phone = await signIn('maker')
  await phone.goto('/pages/store-reconciliation-management/index')
  const table = top(phone).locator('.data-table')
  await table.locator('[data-index]').first().waitFor()
  // Two digits, the page's scroll and then the table's: 10 means that the page has moved and the
  // rows have not, 11 that both have.
  const place = () =>
    table.evaluate(box => [box.closest('.scroller')!.scrollTop > 0, box.scrollTop > 0].map(Number).join(''))
  const devtools = await phone.context().newCDPSession(phone)
  // The finger starts at 780 and travels up 600, which scrolls the content down; at 3000 pixels a
  // second this takes 0.2 s.
  const swipeUp = () =>
    devtools.send('Input.synthesizeScrollGesture', { x: 200, y: 780, yDistance: -600, speed: 3000 })
  await swipeUp()
  await expect.poll(place).toBe('10')
  await swipeUp()
  await expect.poll(place).toBe('11')
})
