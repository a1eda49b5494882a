// A repair from the customer's arrival to the delivery of a new battery. Each step continues the one before.
import type { Page } from 'playwright-core'
import { beforeAll, describe, expect, it } from 'vitest'
import { choose, fill, openSheet, row, save, tab, upload } from './forms'
import { answer, button, fact, listed, said, see, sheet, signIn, tap, top } from './phone'
import { add, cards, folder, startOrder, submit } from './steps/returnParts'
import { chooseLines, folders, order, stockOf } from './steps/orderParts'
import { endAtFirstFailure } from './endAtFirstFailure'
import { agree, openTask } from './steps/approve'
import { assign, fillTicket, finish, located, openTicket, statusIs } from './steps/handleWorkOrder'

const vin = 'LZTS92AB5RA100863'
const battery = '石墨烯电池组'
const serials = { old: 'BAT25100863', builtIn: 'BT72450001', ordered: 'BT72459999' }

let store: Page, provider: Page, maker: Page
let orderCode: string, returnOrder: string, stockBefore: number

endAtFirstFailure()
beforeAll(async () => {
  ;[store, provider, maker] = await Promise.all([
    signIn('store', await located()),
    signIn('provider'),
    signIn('maker'),
  ])
})

/**
 * Reloads the list until the row with this number contains this text, because the sample backend performs some steps
 * after a delay.
 */
async function reloadUntil(phone: Page, number: string, words: string) {
  const rows = top(phone).locator('article:visible, tbody[data-index]:visible')
  const isThere = async () => {
    await phone.reload()
    await rows.first().waitFor()
    return rows.filter({ hasText: number }).filter({ hasText: words }).count()
  }
  await expect.poll(isThere, { timeout: 60_000, interval: 2000 }).toBe(1)
}

describe('a battery replaced in warranty', { timeout: 120_000 }, () => {
  it('begins with a work order, whose customer takes a number and is called', async () => {
    await fillTicket(store, vin)
    await tap(store, '提交工单')
    await answer(store, '工单创建成功')
    await statusIs(store, '待派工')
    orderCode = new URL(store.url()).searchParams.get('id')!
    // nothing leads back to the form that was sent
    await store.goBack()
    await store.waitForURL('**/pages/index')
    await store.goForward()
    await statusIs(store, '待派工')

    await store.goto('/pages/store-record/index')
    await tap(store, '取号')
    await sheet(store).getByRole('textbox').fill(orderCode)
    await tap(store, '查询工单')
    await tap(store, '签到取号')
    const number = await sheet(store)
      .getByText(/^A\d+$/)
      .innerText()
    await store.goBack()
    await top(store).locator('.status-chips .chip', { hasText: '排队中' }).tap()
    await see(top(store).locator('tr', { hasText: number }), '林晓')
    await top(store).getByRole('checkbox', { name: number }).tap()
    await tap(store, '叫号')
    await see(store, new RegExp(`请${number}号顾客到服务台`))
  })

  it("takes the new battery from the store's stock, and is completed", async () => {
    stockBefore = await stockOf(store, 'store', battery)
    await openTicket(store, orderCode)
    await assign(store)
    await tap(store, '开始处理')
    await answer(store, '请检查服务方式是否正确')
    await statusIs(store, '处理中')
    await tab(store, '服务信息')
    await tap(store, '添加 备件更换明细')
    await row(store, '新件SN').getByRole('textbox').fill(serials.builtIn)
    await see(row(store, '旧件编码'), 'BT7245-G3')
    await choose(store, '维修措施', '电池更换并调试')
    await choose(store, '故障原因', '性能衰减')
    await row(store, '旧件SN').getByRole('textbox').fill(serials.old)
    await tap(row(store, '旧件SN'), '检查')
    await said(store, '校验成功')
    await finish(store, '提交', '提交成功')
    await see(store, /保内 \| 用户实付合计：¥0\.00/)

    await tap(store, '服务完工')
    await answer(store, '是否确认完成服务', '确认')
    await tap(sheet(store), '确定')
    await see(sheet(store), /物料BT7245-G3/)
    await upload(sheet(store), '上传文件', '旧电池.png')
    await button(store, '删除 旧电池.png').waitFor()
    await tap(sheet(store), '提交')
    await sheet(store).waitFor({ state: 'hidden' })
    await statusIs(store, '已完工')

    expect(await stockOf(store, 'store', battery)).toBe(stockBefore - 1)
    await store.goto(`${folders.store}/inventory-management/inventory-log/index`)
    await see(listed(store, orderCode), new RegExp(battery))
  })

  it("shows in the vehicle's archive, with the battery that it now has", async () => {
    await maker.goto('/pages/spare-parts/vehicles-archives/index')
    await top(maker).getByRole('searchbox').fill(vin)
    await maker.keyboard.press('Enter')
    await fact(maker, '电池SN号', serials.builtIn).waitFor()
    await see(maker, serials.old)
    await see(maker, new RegExp(orderCode))
  })

  it('sends the old battery back, by way of the provider and the maker', async () => {
    await startOrder(store, '旧件返厂')
    await add(store, battery)
    await cards(store).filter({ hasText: orderCode }).waitFor()
    returnOrder = await submit(store, '已发运')

    await provider.goto(`${folder}/battery-return/index`)
    await tap(provider, '新建')
    await see(provider, '浙江绿循再生资源有限公司')
    await tap(provider, '添加')
    await sheet(provider, '选择旧件返厂单').getByRole('checkbox', { name: returnOrder }).tap()
    await tap(sheet(provider, '选择旧件返厂单'), '确定')
    await openTask(maker, await submit(provider, '审核中'))
    await see(maker, new RegExp(serials.old))
    await agree(maker)
  })

  it('has the store order another from its provider', async () => {
    const orderNo = await order(store, battery, '1', '危险品')
    const card = await chooseLines(provider, orderNo)
    await card.getByText('全选').tap()
    await tap(card, '发货')
    await tap(provider, /^SN明细/)
    await provider.getByPlaceholder('请输入第 1 个SN码').fill(serials.ordered)
    await tap(sheet(provider, 'SN明细'), '确定')
    await tap(provider, '提交')
    await said(provider, '发货成功')

    await store.goto(`${folders.store}/spare-parts/order-sign-detail/index?orderNo=${orderNo}`)
    await tab(store, '签收明细')
    await tap(store, '签收')
    await store.waitForURL('**/my-orders/list/index*')
    expect(await stockOf(store, 'store', battery)).toBe(stockBefore)
    await tap(store, new RegExp(battery))
    await see(sheet(store), new RegExp(serials.ordered))
    expect(await sheet(store).innerText()).not.toContain(serials.builtIn)
  })

  it("is rated badly, appealed and judged, and the fine is among the store's bills", async () => {
    await store.goto('/pages/review-management/index')
    await reloadUntil(store, orderCode, '2星')
    await tab(store, '待申诉')
    await tap(cards(store).filter({ hasText: orderCode }), '去申诉')
    const appeal = await openSheet(store, '差评申诉', '发起差评申诉')
    await fill(appeal, '申诉原因', '电池当场已换新')
    await save(appeal, '提交')

    await maker.goto(store.url())
    for (const round of ['判责意见初审', '判责意见复核']) {
      const review = await openSheet(maker, '申诉审核', round)
      await review.getByRole('radio', { name: '同意', exact: true }).tap()
      await save(review, '提交')
    }
    await store.reload()
    const bill = await top(store)
      .getByText(/^JC\d+$/)
      .innerText()
    await store.goto('/pages/after-sales-settlement-management/settlement-management/index')
    await tap(store, /罚款记录$/)
    await see(store, new RegExp(bill))
  })

  it('ends when the factory has the old battery', async () => {
    await store.goto(`${folder}/return-exchange-business/index`)
    await reloadUntil(store, returnOrder, '全部签收')
  })
})
