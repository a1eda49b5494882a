import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { inspect } from './inspect'
import { holdCall, loseAnswer, loseCall, sentTo } from './network'
import { button, said, signIn, top } from './phone'
import { answer, choose, field, finish, fromMenu, openTab, openTicket, sheet } from './steps/handleWorkOrder'

const inSheet = (phone: Page, name: string) => sheet(phone).getByRole('button', { name, exact: true }).tap()
const card = (phone: Page, title: string) =>
  top(phone).locator('.fold-card', { has: phone.locator('.title').getByText(title, { exact: true }) })
const reads = (phone: Page, title: string, words: string) =>
  card(phone, title).getByText(words).first().waitFor()
const pays = (phone: Page, amount: string) => top(phone).locator('.payment', { hasText: amount }).waitFor()
const unfold = (phone: Page, title: string) => card(phone, title).locator('.toggle').tap()
const add = (phone: Page, title: string) => button(phone, `添加 ${title}`).tap()

const parts = '备件更换明细'
const services = '非维修服务项明细'
const bill = '消费者费用明细'

async function openLines(user: string | Page, orderCode: string) {
  const phone = typeof user === 'string' ? await signIn(user) : user
  await openTicket(phone, orderCode)
  await openTab(phone, '服务信息')
  return phone
}

async function scan(phone: Page, code: string) {
  const box = phone.getByPlaceholder('请输入二维码或条形码内容')
  await box.fill(code)
  await phone.keyboard.press('Enter')
  await box.waitFor({ state: 'detached' })
}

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
  await add(phone, parts)
  await field(phone, '新件SN').getByRole('textbox').fill('BAT25100197')
  await said(phone, '当前SN不适用于该车型')
  await field(phone, '新件SN').getByRole('textbox').fill('BT72450001')
  await field(phone, '旧件编码').getByText('BT7245-G3').waitFor()
  await choose(phone, '维修措施', '电池更换并调试')
  await choose(phone, '故障原因', '性能衰减')
  await button(phone, '人为损坏').waitFor()
  await button(phone, '提交').tap()
  await said(phone, '请先校验旧件SN')
  await field(phone, '旧件SN').getByRole('button', { name: '扫一扫' }).tap()
  await scan(phone, 'BAT25100567')
  await said(phone, '校验成功')
  await pays(phone, '¥0.00')

  // the line arrives but its reply is lost, and the second tap sends nothing
  const submitted = sentTo(phone, 'partChange/submit')
  await loseAnswer(phone, 'partChange/submit')
  await button(phone, '提交').tap()
  await answer(phone, '没有收到回复', '确定')
  await finish(phone, '提交', '提交成功')
  expect(submitted).toMatchObject([
    { newPartQuantity: 1, standardPartFee: 2688, userLaborCost: 60, userPay: 0 },
  ])
  await reads(phone, parts, '1条记录 | 保内 | 用户实付合计：¥0.00')

  await unfold(phone, parts)
  await button(phone, '生成旧件故障卡').tap()
  await scan(phone, 'GZ00000001')
  await answer(phone, 'GD2560311', '确认')
  await loseCall(phone, 'bindFaultCard/validate')
  await button(phone, '生成旧件故障卡').tap()
  await scan(phone, 'GZ00000077')
  await said(phone, '网络')
  await button(phone, '生成旧件故障卡').tap()
  await scan(phone, 'no card')
  await inSheet(phone, '确认')
  await sheet(phone).getByText('请输入故障卡ID').waitFor()
  await inSheet(phone, '重新扫描')
  await scan(phone, 'GZ00000077')
  await answer(phone, '二维码可用', '确定')
  await answer(phone, '三包故障卡已创建', '确认')

  await button(phone, '服务完工').tap()
  await answer(phone, '是否确认完成服务', '确认')
  await inSheet(phone, '确定')
  await sheet(phone).getByText('物料BT7245-G3').waitFor()
  expect(await batteriesInStock(phone)).toBe(before - 1)
})

it('lets the maker approve a part out of warranty, which is then submitted at no charge', async () => {
  const store = await openLines('store', 'GD2562003')
  await add(store, parts)
  await choose(store, '新件编码', '真空胎')
  await choose(store, '维修措施', '轮胎更换')
  await pays(store, '¥108.80')
  await field(store, '权益名称').locator('.tap-field:enabled').tap()
  await sheet(store).getByRole('radio', { name: '100元换电池代金券' }).tap()
  await said(store, '该权益已被占用')
  await sheet(store).getByRole('radio', { name: '50元维修代金券' }).tap()
  await pays(store, '¥58.80')
  await button(store, '申请特批').tap()
  await sheet(store).locator('textarea').fill('胎侧鼓包')
  await inSheet(store, '提交')
  await said(store, '已申请转保内特批')

  const maker = await openLines('maker', 'GD2562003')
  await unfold(maker, parts)
  await button(maker, '真空胎 14×3.2').tap()
  await top(maker).getByText('胎侧鼓包').waitFor()
  await button(maker, '处理特批申请').tap()
  await choose(maker, '特批审批状态', '审核通过')
  await finish(maker, '确认', '已转保内特批')

  await unfold(store, parts)
  await button(store, '真空胎 14×3.2').tap()
  await pays(store, '¥0.00')
  await finish(store, '提交', '提交成功')
  await reads(store, bill, '服务总价：¥108.80')
})

it('turns a part that is out of stock into an order that the provider ships', async () => {
  const store = await openLines('store', 'GD2561010')
  await add(store, parts)
  await choose(store, '新件编码', '前碟刹刹车片')
  await choose(store, '维修措施', '刹车更换')
  await finish(store, '保存', '保存成功')

  await add(store, parts)
  await field(store, '新件编码').locator('.tap-field').tap()
  await sheet(store).getByText('有库存').tap()
  await sheet(store).getByRole('searchbox').fill('电门锁')
  await sheet(store).getByRole('radio', { name: '电门锁套件' }).tap()
  await choose(store, '维修措施', '线束开关更换')
  await button(store, '提交').tap()
  await said(store, '库存不足')
  await finish(store, '保存', '保存成功')
  await unfold(store, parts)
  const converted = sentTo(store, 'partChange/toPartOrder')
  await loseAnswer(store, 'partChange/toPartOrder')
  await button(store, '转订单').tap()
  await answer(store, '批量转采购订单', '确定')
  await answer(store, '没有收到回复', '确定')
  await button(store, '转订单').tap()
  await answer(store, '批量转采购订单', '确定')
  await said(store, '转备件订单成功')
  expect(converted).toHaveLength(1)
  await reads(store, parts, '缺货 | 已转订单')

  const provider = await signIn('provider')
  await provider.goto('/pages/service-provider-inventory/wholesale-outbound/index')
  await top(provider).getByText('GD2561010').waitFor()
  await button(provider, '新建批发出库单').tap()
  const order = top(provider).getByRole('article').filter({ hasText: '电门锁套件' }).first()
  await order.getByText('全选').tap()
  await order.getByRole('button', { name: '发货' }).tap()
  await button(provider, '提交').tap()
  await said(provider, '发货成功')
  await top(provider).getByRole('article').filter({ hasText: 'GD2561010' }).getByText('待签收').waitFor()
})

it('adds up a service with a right, a gift and a store discount, and redeems the right', async () => {
  const phone = await signIn('store')
  const faults = await inspect(phone)
  await openLines(phone, 'GD2561012')
  await add(phone, services)
  await button(phone, '提交').tap()
  await said(phone, '请选择非维修服务项')
  await choose(phone, '非维修服务项', '常规保养')
  await choose(phone, '权益名称', '20元服务代金券')
  await pays(phone, '¥60.00')
  expect(await faults()).toEqual([])
  await finish(phone, '提交', '提交成功')

  await add(phone, '赠品明细')
  await field(phone, '产品名称').locator('.tap-field').tap()
  await sheet(phone).getByRole('searchbox').fill('气门嘴')
  await sheet(phone).getByRole('checkbox', { name: '气门嘴' }).tap()
  await inSheet(phone, '确定')
  await top(phone).locator('.gift').getByRole('button', { name: '增加' }).tap()
  await finish(phone, '保存', '保存成功')
  await reads(phone, '赠品明细', '1条记录 | 赠品数量：1')

  await unfold(phone, bill)
  await button(phone, '请填写金额').tap()
  await sheet(phone).getByRole('textbox').fill('81')
  await inSheet(phone, '确定')
  await sheet(phone).getByText('优惠金额不能大于服务总价').waitFor()
  await sheet(phone).getByRole('textbox').fill('9.9')
  await inSheet(phone, '确定')
  await expect
    .poll(() => card(phone, bill).locator('dd').allInnerTexts())
    .toEqual(['¥80.00', '¥20.00', '¥9.90', '¥50.10'].map(amount => expect.stringContaining(amount)))

  const bar = top(phone).locator('.action-bar')
  await expect.poll(() => bar.getByRole('button').allInnerTexts()).toEqual(['更多', '权益确认', '服务完工'])
  expect(await bar.locator('.van-button--primary').allInnerTexts()).toEqual(['服务完工'])
  await button(phone, '权益确认').tap()
  await inSheet(phone, '确认')
  await inSheet(phone, '确认核销')
  await answer(phone, '请输入6位批量核销码', '确认')
  await sheet(phone).getByRole('textbox').fill('1234')
  await inSheet(phone, '确认核销')
  await said(phone, '核销码错误')
  await inSheet(phone, '取消')
  await fromMenu(phone, '权益核销')
  await sheet(phone).getByRole('textbox').fill('123456')
  await inSheet(phone, '确认核销')
  await button(phone, '权益确认').waitFor({ state: 'detached' })
  await unfold(phone, '权益使用明细')
  await reads(phone, '权益使用明细', '已核销')
  await button(phone, '20元服务代金券').tap()
  await top(phone).getByText('已使用').waitFor()
  expect(await faults()).toEqual([])
})

it('applies a mileage to a towing, once the outside fee is confirmed', async () => {
  const phone = await openLines('store', 'GD2561008')
  await unfold(phone, '上门/拉修服务')
  await button(phone, '拉修服务').tap()
  await answer(phone, '确认后将不可更改', '确认')
  await choose(phone, '权益名称', '10公里道路救援')
  await pays(phone, '¥35.00')
  await loseCall(phone, 'calcFreeByDistance')
  await choose(phone, '权益名称', '50公里道路救援')
  await said(phone, '网络')
  await finish(phone, '提交', '提交成功')
  await unfold(phone, '上门/拉修服务')
  await reads(phone, '上门/拉修服务', '用户实付合计：¥35.00')
  await reads(phone, '权益使用明细', '权益优惠：¥45.00')
})

it('saves a draft with a substitute unchanged, and swipes it away', async () => {
  const phone = await openLines('store', 'GD2561011')
  await add(phone, parts)
  await choose(phone, '旧件编码', '后视镜（左）', true)
  await choose(phone, '新件编码', '后视镜（右）')
  // saving waits for the warranty result
  const release = await holdCall(phone, 'judgeVehiclePartRule')
  const saved = sentTo(phone, 'partChange/save')
  await choose(phone, '维修措施', '后视镜更换')
  await button(phone, '保存').tap()
  release()
  await reads(phone, parts, '1条记录')

  await unfold(phone, parts)
  await button(phone, '后视镜（右）').tap()
  await field(phone, '旧件编码').getByText('MR0901-L').waitFor()
  await button(phone, '保存').tap()
  await top(phone).locator('.band').waitFor()
  const { newPartCode, oldPartCode, repairActionCode, warrantyStatus, userCost } = saved[0]!
  expect(warrantyStatus).toBe('2')
  expect(saved[1]).toMatchObject({ newPartCode, oldPartCode, repairActionCode, warrantyStatus, userCost })

  await card(phone, parts).locator('.remove').dispatchEvent('click')
  await answer(phone, '确认删除该记录', '确认')
  await reads(phone, parts, '暂无记录')
})

it('validates nothing of a stored line, and shows a failed load as such', async () => {
  const phone = await signIn('store')
  await openTicket(phone, 'GD2562001')
  await loseCall(phone, 'partChange/list')
  await openTab(phone, '服务信息')
  await reads(phone, services, '3条记录')
  await card(phone, parts).getByRole('button', { name: '加载失败' }).tap()
  await unfold(phone, parts)
  await reads(phone, parts, '需内部判定')
  expect(await top(phone).locator('.van-swipe-cell, .fault-card, [aria-label^=添加]').count()).toBe(0)

  await phone.clock.install()
  const validated = sentTo(phone, 'snValidate')
  await card(phone, parts).getByText('石墨烯电池组').tap()
  await top(phone).getByText('GZ00000002').waitFor()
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
  await button(phone, '取消').tap()
  await reads(phone, services, '3条记录')
})

it('charges for man-made damage, also where the answer to it was lost', async () => {
  const phone = await openLines('store', 'GD2561008')
  await add(phone, parts)
  await choose(phone, '新件编码', '后视镜（左）')
  await choose(phone, '维修措施', '后视镜更换')
  const [damaged, submitted] = [sentTo(phone, 'toOutWarranty'), sentTo(phone, 'partChange/submit')]
  await loseAnswer(phone, 'toOutWarranty')
  await button(phone, '人为损坏').tap()
  await answer(phone, '没有收到回复', '确定')
  await button(phone, '提交').tap()
  await answer(phone, '', '确定')
  await pays(phone, '¥30.24')
  await finish(phone, '提交', '提交成功')
  expect(damaged).toHaveLength(1)
  expect(submitted).toMatchObject([{ id: expect.any(String), approvalWarrantyStatus: '2', userPay: 30.24 }])
  await reads(phone, parts, '1条记录 | 保内 | 用户实付合计：¥30.24')
})

it('charges for the damage that a colleague found in a stored line, beside what was changed in it', async () => {
  const phone = await openLines('store', 'GD2561008')
  await add(phone, parts)
  await choose(phone, '新件编码', '后视镜（右）')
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
})

it('adds nothing to an order that a colleague has closed meanwhile', async () => {
  const phone = await openLines('store', 'GD2562002')
  const sent = sentTo(phone, 'saveNonRepairOtherDetail')
  await add(phone, services)
  await choose(phone, '非维修服务项', '常规保养')
  await phone.route('**/workOrder/detail/head?*', async route => {
    const reply = await (await route.fetch()).json()
    await route.fulfill({ json: { ...reply, data: { ...reply.data, orderStatus: '4' } } })
  })
  await button(phone, '提交').tap()
  await answer(phone, '已有新的进展', '确定')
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
  const chooser = phone.waitForEvent('filechooser')
  await card(phone, '内部判定').locator('.add').tap()
  await (await chooser).setFiles({ name: '记录.txt', mimeType: 'text/plain', buffer: Buffer.from('B') })
  await said(phone, '上传失败')
  expect(phone.url()).toContain('ticket-detail')
  await phone.context().setOffline(false)
  await button(phone, '记录.txt').tap()
  await said(phone, '上传成功')
  expect(saved.at(-1)).toMatchObject({
    judgmentStatus: 3,
    judgmentAttachmentList: [{ fileName: '记录.txt' }],
  })

  const download = phone.waitForEvent('download')
  await button(phone, '记录.txt').tap()
  await answer(phone, '该文件不支持预览，请下载后查看', '确定')
  await download

  await phone.context().setOffline(true)
  await button(phone, '删除 记录.txt').tap()
  await said(phone, '这一次没有发送')
  expect(phone.url()).toContain('ticket-detail')
  await phone.context().setOffline(false)
  await button(phone, '删除 记录.txt').tap()
  await said(phone, '删除成功')
  await button(phone, '记录.txt').waitFor({ state: 'detached' })
})

it('asks for another tap where the statement comes too late for the browser to open it', async () => {
  const phone = await openLines('store', 'GD2562001')
  await phone.evaluate(() => Object.defineProperty(navigator.userActivation, 'isActive', { value: false }))
  await button(phone, '生成消费者结算单').tap()
  const fetched = phone.context().waitForEvent('response', reply => reply.url().includes('/oss/statement/'))
  await phone.getByText('打开文件').tap()
  expect((await fetched).headers()['content-type']).toBe('application/pdf')
})
