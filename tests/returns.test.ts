import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { choose, tab } from './forms'
import { holdCall, loseAnswer, loseCall, loseNetwork, sentTo } from './network'
import { answer, button, said, scan, see, sheet, signIn, swipeLeft, tap, top } from './phone'
import { agree, openTask } from './steps/approve'
import { chooseHeader } from './steps/orderParts'
import { add, cards, folder, offered, startOrder, submit } from './steps/returnParts'

test('a provider returns a battery with its serial number, and less is left to return', async () => {
  const phone = await signIn('provider')
  await phone.goto(`${folder}/return-exchange-business/return-order-detail/index`)
  await tap(phone, '提交')
  await see(phone, '请输入快递公司')
  const waybill = top(phone).getByPlaceholder('请输入快递单号')
  await tap(phone, '扫一扫')
  await scan(phone, 'SF100')
  await expect.poll(() => waybill.inputValue()).toBe('SF100')

  await startOrder(phone, '备件退货')
  const row = (await offered(phone, '电池', /电池.*剩余可退 [1-9]/)).first()
  const [, code, orderNo, left] = /(BT\S+).*(SO\d+)\D+(\d+)/s.exec(await row.innerText())!
  const quantity = row.locator('..').getByRole('textbox')
  await row.tap()
  await quantity.fill('')
  await said(phone, '请输入有效数字')
  await tap(sheet(phone, '选择商品'), '确定')
  await tap(phone, '提交')
  await said(phone, `${code}SN录入不完整`)
  await tap(phone, /SN明细/)
  await sheet(phone, 'SN明细').getByRole('textbox').fill('BT0001')
  await tap(sheet(phone, 'SN明细'), '确定')

  const saved = sentTo(phone, '/returnOrder/createOrUpdate')
  await submit(phone, '已发运')
  expect(saved).toMatchObject([
    {
      returnCategory: 2,
      returnWay: 2,
      returnType: 1,
      orderSourceType: '01',
      orderTotal: 1,
      country: 'CN',
      detailList: [{ afterSaleOrderCode: orderNo, sendQuantity: 1, snInfoList: ['BT0001'] }],
    },
  ])
  await startOrder(phone, '备件退货')
  await (
    await offered(phone, '电池', new RegExp(`${code}.*${orderNo} 剩余可退 ${Number(left) - 1}`))
  ).waitFor()
})

test('a store returns old parts without a battery among them, and its provider finds them shipped', async () => {
  const store = await signIn('store')
  await startOrder(store, '旧件返厂')
  await add(store, '总成')
  const workOrder = await cards(store).getByText(/^GD/).innerText()
  await (await offered(store, '电池')).first().tap()
  const picker = sheet(store, '选择商品')
  await tap(picker, '确定')
  await said(store, '当前已添加非电池明细，只能继续添加非电池明细')
  // the choice can be corrected
  await tap(picker, '关闭')
  expect(await cards(store).count()).toBe(1)

  // the save arrives although its answer is lost, so no other order is created
  const saved = sentTo(store, '/returnOrder/createOrUpdate')
  await loseAnswer(store, '/returnOrder/createOrUpdate')
  const number = await submit(store, '已发运')
  expect(saved).toMatchObject([
    { returnType: 5, orderSourceType: '02', linkMan: '何春梅' },
    { id: expect.any(String) },
  ])

  const provider = await signIn('provider')
  const asked = sentTo<{ items: unknown[] }>(provider, '/oldPartsReturnFactoryDetail/page')
  await provider.goto(`${folder}/core-return-details/index`)
  await tap(provider, /^\d{4}\.\d\d$/)
  await tab(provider, '自定义')
  await tap(sheet(provider), '近1年')
  await tap(sheet(provider, '出入库时间'), '确定')
  await top(provider).getByPlaceholder('请输入作业工单号').fill(workOrder)
  await provider.keyboard.press('Enter')
  await expect
    .poll(() => cards(provider).allInnerTexts())
    .toEqual([expect.stringMatching(`${number}\\s+已(发运|签收)`)])
  expect(asked[0]!.items).toEqual([
    { field: 'createTime', fieldQueryType: 10, fieldValue: expect.stringMatching(/^\d{4}\.\d\d$/) },
    { field: 'overdueStatus', fieldQueryType: 10, fieldValue: 1 },
  ])
  expect(asked.at(-1)!.items[0]).toMatchObject({ field: 'createTime', fieldQueryType: 12 })
})

test('old batteries are returned, bundled and approved', async () => {
  const phone = await signIn('provider')
  await startOrder(phone, '旧件返厂')
  await add(phone, '电池')
  const order = await submit(phone, '已发运')

  await phone.goto(`${folder}/battery-return/index`)
  await tap(phone, '新建')
  await see(phone, /浙江绿循再生资源有限公司/)
  await tap(phone, '提交')
  await said(phone, '请选择旧件返厂单！')
  await tap(phone, '添加')
  await sheet(phone, '选择旧件返厂单').getByRole('checkbox', { name: order }).tap()
  await tap(sheet(phone, '选择旧件返厂单'), '确定')

  // submitting waits for the supplier of the new address, and its lost reply does not cause a second battery return
  const saved = sentTo(phone, '/batteryReturnFactory/createOrUpdate')
  const release = await holdCall(phone, '/getPlanPickUpSupplier')
  await loseAnswer(phone, '/batchSubmit')
  await tap(phone, /收货信息/)
  await tap(phone, '编辑')
  await sheet(phone, '收货地址').getByRole('radio', { name: '南京市' }).first().tap()
  await tap(sheet(phone, '收货地址'), '确定')
  const submitting = submit(phone, '审核中')
  release()
  const demand = await submitting
  expect(saved).toMatchObject([
    { id: '', districtName: '秦淮区', planPickUpSupplier: '江苏安途危险品运输有限公司' },
  ])

  const maker = await signIn('maker')
  const actions = sentTo(maker, /vexorbpm.*(doAction|complete)/i)
  await openTask(maker, demand)
  await see(maker, new RegExp(order))
  expect(await button(maker, '添加').count()).toBe(0)
  await agree(maker)
  expect(JSON.stringify(actions)).toContain(`"baseInfo":{"batteryReturnFactoryCode":"${demand}"`)

  await phone.reload()
  await see(cards(phone).filter({ hasText: demand }), '审核通过')
})

test('a reverse purchase whose submit fails leaves one order, which goes out whole when reopened', async () => {
  const phone = await signIn('direct')
  const saved = sentTo(phone, '/returnOrder/createOrUpdate')
  await startOrder(phone, '逆向采购')
  await add(phone, '总成')
  // the lines belong to the billing header
  await chooseHeader(phone, 1)
  await said(phone, '已切换抬头，明细数据已清空')
  expect(await cards(phone).count()).toBe(0)
  await chooseHeader(phone, 0)
  await add(phone, '总成')
  await swipeLeft(cards(phone))
  await tap(phone, '删除')
  await said(phone, '删除成功')
  await add(phone, '总成')
  await cards(phone).getByRole('textbox').fill('7')
  await loseCall(phone, '/returnOrder/submit')
  await tap(phone, '提交')
  await answer(phone, '本次未提交成功')
  expect(saved).toMatchObject([{ orderSourceType: '04', orderTotal: 7 }])

  await phone.goBack()
  const amount = Number(saved[0]!.orderAmount).toLocaleString('zh-CN', { minimumFractionDigits: 2 })
  await cards(phone).filter({ hasText: amount }).getByText('逆向采购').tap()
  const address = phone.url()
  await chooseHeader(phone, 0)
  await submit(phone, '已发运')
  const { orderSourceType: _source, ...first } = saved[0]!
  expect(saved.slice(1)).toEqual([{ ...first, id: expect.any(String), orderStatus: 1 }])
  expect(await cards(phone).filter({ hasText: amount }).count()).toBe(1)

  const stranger = await signIn('newcomer')
  await stranger.goto(address)
  await see(stranger, /记录不存在或已删除/)
  expect(
    await top(stranger)
      .getByRole('button', { name: /提交|订单信息/ })
      .count(),
  ).toBe(0)
})

test('a saved order goes out with what a colleague has noted on it meanwhile', async () => {
  const [phone, colleague] = [await signIn('provider'), await signIn('provider')]
  const submitUnheard = async (whose: Page) => {
    await loseCall(whose, '/returnOrder/submit')
    await tap(whose, '提交')
    await answer(whose, '本次未提交成功')
  }
  const saved = sentTo<{ id?: string; remark?: string }>(phone, '/returnOrder/createOrUpdate')
  await startOrder(phone, '逆向采购')
  await add(phone, '总成')
  await submitUnheard(phone)

  await colleague.goto(`${folder}/return-exchange-business/index`)
  await cards(colleague).getByText('逆向采购').first().tap()
  await tap(colleague, '订单信息')
  await top(colleague).getByPlaceholder('请输入备注信息').fill('小心轻放')
  await submitUnheard(colleague)

  await tap(phone, '提交')
  await answer(phone, '该记录已更新')
  await submit(phone, '已发运')
  expect(saved.map(({ remark }) => remark)).toEqual(['', '小心轻放'])
})

test('a store list, an address or a supplier that does not arrive leaves the form in use', async () => {
  const phone = await signIn('provider')
  await loseCall(phone, '/dept/allStoreList')
  await startOrder(phone, '逆向采购')
  await tap(phone, '订单信息')
  await tap(phone, '门店')
  await sheet(phone, '门店').getByRole('radio', { name: '远途西湖文三路店' }).tap()

  await loseCall(phone, '/customerdeliveryaddress/page')
  await phone.goto(`${folder}/battery-return/detail/index`)
  await said(phone, '网络错误')
  await tap(phone, /收货信息/)

  // the supplier of the first address must not stay after a change of address
  await phone.goto(`${folder}/battery-return/detail/index`)
  await see(phone, /浙江绿循再生资源有限公司/)
  await loseCall(phone, '/getPlanPickUpSupplier')
  await tap(phone, /收货信息/)
  await tap(phone, '编辑')
  await sheet(phone, '收货地址').getByRole('radio', { name: '南京市' }).first().tap()
  await Promise.all([phone.waitForEvent('requestfailed'), tap(sheet(phone, '收货地址'), '确定')])
  await tap(phone, '提交')
  await said(phone, '请选择旧件返厂单！')
  expect(await top(phone).getByText('浙江绿循再生资源有限公司').count()).toBe(0)
})

test('an order that was saved unheard is not overwritten with lines of another category', async () => {
  const phone = await signIn('store')
  const saved = sentTo(phone, '/returnOrder/createOrUpdate')
  await startOrder(phone, '旧件返厂')
  await add(phone, '电池')
  await loseNetwork(phone, '/returnOrder/createOrUpdate')
  await tap(phone, '提交')
  await answer(phone, '系统会先核对')
  await phone.context().setOffline(false)

  await tap(phone, '订单信息')
  await choose(phone, '退货订单类型', '逆向采购')
  await choose(phone, '退货类型分类', '质量问题')
  await tap(phone, '订单信息')
  await add(phone, '总成')
  const submitting = submit(phone, '已发运')
  await tap(sheet(phone), '是同一笔')
  await submitting
  expect(saved.map(({ id, returnCategory }) => [id, returnCategory])).toEqual([
    [undefined, 1],
    [undefined, 3],
  ])
})
