// The steps of an application for a store.
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { box, choose, fill, openPicker, row, save, search, step, tab, upload } from '../forms'
import { see, sheet, tap, top } from '../phone'

export const list = '/pages/store-application/list/index'

/**
 * Returns the sheet right after 校验 is tapped, without waiting for the outcome, so the caller has
 * to wait for what it expects there.
 */
export async function check(phone: Page, name: string, number: string, scopes = ['代理', '服务']) {
  await phone.goto(list)
  // a search without results must not hide the new application
  await top(phone).getByPlaceholder('搜索门店简称').fill('张家港')
  await phone.keyboard.press('Enter')
  await tap(phone, '新建建店申请')
  const asking = sheet(phone, '资源池校验')
  await fill(asking, '实控人', name)
  await fill(asking, '手机号', number)
  await choose(asking, '经营范围', ...scopes)
  await tap(asking, '校验')
  return asking
}

export async function fillWhoAndWhere(phone: Page, name: string) {
  const user = await tab(phone, '用户基本信息')
  await fill(user, '门店简称', name)
  await choose(user, '申请类型', '新建店')
  await choose(user, '经营范围', '销售门店')
  const groups = await openPicker(user, ['所属客户组名称', '所属客户组'])
  await groups.getByPlaceholder('请输入搜索关键词').fill('新程')
  await groups.getByText('苏州新程电动车有限公司').click()
  await choose(user, '省市区', '江苏省', '苏州市', '吴中区')
  await choose(user, '门店类型', '零售店')
  await choose(user, ['代理商所属抬头名称', '代理商抬头'], '苏州新程电动车有限公司宁波分公司')
  // The earlier fields belong to the first step, so they must be filled in before this tap moves
  // on to the premises.
  await tap(phone, '下一步')

  const premises = step(phone, '门店基础信息')
  await choose(premises, '是否自有店面', '是')
  for (const label of ['转让费', '仓库年租金', '年物业费', '代理商申报面积', '整车仓库面积'])
    await fill(premises, label, '12.5')
  await choose(premises, '门店装修等级', '标准店')
  await choose(premises, '装修版本', 'V4.0')
  await choose(premises, '装修方式', '自行装修')
}

/**
 * Each kind of entry has its own tab and button, but the sheets share the prefix 新增, so one
 * pattern finds the one that has opened.
 */
export async function add(phone: Page, title: string, button: string) {
  await tap(await tab(phone, title), button)
  return sheet(phone, /^新增/)
}

/**
 * Fills in four sheets one after another and saves each before the next is opened. Uploads come
 * first, and typed values supply or replace the rest.
 */
export async function fillFromDocuments(phone: Page, creditCode: string) {
  const controller = await add(phone, '门店实控人', '新增实控人')
  await upload(controller, '拍照上传', 'front.png')
  // The name is not typed but comes from the uploaded picture. Saving before it arrives would
  // leave the field empty.
  await expect.poll(() => box(controller, '请输入实控人姓名').inputValue()).toBe('陈晓东')
  await fill(controller, '请输入实控人手机号', '13900001111')
  await save(controller, '新增')

  const licence = await add(phone, '门店营业执照', '新增营业执照')
  await upload(row(licence, '营业执照照片'), '拍照上传', 'licence.png')
  // The recognised address must be there before another is typed below, or it could arrive late
  // and overwrite that one.
  await expect.poll(() => box(licence, '实际经营地址').inputValue()).toContain('文三路388号')
  for (const side of ['front.png', 'back.png']) await upload(row(licence, '法人身份证照片'), '拍照上传', side)
  await see(licence, '2038-03-16')
  await fill(licence, '请输入统一社会信用代码', creditCode)
  await fill(licence, '请输入注册资金', '200')
  await fill(licence, '电子签章邮箱', 'chen@example.com')
  for (const label of ['请输入手机号', '注册电话', '电子签章电话']) await fill(licence, label, '13900001111')
  // The wait starts before the address is typed, so a quick reply is not missed. Chinese
  // characters are percent-encoded in a URL, hence the decoding.
  const located = phone.waitForResponse(reply => decodeURIComponent(reply.url()).endsWith('金山路18号'))
  await fill(licence, '实际经营地址', '苏州市吴中区金山路18号')
  await save(licence, '新增')

  const warehouse = await add(phone, '门店仓库地址', '新增仓库地址')
  await choose(warehouse, '地址类型', '收货地址')
  await choose(warehouse, '地址服务范围', '整车')
  await choose(warehouse, '省市区', '江苏省', '苏州市', '吴中区')
  for (const [label, text] of Object.entries({ 面积: '60', 详细地址: '金山路18号', 联系人: '陈晓东' }))
    await fill(warehouse, label, text)
  await fill(warehouse, '联系人电话', '13900001111')
  await save(warehouse, '新增')

  const account = await add(phone, '门店银行', '新增门店银行')
  await upload(account, '拍照上传', 'card.png')
  await choose(account, '银行卡类型', '对公账户')
  await search(account, '银行名称', '农村', '402332000724')
  await fill(account, '账户名称', '陈晓东')
  await save(account, '新增')
  // The reply has been awaited in the background since the address was typed. Its data is returned
  // so that the caller can compare the position; the cast checks nothing at run time.
  return (await (await located).json()).data as { lng: string }
}

/**
 * Ends with the tap, so the caller has to wait for the result.
 */
export async function submit(phone: Page) {
  await tab(phone, '附件信息')
  await tap(phone, '提交')
}
