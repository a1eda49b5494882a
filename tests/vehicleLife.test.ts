// A vehicle from its agent's forecast to its buyer. Each step continues the one before.
import type { Page } from 'playwright-core'
import { beforeAll, describe, expect, it } from 'vitest'
import { inspect } from './inspect'
import { loseCall, sentTo } from './network'
import { listed, phoneOn, said, scrollTo, see, sheet, signIn, tap, top } from './phone'
import { endAtFirstFailure } from './endAtFirstFailure'
import {
  agentPages,
  beginSale,
  confirmSale,
  enterCode,
  more,
  newest,
  ordering,
  pickGoods,
  storePages,
} from './steps/orderAndSellVehicles'
import type { SettleParams } from '@/api/saleCart'

let agent: Page, store: Page
let faults: Awaited<ReturnType<typeof inspect>>
let orderNo: string, saleNo: string, product: string, vin: string

endAtFirstFailure()
beforeAll(async () => {
  ;[agent, store] = await Promise.all([signIn('agent'), signIn('agentstore')])
  faults = await inspect(agent)
})

const tableRow = (phone: Page, hasText: string) => top(phone).getByRole('row').filter({ hasText }).first()

/** Searches for the vehicle in the agent's stock. */
async function expectAtAgent(isThere: boolean) {
  await agent.goto(`${agentPages}/inventory-list/detail?goodsCode=${product}&warehouseType=1&ownerCode=`)
  await see(agent, /共 \d+ 件产品/)
  await top(agent).getByPlaceholder('VIN/SN').fill(vin.toLowerCase())
  await see(agent, isThere ? vin : '暂无数据')
}

async function expectAtStore(isThere: boolean) {
  await store.goto(`${storePages}/inventory-list/index`)
  await top(store).getByRole('searchbox').fill(vin)
  await store.keyboard.press('Enter')
  const products = top(store).locator('button.stock')
  await expect
    .poll(() => products.allInnerTexts())
    .toEqual(isThere ? [expect.stringContaining('L7 Pro')] : [])
  if (!isThere) await see(store, /暂无数据/)
}

/** Checks the stock log for the vehicle's product, latest movement first. */
async function expectInLog(phone: Page, pages: string, movements: RegExp[]) {
  await phone.goto(`${pages}/inventory-log/index`)
  const entries = listed(phone, product).locator('header')
  await expect
    .poll(async () => (await entries.allInnerTexts()).slice(0, movements.length))
    .toEqual(movements.map(movement => expect.stringMatching(movement)))
}

describe("a vehicle's way", { timeout: 120_000 }, () => {
  it('is forecast by the agent', async () => {
    const phone = await signIn('agent', await phoneOn(26))
    await phone.goto(`${agentPages}/forecast-management/forecast-submission/index`)
    await newest(phone).getByRole('button', { expanded: false }).tap()
    await newest(phone).getByRole('textbox').first().fill('3')
    await tap(phone, '提交月度预测')
    await newest(phone).getByText('已提报').tap()
    await see(phone, /L7 Pro: 3 辆/)
    await phone.context().close()
  })

  it("is ordered and paid, which shows in the agent's accounts", async () => {
    await loseCall(agent, 'zentrik-sale/order/headerList')
    await agent.goto(`${ordering}/agent-ordering/list`)
    await tap(agent, 'L7')
    await tap(top(agent).getByRole('article').first(), '加购')
    for (const colour of ['星空灰', '星空灰', '薄荷绿']) await more(agent, colour)
    await see(agent, /已选配件包：3/)
    await tap(sheet(agent), '加入购物车')
    await said(agent, '加购成功')
    await tap(agent, '购物车')
    await see(agent, /车辆合计：3/)
    expect(await faults()).toEqual([])
    await tap(agent, '结算')

    const orders = sentTo<SettleParams>(agent, '/order/submitSettle')
    await see(agent, /幢仓库/)
    expect(await faults()).toEqual([])
    await tap(agent, /需补交/)
    await sheet(agent, '金额明细').getByLabel('本次使用返利').fill('100.5')
    await tap(sheet(agent, '金额明细'), '提交')
    await tap(sheet(agent, '温馨提示'), '确定')
    await agent.waitForURL('**/my-order/index')
    expect(orders).toMatchObject([{ orderAmount: 6773.7, warehouseCode: 'W210104' }])

    await tap(newest(agent), '支付')
    await tap(sheet(agent, '支付成功'), '确定')
    await see(newest(agent), '待发货')
    orderNo = /ZO\d+/.exec(await newest(agent).innerText())![0]

    // vehicles and accessories are paid to different sales companies; the sum is the order's amount
    for (const [account, place, amount] of [
      ['货款', 0, -6496.5],
      ['货款', 1, -277.2],
      ['返利', 0, -100.5],
    ] as const) {
      await agent.goto('/pages/customer-reconciliation-management/index')
      await tap(await scrollTo(listed(agent, account).nth(place)), '查询')
      const paid = await tableRow(agent, orderNo).getByRole('cell').nth(3).innerText()
      expect(Number(paid.replace(/[¥,]/g, ''))).toBe(amount)
    }
  })

  it("is signed for, and lies in the agent's stock", async () => {
    await agent.goto(`${agentPages}/my-order/index`)
    const isShipped = async () => {
      await agent.reload()
      await see(newest(agent), /件商品合计/)
      return newest(agent).getByText('去签收').count()
    }
    await expect.poll(isShipped, { timeout: 60_000, interval: 3000 }).toBe(1)
    await tap(newest(agent), '去签收')
    await top(agent)
      .getByText(/^YD\d+/)
      .first()
      .tap()

    vin = (await top(agent).getByText(/^LZT/).first().innerText()).trim()
    const shipment = new URL(agent.url()).searchParams.get('tmsShipNo')!
    expect(await faults()).toEqual([])
    await tap(agent, '扫码签收')
    await enterCode(agent, 'nothing')
    await said(agent, '当前运单不存在该产品')
    await enterCode(agent, vin.toLowerCase())
    await tap(sheet(agent, '扫码'), '确定')
    // the units stay after the confirmation has been closed
    await tap(sheet(agent, '扫码签收'), '关闭')
    await tap(sheet(agent, '扫码'), '确定')
    await tap(sheet(agent, '扫码签收'), '确认签收')
    await see(agent, '部分签收')
    await tap(agent, '一键签收')
    await tap(sheet(agent, '运单号签收'), '确认签收')
    await agent.waitForURL('**/shipment-sign/list')
    await see(top(agent).getByRole('row').filter({ hasText: 'YD' }).first(), '已签收')

    // it was the first to be signed for, so it is the oldest entry of the shipment
    await agent.goto(`${agentPages}/inventory-log/index`)
    const entry = listed(agent, shipment).last()
    product = /ZTL7\S+/.exec(await entry.innerText())![0]
    await expectAtAgent(true)
  })

  it('is shipped to the store, and changes stocks when that signs for it', async () => {
    await agent.goto(`${ordering}/order-shipment/list`)
    await tap(agent, '门店铺货')
    await tap(agent, '继续添加')
    await enterCode(agent, vin)
    await pickGoods(agent, '快速充电器')
    await sheet(agent, '扫码').getByRole('textbox', { name: '数量' }).fill('3')
    await tap(sheet(agent, '扫码'), '确定')
    const goods = top(agent).getByRole('row').filter({ hasText: '快速充电器' })
    await goods.waitFor()
    // the phone may close the app while the user is in another one
    await agent.reload()
    await goods.waitFor()
    await tap(agent, '确认发货')
    await agent.locator('.van-toast', { hasText: '请选择门店' }).waitFor()
    await tap(agent, /请选择门店/)
    await sheet(agent, '选择门店').getByText('新程工业园区店').tap()
    expect(await faults()).toEqual([])
    await tap(agent, '确认发货')
    await said(agent, '发货成功')

    await store.goto('/pages/agent-portal-inventory/distribution-sign/list')
    await tap(store, '签收')
    await enterCode(store, vin)
    await pickGoods(store, '快速充电器')
    await tap(sheet(store, '扫码'), '确定')
    await said(store, '产品数量不能为0')
    await sheet(store, '扫码').getByRole('textbox', { name: '数量' }).fill('9')
    await tap(sheet(store, '扫码'), '确定')
    await tap(store, '提交')
    await said(store, '在途 3 件')
    await top(store).getByRole('textbox', { name: '数量' }).fill('3')
    await tap(store, '提交')
    await store.waitForURL('**/distribution-sign/list')
    await top(store).getByRole('row').filter({ hasText: 'PH' }).first().getByText('全部签收').tap()
    await top(store).getByRole('cell', { name: 'L7 Pro' }).tap()
    await see(sheet(store, '车架号列表'), new RegExp(vin))

    await expectAtAgent(false)
    await expectAtStore(true)
  })

  it('is sold, and stands in both logs', async () => {
    await beginSale(store, vin)
    await confirmSale(store)
    // until the list is reloaded, its first row is an earlier sale
    await store.reload()
    saleNo = /CK\d+/.exec(await tableRow(store, 'CK').innerText())![0]
    await expectAtStore(false)
    const atStore = [/门店零售\s*-1/, /门店收货入库\s*1/]
    await expectInLog(store, storePages, atStore)
    await expectInLog(agent, agentPages, [...atStore, /批发出库\s*-1/])
  })

  it('is activated by its buyer, and has an archive from then on', async () => {
    await agent.goto(`${agentPages}/activate-statistics/list`)
    await see(listed(agent, vin), '已出库')
    await store.goto('/pages/spare-parts/vehicles-archives/index')
    await top(store).getByRole('searchbox').fill(vin)
    await store.keyboard.press('Enter')
    await see(store, /岚拓 L7 Pro/)
    await see(store, new RegExp(saleNo))
  })
})
