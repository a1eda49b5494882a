import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { tab } from './forms'
import { inspect } from './inspect'
import { loseAnswer, loseCall, sentTo } from './network'
import { answer, listed, said, see, sheet, signIn, signInFor, tap, top } from './phone'
import {
  agentPages,
  beginSale,
  confirmSale,
  enterCode,
  pickGoods,
  storePages,
} from './steps/orderAndSellVehicles'
import type { PageQuery } from '@/api/query'
import type { RetailOutboundRecord } from '@/api/stockRetail'

const storeName = '新程工业园区店'
const charger = '快速充电器 48V12Ah 天能'
const vins = ['LZTM52AB5RA200614', 'LZTM52AB5RA200613', 'LZTM52AB5RA200612'] as const

/** The count on the tab "全部", when the agent views this store. */
async function stockOfStore(agent: Page) {
  await agent.goto(`${agentPages}/inventory-list/index`)
  await tab(agent, '门店')
  await top(agent).getByText('全部门店').tap()
  const answered = agent.waitForResponse(reply => !!reply.request().postData()?.includes('MD320571'))
  await sheet(agent, '门店').getByText(storeName).tap()
  const { data } = (await (await answered).json()) as { data: { categoryCountList: { totalQty: number }[] } }
  const count = data.categoryCountList.reduce((sum, one) => sum + one.totalQty, 0)
  await top(agent)
    .getByRole('tab', { name: new RegExp(`^全部\\s*${count}$`) })
    .waitFor()
  return count
}

it(
  'sells a unit and two chargers by way of a draft, and the agent sees it',
  { timeout: 120_000 },
  async () => {
    const agent = await signIn('agent')
    const before = await stockOfStore(agent)

    const phone = await signIn('agentstore')
    const faults = await inspect(phone)
    const saved = sentTo<RetailOutboundRecord>(phone, '/retailOutSave')
    await beginSale(phone, vins[0])
    await tap(phone, '继续添加')
    await pickGoods(phone, charger)
    await tap(sheet(phone, '扫码'), '确定')
    await listed(phone, charger).first().waitFor()
    // the phone may close the app while the user is in another one
    await phone.reload()
    await listed(phone, charger).first().waitFor()
    await top(phone).getByPlaceholder('请输入备注信息').fill('周六来取')
    await tap(phone, '保存草稿')
    await phone.waitForURL(/outInBoundCode=/)
    const number = new URL(phone.url()).searchParams.get('outInBoundCode')!
    expect(await faults()).toEqual([])

    await phone.reload()
    await see(phone, number)
    await phone.goto(`${agentPages}/retail-outbound/index`)
    await listed(phone, number).first().tap()
    expect(await top(phone).getByPlaceholder('请输入备注信息').inputValue()).toBe('周六来取')
    await listed(phone, charger).first().getByRole('textbox').fill('0')
    await tap(phone, '确认出库')
    await said(phone, '产品数量不能为0')
    await listed(phone, charger).first().getByRole('textbox').fill('2')
    await confirmSale(phone)
    expect(saved).toMatchObject([
      {
        saveType: 1,
        detailList: [
          { vin: vins[0], productCode: 'ZTM5-1102A0', qty: 1 },
          { totalQty: 1, categoryName: '电池&配件' },
        ],
      },
      { saveType: 2, outInBoundCode: number, detailList: [{ vin: vins[0] }, { totalQty: 2 }] },
    ])
    await listed(phone, number).first().tap()
    await see(phone, /整车 1, 配件 2/)
    expect(await top(phone).getByRole('textbox').count()).toBe(0)

    expect(await stockOfStore(agent)).toBe(before - 3)
    await listed(agent, '星空灰').first().tap()
    await see(agent, /共 \d+ 件产品/)
    await top(agent).getByPlaceholder('VIN/SN').fill('NONE')
    await see(agent, '暂无数据')
    await agent.goto(`${agentPages}/inventory-log/index`)
    const entries = listed(agent, number)
    await expect
      .poll(() => entries.locator('header').allInnerTexts())
      .toEqual([expect.stringMatching(/门店零售\s*-2/), expect.stringMatching(/门店零售\s*-1/)])
  },
)

it('goods collected for a sale are not lost without a question, until the sale is saved', async () => {
  const phone = await signIn('agentstore')
  await beginSale(phone, vins[2])
  await phone.goBack()
  await answer(phone, '放弃刚才填写的内容', '继续填写')
  await tap(phone, '保存草稿')
  await phone.waitForURL(/outInBoundCode=/)
  await phone.goBack()
  await phone.waitForURL('**/retail-outbound/index')
  // forward leads to the draft, and not to an empty sale
  await phone.goForward()
  await phone.waitForURL(/outInBoundCode=/)
})

it('takes a sold unit back, whose answer is lost, and sells it again', { timeout: 120_000 }, async () => {
  const sold = 'LZTL72AB5RA200620'
  const phone = await signIn('agentstore')
  const faults = await inspect(phone)
  const sent = sentTo<RetailOutboundRecord>(phone, '/retailRefundSave')
  await phone.goto(`${storePages}/retail-refund/list`)
  await tap(phone, '添加退货')
  await enterCode(phone, vins[2])
  await said(phone, '不能退货')
  await see(sheet(phone, '扫码'), /不能退货/)
  await enterCode(phone, sold)
  await see(phone, `VIN/SN：${sold}`)
  await pickGoods(phone, charger)
  await tap(sheet(phone, '扫码'), '确定')
  await said(phone, '产品数量不能为0')
  await tap(sheet(phone, '扫码'), '增加')
  await tap(sheet(phone, '扫码'), '确定')
  await see(phone, /待退货/)
  expect(await faults()).toEqual([])

  await loseAnswer(phone, '/retailRefundSave')
  await tap(phone, '确认退货')
  await answer(phone, '退货可能已成功')
  await listed(phone, charger).first().waitFor()
  expect(sent).toMatchObject([
    {
      detailList: [
        { vin: sold, totalQty: 1 },
        { productName: charger, totalQty: 1 },
      ],
    },
  ])

  await tap(phone, '返回')
  await answer(phone, '放弃刚才填写的内容', '放弃')
  await expect.poll(() => top(phone).getByRole('row').filter({ hasText: 'RK' }).count()).toBe(5)
  await listed(phone, 'RK').first().tap()
  await see(phone, /关联原始单号/)
  await see(phone, new RegExp(sold))
  await beginSale(phone, sold)
  await confirmSale(phone)
})

it('knows that a sale was completed whose answer was lost', async () => {
  const phone = await signIn('agentstore')
  const sent = sentTo(phone, '/retailOutSave')
  await beginSale(phone, 'LZTM52AB5RA200611')
  await loseAnswer(phone, '/retailOutSave')
  await tap(phone, '确认出库')
  await said(phone, '提交成功')
  expect(sent).toHaveLength(1)
})

it('does not book a vehicle out again when neither the answer nor the list comes', async () => {
  const phone = await signIn('agentstore')
  const sent = sentTo(phone, '/supplementRetailOut')
  await phone.goto(`${storePages}/activation-query/index`)
  await tap(phone, '筛选')
  await tap(sheet(phone), '激活未出库')
  await tap(sheet(phone), '确定')
  const vehicle = listed(phone, '激活未出库').first()
  await vehicle.waitFor()
  await loseAnswer(phone, '/supplementRetailOut')
  await phone.route('**/supplementRetailOut*', async route => {
    await loseCall(phone, '/store/pageActivationInfoWithColor')
    await route.fallback()
  })
  await tap(vehicle, '出库登记')
  await said(phone, '出库登记成功')
  expect(sent).toHaveLength(1)
})

it('books out an activated vehicle, which the agent then sees as sold', async () => {
  const phone = await signIn('agentstore')
  const sent = sentTo<{ serialNumber: string }>(phone, '/supplementRetailOut')
  await phone.goto(`${storePages}/activation-query/index`)
  await tap(listed(phone, '激活未出库').first(), '出库登记')
  await said(phone, '出库登记成功')
  const vin = sent[0]!.serialNumber
  await see(listed(phone, vin).first(), '激活已出库')

  const agent = await signIn('agent')
  await agent.goto(`${agentPages}/activate-statistics/list`)
  await top(agent).getByRole('searchbox').fill(vin)
  await agent.keyboard.press('Enter')
  await see(listed(agent, vin).first(), '已出库')
})

it(
  'refuses a sale whose unit a colleague sold first, and keeps what was entered',
  { timeout: 120_000 },
  async () => {
    const phone = await signIn('agentstore')
    await beginSale(phone, vins[1])
    await top(phone).getByPlaceholder('请输入备注信息').fill('已付定金')

    const colleague = await signInFor('manager', new RegExp(storeName))
    await beginSale(colleague, vins[1])
    await confirmSale(colleague)

    await tap(phone, '确认出库')
    await said(phone, `${vins[1]} 已售出`)
    await listed(phone, vins[1]).first().waitFor()
    expect(await top(phone).getByPlaceholder('请输入备注信息').inputValue()).toBe('已付定金')
  },
)

it('loads the stock without its categories, and asks for every code of a series by one chip', async () => {
  const phone = await signIn('maker')
  const asked = sentTo<PageQuery>(phone, '/stock/app/page')
  await phone.route('**/agency/product/list', route =>
    route.fulfill({ json: { code: 500, msg: '分类不可用' } }),
  )
  await phone.goto(`${agentPages}/inventory-list/index`)
  await listed(phone, '系列').first().waitFor()
  await tap(phone, '筛选')
  await tap(sheet(phone), '领航')
  await tap(sheet(phone), '确定')
  await expect
    .poll(() => asked.at(-1)?.items)
    .toEqual([
      { field: 'pctModelName', fieldQueryType: 3, fieldValue: '' },
      { field: 'warehouseType', fieldQueryType: 1, fieldValue: '1' },
      { field: 'ownerCode', fieldQueryType: 1, fieldValue: '' },
      { field: 'productSeriesCode', fieldQueryType: 10, fieldValue: 'L,LW' },
    ])
})

it("does not take a colleague's draft for its own", async () => {
  const phone = await signIn('agentstore')
  const colleague = await signInFor('manager', new RegExp(storeName))
  for (const [one, remark] of [
    [phone, '甲客户'],
    [colleague, '乙客户'],
  ] as const) {
    await one.goto(`${agentPages}/retail-outbound/index`)
    await tap(one, '创建出库单')
    await pickGoods(one, charger)
    await tap(sheet(one, '扫码'), '确定')
    await top(one).getByPlaceholder('请输入备注信息').fill(remark)
  }
  await phone.route(
    '**/retailOutSave',
    async route => {
      await tap(colleague, '保存草稿')
      await colleague.waitForURL(/outInBoundCode=/)
      await route.abort()
    },
    { times: 1 },
  )
  await tap(phone, '保存草稿')
  await answer(phone, '本次提交可能已成功')
  await tap(phone, '保存草稿')
  await answer(phone, '仍要提交本次这一笔吗', '仍要提交')
  await phone.waitForURL(/outInBoundCode=/)
  expect(phone.url()).not.toBe(colleague.url())
  await colleague.reload()
  expect(await top(colleague).getByPlaceholder('请输入备注信息').inputValue()).toBe('乙客户')
})
