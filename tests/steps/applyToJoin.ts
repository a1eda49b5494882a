// The steps of an application to join, and of its interview.
import type { Locator, Page } from 'playwright-core'
import { choose, fill, jump, openPicker, save } from '../forms'
import { sheet, tap, top } from '../phone'

export const list = '/pages/customer-management/resource-pool/list/index'

/** Finds a colleague for this row. */
export async function addAttendee(form: Locator, label: string) {
  const search = await openPicker(form, label)
  await search.getByPlaceholder('请输入姓名搜索').fill('许')
  await search.getByText('许文涛（ZT20106）').tap()
  await save(search, '确定')
}

/** Fills in the fields that no document contains, for a merchant who applies for an agency. */
export async function fillByHand(basics: Locator, phoneNumber: string) {
  await choose(basics, '省市区', '浙江省', '杭州市', '西湖区')
  await fill(basics, '经营者手机号', phoneNumber)
  await choose(basics, '经营者学历', '大专')
  await choose(basics, '两轮车行从业年限', '五年以上')
  await fill(basics, '企业账户余额', '-120.5')
  await fill(basics, '代理仓储面积', '300')
}

export async function submit(phone: Page) {
  await jump(phone, '地方关系')
  await top(phone).getByRole('checkbox', { name: '同意岚拓' }).tap()
  await tap(phone, '提交')
}

/** Fills in the open sheet with a positive interview. */
export async function interview(phone: Page) {
  const entry = sheet(phone, '新增面试反馈')
  await choose(entry, '面试类型', '线下面谈')
  await choose(entry, '经营范围', '代理')
  await addAttendee(entry, '参与人')
  await choose(entry, '面试意见', '同意')
  await fill(entry, '代理准入评分', '80')
  await save(entry, '完成')
}
