import type { Page, Route } from 'playwright-core'
import { expect, it } from 'vitest'
import { choose, giveUp, row, search, tab } from './forms'
import { inspect } from './inspect'
import { holdCall, loseAnswer, loseCall, refuse, sentTo } from './network'
import { answer, button, chooseFiles, listed, said, scan, see, sheet, signIn, tap, top } from './phone'
import { finish, fromMenu, openTicket } from './steps/handleWorkOrder'

const card = (phone: Page, title: string) =>
  top(phone).locator('.fold-card', { has: phone.locator('.title').getByText(title, { exact: true }) })
const reads = (phone: Page, title: string, words: string) =>
  see(card(phone, title), new RegExp(words.replace('|', '\\|')))
const pays = (phone: Page, amount: string) => top(phone).locator('.payment', { hasText: amount }).waitFor()
const unfold = (phone: Page, title: string) => card(phone, title).locator('.toggle').tap()
const parts = '备件更换明细'
const services = '非维修服务项明细'
const bill = '消费者费用明细'

async function openLines(user: string | Page, orderCode: string) {
  const phone = typeof user === 'string' ? await signIn(user) : user
  await openTicket(phone, orderCode)
  await tab(phone, '服务信息')
  return phone
}

/** From now on, the order is closed, as if by a colleague. */
const showClosed = (phone: Page) =>
  phone.route('**/workOrder/detail/head?*', async route => {
    const reply = await (await route.fetch()).json()
    await route.fulfill({ json: { ...reply, data: { ...reply.data, orderStatus: '4' } } })
  })

async function batteriesInStock(phone: Page) {
  await phone.goto('/pages/service-portal-inventory/inventory-management/index')
  await top(phone).getByPlaceholder('搜索车架号/产品名').fill('BT7245-G3')
  await phone.keyboard.press('Enter')
  const line = top(phone).getByRole('button', { name: '石墨烯电池组' })
  return Number(await line.getByRole('strong').innerText())
}

it('replaces a battery in warranty by its serial numbers, binds a fault card, and is asked for photos', async () => {
  const phone = await signIn('store')
  const before = await batteriesInStock(phone)
  await openLines(phone, 'GD2561013')
  await tap(phone, `添加 ${parts}`)
  await row(phone, '新件SN').getByRole('textbox').fill('BAT25100197')
  await said(phone, '当前SN不适用于该车型')
  await row(phone, '新件SN').getByRole('textbox').fill('BT72450001')
  await see(row(phone, '旧件编码'), 'BT7245-G3')
  await choose(phone, '维修措施', '电池更换并调试')
  await choose(phone, '故障原因', '性能衰减')
  await button(phone, '人为损坏').waitFor()
  await tap(phone, '提交')
  await said(phone, '请先校验旧件SN')
  await tap(row(phone, '旧件SN'), '扫一扫')
  await scan(phone, 'BAT25100567')
  await said(phone, '校验成功')
  await pays(phone, '¥0.00')

  // the line arrives although its answer is lost
  const submitted = sentTo(phone, 'partChange/submit')
  await loseAnswer(phone, 'partChange/submit')
  await finish(phone, '提交', '提交成功')
  expect(submitted).toMatchObject([
    { newPartQuantity: 1, standardPartFee: 2688, userLaborCost: 60, userPay: 0 },
  ])
  await reads(phone, parts, '1条记录 | 保内 | 用户实付合计：¥0.00')

  await unfold(phone, parts)
  await tap(phone, '生成旧件故障卡')
  await scan(phone, 'GZ00000001')
  await answer(phone, 'GD2560311', '确认')
  await loseCall(phone, 'bindFaultCard/validate')
  await tap(phone, '生成旧件故障卡')
  await scan(phone, 'GZ00000077')
  await said(phone, '网络')
  await tap(phone, '生成旧件故障卡')
  await scan(phone, 'no card')
  await tap(sheet(phone), '确认')
  await see(sheet(phone), '请输入故障卡ID')
  await tap(sheet(phone), '重新扫描')
  await scan(phone, 'GZ 0000 0077')
  await loseAnswer(phone, /bindFaultCard$/)
  await answer(phone, '二维码可用')
  await answer(phone, '三包故障卡已创建', '确认')

  await tap(phone, '服务完工')
  await answer(phone, '是否确认完成服务', '确认')
  await tap(sheet(phone), '确定')
  await see(sheet(phone), /物料BT7245-G3/)
  expect(await batteriesInStock(phone)).toBe(before - 1)
})

it('lets the maker approve a part out of warranty, which is then submitted at no charge', async () => {
  const store = await openLines('store', 'GD2562003')
  await tap(store, `添加 ${parts}`)
  await choose(store, ['新件编码', '新备件'], /^真空胎/)
  await choose(store, '维修措施', '轮胎更换')
  await pays(store, '¥108.80')
  await row(store, '权益名称').locator('.tap-field:enabled').tap()
  await sheet(store).getByRole('radio', { name: '100元换电池代金券' }).tap()
  await said(store, '该权益已被占用')
  await sheet(store).getByRole('radio', { name: '50元维修代金券' }).tap()
  await pays(store, '¥58.80')
  await tap(store, '申请特批')
  await sheet(store).locator('textarea').fill('胎侧鼓包')
  await tap(sheet(store), '提交')
  await said(store, '已申请转保内特批')

  const maker = await openLines('maker', 'GD2562003')
  await unfold(maker, parts)
  await see(maker, '真空胎 14×3.2')
  expect(await card(maker, parts).locator('.remove').count()).toBe(0)
  await tap(maker, '真空胎 14×3.2')
  await see(maker, '胎侧鼓包')
  await unfold(store, parts)
  await tap(store, '真空胎 14×3.2')
  await see(store, '胎侧鼓包')
  expect(await button(store, '处理特批申请').count()).toBe(0)
  await store.goBack()

  const judged = sentTo(maker, '/toInWarrantyApprove')
  await refuse(maker, '/toInWarrantyApprove', '请稍后再审')
  await tap(maker, '处理特批申请')
  await choose(maker, '特批审批状态', '审核不通过')
  await row(maker, '驳回原因').locator('textarea').fill('照片不清')
  await tap(maker, '确认')
  await said(maker, '请稍后再审')
  expect(judged).toMatchObject([{ approvalStatus: '2', rejectReason: '照片不清' }])
  await maker.unrouteAll()
  await choose(maker, '特批审批状态', '审核通过')
  await finish(maker, '确认', '已转保内特批')

  await tap(store, '真空胎 14×3.2')
  await pays(store, '¥0.00')
  await finish(store, '提交', '提交成功')
  await reads(store, bill, '服务总价：¥108.80')
})

it('turns a part that is out of stock into an order that the provider ships', async () => {
  const store = await openLines('store', 'GD2561010')
  await tap(store, `添加 ${parts}`)
  await choose(store, ['新件编码', '新备件'], '前碟刹刹车片')
  await choose(store, '维修措施', '刹车更换')
  await finish(store, '保存', '保存成功')

  await tap(store, `添加 ${parts}`)
  await row(store, '新件编码').locator('.tap-field').tap()
  await sheet(store).getByText('有库存').tap()
  await sheet(store).getByRole('searchbox').fill('电门锁')
  await sheet(store).getByRole('radio', { name: '电门锁套件' }).tap()
  await choose(store, '维修措施', '线束开关更换')
  await tap(store, '提交')
  await said(store, '库存不足')
  await finish(store, '保存', '保存成功')
  // the app is ended before the answer comes
  const converted = sentTo(store, 'partChange/toPartOrder')
  const orderParts = async () => {
    await tap(store, '转订单')
    await answer(store, '批量转采购订单')
  }
  const end = async (route: Route) => void (await route.fetch(), await store.reload())
  await store.route('**/partChange/toPartOrder', end, { times: 1 })
  await Promise.all([store.waitForEvent('load'), orderParts()])
  await tab(store, '服务信息')
  await unfold(store, parts)
  await reads(store, parts, '缺货 | 已转订单')
  await orderParts()
  await tap(sheet(store), '是同一笔')
  await said(store, '转备件订单成功')
  expect(converted).toHaveLength(1)

  const provider = await signIn('provider')
  await provider.goto('/pages/service-provider-inventory/wholesale-outbound/index')
  await see(provider, 'GD2561010')
  await tap(provider, '新建批发出库单')
  const order = listed(provider, '电门锁套件').first()
  await order.getByText('全选').tap()
  await tap(order, '发货')
  await tap(provider, '提交')
  await said(provider, '发货成功')
  await see(listed(provider, 'GD2561010'), /待签收/)
})

it('adds up a service with a right, a gift and a store discount, and redeems the right', async () => {
  const phone = await signIn('store')
  const faults = await inspect(phone)
  await openLines(phone, 'GD2561012')
  await tap(phone, `添加 ${services}`)
  await tap(phone, '提交')
  await said(phone, '请选择非维修服务项')
  await choose(phone, '非维修服务项', '常规保养')
  await tap(phone, '取消')
  await answer(phone, '放弃刚才填写的内容', '继续填写')
  await choose(phone, ['权益名称', '权益'], '20元服务代金券')
  await pays(phone, '¥60.00')
  expect(await faults()).toEqual([])
  await finish(phone, '提交', '提交成功')

  await tap(phone, `添加 ${'赠品明细'}`)
  await row(phone, '产品名称').locator('.tap-field').tap()
  await sheet(phone).getByRole('searchbox').fill('气门嘴')
  await sheet(phone).getByRole('checkbox', { name: '气门嘴' }).tap()
  await tap(sheet(phone), '确定')
  await tap(top(phone).locator('.gift'), '增加')
  await finish(phone, '保存', '保存成功')
  await reads(phone, '赠品明细', '1条记录 | 赠品数量：1')

  await unfold(phone, bill)
  await tap(phone, '请填写金额')
  await sheet(phone).getByRole('textbox').fill('81')
  await tap(sheet(phone), '保存')
  await see(sheet(phone), '优惠金额不能大于服务总价')
  await sheet(phone).getByRole('textbox').fill('9.9')
  await tap(sheet(phone), '保存')
  await expect
    .poll(() => card(phone, bill).locator('dd').allInnerTexts())
    .toEqual(['¥80.00', '¥20.00', '¥9.90', '¥50.10'].map(amount => expect.stringContaining(amount)))

  const bar = top(phone).locator('.action-bar')
  await expect.poll(() => bar.getByRole('button').allInnerTexts()).toEqual(['更多', '权益确认', '服务完工'])
  expect(await bar.locator('.van-button--primary').allInnerTexts()).toEqual(['服务完工'])
  await tap(phone, '权益确认')
  await tap(sheet(phone), '确认')
  await tap(sheet(phone), '确认核销')
  await answer(phone, '请输入6位批量核销码', '确认')
  await sheet(phone).getByRole('textbox').fill('1234')
  await tap(sheet(phone), '确认核销')
  await said(phone, '核销码错误')
  await giveUp(sheet(phone))
  await fromMenu(phone, '权益核销')
  await sheet(phone).getByRole('textbox').fill('123456')
  await tap(sheet(phone), '确认核销')
  await button(phone, '权益确认').waitFor({ state: 'detached' })
  await unfold(phone, '权益使用明细')
  await reads(phone, '权益使用明细', '已核销')
  await tap(phone, '20元服务代金券')
  await see(phone, '已使用')
  expect(await faults()).toEqual([])
})

it('applies a mileage to a towing, once the outside fee is confirmed, also for a colleague', async () => {
  const phone = await openLines('store', 'GD2561008')
  await unfold(phone, '上门/拉修服务')
  await tap(phone, '拉修服务')
  await answer(phone, '确认后将不可更改', '确认')
  await pays(phone, '¥80.00')
  const colleague = await openLines('provider', 'GD2561008')
  await unfold(colleague, '上门/拉修服务')
  await tap(colleague, '拉修服务')
  await pays(colleague, '¥80.00')

  await choose(phone, ['权益名称', '权益'], '10公里道路救援')
  await pays(phone, '¥35.00')
  await loseCall(phone, 'calcFreeByDistance')
  await choose(phone, ['权益名称', '权益'], '50公里道路救援')
  await said(phone, '网络')
  await finish(phone, '提交', '提交成功')
  await unfold(phone, '上门/拉修服务')
  await reads(phone, '上门/拉修服务', '用户实付合计：¥35.00')
  await reads(phone, '权益使用明细', '权益优惠：¥45.00')

  await tap(colleague, '提交')
  await answer(colleague, '该记录已更新')
  await pays(colleague, '¥35.00')
  // the fee of the home visit needs only a part of what the right is worth
  await choose(colleague, '非维修服务项', '上门服务')
  await finish(colleague, '提交', '提交成功')
  await tap(colleague, '上门服务')
  await pays(colleague, '¥0.00')
  await refuse(colleague, 'calcFreeByDistance', '标准未维护')
  await choose(colleague, '非维修服务项', '拉修服务')
  await tap(colleague, '提交')
  await answer(colleague, '用户可能多付', '取消')
  await colleague.unrouteAll()
  await choose(colleague, '非维修服务项', '拉修服务')
  await pays(colleague, '¥35.00')

  // what was not submitted before the order was closed is not shown as if it were
  await showClosed(colleague)
  await tap(colleague, '提交')
  await answer(colleague, '该记录已更新')
  await pays(colleague, '¥0.00')
})

it('saves a draft with a substitute unchanged, and swipes it away', async () => {
  const phone = await openLines('store', 'GD2561011')
  await tap(phone, `添加 ${parts}`)
  await search(phone, ['旧件编码', '旧备件'], '后视镜（左）')
  await choose(phone, ['新件编码', '新备件'], '后视镜（右）')
  // saving waits for the warranty result
  const release = await holdCall(phone, 'judgeVehiclePartRule')
  const saved = sentTo(phone, 'partChange/save')
  await choose(phone, '维修措施', '后视镜更换')
  await tap(phone, '保存')
  release()
  await reads(phone, parts, '1条记录')

  await unfold(phone, parts)
  await tap(phone, '后视镜（右）')
  await see(row(phone, '旧件编码'), 'MR0901-L')
  await tap(phone, '保存')
  await top(phone).locator('.band').waitFor()
  const { newPartCode, oldPartCode, repairActionCode, warrantyStatus, userCost } = saved[0]!
  expect(warrantyStatus).toBe('2')
  expect(saved[1]).toMatchObject({ newPartCode, oldPartCode, repairActionCode, warrantyStatus, userCost })

  await card(phone, parts).locator('.remove').dispatchEvent('click')
  await answer(phone, '确认删除该记录', '确认')
  await reads(phone, parts, '暂无记录')
})

it('sends no line before its warranty is known, nor a draft at the price of another day', async () => {
  const phone = await openLines('store', 'GD2561011')
  const [saved, submitted] = [sentTo(phone, 'partChange/save'), sentTo(phone, 'partChange/submit')]
  await tap(phone, `添加 ${parts}`)
  await choose(phone, ['新件编码', '新备件'], '后视镜（左）')
  await phone.route('**/judgeVehiclePartRule', route => route.abort())
  await choose(phone, '维修措施', '后视镜更换')
  await pays(phone, '¥30.24')
  await tap(phone, '保存')
  await said(phone, '网络')
  await phone.unrouteAll()
  // a refusal is an answer, but the customer would pay
  await refuse(phone, 'judgeVehiclePartRule', '没有车辆档案')
  await tap(phone, '保存')
  await answer(phone, '将由用户付费', '取消')
  expect(saved).toEqual([])
  await phone.unrouteAll()
  await finish(phone, '保存', '保存成功')
  expect(saved).toMatchObject([{ warrantyStatus: '2', userPay: 30.24 }])

  await phone.route('**/partPrice', route => route.fulfill({ json: { code: 200, success: true, data: 45 } }))
  await unfold(phone, parts)
  await card(phone, parts).getByText('后视镜（左）').last().tap()
  await pays(phone, '¥45.00')
  // the price is not the user's input, so nothing is asked
  await tap(phone, '返回')
  await card(phone, parts).getByText('后视镜（左）').last().tap()
  await pays(phone, '¥45.00')
  await finish(phone, '提交', '提交成功')
  expect(submitted).toMatchObject([{ standardPartFee: 45, userPay: 45 }])
})

it('keeps the field in sight while the user types, on a phone that is turned sideways', async () => {
  const phone = await openLines('store', 'GD2561011')
  await tap(phone, `添加 ${parts}`)
  const field = row(phone, '旧件SN').getByRole('textbox')
  await field.tap()
  // what the keyboard leaves of the screen
  await phone.setViewportSize({ width: 740, height: 180 })
  // fails if the bottom bar covers the field
  await field.tap({ trial: true })
})

it('validates nothing of a stored line, and shows a failed load as such', async () => {
  const phone = await signIn('store')
  await phone.clock.install()
  await openTicket(phone, 'GD2562001')
  await loseCall(phone, 'partChange/list')
  await tab(phone, '服务信息')
  await reads(phone, services, '3条记录')
  await tap(card(phone, parts), /^加载失败/)
  await unfold(phone, parts)
  await reads(phone, parts, '需内部判定')
  expect(await top(phone).locator('.van-swipe-cell, .fault-card, [aria-label^=添加]').count()).toBe(0)

  const validated = sentTo(phone, 'snValidate')
  await card(phone, parts).getByText('石墨烯电池组').tap()
  await see(phone, 'GZ00000002')
  await phone.clock.runFor(2000)
  expect([validated, await button(phone, '提交').isDisabled()]).toEqual([[], true])

  const link = 'richOrderCode=GD2562001&svcCode=GD2562001&orderCode=GD2562001'
  for (const page of [
    `spare-part-details/index?id=0&${link}`,
    `non-repair-service-item/index?item=%7B&${link}`,
  ]) {
    await phone.goto(`/pages/work-order/${page}`)
    await button(phone, '重试').waitFor()
    expect(await button(phone, '提交').count()).toBe(0)
  }
  await tap(phone, '取消')
  await reads(phone, services, '3条记录')
})

it('charges for man-made damage, also where the answer to it was lost', async () => {
  const phone = await openLines('store', 'GD2561008')
  await tap(phone, `添加 ${parts}`)
  await choose(phone, ['新件编码', '新备件'], '后视镜（左）')
  await choose(phone, '维修措施', '后视镜更换')
  const [damaged, submitted] = [sentTo(phone, 'toOutWarranty'), sentTo(phone, 'partChange/submit')]
  await loseAnswer(phone, 'toOutWarranty')
  await finish(phone, '人为损坏', '质保状态已转为保外')
  await unfold(phone, parts)
  await card(phone, parts).getByText('后视镜（左）').last().tap()
  await pays(phone, '¥30.24')
  await finish(phone, '提交', '提交成功')
  expect(damaged).toHaveLength(1)
  expect(submitted).toMatchObject([{ id: expect.any(String), approvalWarrantyStatus: '2', userPay: 30.24 }])
  await unfold(phone, parts)
  await reads(phone, parts, '1条记录 | 保内 | 用户实付合计：¥30.24')
})

it('charges for the damage that a colleague found in a stored line, beside what was changed in it', async () => {
  const phone = await openLines('store', 'GD2561008')
  await tap(phone, `添加 ${parts}`)
  await choose(phone, ['新件编码', '新备件'], '后视镜（右）')
  await choose(phone, '维修措施', '后视镜更换')
  await finish(phone, '保存', '保存成功')
  const colleague = await openLines('provider', 'GD2561008')
  for (const one of [phone, colleague]) {
    await unfold(one, parts)
    await card(one, parts).getByText('后视镜（右）').last().tap()
    await pays(one, '¥0.00')
  }
  await choose(phone, '故障原因', '性能衰减')
  await finish(colleague, '人为损坏', '质保状态已转为保外')
  const saved = sentTo(phone, 'partChange/save')
  await finish(phone, '保存', '保存成功')
  expect(saved).toMatchObject([
    { approvalWarrantyStatus: '2', faultyReasonName: expect.stringContaining('性能衰减'), userPay: 30.24 },
  ])

  // but nothing is submitted that the user has not seen
  for (const one of [phone, colleague]) {
    await card(one, parts).getByText('后视镜（右）').last().tap()
    await see(row(one, '故障原因'), '性能衰减')
  }
  await choose(colleague, '故障原因', '内部短路')
  await finish(colleague, '保存', '保存成功')
  await tap(phone, '提交')
  await answer(phone, '该记录已更新')
  await see(row(phone, '故障原因'), '内部短路')
  await finish(phone, '提交', '提交成功')
})

it('adds nothing to an order that a colleague has closed meanwhile', async () => {
  const phone = await openLines('store', 'GD2562002')
  const sent = sentTo(phone, 'saveNonRepairOtherDetail')
  await tap(phone, `添加 ${services}`)
  await choose(phone, '非维修服务项', '常规保养')
  await showClosed(phone)
  await tap(phone, '提交')
  await answer(phone, '该记录已更新')
  expect(sent).toEqual([])
})

it('adds and removes a file of the judgement, and stays on the order without a network', async () => {
  const phone = await openLines('store', 'GD2560311')
  await unfold(phone, '内部判定')
  const saved = sentTo(phone, 'partJudgment/save')
  // the network fails between the upload and the save
  await phone.route(
    /put-file/,
    async route => {
      const response = await route.fetch()
      await phone.context().setOffline(true)
      await route.fulfill({ response })
    },
    { times: 1 },
  )
  const file = { name: '记录.txt', mimeType: 'text/plain', buffer: Buffer.from('B') }
  await chooseFiles(phone, file, () => card(phone, '内部判定').locator('.add').tap())
  await said(phone, '上传失败')
  expect(phone.url()).toContain('ticket-detail')
  await phone.context().setOffline(false)
  await tap(phone, '记录.txt')
  await said(phone, '上传成功')
  expect(saved.at(-1)).toMatchObject({
    judgmentStatus: 3,
    judgmentAttachmentList: [{ fileName: '记录.txt' }],
  })

  const download = phone.waitForEvent('download')
  await tap(phone, '记录.txt')
  await answer(phone, '该文件不支持预览，请下载后查看')
  await download

  await phone.context().setOffline(true)
  await tap(phone, '删除 记录.txt')
  await said(phone, '本次未提交')
  expect(phone.url()).toContain('ticket-detail')
  await phone.context().setOffline(false)
  await tap(phone, '删除 记录.txt')
  await said(phone, '删除成功')
  await button(phone, '记录.txt').waitFor({ state: 'detached' })
})

it('asks for another tap where the statement comes too late for the browser to open it', async () => {
  const phone = await openLines('store', 'GD2562001')
  // as on an iPhone after each call
  await phone.evaluate(() => {
    const { open } = window
    window.open = () => ((window.open = open), null)
  })
  await tap(phone, '生成消费者结算单')
  const fetched = phone.context().waitForEvent('response', reply => reply.url().includes('/oss/statement/'))
  await phone.getByText('在浏览器中打开').tap()
  expect((await fetched).headers()['content-type']).toBe('application/pdf')
})
