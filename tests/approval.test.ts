import type { Page, Request } from 'playwright-core'
import { beforeAll, beforeEach, expect, test } from 'vitest'
import { fill, giveUp } from './forms'
import { holdCall, loseAnswer, loseCall } from './network'
import { answer, button, said, see, sheet, signIn, tap, top } from './phone'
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

const write = (opinion: string) => sheet(phone).locator('textarea').fill(opinion)
async function agreeAndRead(words: string) {
  await tap(phone, '同意')
  await write('同意')
  await tap(sheet(phone), '确定')
  await answer(phone, words)
}
const shownPage = () => top(phone).getAttribute('data-page')

test('a task is approved with one thumb, and is gone from the list', async () => {
  await openTask(phone, 'HD2025800102')
  const { searchParams } = new URL(phone.url())
  const taskId = searchParams.get('taskId')!
  await tap(phone, '同意')
  await tap(sheet(phone), '确定')
  await said(phone, '请完善意见！')
  await write('同意')
  await tap(sheet(phone), '确定')
  await answer(phone, '任务处理成功')
  expect(sent).toMatchObject([{ action: 'agree', opinion: '同意', taskId, data: { flowNo: 'HD2025800102' } }])
  await expect.poll(shownPage).toBe('/pages/todo/index')
  await see(phone, '暂无数据')
})

test('where no opinion is asked for, two taps approve once, and the back button waits for the answer', async () => {
  await openTask(phone, 'TJ2025800101')
  const release = await holdCall(phone, actionPath)
  await button(phone, '同意').dblclick()
  await expect.poll(() => sent.length).toBe(1)
  await phone.goBack()
  release()
  await answer(phone, '任务处理成功')
  await expect.poll(shownPage).toBe('/pages/todo/index')
  expect(sent).toHaveLength(1)
})

test('a task is returned to the only one it can go back to, with a reason', async () => {
  await openTask(phone, 'TJ2025800102')
  await tap(phone, '退回')
  await write('金额有误')
  await giveUp(sheet(phone))
  await tap(phone, '退回')
  expect(await sheet(phone).locator('textarea').inputValue()).toBe('')
  await write('缺少附件')
  await tap(sheet(phone), '确定')
  await answer(phone, '任务处理成功')
  await expect.poll(shownPage).toBe('/pages/todo/index')
  expect(sent).toMatchObject([{ action: 'reject', opinion: '缺少附件', destination: 'start' }])
})

async function chooseUsers(...names: string[]) {
  await tap(sheet(phone), '选择用户')
  for (const name of names) await sheet(phone).getByText(name, { exact: true }).click()
  await tap(sheet(phone), '确定')
  await sheet(phone, '选择用户').waitFor({ state: 'hidden' })
}

test('a task is handed over; a look at the form in between costs nothing', async () => {
  await openTask(phone, 'JG2025800102')
  await tap(phone, '转办')
  await write('请代为审批')
  await tap(sheet(phone), '确定')
  await said(phone, '请选择人员！')
  await chooseUsers('陈志强')
  await tap(sheet(phone), '取消')
  await tap(phone, '转办')
  await tap(sheet(phone), '确定')
  await answer(phone, '任务处理成功')
  const [{ nodeId, nodeUsers }] = sent as [(typeof sent)[0]]
  expect(nodeUsers).toEqual({ [nodeId as string]: [{ id: '102', name: '陈志强', type: 'user' }] })
})

test('copies go to several people at once, and the task waits on', async () => {
  await openTask(phone, 'JG2025800104')
  await tap(phone, '更多')
  await tap(sheet(phone), '抄送')
  await chooseUsers('林嘉怡', '王海涛')
  await write('请知悉')
  await tap(sheet(phone), '确定')
  await said(phone, '操作成功')
  expect(await button(phone, '同意').isVisible()).toBe(true)
  expect(sent).toMatchObject([{ extendConf: { users: [{ name: '林嘉怡' }, { name: '王海涛' }] } }])
  await tap(phone, '更多')
  await tap(sheet(phone), '抄送')
  await button(sheet(phone), '选择用户').waitFor()
  expect(await button(sheet(phone), /^移除/).count()).toBe(0)
})

test('a copy leaves the corrected form unsent', async () => {
  await openTask(phone, 'BD2025600126', '新程虎丘人民路店')
  await fill(phone, '闭店原因', '与邻店合并')
  await tap(phone, '更多')
  await tap(sheet(phone), '抄送')
  await chooseUsers('林嘉怡')
  await write('请知悉')
  await tap(sheet(phone), '确定')
  await said(phone, '操作成功')
  await tap(phone, '返回')
  await answer(phone, '放弃刚才填写的内容', '放弃')
})

test('a form that refuses says so, and nothing is sent', async () => {
  await phone.goto('/pages/bpm/start?defKey=MTP0')
  await see(phone, /此流程无法在移动端审批/)
  await tap(phone, '提交')
  await said(phone, '表单验证方法初始化失败')
  expect(sent).toEqual([])
})

test('a process whose start got no answer is not started again without a question', async () => {
  await phone.goto('/pages/bpm/start?defKey=MTP2')
  const start = async () => {
    await tap(phone, '提交')
    await write('请审批')
    await tap(sheet(phone), '确定')
  }
  await loseAnswer(phone, actionPath)
  await start()
  await answer(phone, '服务器无响应')
  await start()
  await answer(phone, '仍要提交本次这一笔吗', '取消')
  expect(sent).toHaveLength(1)
})

test('what the service refuses can be read, and the task stays open', async () => {
  await openTask(phone, 'FL2025', '已挂起')
  await tap(phone, '同意')
  await write('同意')
  await tap(sheet(phone), '确定')
  await answer(phone, '流程已挂起，请联系管理员')
  await tap(phone, '同意')
  expect(await sheet(phone).locator('textarea').inputValue()).toBe('同意')
  await tap(sheet(phone), '取消')
  expect(await button(phone, '同意').isVisible()).toBe(true)
})

test('a task whose answer is lost is looked for, and handled once', async () => {
  await openTask(phone, 'ZD2025800101')
  await loseAnswer(phone, actionPath)
  await tap(phone, '同意')
  await answer(phone, '任务处理成功')
  await expect.poll(shownPage).toBe('/pages/todo/index')
  expect(sent).toHaveLength(1)
})

test('a task that was handled elsewhere meanwhile is not handled again', async () => {
  await openTask(phone, 'HD2025800101')
  const other = await phone.context().newPage()
  await other.goto(phone.url())
  await agree(other)
  await phone.context().setExtraHTTPHeaders({ 'x-sample': 'again' })
  await tap(phone, '同意')
  await answer(phone, '该任务已经处理')
  await expect.poll(shownPage).toBe('/pages/todo/index')
  expect(sent).toEqual([])
  await other.close()
})

test('an approver whose decision never arrived reads that a colleague has decided', async () => {
  const other = await signIn('maker')
  await openTask(phone, 'JG2025800104')
  await other.goto(phone.url())
  async function decide() {
    await tap(phone, '同意')
    await write('金额已更正')
    await tap(sheet(phone), '确定')
  }
  await loseCall(phone, actionPath)
  await decide()
  await answer(phone, '服务器无响应')
  await agree(other)
  await decide()
  await answer(phone, /该任务已经处理.*\s+最近一次审批：\s+周明远 同意/)
  await expect.poll(shownPage).toBe('/pages/todo/index')
  expect(sent).toHaveLength(1)
})

test('an approver decides about what they have seen, and keeps what they have corrected', async () => {
  await openTask(phone, 'KHNT0101800105')
  const [name, address] = ['客户组名称', '详细地址'].map(label => top(phone).getByLabel(label))
  await address!.fill('望江西路 99 号')
  await name!.fill('')
  await tap(phone, '同意')
  await see(phone, '客户组名称不能为空')
  await name!.fill('合肥绿驰')

  await phone.route('**/customerbasicinfo/detail*', async route => {
    const reply = await (await route.fetch()).json()
    await route.fulfill({ json: { ...reply, data: { ...reply.data, deposit: 50000 } } })
  })
  await agreeAndRead('该记录已更新')
  expect(sent).toEqual([])
  await loseCall(phone, actionPath)
  await agreeAndRead('服务器无响应')
  await agreeAndRead('任务处理成功')
  const corrected = { merchantName: '合肥绿驰', detailedAddress: '望江西路 99 号', deposit: 50000 }
  expect(sent.map(({ data }) => data)).toMatchObject([corrected, corrected])
})

test("an approver reads of a changed price, but not of the buyer's balance", async () => {
  const change = (call: string, text: RegExp, by: () => string) =>
    phone.route(call, async route => {
      const reply = await (await route.fetch()).text()
      await route.fulfill({ contentType: 'application/json', body: reply.replace(text, by) })
    })
  await openTask(phone, 'SP200120637')
  await see(phone, '收货信息')
  await change('**/order/detailByApplyCode*', /"accountBalance":[\d.]+/g, () => '"accountBalance":7')
  await agree(phone)

  await openTask(phone, 'TJ2025800104')
  await see(phone, '3,380.00')
  for (const price of ['9,380', '9,990']) {
    await change('**/raise-price-detail/page', /:3380/g, () => `:${price.replace(',', '')}`)
    await agreeAndRead('该记录已更新')
    await see(phone, `${price}.00`)
  }
  // what changes at every read must not stop them each time
  let reads = 0
  await change('**/raise-price-detail/page', /:3380/g, () => `:9990,"reads":${++reads}`)
  await agreeAndRead('该记录已更新')
  await agreeAndRead('任务处理成功')
  expect(sent).toHaveLength(2)
})

test('an expense is approved after its invoices could once not be read again', async () => {
  const invoices = '**/settlement-invoice-detail/page'
  await openTask(phone, 'FY', '杭州远途')
  await see(phone, '发票明细')
  await phone.route(invoices, async route => {
    const reply = await (await route.fetch()).json()
    await route.fulfill({ json: { ...reply, time: Date.now() } })
  })
  await loseCall(phone, 'settlement-invoice-detail/page')
  await tap(phone, '同意')
  await write('同意')
  await tap(sheet(phone), '确定')
  await said(phone, '获取最新数据失败')
  await agree(phone)
  expect(sent).toHaveLength(1)
})

test('the actions wait for a record that is slow to come', async () => {
  const release = await holdCall(phone, '/guide-priceapproval/detail')
  await openTask(phone, 'ZD2025800102')
  expect(await button(phone, '同意').isDisabled()).toBe(true)
  release()
  await expect.poll(() => button(phone, '同意').isEnabled()).toBe(true)
})

test('nobody decides about what could not be shown', async () => {
  await phone.route('**/guide-priceapproval/detail*', route => route.abort())
  await openTask(phone, 'ZD2025800102')
  await see(phone, '加载失败')
  await tap(phone, '同意')
  await said(phone, '数据加载失败')
  await phone.unrouteAll()
  await tap(phone, '同意')
  await said(phone, '请查看后再处理')
  await see(phone, '申请人')
  expect(sent).toEqual([])
})

test('a form that the app does not have is named, without actions', async () => {
  await openTask(phone, 'QT2025')
  await see(phone, '组件 Key: supplierAuditDetail')
  expect(await top(phone).getByRole('button', { name: '同意' }).count()).toBe(0)
})
