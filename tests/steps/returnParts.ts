// Helpers to write a return to the factory.
import type { Page } from 'playwright-core'
import { choose, save } from '../forms'
import { listed, said, see, sheet, tap, top } from '../phone'

export const folder = '/pages/service-provider-inventory'
export const cards = (phone: Page) => top(phone).getByRole('article')

/** Starts an order that the user brings to the factory themselves. */
export async function startOrder(phone: Page, category: string) {
  await phone.goto(`${folder}/return-exchange-business/index`)
  await tap(phone, '新建')
  await top(phone)
    .getByRole('button', { name: /开票信息.*\d/ })
    .waitFor()
  await tap(phone, '订单信息')
  await choose(phone, '退货订单类型', category)
  await choose(phone, '退货方式', '自送')
  if (category !== '旧件返厂') await choose(phone, '退货类型分类', '质量问题')
  await tap(phone, '订单信息')
}

/** Opens the picker, searches for `name` and returns the matching rows. */
export async function offered(phone: Page, name: string, matching = new RegExp(name)) {
  await tap(phone, '添加物料')
  const picker = sheet(phone, '选择商品')
  const box = picker.getByPlaceholder('请输入物料名称')
  const found = phone.waitForResponse(reply =>
    decodeURI(reply.url() + reply.request().postData()).includes(name),
  )
  await box.fill(name)
  await box.press('Enter')
  await found
  return picker.getByRole('checkbox', { name: matching })
}

export async function add(phone: Page, name: string) {
  await (await offered(phone, name)).first().tap()
  await save(sheet(phone, '选择商品'), '确定')
}

/** Submits the order and returns its number, which is then the first in the list. */
export async function submit(phone: Page, status: string) {
  const answered = phone.waitForResponse(
    async reply =>
      reply.url().endsWith('/page') &&
      /returnOrder|batteryReturn/.test(reply.url()) &&
      !reply.request().postDataJSON().items?.some(Boolean),
  )
  await tap(phone, '提交')
  await said(phone, '保存成功')
  const [newest] = (await (await answered).json()).data.records
  const number: string = newest.returnOrderCode ?? newest.batteryReturnFactoryCode
  await see(listed(phone, number), status)
  return number
}
