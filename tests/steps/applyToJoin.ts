// The steps of an application to join, and of its interview.
import type { Locator, Page } from 'playwright-core'
import { press, row, save, sheet, type } from '../forms'
import { top } from '../phone'
import { jump, pick } from '../wizard'

export const list = '/pages/customer-management/resource-pool/list/index'

export async function pickIn(field: Locator, title: string, option: string, confirms = false) {
  await field.getByRole('button').first().click()
  await sheet(field.page(), title).getByText(option, { exact: true }).click()
  if (confirms) await press(sheet(field.page(), title), '确定')
  await sheet(field.page(), title).waitFor({ state: 'hidden' })
}

export async function addAttendee(field: Locator, title: string) {
  const search = sheet(field.page(), title)
  await field.getByRole('button').click()
  await search.getByPlaceholder('请输入姓名搜索').fill('许')
  await search.getByText('许文涛（ZT20106）').click()
  await save(search, '确定')
}

/** Fills in the fields that no document contains, for a merchant who applies for an agency. */
export async function fillByHand(basics: Locator, phoneNumber: string) {
  await pick(basics, '省市区', '浙江省', '杭州市', '西湖区')
  await type(basics, '经营者手机号', phoneNumber)
  await pick(basics, '经营者学历', '大专')
  await pick(basics, '两轮车行从业年限', '五年以上')
  await type(basics, '企业账户余额', '-120.5')
  await type(basics, '代理仓储面积', '300')
}

export async function submit(phone: Page) {
  await jump(phone, '地方关系')
  await top(phone).getByRole('checkbox', { name: '同意岚拓' }).click()
  await press(top(phone), '提交')
}

/** Fills in the open sheet with a positive interview. */
export async function interview(phone: Page) {
  const entry = sheet(phone, '新增面试反馈')
  await pickIn(row(entry, '面试类型'), '选择面试类型', '线下面谈')
  await pickIn(row(entry, '经营范围'), '选择经营范围', '代理', true)
  await addAttendee(row(entry, '参与人'), '选择参与人')
  await pickIn(row(entry, '面试意见'), '选择面试意见', '同意')
  await type(entry, '代理准入评分', '80')
  await save(entry, '完成')
}
