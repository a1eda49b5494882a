import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { inspect } from './inspect'
import { loseAnswer, loseCall, sentTo } from './network'
import { answer, button, phoneOn, see, signIn, signInFor, tap, top } from './phone'

const folder = '/pages/agent-provider-inventory/forecast-management'
const [form, list] = [`${folder}/forecast-submission/index`, `${folder}/monthly-list/index`]
const merchant = '苏州新程电动车有限公司'
const cards = (phone: Page) => top(phone).getByRole('article')
const unfold = (card: ReturnType<typeof cards>) => card.getByRole('button', { expanded: false }).tap()
async function scrollTo(phone: Page, text: string) {
  const card = cards(phone).filter({ hasText: text }).first()
  await expect
    .poll(
      async () => {
        if (await card.count()) return true
        await top(phone)
          .locator('.app-page > .scroller')
          .evaluate(box => box.scrollBy(0, 600))
        return false
      },
      { timeout: 30_000 },
    )
    .toBe(true)
  return card
}

test('a forecast outlives a restart, is submitted on the 26th and changed by a colleague', async () => {
  const phone = await phoneOn(26)
  const faults = await inspect(phone)
  await signIn('agent', phone)
  await phone.goto(form)
  await unfold(cards(phone).first())
  const boxes = cards(phone).first().getByRole('textbox')
  for (const [typed, counted] of [
    ['abc', '0'],
    ['1234567', '99999'],
    ['12.7', '12'],
  ] as const) {
    await boxes.first().fill(typed)
    await boxes.first().blur()
    expect(await boxes.first().inputValue()).toBe(counted)
  }
  const later = await scrollTo(phone, 'T6 货运三轮')
  await unfold(later)
  await tap(later, '增加')
  await see(phone, '短交通：1')
  await top(phone)
    .locator('.app-page > .scroller')
    .evaluate(box => box.scrollTo(0, 0))
  await cards(phone).filter({ hasText: 'L7 Pro' }).getByRole('textbox').first().waitFor()

  await loseCall(phone, '/modelPredicateQueryPage')
  await phone.reload()
  await see(phone, '整车：12')
  await top(phone).getByText('已选中商品').tap()
  await expect.poll(() => cards(phone).count()).toBe(2)
  await unfold(cards(phone).first())
  expect(await boxes.inputValue()).toBe('12')
  expect(await faults()).toEqual([])

  const sent = sentTo<object[]>(phone, /\/submit$/)
  await boxes.fill('20')
  // while the quantity box still has the focus
  await button(phone, '提交月度预测').dispatchEvent('click')
  await phone.waitForURL(`**${list}`)
  expect(sent).toMatchObject([[{ modelCode: 'L7-1', demandQuantity: 20 }, { demandQuantity: 1 }]])
  await cards(phone).first().getByText('已提报').tap()
  await see(phone, '共 21 辆车，型号 2 类（ L7 Pro: 20 辆，T6 货运三轮: 1 辆 ）')
  expect(await faults()).toEqual([])

  const manager = await signInFor('manager', merchant, await phoneOn(27))
  await manager.goto(phone.url())
  await tap(manager, '编辑')
  await unfold(cards(manager).first())
  await cards(manager).first().getByRole('textbox').nth(1).fill('5')
  const edits = sentTo(manager, /\/submit\?forecastNo=\w/)
  await loseAnswer(manager, '/submit')
  await tap(manager, '保存修改')
  await answer(manager, '服务器无响应')
  await see(manager, '整车：25')
  await tap(manager, '保存修改')
  await see(manager, /共 26 辆车/)
  expect(edits).toHaveLength(2)

  await phone.goBack()
  await see(cards(phone).first(), '26')
  await phone.goBack()
  await phone.waitForURL('**/pages/index')
  await phone.goto(form)
  await cards(phone).first().waitFor()
  expect(await top(phone).getByRole('status').innerText()).toBe('¥0.00')
})

test('on the 24th nothing can be submitted or edited; an edit by its address has its own lines', async () => {
  const phone = await signIn('agent', await phoneOn(24))
  await phone.goto(form)
  await button(phone, '重置选中商品').waitFor()
  expect(await button(phone, '提交月度预测').count()).toBe(0)

  await phone.goto(list)
  await cards(phone).getByText('已驳回').tap()
  await see(phone, '预测需求明细')
  expect(await button(phone, '编辑').count()).toBe(0)

  const { search } = new URL(phone.url())
  await phone.goto(form + search)
  await see(phone, /整车：\d+/)
  await phone.goto(form + search.replace(/1$/, '2'))
  await see(phone, '预测单不存在')
  expect(await top(phone).locator('footer').count()).toBe(0)
})

test('a category narrows the series and collections, and drops those chosen before', async () => {
  const phone = await signIn('agent')
  await phone.goto(form)
  await cards(phone).first().waitFor()
  const asked = sentTo(phone, '/modelPredicateQueryPage')
  await top(phone).getByRole('searchbox').fill(' m5 ')
  await tap(phone, '筛选')
  const sheet = phone.getByRole('dialog')
  const chip = (name: string) => sheet.getByRole('button', { name, exact: true })
  for (const name of ['领航', '都市', 'L7', 'M5', '电动自行车']) await chip(name).tap()
  await chip('L7').waitFor({ state: 'detached' })
  expect(await chip('领航').count()).toBe(0)
  await chip('确定').tap()
  await expect
    .poll(() => asked.at(-1))
    .toEqual({
      current: 1,
      size: 20,
      items: [{ field: 'modelName', fieldQueryType: 3, fieldValue: 'M5' }],
      modelCodes: [],
      globalCarStatusList: [],
      partCodeList: [],
      productCategoryCodes: ['A02'],
      productSeriesCodes: ['M'],
      productCollections: ['M5'],
    })
  await see(cards(phone).first(), 'M5 通勤版')
})
