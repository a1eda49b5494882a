import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { inspect } from './inspect'
import { signInAsManagerOf } from './manager'
import { loseAnswer, loseCall, sentTo } from './network'
import { signIn, top } from './phone'
import {
  agentPages,
  beginSale,
  confirmSale,
  enterCode,
  inSheet,
  pickGoods,
  press,
  see,
  storePages,
} from './steps/orderAndSellVehicles'
import type { PageQuery } from '@/api/query'
import type { RetailOutboundRecord } from '@/api/stockRetail'

const storeName = '新程工业园区店'
const charger = '快速充电器 48V12Ah 天能'
const vins = ['LZTM52AB5RA200614', 'LZTM52AB5RA200613', 'LZTM52AB5RA200612'] as const

const row = (phone: Page, hasText: string) => top(phone).getByRole('row').filter({ hasText }).first()

/** The count on the tab "全部", when the agent views this store. */
async function stockOfStore(agent: Page) {
  await agent.goto(`${agentPages}/inventory-list/index`)
  await top(agent).getByRole('tab', { name: '门店' }).tap()
  await top(agent).getByText('全部门店').tap()
  const answered = agent.waitForResponse(reply => !!reply.request().postData()?.includes('MD320571'))
  await inSheet(agent, '门店').getByText(storeName).tap()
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
    await press(top(phone), '继续添加')
    await pickGoods(phone, charger)
    await press(inSheet(phone, '扫码'), '确定')
    await top(phone).getByPlaceholder('请输入备注信息').fill('周六来取')
    await press(top(phone), '保存草稿')
    await phone.waitForURL(/outInBoundCode=/)
    const number = new URL(phone.url()).searchParams.get('outInBoundCode')!
    expect(await faults()).toEqual([])

    await phone.reload()
    await see(phone, number)
    await phone.goto(`${agentPages}/retail-outbound/index`)
    await row(phone, number).tap()
    expect(await top(phone).getByPlaceholder('请输入备注信息').inputValue()).toBe('周六来取')
    await row(phone, charger).getByRole('textbox').fill('2')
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
    await row(phone, number).tap()
    await see(phone, '整车 1, 配件 2')
    expect(await top(phone).getByRole('textbox').count()).toBe(0)

    expect(await stockOfStore(agent)).toBe(before - 3)
    await row(agent, '星空灰').tap()
    await see(agent, /共 \d+ 件产品/)
    await top(agent).getByPlaceholder('VIN/SN').fill('NONE')
    await see(agent, '暂无数据')
    await agent.goto(`${agentPages}/inventory-log/index`)
    const entries = top(agent).getByRole('article').filter({ hasText: number })
    await expect
      .poll(() => entries.locator('header').allInnerTexts())
      .toEqual([expect.stringMatching(/门店零售\s*-2/), expect.stringMatching(/门店零售\s*-1/)])
  },
)

it('takes a sold unit back, whose answer is lost, and sells it again', { timeout: 120_000 }, async () => {
  const sold = 'LZTL72AB5RA200620'
  const phone = await signIn('agentstore')
  const faults = await inspect(phone)
  const sent = sentTo<RetailOutboundRecord>(phone, '/retailRefundSave')
  await phone.goto(`${storePages}/retail-refund/list`)
  await press(top(phone), '添加退货')
  await enterCode(phone, vins[2])
  await see(phone, '不能退货')
  await enterCode(phone, sold)
  await see(phone, `VIN/SN：${sold}`)
  await pickGoods(phone, charger)
  await press(inSheet(phone, '扫码'), '确定')
  await see(phone, '产品数量不能为0')
  await press(inSheet(phone, '扫码'), '增加')
  await press(inSheet(phone, '扫码'), '确定')
  await see(phone, '待退货')
  expect(await faults()).toEqual([])

  await loseAnswer(phone, '/retailRefundSave')
  await press(top(phone), '确认退货')
  await see(phone, '退货可能已经成功')
  await phone.getByRole('button', { name: '确定' }).tap()
  await row(phone, charger).waitFor()
  expect(sent).toMatchObject([
    {
      detailList: [
        { vin: sold, totalQty: 1 },
        { productName: charger, totalQty: 1 },
      ],
    },
  ])

  await press(top(phone), '返回')
  await expect.poll(() => top(phone).getByRole('row').filter({ hasText: 'RK' }).count()).toBe(5)
  await row(phone, 'RK').tap()
  await see(phone, '关联原始单号')
  await see(phone, sold)
  await beginSale(phone, sold)
  await confirmSale(phone)
})

it('knows that a sale was completed whose answer was lost, and does not make a draft of it', async () => {
  const phone = await signIn('agentstore')
  const sent = sentTo(phone, '/retailOutSave')
  await beginSale(phone, 'LZTM52AB5RA200611')
  await loseAnswer(phone, '/retailOutSave')
  await press(top(phone), '确认出库')
  await phone.getByRole('dialog').filter({ hasText: '没有收到回复' }).getByRole('button').tap()
  await press(top(phone), '保存草稿')
  await phone.getByRole('dialog').filter({ hasText: '上一次提交已经成功' }).getByRole('button').tap()
  await top(phone).getByText('已完成').waitFor()
  expect(await top(phone).getByRole('button', { name: '确认出库' }).count()).toBe(0)
  expect(sent).toHaveLength(1)
})

it('does not book a vehicle out again when neither the answer nor the list comes', async () => {
  const phone = await signIn('agentstore')
  const sent = sentTo(phone, '/supplementRetailOut')
  await phone.goto(`${storePages}/activation-query/index`)
  const vehicle = row(phone, '激活未出库')
  await vehicle.waitFor()
  await loseAnswer(phone, '/supplementRetailOut')
  await phone.route('**/supplementRetailOut*', async route => {
    await loseCall(phone, '/store/pageActivationInfoWithColor')
    await route.fallback()
  })
  await press(vehicle, '出库登记')
  await phone.getByRole('dialog').filter({ hasText: '没有收到回复' }).getByRole('button').tap()
  await press(vehicle, '出库登记')
  await see(phone, '出库登记成功')
  expect(sent).toHaveLength(1)
})

it('books out an activated vehicle, which the agent then sees as sold', async () => {
  const phone = await signIn('agentstore')
  const sent = sentTo<{ serialNumber: string }>(phone, '/supplementRetailOut')
  await phone.goto(`${storePages}/activation-query/index`)
  await press(row(phone, '激活未出库'), '出库登记')
  await see(phone, '出库登记成功')
  const vin = sent[0]!.serialNumber
  await row(phone, vin).getByText('激活已出库').waitFor()

  const agent = await signIn('agent')
  await agent.goto(`${agentPages}/activate-statistics/list`)
  await row(agent, vin).getByText('已出库').waitFor()
})

it(
  'refuses a sale whose unit a colleague sold first, and keeps what was entered',
  { timeout: 120_000 },
  async () => {
    const phone = await signIn('agentstore')
    await beginSale(phone, vins[1])
    await top(phone).getByPlaceholder('请输入备注信息').fill('已付定金')

    const colleague = await signInAsManagerOf(new RegExp(storeName))
    await beginSale(colleague, vins[1])
    await confirmSale(colleague)

    await press(top(phone), '确认出库')
    await see(phone, `${vins[1]} 已售出`)
    await row(phone, vins[1]).waitFor()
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
  await row(phone, '系列').waitFor()
  await press(top(phone), '筛选')
  await phone.getByRole('button', { name: '领航', exact: true }).tap()
  await phone.getByRole('button', { name: '确定' }).tap()
  await expect
    .poll(() => asked.at(-1)?.items)
    .toEqual([
      { field: 'pctModelName', fieldQueryType: 3, fieldValue: '' },
      { field: 'warehouseType', fieldQueryType: 1, fieldValue: '1' },
      { field: 'ownerCode', fieldQueryType: 1, fieldValue: '' },
      { field: 'productSeriesCode', fieldQueryType: 10, fieldValue: 'L,LW' },
    ])
})
