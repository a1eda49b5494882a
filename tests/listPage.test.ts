import { expect, it } from 'vitest'
import { signIn, swipeLeft, takePhone, top } from './phone'

async function open(sample: string) {
  const phone = await takePhone()
  await phone.goto('/pages/gallery/index?area=ListPages')
  await phone.getByRole('button', { name: sample, exact: true }).tap()
  const list = phone.locator('.phone')
  return {
    phone,
    list,
    box: list.getByRole('searchbox'),
    press: (name: string) => phone.getByRole('button', { name, exact: true }).last().tap(),
    loads: async () => Number((await phone.getByText(/\d+ loads/).textContent())!.match(/\d+/)![0]),
    see: (text: string) => phone.getByText(text).filter({ visible: true }).first().waitFor(),
  }
}

it('searches cards while typing, ticks them, and deletes one by a swipe', async () => {
  const { phone, list, box, press, see } = await open('卡片')
  const cards = list.getByRole('article')
  const tick = (card: number) => cards.nth(card).getByRole('checkbox').tap()
  await box.fill('SP202510000')
  await tick(0)
  await see('已选 1')
  await box.fill('SP202510001')
  await cards.first().getByText('SP2025100010').waitFor()
  await see('已选 0')
  await tick(0)
  await tick(1)
  await see('已选 2')

  // neither a tap on a disabled action nor the end of a swipe opens the card
  await cards.nth(1).getByRole('button', { name: '编辑', disabled: true }).tap({ force: true })
  await swipeLeft(cards.first(), 60)
  await list.getByRole('button', { name: '删除' }).first().click()
  await press('确定')
  await see('已选 1')
  expect(await phone.locator('.page-host').count()).toBe(1)
})

it('searches a table on leaving the box, and renews it on return with its place and its ticks', async () => {
  const { phone, list, box, loads, see } = await open('表格')
  await see('共 200 单')
  await box.fill('宁波')
  await box.blur()
  await see('共 50 单')
  const before = await loads()
  await box.fill('绍兴')
  await box.press('Enter')
  await see('绍兴柯桥')
  // one search, whose rows are so low that the next page is wanted at once
  await expect.poll(loads).toBe(before + 2)

  await list.getByRole('checkbox', { name: '全选' }).tap()
  await see('已选 40')
  const frame = list.locator('.data-table')
  await frame.evaluate(element => element.scrollTo(0, 150))
  await list.getByText('SP2025100015').tap()
  await expect.poll(() => phone.locator('.page-host').count()).toBe(2)
  const [place, asked] = [await frame.evaluate(element => element.scrollTop), await loads()]
  await phone.goBack()
  await expect.poll(loads).toBe(asked + 1)
  expect(await frame.evaluate(element => element.scrollTop)).toBe(place)
  await see('已选 40')
})

it.each([
  ['全部', '.data-table'],
  ['有备注', '.scroller'],
])('leaves the search mode for the tab %s as it was', async (tab, scrolled) => {
  const { phone, list, box, press, see } = await open('查询模式')
  await list.getByRole('tab', { name: tab }).tap()
  await see('SP2025100001')
  const frame = list.locator(scrolled).first()
  await expect.poll(() => frame.evaluate(element => (element.scrollTo(0, 300), element.scrollTop))).toBe(300)

  await box.tap()
  await list.getByRole('heading', { name: '查询' }).waitFor()
  await box.press('Enter')
  await see('请输入单号')
  await box.fill('SP2025100199')
  await box.press('Enter')
  await list.getByRole('cell', { name: 'SP2025100199' }).waitFor()

  await press('清空')
  await list.getByRole('button', { name: 'SP2025100199' }).waitFor()
  await press('清空')
  await see('确定要清空 工单 的所有搜索记录吗？')
  await press('确定')
  await see('清空成功')

  await phone.goBack()
  await top(phone).getByRole('heading', { name: '我的工单' }).waitFor()
  await expect.poll(() => frame.evaluate(element => element.scrollTop)).toBe(300)
})

it('opens a card by a tap on its number, and copies the number by its icon', async () => {
  const { phone, list, see } = await open('查询模式')
  await list.getByRole('tab', { name: /有备注/ }).tap()
  const number = list.getByRole('heading', { level: 3 }).first()
  await number.getByRole('button', { name: /^复制/ }).tap()
  await see('复制成功')
  expect(await phone.locator('.page-host').count()).toBe(1)
  await number.tap({ position: { x: 10, y: 10 } })
  await expect.poll(() => phone.locator('.page-host').count()).toBe(2)
})

it('drops a day that stands alone, where a list takes only whole spans', async () => {
  const phone = await signIn('maker')
  await phone.goto('/pages/store-change/list/index')
  const filter = top(phone).getByRole('button', { name: /^筛选/ })
  const day = phone.getByRole('button', { name: '起始日期', exact: true })
  await filter.tap()
  await day.tap()
  await phone.getByRole('button', { name: '确定' }).last().tap()
  await day.waitFor({ state: 'hidden' })
  await phone.getByRole('button', { name: '确定' }).last().tap()
  await phone.getByRole('dialog').waitFor({ state: 'hidden' })
  await filter.tap()
  await day.waitFor()
})
