import type { Page } from 'playwright-core'
import { beforeAll, describe, expect, test } from 'vitest'
import { choose, fill, next, row, save, search, tab } from './forms'
import { fact, listed, said, see, sheet, signIn, tap, top } from './phone'
import { openNode, openTaskList, submit, submitNode } from './steps/workThroughTaskList'
import * as takingOn from './steps/takeOnCustomer'
import { agree, openTask } from './steps/approve'

const name = '杭州市云骑'
const profiles = '/pages/customer-management/customer-profile/list/index'
let maker: Page, manager: Page

beforeAll(async () => {
  ;[maker, manager] = await Promise.all([takingOn.start(), signIn('manager')])
})

async function approve(number: string) {
  await openTask(manager, number, name)
  await agree(manager)
}

describe('one customer, each step starting from the one before', { timeout: 180_000 }, () => {
  test('the maker takes on an agent', async () => {
    await takingOn.fillBasics(maker, '云骑', '代理')
    await takingOn.fillAccount(await next(maker, '银行信息'))
    await takingOn.fillInvoice(await next(maker, '发票签章'))
    await takingOn.fillAddress(await next(maker, '地址信息'))
    await next(maker, '附件')
    await takingOn.attach(maker, '法人银行卡')
    await tap(maker, '提交')
    await maker.waitForURL('**/pages/index')
    await approve('KHNT0101')
  })

  test('its profile is changed, and the approver is shown that change alone', async () => {
    await maker.goto(profiles)
    await tap(listed(maker, name), '编辑')
    await expect.poll(() => row(maker, '详细地址').locator('textarea').inputValue()).not.toBe('')
    await fill(maker, '详细地址', '文三路90号')
    await tab(maker, '服务基本信息')
    await tap(maker, '提交')
    await see(listed(maker, name), '审批中')

    const changes = manager.waitForResponse(/customerchangerecord/)
    await openTask(manager, 'KBNT0102', name)
    const entries = Object.values<object>((await (await changes).json()).data)
      .flatMap(Object.values)
      .flat()
    expect(entries).toMatchObject([{ fieldName: 'detailedAddress' }])
    await expect.poll(() => row(manager, '变更后详细地址').innerText()).toContain('文三路90号')
    await agree(manager)
  })

  test('it is closed, which its profile shows', async () => {
    await maker.goto('/pages/customer-close/detail/index?mode=create')
    await search(maker, ['客户组名称', '客户组'], '云骑', name)
    await choose(maker, '抬头信息', '杭州晓风电动车有限公司')
    await choose(maker, ['关闭的经营范围', '关闭经营范围'], '代理')
    await choose(maker, '关闭原因', '主动退出')
    await choose(maker, '闭户方式', '直接闭户')
    await submit(maker, '确认提交？')
    await see(listed(maker, name), '审批中')
    await approve('BH')
    await openTaskList(maker, 'customer-task-list', name)
    await openNode(maker, '经营范围确认')
    // the node is the maker's
    await manager.goto(maker.url())
    await see(manager, '基本信息')
    expect(await top(manager).getByRole('button', { name: '提交' }).count()).toBe(0)
    await submitNode(maker, '确认提交？')
    await approve('KR')

    await maker.goto(profiles)
    await listed(maker, name).getByText(name).click()
    for (const text of ['终止', '文三路90号']) await see(maker, text)
  })
})

test("a provider's settled fees raise the balance of its letter, which it then confirms", async () => {
  const provider = await signIn('provider')
  const rows = () => top(provider).locator('[data-index]')
  const figure = (text: string) => Number(text.replace(/[^\d.-]/g, ''))
  await provider.goto('/pages/reconciliation-letter-management/index')
  await tab(provider, '售后服务')
  await rows().first().click()
  const before = figure(await fact(provider, '备件款期末').innerText())
  const letter = provider.url()

  const fees = '/pages/after-sales-settlement-management/fee-settlement'
  await provider.goto(`${fees}/index`)
  await sheet(provider, '开票抬头').getByText('10200101').click()
  await save(sheet(provider, '开票抬头'), '确定')
  await tap(provider, '1 待结算记录')
  await rows().first().getByRole('checkbox').click()
  await tap(provider, '费用申请')
  await top(provider).getByText('转备件款').click()
  const number = new URL(provider.url()).searchParams.get('expenseNumber')!
  const amount = figure(await fact(provider, '服务费用').innerText())
  expect(amount).toBeGreaterThan(0)
  await tap(provider, '提交审批')
  await said(provider, '提交成功')
  await openTask(maker, number)
  await agree(maker)

  await provider.goto(letter)
  await tap(provider, '提交')
  await said(provider, '提交成功')
  await maker.goto(letter)
  await expect.poll(() => fact(maker, '对账函状态').innerText()).toBe('已确认')
  expect(figure(await fact(maker, '备件款期末').innerText())).toBeCloseTo(before + amount)
})
