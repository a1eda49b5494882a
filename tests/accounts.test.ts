import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { box, checkbox, choose, fill, openPicker, row, save, upload } from './forms'
import { loseAnswer, loseCall, refuse, sentTo } from './network'
import { answer, password, said, see, sheet, signIn, swipeLeft, takePhone, tap, top } from './phone'

const card = (phone: Page, words: string) => top(phone).locator('.van-swipe-cell', { hasText: words })
const add = (phone: Page) => top(phone).locator('header').first().getByRole('button').last().tap()

async function atList() {
  const phone = await signIn('provider')
  await phone.goto('/pages/account-list/index')
  return phone
}
async function open(account: string, phone?: Page) {
  phone ??= await atList()
  await card(phone, account).getByText('人员名称').tap()
  return phone
}
async function action(phone: Page, name: string) {
  await tap(phone, '账号操作')
  await phone.getByRole('menuitem', { name }).tap()
}
async function confirmIn(phone: Page, name: string, question?: string) {
  await tap(sheet(phone, name), '确定')
  if (question) await answer(phone, question)
}
async function submit(phone: Page) {
  await tap(phone, '提交')
  await answer(phone, '确定提交吗')
}
async function enter(account: string, secret: string) {
  const phone = await takePhone()
  await phone.goto('/pages/login/user-code')
  await top(phone).getByPlaceholder('请输入账号').fill(account)
  await top(phone).getByPlaceholder('请输入密码').fill(secret)
  await tap(phone, '登录')
  return phone
}
async function swipeAway(phone: Page, words: string) {
  const swiped = card(phone, words).first()
  await swipeLeft(swiped)
  await tap(swiped, '删除')
}

it('adds an account once, though the answer is lost; its owner signs in until it is deleted', async () => {
  const phone = await atList()
  await add(phone)
  await submit(phone)
  await said(phone, '请输入姓名')
  // stored without the blank that the keyboard adds
  await fill(phone, '人员名称', '钱进 ')
  await choose(phone, '账号类型', '客户账户')
  for (const label of ['密码', '确认密码']) await fill(phone, label, 'Aa1_新')
  await fill(phone, '手机号码', '13612345678')
  const places = await openPicker(phone, '所属组织')
  await checkbox(places, '杭州远途车辆服务有限公司').tap()
  await save(places, '确定')
  await choose(phone, '所属岗位', '维修技师', '电池技师')

  await loseAnswer(phone, '/user/submit')
  await submit(phone)
  await phone.waitForURL('**/account-list/index')
  expect(await phone.evaluate('JSON.stringify([localStorage, sessionStorage])')).not.toContain('Aa1_')
  await card(phone, '钱进').first().waitFor()
  expect(await card(phone, '钱进').count()).toBe(1)
  const [account] = (await card(phone, '钱进').innerText()).match(/U\d+/)!
  await (await enter(account, 'Aa1_新')).waitForURL('**/pages/index')

  await swipeAway(phone, '钱进')
  await answer(phone, '确定删除该账号吗')
  await card(phone, '钱进').waitFor({ state: 'detached' })
  await said(await enter(account, 'Aa1_新'), '账号或密码错误')
})

it('takes a menu away and sets a generated password, both for the next sign-in', async () => {
  const phone = await open('U10006')
  await action(phone, '权限调整')
  await choose(sheet(phone, '权限调整'), '功能菜单权限', '备件下单')
  await confirmIn(phone, '权限调整', '确定修改权限吗')
  await said(phone, '修改权限成功')

  const dialog = sheet(phone, '设置新密码')
  await action(phone, '重置密码')
  await tap(dialog, '自动生成')
  const generated = await box(dialog, '密码').inputValue()
  await tap(dialog, '关闭')
  await action(phone, '重置密码')
  await loseCall(phone, '/resetPassword')
  await confirmIn(phone, '设置新密码', '确定修改密码吗')
  await answer(phone, '服务器无响应')
  await confirmIn(phone, '设置新密码', '确定修改密码吗')
  await said(phone, '修改成功')

  await said(await enter('U10006', password), '账号或密码错误')
  const owner = await enter('U10006', generated)
  await see(owner, '衍生品下单')
  expect(await top(owner).getByText('备件下单').count()).toBe(0)
})

it('adds nothing to a partly granted group, and drops the ticks of a picker that is closed', async () => {
  const phone = await open('U10002')
  const sent = sentTo(phone, '/saveGrant')
  await loseCall(phone, '/merchantStoreList')
  await action(phone, '权限调整')
  await said(phone, '加载失败')
  expect(await sheet(phone, '权限调整').count()).toBe(0)

  await action(phone, '权限调整')
  const rights = sheet(phone, '权限调整')
  const stores = await openPicker(rights, '门店')
  await stores.getByText('远途西湖文三路店').tap()
  expect(await checkbox(phone, '中心仓').isDisabled()).toBe(true)
  await phone.goBack()
  await stores.waitFor({ state: 'hidden' })
  await choose(rights, '功能菜单权限')
  await confirmIn(phone, '权限调整', '确定修改权限吗')
  await said(phone, '修改权限成功')
  expect(sent).toMatchObject([
    { selectedMenuIds: ['app_service_provider_my_order', 'app_vehicle_archive'], stores: [] },
  ])
})

it('keeps the roles that two colleagues grant at once, and the name that is being edited', async () => {
  const phone = await atList()
  // only one field needs them
  await refuse(phone, '/dept/tree', '无权限')
  await open('U10001', phone)
  const sent = sentTo(phone, '/user/update')
  await fill(phone, '人员名称', '张新华')
  const colleague = await open('U10001')
  for (const one of [phone, colleague]) await action(one, '分配角色')
  await sheet(colleague, '分配角色').getByText('售后服务').tap()
  await checkbox(colleague, '接待').tap()
  await confirmIn(colleague, '分配角色', '确定分配角色吗')
  await said(colleague, '分配角色成功')

  await sheet(phone, '分配角色').getByText('备件业务').tap()
  expect(await checkbox(phone, '库存管理').isDisabled()).toBe(true)
  await checkbox(phone, '库存盘点').tap()
  await tap(sheet(phone, '分配角色'), '确定')
  await answer(phone, '确定分配角色吗', '取消')
  await phone.route('**/userRole', route => route.fulfill({ json: { code: 200, success: false } }), {
    times: 1,
  })
  await confirmIn(phone, '分配角色', '确定分配角色吗')
  await said(phone, '分配失败')
  await confirmIn(phone, '分配角色', '确定分配角色吗')
  await said(phone, '分配角色成功')

  await submit(phone)
  await card(phone, '张新华').waitFor()
  expect(sent).toMatchObject([{ realName: '张新华', roleCode: 'stock,reception,stock_audit' }])
})

it("shows neither form nor menu for another merchant's account, or without an id", async () => {
  const phone = await signIn('agent')
  for (const [id, reason] of [
    ['50001', '记录不存在或已删除'],
    ['', '加载失败'],
  ]) {
    await phone.goto(`/pages/account-list/detail?formType=edit&id=${id}`)
    await top(phone).getByRole('alert').filter({ hasText: reason }).waitFor()
    expect(
      await top(phone)
        .getByRole('button', { name: /提交|账号操作/ })
        .count(),
    ).toBe(0)
  }
})

it('walks the staff profile to its end and back, and loses nothing', async () => {
  const phone = await signIn('store')
  await phone.goto('/pages/staff-management/index')
  await swipeAway(phone, '沈志伟')
  await card(phone, '沈志伟').waitFor({ state: 'detached' })
  await add(phone)
  const page = top(phone)

  await fill(page, '人员名称', '钱进')
  await choose(page, '学历', '硕士')
  await tap(page, '下一步')
  await fill(page, '账户编码', 'A1')
  await choose(page, '所属机构', '机构3', '机构1')
  await tap(page, '添加账号')
  await tap(page, '下一步')
  await answer(phone, '存在未填写的表单')
  expect(await page.getByRole('alert').count()).toBe(1)
  await box(page, '账户编码').last().fill('A2')
  await tap(page, '下一步')
  await tap(page, '添加银行')
  const cards = row(page, '身份证正反面')
  await upload(cards.last(), '上传文件', 'a.png', 'b.png')
  await cards.last().locator('img').waitFor()
  expect(await cards.locator('img').count()).toBe(1)
  await tap(page, '下一步')
  await tap(page, '提交')

  await tap(page, '取消')
  await cards.last().locator('img').waitFor()
  await tap(page, '取消')
  await see(page, '机构3,机构1')
  await tap(page, '取消')
  expect(await box(page, '人员名称').inputValue()).toBe('钱进')
  expect(await row(page, '学历').innerText()).toContain('硕士')
})
