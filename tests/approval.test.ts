import type { Page, Request } from 'playwright-core'
import { beforeAll, beforeEach, expect, test } from 'vitest'
import { holdCall, loseAnswer, loseCall } from './network'
import { signIn, top } from './phone'
import { agree, openTask } from './steps/approve'

const actionPath = /do(ActionV2|CarbonCopyAction)/
let phone: Page
/** The actions sent to the workflow service since the task was opened. */
let sent: { action: string; data?: unknown; [field: string]: unknown }[]

beforeAll(async () => {
  phone = await signIn('maker')
  phone.on('request', (request: Request) => {
    if (actionPath.test(request.url())) sent.push(request.postDataJSON())
  })
})
beforeEach(async () => {
  sent = []
  await phone.unrouteAll()
  await phone.context().setExtraHTTPHeaders({})
})

const button = (name: string) => top(phone).getByRole('button', { name, exact: true }).last()
const dialog = () => phone.getByRole('dialog').filter({ visible: true }).last()
const answer = (name: string) => dialog().getByRole('button', { name, exact: true }).click()
const write = (opinion: string) => dialog().locator('textarea').fill(opinion)
const shownPage = () => top(phone).getAttribute('data-page')

test('a task is approved with one thumb, and is gone from the list', async () => {
  await openTask(phone, 'HD2025800102')
  const { searchParams } = new URL(phone.url())
  const taskId = searchParams.get('taskId')!
  await button('同意').click()
  await answer('确定')
  await phone.getByText('请完善意见！').waitFor()
  await write('同意')
  await answer('确定')
  await phone.getByText('任务处理成功').waitFor()
  expect(sent).toMatchObject([{ action: 'agree', opinion: '同意', taskId, data: { flowNo: 'HD2025800102' } }])

  await answer('确定')
  await expect.poll(shownPage).toBe('/pages/todo/index')
  await top(phone).getByText('暂无数据').waitFor()
})

test('where no opinion is asked for, two taps approve once', async () => {
  await openTask(phone, 'TJ2025800101')
  await button('同意').dblclick()
  await phone.getByText('任务处理成功').waitFor()
  expect(sent).toHaveLength(1)
})

test('a task is returned to the only one it can go back to, with a reason', async () => {
  await openTask(phone, 'TJ2025800102')
  await button('退回').click()
  await write('金额有误')
  await answer('取消')
  await button('退回').click()
  expect(await dialog().locator('textarea').inputValue()).toBe('')
  await write('缺少附件')
  await answer('确定')
  await phone.getByText('任务处理成功').waitFor()
  await answer('确定')
  await expect.poll(shownPage).toBe('/pages/todo/index')
  expect(sent).toMatchObject([{ action: 'reject', opinion: '缺少附件', destination: 'start' }])
})

async function chooseUsers(...names: string[]) {
  await answer('选择用户')
  for (const name of names) await dialog().getByText(name, { exact: true }).click()
  await answer('确定')
  await phone.getByRole('dialog', { name: '选择用户' }).waitFor({ state: 'hidden' })
}

test('a task is handed over; a look at the form in between costs nothing', async () => {
  await openTask(phone, 'JG2025800102')
  await button('转办').click()
  await write('请代为审批')
  await answer('确定')
  await phone.getByText('请选择人员！').waitFor()
  await chooseUsers('陈志强')
  await answer('取消')
  await button('转办').click()
  await answer('确定')
  await phone.getByText('任务处理成功').waitFor()
  const [{ nodeId, nodeUsers }] = sent as [(typeof sent)[0]]
  expect(nodeUsers).toEqual({ [nodeId as string]: [{ id: '102', name: '陈志强', type: 'user' }] })
})

test('copies go to several people at once, and the task waits on', async () => {
  await openTask(phone, 'JG2025800104')
  await button('更多').click()
  await answer('抄送')
  await chooseUsers('林嘉怡', '王海涛')
  await write('请知悉')
  await answer('确定')
  await phone.getByText('操作成功').waitFor()
  expect(await button('同意').isVisible()).toBe(true)
  expect(sent).toMatchObject([{ extendConf: { users: [{ name: '林嘉怡' }, { name: '王海涛' }] } }])
})

test('a form that refuses says so, and nothing is sent', async () => {
  await phone.goto('/pages/bpm/start?defKey=MTP0')
  await top(phone).getByText('此流程无法在移动端审批').waitFor()
  await button('提交').click()
  await phone.getByText('表单验证方法初始化失败').waitFor()
  expect(sent).toEqual([])
})

test('a process whose start got no answer is not started again without a question', async () => {
  await phone.goto('/pages/bpm/start?defKey=MTP2')
  const start = async () => {
    await button('提交').click()
    await write('请审批')
    await answer('确定')
  }
  await loseAnswer(phone, actionPath)
  await start()
  await phone.getByText('没有收到回复，这次操作可能已经成功').waitFor()
  await answer('确定')
  await start()
  await phone.getByText('请先到列表中查看').waitFor()
  await answer('取消')
  expect(sent).toHaveLength(1)
})

test('what the service refuses can be read, and the task stays open', async () => {
  await openTask(phone, 'FL2025', '已挂起')
  await button('同意').click()
  await write('同意')
  await answer('确定')
  await phone.getByText('流程已挂起，请联系管理员').waitFor()
  await answer('确定')
  expect(await button('同意').isVisible()).toBe(true)
})

test('a task whose answer is lost is looked for, and handled once', async () => {
  await openTask(phone, 'ZD2025800101')
  await loseAnswer(phone, actionPath)
  await button('同意').click()
  await phone.getByText('任务处理成功').waitFor()
  await answer('确定')
  await expect.poll(shownPage).toBe('/pages/todo/index')
  expect(sent).toHaveLength(1)
})

test('a task that was handled elsewhere meanwhile is not handled again', async () => {
  await openTask(phone, 'HD2025800101')
  const other = await phone.context().newPage()
  await other.goto(phone.url())
  await agree(other)
  await phone.context().setExtraHTTPHeaders({ 'x-sample': 'again' })
  await button('同意').click()
  await phone.getByText('该任务已经处理').waitFor()
  await answer('确定')
  await expect.poll(shownPage).toBe('/pages/todo/index')
  expect(sent).toEqual([])
  await other.close()
})

test('an approver whose decision never arrived reads that a colleague has decided', async () => {
  const other = await signIn('maker')
  await openTask(phone, 'JG2025800104')
  await other.goto(phone.url())
  async function decide() {
    await button('同意').click()
    await write('金额已更正')
    await answer('确定')
  }
  await loseCall(phone, actionPath)
  await decide()
  await phone.getByText('没有收到回复').waitFor()
  await answer('确定')
  await agree(other)
  await decide()
  await phone.getByText(/该任务已经处理.*\s+最近一次审批：\s+周明远 同意/).waitFor()
  await answer('确定')
  await expect.poll(shownPage).toBe('/pages/todo/index')
  expect(sent).toHaveLength(1)
})

test('what an approver corrects stays, beside what a colleague has changed meanwhile', async () => {
  await openTask(phone, 'KHNT0101800105')
  const [name, address] = ['客户组名称', '详细地址'].map(label => top(phone).getByLabel(label))
  await address!.fill('望江西路 99 号')
  await name!.fill('')
  await button('同意').click()
  await phone.getByText('客户组名称不能为空').first().waitFor()
  await name!.fill('合肥绿驰')

  await phone.route('**/customerbasicinfo/detail*', async route => {
    const reply = await (await route.fetch()).json()
    await route.fulfill({ json: { ...reply, data: { ...reply.data, deposit: 50000 } } })
  })
  await loseCall(phone, actionPath)
  await button('同意').click()
  await write('同意')
  await answer('确定')
  await phone.getByText('没有收到回复').waitFor()
  await answer('确定')
  await agree(phone)
  const corrected = { merchantName: '合肥绿驰', detailedAddress: '望江西路 99 号', deposit: 50000 }
  expect(sent.map(({ data }) => data)).toMatchObject([corrected, corrected])
})

test('the actions wait for a record that is slow to come', async () => {
  const release = await holdCall(phone, '/guide-priceapproval/detail')
  await openTask(phone, 'ZD2025800102')
  expect(await button('同意').isDisabled()).toBe(true)
  release()
  await expect.poll(() => button('同意').isEnabled()).toBe(true)
})

test('nobody decides about what could not be shown', async () => {
  await phone.route('**/guide-priceapproval/detail*', route => route.abort())
  await openTask(phone, 'ZD2025800102')
  await top(phone).getByText('加载失败').waitFor()
  await button('同意').click()
  await phone.getByText('所需的数据没有加载成功').waitFor()
  await phone.unrouteAll()
  await button('同意').click()
  await phone.getByText('请查看后再处理').waitFor()
  await top(phone).getByText('申请人').waitFor()
  expect(sent).toEqual([])
})

test('a form that the app does not have is named, without actions', async () => {
  await openTask(phone, 'QT2025')
  await top(phone).getByText('组件 Key: supplierAuditDetail').waitFor()
  expect(await top(phone).getByRole('button', { name: '同意' }).count()).toBe(0)
})
