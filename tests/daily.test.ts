import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { choose, press, row, sheet, type, upload } from './forms'
import { loseAnswer, loseCall, sentTo } from './network'
import { signIn, top } from './phone'
import { agree, openTask } from './steps/approve'

const coupons = '/pages/order-management/o2o-order/list/index'
const problems = '/pages/daily-management/pre-sales-problem-reporting/index'
const closures = '/pages/daily-management/abnormal-ops-reports/index'

const sees = (phone: Page, text: string | RegExp) =>
  phone.getByText(text).filter({ visible: true }).first().waitFor()
const reads = (phone: Page, label: string, text: string) => row(top(phone), label).getByText(text).waitFor()

async function answer(phone: Page, question: string, button = '确定') {
  const dialog = phone.locator('.van-dialog:visible', { hasText: question })
  await press(dialog, button)
  await dialog.waitFor({ state: 'hidden' })
}

/** Enters the code by hand, because these phones have no camera. */
async function enterCode(phone: Page, code: string) {
  await phone.locator('form.middle input').fill(code)
  await phone.keyboard.press('Enter')
}

async function scanCoupon(phone: Page, code: string) {
  await press(top(phone), '扫码核销')
  await enterCode(phone, code)
}

async function confirmCode(phone: Page, label: string, code: string) {
  await type(top(phone), label, code)
  await row(top(phone), label).getByText('确定').click()
}

test("an order's vehicle is verified by its SN, then its other coupons, and it moves through the tabs", async () => {
  const phone = await signIn('agentstore')
  const sent = sentTo(phone, /coupon\/verify$/)
  const orderRows = top(phone).getByRole('row', { name: /683101204518/ })
  await phone.goto(coupons)
  await top(phone).getByPlaceholder('请输入电商平台订单号').fill('683101204518')

  await top(phone).getByRole('tab', { name: '已核销' }).click()
  await scanCoupon(phone, 'QM3101012')
  await sees(phone, '共 3 件')
  await phone.goBack()
  await top(phone).getByRole('tab', { name: '待核销' }).click()
  await scanCoupon(phone, 'QM3101052')
  await answer(phone, '该券码已过期', '继续核销')
  await enterCode(phone, 'QM3101011')
  await press(top(phone), '添加车辆信息')
  const vehicle = sheet(phone, '添加商品')
  await vehicle.getByPlaceholder('VIN/SN').fill('ZTL5400002')
  await phone.keyboard.press('Enter')
  await answer(phone, '型号不一致')
  await vehicle.getByText('VIN/SN: LZTL52AB5RA400002').waitFor()
  await press(vehicle, '确认核销')
  await answer(phone, '尚有2个待核销码', '继续核销')
  expect(sent).toMatchObject([{ couponCode: 'QM3101011', vehicleSn: 'ZTL5400002', model: 'L5 标准版' }])
  await orderRows.getByText('部分核销').waitFor()

  await scanCoupon(phone, 'QM3101012')
  await press(top(phone), '确认核销')
  await answer(phone, '尚有1个待核销码', '继续核销')
  await scanCoupon(phone, 'QM3101013')
  await press(top(phone), '确认核销')
  await sees(phone, '实际提车门店')
  await phone.goBack()
  await sees(phone, '暂无数据')
  await top(phone).getByRole('tab', { name: '已核销' }).click()
  await expect.poll(() => orderRows.count(), { timeout: 15_000 }).toBe(3)
})

test('somebody with several stores switches in the list, and is asked before verifying', async () => {
  const phone = await signIn('manager')
  await phone.goto(coupons)
  await top(phone).getByRole('tab', { name: '已取消' }).click()
  await press(top(phone), '切换')
  await phone.getByRole('radio', { name: /滨江江南大道店/ }).click()
  await sees(phone, /已切换到.*滨江江南大道店/)
  await top(phone).getByRole('tab', { name: '已取消', selected: true }).waitFor()
  await top(phone)
    .getByRole('row', { name: /683002/ })
    .first()
    .waitFor()

  await scanCoupon(phone, 'QM3002012')
  await press(top(phone), '确认核销')
  await answer(phone, '滨江江南大道店，请确认是否继续核销')
  await answer(phone, '尚有2个待核销码', '继续核销')

  await press(top(phone), '切换')
  await phone.getByRole('radio', { name: /^杭州远途车辆服务有限公司$/ }).click()
  await phone.waitForURL('**/pages/index')
})

test('a lost network keeps the vehicle, and a verification that arrived is not made twice', async () => {
  const phone = await signIn('store')
  await phone.goto('/pages/order-management/o2o-order/detail/index?couponCode=QM3001011&tabFrom=15')
  await press(top(phone), '添加车辆信息')
  const vehicle = sheet(phone, '添加商品')
  await loseCall(phone, 'getRetailOutItemBySn')
  await vehicle.getByPlaceholder('VIN/SN').fill('LZTL72AB5RA400001')
  await phone.keyboard.press('Enter')
  await sees(phone, '网络')
  expect(await vehicle.getByText('暂未查询到').count()).toBe(0)
  await press(vehicle, '确认核销')
  await vehicle.getByText('L7 Pro-星空灰').waitFor()

  const sent = sentTo(phone, /coupon\/verify$/)
  await loseAnswer(phone, /coupon\/verify$/)
  await press(vehicle, '确认核销')
  await answer(phone, '没有收到回复')
  await press(vehicle, '确认核销')
  await sees(phone, '核销完成')
  expect(sent).toHaveLength(1)
})

test('a pre-sales draft is emptied in part, submitted, completed by its approvers, and read', async () => {
  const phone = await signIn('store')
  const sent = sentTo(phone, 'problem/submit')
  const form = top(phone)
  await phone.goto(problems)
  await press(form, '新增售前问题')
  await confirmCode(phone, 'VIN', 'LZTL72AB5RA100123')
  await answer(phone, '此车辆已激活')
  await confirmCode(phone, 'VIN', 'LZTL72AB5RA400001')
  await expect
    .poll(() => row(form, 'SN').locator('textarea').inputValue(), { timeout: 15_000 })
    .toBe('ZTL7400001')
  // not confirmed, so the text is dropped
  await type(form, 'SN', 'ZT0')
  await type(form, '问题描述', '护板划伤')
  await row(form, '备件产品名称').getByRole('button').click()
  await phone.getByRole('radio', { name: /前碟刹刹车片/ }).click()
  await choose(form, '问题分类', '运损外观类、缺整个附件包')
  for (const [label, text] of Object.entries({
    补件数量: '2',
    联系人: '小王',
    联系电话: '13800000004',
    邮寄地址: '文三路',
  }))
    await type(form, label, text)
  await upload(row(form, '附件'), '上传文件', 'scratch.png')
  await press(form, '保存草稿')
  await sees(phone, '草稿已保存')
  expect(sent[0]).toMatchObject({
    sn: 'ZTL7400001',
    approvalStatus: 1,
    submitDeptCode: 'MD330106',
    reporterNo: 'store',
  })

  const card = form.locator('article', { hasText: 'SQ260047' })
  await card.getByText('反馈日期').click()
  await type(form, '联系人', '')
  await press(form, '删除 scratch.png')
  await press(form, '保存草稿')
  await card.getByText('反馈日期').click()
  await press(form, '提交')
  await answer(phone, '请填写：联系人')
  await type(form, '联系人', '小李')
  await press(form, '提交')
  await answer(phone, '请上传附件')
  await upload(row(form, '附件'), '上传文件', 'second.png')
  const colleague = await signIn('store')
  await colleague.goto(problems)
  const draft = top(colleague).locator('article', { hasText: 'SQ260047' })
  await draft.waitFor()
  await press(form, '提交')
  await card.getByText('待处理').waitFor()
  // the colleague still sees the draft
  await press(draft, '删除')
  await answer(colleague, '确认删除此草稿')
  await answer(colleague, '已有新的进展')
  await draft.getByText('待处理').waitFor()

  // users who only view the process cannot fill in the maker's part
  await phone.goto('/pages/todo/index')
  await form.getByText('我的申请').click()
  await form.getByRole('button', { name: 'SQ260047' }).click()
  await reads(phone, '工厂处理方案', '--')
  await phone.goto(problems)

  const maker = await signIn('maker')
  const actions = sentTo<{ data: object }>(maker, /doAction/i)
  await openTask(maker, 'SQ260047')
  await choose(top(maker), '问题责任部门', '物流部')
  await type(top(maker), '工厂处理方案', '运输刮擦')
  await press(top(maker), '同意')
  await sees(maker, '请填写：最终处理方案')
  await type(top(maker), '最终处理方案', '补发两件')
  await agree(maker)
  expect(actions.map(({ data }) => data)).toMatchObject([
    { responsibleDept: '物流部', reporterName: '王海涛', submitDeptCode: 'MD330106' },
  ])
  const manager = await signIn('manager')
  await openTask(manager, 'SQ260047')
  await reads(manager, '审核状态', '审核中')
  await agree(manager)

  await card.getByText('反馈日期').click()
  await reads(phone, '审核状态', '审核通过')
  await reads(phone, '最终处理方案', '补发两件')
})

test('an abnormal report is saved twice, submitted, approved and voided, and there is one of it', async () => {
  const phone = await signIn('agentstore')
  const form = top(phone)
  await phone.goto(closures)
  await press(form, '新增门店异常经营提报')
  await press(form, '保存草稿')
  await answer(phone, '请选择异常类型')
  await choose(form, '经营范围', '服务门店')
  await choose(form, '异常类型', '临时歇业')
  for (const label of ['歇业开始时间', '歇业结束时间']) {
    await choose(form, label)
    // first the wheels for the day, then those for the time
    for (const button of ['下一步', '确定']) {
      const wheels = sheet(phone, label).filter({ has: phone.getByText(button, { exact: true }) })
      await press(wheels, button)
      await wheels.waitFor({ state: 'hidden' })
    }
    // must include the time, or an end at midnight would look like the end of that day
    await reads(phone, label, ' 00:00:00')
  }
  await type(form, '情况描述', '电路改造')
  await press(form, '保存草稿')

  const card = form.locator('article', { hasText: 'YC260045' })
  await card.getByText('创建人').click()
  await type(form, '情况描述', '电路改造，停业一天')
  await press(form, '保存草稿')
  await sees(phone, '修改成功')
  // saving now would turn it into a draft again
  await loseAnswer(phone, '/submit')
  await press(form, '提交')
  await answer(phone, '没有收到回复')
  await press(form, '保存草稿')
  await answer(phone, '上一次提交已经成功')
  await phone.goBack()
  await card.getByText('审批中').waitFor()

  const maker = await signIn('maker')
  await openTask(maker, 'YC260045')
  await reads(maker, '情况描述', '停业一天')
  await agree(maker)

  await phone.reload()
  await press(card, '作废')
  await answer(phone, '确认作废此条')
  await card.getByText('已作废').waitFor()
  expect(await form.getByText('YC260046').count()).toBe(0)
})

test('a return is applied for with the vehicle that was checked, and approved', async () => {
  const phone = await signIn('store')
  const form = top(phone)
  await phone.goto('/pages/vehicle-return/index')
  await type(form, '车架号', 'LZTL72AB5RA100123')
  await form.getByText('检查').click()
  await reads(phone, '车辆SN号', 'ZTL7100123')
  await type(form, '车架号', 'LZTL52AB5RA100160')
  await reads(phone, '车辆SN号', '系统自动带出')
  for (const [label, text] of Object.entries({
    退换货原因: '三次维修未果',
    用户: '何先生',
    用户电话: '13957100001',
  }))
    await type(form, label, text)
  await upload(row(form, '原因附件'), '添加', 'one.png', 'two.png')
  await press(form, '提交审批')
  await sees(phone, '车架号识别失败')
  await form.getByText('检查').click()
  await press(form, '提交审批')
  await phone.waitForURL('**/pages/index')

  const maker = await signIn('maker')
  await openTask(maker, 'TH260002')
  await reads(maker, '产品型号', 'L5 标准版')
  for (const name of ['one.png', 'two.png']) await top(maker).getByRole('button', { name }).waitFor()
  await agree(maker)
})
