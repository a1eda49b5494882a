// The steps for the maker's staff to create a customer.
import type { Locator, Page } from 'playwright-core'
import { expect } from 'vitest'
import { choose, fill, openPicker, row, step, upload } from '../forms'
import { signIn, top } from '../phone'

export const address = '/pages/customer-management/customer-profile-creation/index'

/**
 * A row has one delete button for each picture, so the count of these buttons is the count of its
 * pictures.
 */
export const pictures = (within: Locator, label: string) =>
  row(within, label).getByRole('button', { name: '删除' })

export async function start() {
  const phone = await signIn('maker')
  await phone.goto(address)
  await step(phone, '基本信息').waitFor()
  return phone
}

/**
 * The row must start empty, because the poll compares its whole count with the names given in this
 * call, not the increase.
 */
export async function photograph(within: Locator, label: string, ...names: string[]) {
  await upload(row(within, label), '拍照上传', ...names)
  await expect.poll(() => pictures(within, label).count()).toBe(names.length)
}

export async function findBank(within: Locator, label: string, words: string) {
  const search = await openPicker(within, [label, '搜索银行'])
  await search.getByPlaceholder('请输入银行名称关键字').fill(words)
  // The dot asks for one more character after the words: '招商银行' matches a longer name that goes on
  // after it, but not a text that ends there.
  await search
    .getByText(new RegExp(`${words}.`))
    .first()
    .tap()
  // The next step works on the form behind the picker, so it has to be gone first.
  await search.waitFor({ state: 'hidden' })
}

export async function fillBasics(phone: Page, abbreviation: string, scope: string, prefix = '') {
  const basic = step(phone, '基本信息')
  await choose(basic, '经营范围', scope)
  // With no prefix the files are 'licence.png' and, further down, 'back.png'; a prefix 'x' gives
  // 'datedlicence.png' and 'x.png'. The prefix itself goes into the second name alone.
  await photograph(basic, '营业执照', `${prefix && 'dated'}licence.png`)
  await fill(basic, '客户简称', abbreviation)
  await choose(basic, '省市区', '浙江省', '杭州市', '西湖区')
  await fill(basic, '注册电话', '05718888666')
  await choose(basic, '纳税人资质', '一般纳税人')
  await photograph(basic, '纳税资质证明', 'tax.png')
  await photograph(basic, '法人身份证（正反面）', `${prefix || 'back'}.png`, 'front.png')
  await fill(basic, '法人手机号', '13805710001')
  await fill(basic, '法人邮箱', 'chen@example.com')
  await basic.getByRole('radio', { name: '是' }).tap()
  return basic
}

export async function fillAccount(bank: Locator) {
  await choose(bank, '账户类型', '对公账户')
  await photograph(bank, '对公账户开户许可证', 'permit.png')
  await findBank(bank, '开户银行', '招商银行')
  await fill(bank, '对公账号', '571900001234')
}

export async function fillInvoice(invoice: Locator) {
  await choose(invoice, '开票类型', '增值税专用发票')
  await choose(invoice, '是否邮寄', '是')
}

export async function fillAddress(place: Locator) {
  await fill(place, '地址全称', '晓风中心仓')
  await choose(place, '地址经营范围', '整车', '备件')
  await fill(place, '仓库面积', '约120.5平')
}

export async function attach(phone: Page, ...groups: string[]) {
  // The groups are filled one after another, and the same picture serves for all of them.
  for (const group of groups) await upload(row(step(phone, '附件'), group), '点击上传', 'scan.png')
  await top(phone).getByRole('checkbox').tap()
}
