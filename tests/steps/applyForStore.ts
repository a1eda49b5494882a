// The steps of an application for a store.
import type { Locator, Page } from 'playwright-core'
import { expect } from 'vitest'
import { choose, press, row, save, sheet, tab, type, upload } from '../forms'
import { top } from '../phone'

export const list = '/pages/store-application/list/index'

export const fill = (within: Locator, label: string, text: string) =>
  row(within, label).locator('input, textarea').fill(text)

export const valueOf = (within: Locator, label: string) => () =>
  row(within, label).locator('input, textarea').inputValue()

/** Opens the row's picker, whose title may differ from the label, and taps these options. */
export async function tapIn(within: Locator, label: string, title: string, ...options: string[]) {
  await row(within, label).getByRole('button').first().click()
  const picker = within.page().getByRole('dialog', { name: title, exact: true })
  for (const option of options)
    await picker.getByText(option, { exact: true }).filter({ visible: true }).last().click()
  return picker
}

export const one = async (within: Locator, label: string, ...options: string[]) =>
  (await tapIn(within, label, label, ...options)).waitFor({ state: 'hidden' })

const several = async (within: Locator, label: string, ...options: string[]) =>
  confirmed(await choose(within, label, ...options))

export async function confirmed(picker: Locator) {
  await picker.getByRole('button', { name: /^确/ }).click()
  await picker.waitFor({ state: 'hidden' })
}

export async function check(phone: Page, name: string, number: string, scopes = ['代理', '服务']) {
  await phone.goto(list)
  // a search without results must not hide the new application
  await top(phone).getByPlaceholder('搜索门店简称').fill('张家港')
  await phone.keyboard.press('Enter')
  await press(top(phone), '新建建店申请')
  const asking = sheet(phone, '资源池校验')
  await fill(asking, '实控人', name)
  await fill(asking, '手机号', number)
  await confirmed(await tapIn(asking, '经营范围', '选择经营范围', ...scopes))
  await press(asking, '校验')
  return asking
}

export async function fillWhoAndWhere(phone: Page, name: string) {
  const user = await tab(phone, '用户基本信息')
  await type(user, '门店简称', name)
  await one(user, '申请类型', '新建店')
  await several(user, '经营范围', '销售门店')
  const groups = await tapIn(user, '所属客户组名称', '请选择所属客户组')
  await groups.getByPlaceholder('请输入搜索关键词').fill('新程')
  await groups.getByText('苏州新程电动车有限公司').click()
  await one(user, '省市区', '江苏省', '苏州市', '吴中区')
  await one(user, '门店类型', '零售店')
  await tapIn(user, '代理商所属抬头名称', '请选择代理商抬头', '苏州新程电动车有限公司宁波分公司')
  await press(top(phone), '下一步')

  const premises = top(phone).getByRole('region', { name: '门店基础信息' })
  await one(premises, '是否自有店面', '是')
  for (const label of ['转让费', '仓库年租金', '年物业费', '代理商申报面积', '整车仓库面积'])
    await fill(premises, label, '12.5')
  await one(premises, '门店装修等级', '标准店')
  await one(premises, '装修版本', 'V4.0')
  await one(premises, '装修方式', '自行装修')
}

export async function add(phone: Page, title: string, button: string) {
  await press(await tab(phone, title), button)
  return phone.getByRole('dialog', { name: /^新增/ })
}

export async function fillFromDocuments(phone: Page, creditCode: string) {
  const controller = await add(phone, '门店实控人', '新增实控人')
  await upload(controller, '拍照上传', 'front.png')
  await expect.poll(valueOf(controller, '请输入实控人姓名')).toBe('陈晓东')
  await fill(controller, '请输入实控人手机号', '13900001111')
  await save(controller, '新增')

  const licence = await add(phone, '门店营业执照', '新增营业执照')
  await upload(row(licence, '营业执照照片'), '拍照上传', 'licence.png')
  await expect.poll(valueOf(licence, '实际经营地址')).toContain('文三路388号')
  for (const side of ['front.png', 'back.png']) await upload(row(licence, '法人身份证照片'), '拍照上传', side)
  await licence.getByText('2038-03-16').waitFor()
  await fill(licence, '请输入统一社会信用代码', creditCode)
  await fill(licence, '请输入注册资金', '200')
  await fill(licence, '电子签章邮箱', 'chen@example.com')
  for (const label of ['请输入手机号', '注册电话', '电子签章电话']) await fill(licence, label, '13900001111')
  const located = phone.waitForResponse(reply => decodeURIComponent(reply.url()).endsWith('金山路18号'))
  await fill(licence, '实际经营地址', '苏州市吴中区金山路18号')
  await save(licence, '新增')

  const warehouse = await add(phone, '门店仓库地址', '新增仓库地址')
  await one(warehouse, '地址类型', '收货地址')
  await several(warehouse, '地址服务范围', '整车')
  await one(warehouse, '省市区', '江苏省', '苏州市', '吴中区')
  for (const [label, text] of Object.entries({ 面积: '60', 详细地址: '金山路18号', 联系人: '陈晓东' }))
    await fill(warehouse, label, text)
  await fill(warehouse, '联系人电话', '13900001111')
  await save(warehouse, '新增')

  const account = await add(phone, '门店银行', '新增门店银行')
  await upload(account, '拍照上传', 'card.png')
  await one(account, '银行卡类型', '对公账户')
  const banks = await choose(account, '银行名称')
  await banks.locator('input').first().fill('农村')
  await banks.getByText('402332000724').click()
  await fill(account, '账户名称', '陈晓东')
  await save(account, '新增')
  return (await (await located).json()).data as { lng: string }
}

export async function submit(phone: Page) {
  await tab(phone, '附件信息')
  await press(top(phone), '提交')
}
