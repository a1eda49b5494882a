import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { choose, fill, openPicker, openSheet, row, save, tab, upload } from './forms'
import { holdCall, loseAnswer, loseNetwork, loseCall, overtake, sentTo } from './network'
import { answer, said, scan, see, sheet, signIn, tap, top } from './phone'
import { agree, openTask } from './steps/approve'

const coupons = '/pages/order-management/o2o-order/list/index'
const problems = '/pages/daily-management/pre-sales-problem-reporting/index'
const closures = '/pages/daily-management/abnormal-ops-reports/index'

async function switchTo(phone: Page, store: RegExp) {
  const stores = await openSheet(phone, '切换', '请选择')
  await stores.getByRole('radio', { name: store }).click()
  await save(stores, '确定')
}
async function scanCoupon(phone: Page, code: string) {
  await tap(phone, '扫码核销')
  await scan(phone, code)
}

test("an order's vehicle is verified by its SN, then its other coupons, and it moves through the tabs", async () => {
  const phone = await signIn('agentstore')
  const sent = sentTo(phone, /coupon\/verify$/)
  const orderRows = top(phone).getByRole('row', { name: /683101204518/ })
  await phone.goto(coupons)
  await top(phone).getByPlaceholder('请输入电商平台订单号').fill('683101204518')

  await tab(phone, '已核销')
  await scanCoupon(phone, 'QM3101012')
  await see(phone, '共 3 件')
  await phone.goBack()
  await tab(phone, '待核销')
  await scanCoupon(phone, 'QM3101052')
  await answer(phone, '该券码已过期', '继续核销')
  await scan(phone, 'QM3101011')
  await tap(phone, '添加车辆信息')
  const vehicle = sheet(phone, '添加商品')
  await vehicle.getByPlaceholder('VIN/SN').fill('ZTL5400002')
  await phone.keyboard.press('Enter')
  await answer(phone, '型号不一致')
  await see(vehicle, 'VIN/SN: LZTL52AB5RA400002')
  const release = await holdCall(phone, /coupon\/verify$/)
  await tap(vehicle, '确认核销')
  await phone.goBack()
  release()
  await answer(phone, '尚有2个待核销码', '继续核销')
  expect(sent).toMatchObject([{ couponCode: 'QM3101011', vehicleSn: 'ZTL5400002', model: 'L5 标准版' }])
  await see(orderRows, '部分核销')

  await scanCoupon(phone, 'QM3101012')
  await tap(phone, '确认核销')
  await answer(phone, '尚有1个待核销码', '继续核销')
  await scanCoupon(phone, 'QM3101013')
  await tap(phone, '确认核销')
  await see(phone, '实际提车门店')
  await phone.goBack()
  await see(phone, '暂无数据')
  await tab(phone, '已核销')
  await expect.poll(() => orderRows.count(), { timeout: 15_000 }).toBe(3)
})

test('somebody with several stores switches in the list, and is asked before verifying', async () => {
  const phone = await signIn('manager')
  await phone.goto(coupons)
  await tab(phone, '已取消')
  await switchTo(phone, /滨江江南大道店/)
  await said(phone, /已切换到.*滨江江南大道店/)
  await top(phone).getByRole('tab', { name: '已取消', selected: true }).waitFor()
  await top(phone)
    .getByRole('row', { name: /683002/ })
    .first()
    .waitFor()

  await scanCoupon(phone, 'QM3002012')
  await tap(phone, '确认核销')
  await answer(phone, '滨江江南大道店，请确认是否继续核销')
  await answer(phone, '尚有2个待核销码', '继续核销')

  await switchTo(phone, /^杭州远途车辆服务有限公司$/)
  await phone.waitForURL('**/pages/index')
})

test('a lost network keeps the vehicle, and a verification that arrived is not made twice', async () => {
  const phone = await signIn('store')
  await phone.goto('/pages/order-management/o2o-order/detail/index?couponCode=QM3001011&tabFrom=15')
  await tap(phone, '添加车辆信息')
  const vehicle = sheet(phone, '添加商品')
  await loseCall(phone, 'getRetailOutItemBySn')
  await vehicle.getByPlaceholder('VIN/SN').fill('LZTL72AB5RA400001')
  await phone.keyboard.press('Enter')
  await said(phone, '网络')
  expect(await vehicle.getByText('暂未查询到').count()).toBe(0)
  await tap(vehicle, '确认核销')
  await see(vehicle, 'L7 Pro-星空灰')

  const sent = sentTo(phone, /coupon\/verify$/)
  await loseAnswer(phone, /coupon\/verify$/)
  await tap(vehicle, '确认核销')
  await answer(phone, /该订单尚有\d个待核销码/, '继续核销')
  expect(sent).toHaveLength(1)
})

test('goods are not handed over for a coupon that is void, or that a colleague may have verified', async () => {
  const phone = await signIn('store')
  await phone.goto('/pages/order-management/o2o-order/detail/index?couponCode=QM3001012&tabFrom=15')
  await see(phone, '确认核销')
  await phone.route('**/order-verify-detail', async route => {
    if (route.request().postDataJSON().orderNo) return route.fallback()
    await route.fulfill({ json: { code: 500, success: false, msg: '该券码已退款', data: null } })
  })
  await tap(phone, '确认核销')
  await answer(phone, '该券码已退款')

  await phone.unrouteAll()
  await phone.reload()
  await overtake(phone, /coupon\/verify$/)
  await tap(phone, '确认核销')
  await answer(phone, '无法确认是谁核销的')
  await see(phone, '部分核销')
})

test('a pre-sales draft is emptied in part, submitted, completed by its approvers, and read', async () => {
  const phone = await signIn('store')
  const sent = sentTo(phone, 'problem/submit')
  const form = top(phone)
  const card = form.locator('article', { hasText: 'SQ260047' })
  await phone.goto(problems)
  await tap(form, '新增售前问题')
  await fill(form, 'VIN', 'LZTL72AB5RA100123')
  await tap(form, '提交')
  await answer(phone, '此车辆已激活')
  // the vehicle is not found while the network is gone, but when the draft is opened again
  for (let look = 0; look < 2; look++) await loseCall(phone, '/getSnList')
  await fill(form, 'VIN', 'LZTL72AB5RA400001')
  await fill(form, '问题描述', '护板划伤')
  await said(phone, '网络错误')
  await tap(form, '保存草稿')
  await card.getByText('反馈日期').click()
  await expect
    .poll(() => row(form, 'SN').locator('textarea').inputValue(), { timeout: 15_000 })
    .toBe('ZTL7400001')
  await choose(form, '备件产品名称', /前碟刹刹车片/)
  await choose(form, '问题分类', '运损外观类、缺整个附件包')
  for (const [label, text] of Object.entries({
    补件数量: '2',
    联系人: '小王',
    联系电话: '13800000004',
    邮寄地址: '文三路',
  }))
    await fill(form, label, text)
  await upload(row(form, '附件'), '上传文件', 'scratch.png')
  await tap(form, '保存草稿')
  // the message of the first save may still be there
  await expect
    .poll(() => sent[1])
    .toMatchObject({
      sn: 'ZTL7400001',
      approvalStatus: 1,
      submitDeptCode: 'MD330106',
      reporterNo: 'store',
    })

  await card.getByText('反馈日期').click()
  await fill(form, '联系人', '')
  await tap(form, '删除 scratch.png')
  await tap(form, '保存草稿')
  await card.getByText('反馈日期').click()
  await tap(form, '提交')
  await answer(phone, '请填写：联系人')
  await fill(form, '联系人', '小李')
  await tap(form, '提交')
  await answer(phone, '请上传附件')
  await upload(row(form, '附件'), '上传文件', 'second.png')
  const colleague = await signIn('store')
  await colleague.goto(problems)
  const draft = top(colleague).locator('article', { hasText: 'SQ260047' })
  await draft.waitFor()
  await tap(form, '提交')
  await see(card, '待处理')
  // the colleague still sees the draft
  await tap(draft, '删除')
  await answer(colleague, '确认删除此草稿')
  await answer(colleague, '该记录已更新')
  await see(draft, '待处理')

  // users who only view the process cannot fill in the maker's part
  await phone.goto('/pages/todo/index')
  await form.getByText('我的申请').click()
  await tap(form, /SQ260047/)
  await see(row(phone, '工厂处理方案'), '--')
  await phone.goto(problems)

  const maker = await signIn('maker')
  const actions = sentTo<{ data: object }>(maker, /doAction/i)
  await openTask(maker, 'SQ260047')
  await choose(maker, '问题责任部门', '物流部')
  await fill(maker, '工厂处理方案', '运输刮擦')
  await tap(maker, '同意')
  await see(maker, '请填写：最终处理方案')
  await fill(maker, '最终处理方案', '补发两件')
  await agree(maker)
  expect(actions.map(({ data }) => data)).toMatchObject([
    { responsibleDept: '物流部', reporterName: '王海涛', submitDeptCode: 'MD330106' },
  ])
  const manager = await signIn('manager')
  await openTask(manager, 'SQ260047')
  await see(row(manager, '审核状态'), '审核中')
  await agree(manager)

  await card.getByText('反馈日期').click()
  await see(row(phone, '审核状态'), '审核通过')
  await see(row(phone, '最终处理方案'), '补发两件')
})

test('an abnormal report is saved twice, submitted, approved and voided, and there is one of it', async () => {
  const phone = await signIn('agentstore')
  const form = top(phone)
  await phone.goto(closures)
  const draft = form.getByRole('button', { name: '已创建', exact: true, pressed: true })
  await tap(await openSheet(phone, '筛选'), '已创建')
  await draft.waitFor()
  await tap(sheet(phone), '关闭')
  // what was not confirmed is gone
  await openSheet(phone, '筛选')
  await draft.waitFor({ state: 'detached' })
  await save(sheet(phone), '确定')
  await tap(form, '新增门店异常经营提报')
  await tap(form, '保存草稿')
  await answer(phone, '请选择异常类型')
  await choose(form, '经营范围', '服务门店')
  await choose(form, '异常类型', '临时歇业')
  for (const label of ['歇业开始时间', '歇业结束时间']) {
    await openPicker(form, label)
    // first the wheels for the day, then those for the time
    for (const button of ['下一步', '确定']) {
      const wheels = phone
        .getByRole('dialog', { name: label })
        .filter({ has: phone.getByText(button, { exact: true }) })
      await tap(wheels, button)
      await wheels.waitFor({ state: 'hidden' })
    }
    // must include the time, or an end at midnight would look like the end of that day
    await see(row(phone, label), / 00:00:00/)
  }
  await fill(form, '情况描述', '电路改造')
  await loseNetwork(phone, 'abnormal/app/add')
  await tap(form, '保存草稿')
  await answer(phone, '系统会先核对')
  await phone.context().setOffline(false)
  await fill(form, '情况描述', '电路改造，停业')
  await tap(form, '保存草稿')
  await tap(sheet(phone), '是同一笔')

  const card = form.locator('article', { hasText: 'YC260045' })
  await card.getByText('创建人').click()
  await expect.poll(() => row(phone, '情况描述').locator('textarea').inputValue()).toBe('电路改造，停业')
  await fill(form, '情况描述', '电路改造，停业一天')
  await tap(form, '保存草稿')
  await said(phone, '修改成功')
  await loseAnswer(phone, '/submit')
  await tap(form, '提交')
  await see(card, '审批中')

  const maker = await signIn('maker')
  await openTask(maker, 'YC260045')
  await see(row(maker, '情况描述'), /停业一天/)
  await agree(maker)

  await phone.reload()
  await tap(card, '作废')
  await answer(phone, '确认作废此条')
  await see(card, '已作废')
  expect(await form.getByText('YC260046').count()).toBe(0)
})

test('a return is applied for with the vehicle whose number was typed last, and approved', async () => {
  const phone = await signIn('store')
  const form = top(phone)
  await phone.goto('/pages/vehicle-return/index')
  await fill(form, '车架号', 'LZTL72AB5RA100123')
  await form.getByText('检查').click()
  await see(row(phone, '车辆SN号'), 'ZTL7100123')
  for (const [label, text] of Object.entries({
    退换货原因: '三次维修未果',
    用户: '何先生',
    用户电话: '13957100001',
  }))
    await fill(form, label, text)
  await upload(row(form, '原因附件'), '添加', 'one.png', 'two.png')
  await fill(form, '车架号', 'LZTL52AB5RA100160')
  await see(row(phone, '车辆SN号'), '系统自动带出')
  // the first tap only shows which vehicle that is
  await tap(form, '提交审批')
  await see(row(phone, '车辆SN号'), 'ZTL5100160')
  await tap(form, '提交审批')
  await phone.waitForURL('**/pages/index')

  const maker = await signIn('maker')
  await openTask(maker, 'TH260002')
  await see(row(maker, '产品型号'), 'L5 标准版')
  for (const name of ['one.png', 'two.png']) await top(maker).getByRole('button', { name }).waitFor()
  await agree(maker)
})
