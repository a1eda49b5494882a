import type { Locator, Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { choose, fill, giveUp, openSheet, row, save, tab, upload } from './forms'
import { inspect } from './inspect'
import { holdCall, loseAnswer, loseCall, refuse, sentTo } from './network'
import { answer, button, fact, said, see, sheet, signIn, tap, top } from './phone'
import { agree, openTask } from './steps/approve'

const tick = (form: Locator, name: string) => form.getByRole('radio', { name, exact: true }).tap()

const openTaskOrder = (phone: Page, taskNo: string, more = '') =>
  phone.goto(`/pages/task-order/task-detail/index?taskNo=${taskNo}&taskStatus=3${more}`)
const openResult = (phone: Page, taskNo: string) => openTaskOrder(phone, taskNo, '&approvalStatus=1')

async function pickRule(form: Locator, name: string) {
  await choose(form, ['奖惩三级分类', '查询奖惩原因'], name)
}

async function appealTask(phone: Page, taskNo: string) {
  await openResult(phone, taskNo)
  const form = await openSheet(phone, '判责申诉', '任务单申诉')
  await fill(form, '申诉理由', '用户自己改了时间')
  await save(form, '提交')
  await fact(phone, '申诉内容', '用户自己改了时间').waitFor()
  expect(await button(phone, '判责申诉').count()).toBe(0)
}

async function judge(phone: Page, enter: (form: Locator) => Promise<unknown>) {
  const form = await openSheet(phone, '任务单判责', '判责处罚复核')
  await tick(form, '是')
  await enter(form)
  await fill(form, '审批意见', '维持处罚')
  await save(form, '提交')
}

it('a bad review is appealed and reviewed twice, and the store finds its bill', async () => {
  const store = await signIn('store')
  const faults = await inspect(store)
  await store.goto('/pages/review-management/index')
  await tab(store, '待申诉')
  const card = top(store).locator('article:visible', { hasText: 'GD2561021' })
  await tap(card, '去申诉')
  await see(store, '追评内容')
  const appeal = await openSheet(store, '差评申诉', '发起差评申诉')
  await tap(appeal, '提交')
  await said(store, '请填写申诉原因')
  await fill(appeal, '申诉原因', '用户电话停机')
  await upload(row(appeal, '附件'), '添加', '通话.png')
  const appeals = sentTo(store, 'submitAppeal')
  await save(appeal, '提交')
  expect(appeals).toMatchObject([{ attachmentList: [{ fileName: '通话.png', bizType: 'CANCEL_ORDER' }] }])
  await fact(store, '申诉审核状态', '审核中').waitFor()
  const address = store.url()
  await store.goBack()
  await card.waitFor({ state: 'hidden' })

  const maker = await signIn('maker')
  const reviews = sentTo(maker, 'svcEvaluationApproval')
  await maker.goto(address)
  const first = await openSheet(maker, '申诉审核', '判责意见初审')
  await tick(first, '不同意')
  await tick(first, '有责')
  await pickRule(first, '爽约未告知')
  await fill(first, '实际奖惩金额', '150.555')
  await fill(first, '审批意见', '未联系用户')
  // a repeated first review would also count as the second
  await loseAnswer(maker, 'svcEvaluationApproval')
  await save(first, '提交')
  const second = await openSheet(maker, '申诉审核', '判责意见复核')
  await tick(second, '同意')
  await save(second, '提交')
  const judgement = { isResponsible: '1', amount: 150.55, amountRangeStart: 100, amountRangeEnd: 300 }
  expect(reviews).toMatchObject(['0', '1'].map(isAgreePrevious => ({ isAgreePrevious, ...judgement })))

  await tab(store, '生成奖惩')
  await card.getByText('150').tap()
  await fact(store, '奖惩单号', /JC\d+/).waitFor()
  await fact(store, '奖惩原因', '服务时效 | 上门时效 | 爽约未告知').waitFor()
  expect(await faults()).toEqual([])
})

it("a first review does not count as the second when a colleague's came before it", async () => {
  const late = await signIn('maker')
  const reviews = sentTo(late, 'svcEvaluationApproval')
  await late.goto('/pages/review-management/index')
  await top(late).getByRole('searchbox').fill('GD2561026')
  await late.keyboard.press('Enter')
  await top(late).getByText('GD2561026').locator('visible=true').first().tap()
  const stale = await openSheet(late, '申诉审核', '判责意见初审')
  await tick(stale, '同意')

  const quick = await signIn('maker')
  await quick.goto(late.url())
  const first = await openSheet(quick, '申诉审核', '判责意见初审')
  await tick(first, '同意')
  await save(first, '提交')

  await tap(stale, '提交')
  await answer(late, '该申诉已有新的判责意见')
  expect(reviews).toEqual([])
  await giveUp(stale)
  await (await openSheet(late, '申诉审核', '判责意见复核')).waitFor()
})

it('the store replies to a task with a file, once, and the maker reads it', async () => {
  const store = await signIn('store')
  const pages = sentTo<{ items: object[] }>(store, 'taskwork/page')
  await store.route('**/queueTaskWorkStatus', route => route.fulfill({ status: 500 }), { times: 1 })
  await store.goto('/pages/task-order/task-list/index')
  await tap(store, '重试')
  await top(store).locator('tr', { hasText: 'RW2570001' }).getByText('RW2570001').tap()
  expect(pages[0]!.items[0]).toEqual({ field: 'taskStatus', fieldQueryType: '10', fieldValue: '2,3,4,5' })

  const form = await openSheet(store, '回复任务单')
  // stored without the blank that the keyboard adds
  await fill(form, '回复内容', '已上门致歉 ')
  await upload(row(form, '上传文件'), '添加', '回执.png')
  await loseAnswer(store, 'taskProcessRecord/reply')
  await save(form, '提交')
  await tap(store, '返回')
  await see(top(store).locator('tr', { hasText: 'RW2570001' }), '待反馈')

  const maker = await signIn('maker')
  await openTaskOrder(maker, 'RW2570001')
  await see(maker, '服务CASE信息')
  await tab(maker, '任务单回复过程')
  await button(maker, '回执.png').waitFor()
  expect(await top(maker).getByText('已上门致歉').count()).toBe(1)
  expect(await button(maker, '回复任务单').count()).toBe(0)
})

it('a task can be found and answered although the backend refuses the counts and the check of the post', async () => {
  const store = await signIn('store')
  const replies = sentTo(store, 'taskProcessRecord/reply')
  for (const call of ['queueTaskWorkStatus', 'innerEngineer']) await refuse(store, call, '无权限')
  await store.goto('/pages/task-order/task-list/index')
  await see(store, 'RW2570002')
  expect(await top(store).getByRole('tab', { name: '待反馈' }).innerText()).toBe('待反馈')
  expect(await top(store).getByText('待下发').count()).toBe(0)
  await openTaskOrder(store, 'RW2570002')
  const form = await openSheet(store, '回复任务单')
  await fill(form, '回复内容', '正在调货')
  await save(form, '提交')
  expect(replies).toHaveLength(1)
})

it('a delivery case asks more of whoever holds the e-commerce post', async () => {
  const store = await signIn('store')
  const plain = sentTo(store, 'taskProcessRecord/reply')
  await openTaskOrder(store, 'RW2570002')
  const stocks = Promise.all([/wareHouseType=1/, /wareHouseType=2/].map(url => store.waitForResponse(url)))
  let form = await openSheet(store, '回复任务单')
  await stocks
  await fill(form, '回复内容', '正在调货')
  await save(form, '提交')
  expect(plain).toEqual([
    { taskNo: 'RW2570002', replyContent: '正在调货', attachmentDTOList: [], storeStock: 0, merchantStock: 0 },
  ])

  const manager = await signIn('manager')
  const full = sentTo(manager, 'taskProcessRecord/reply')
  await openTaskOrder(manager, 'RW2570002')
  await loseCall(manager, /wareHouseType=1/)
  const release = await holdCall(manager, 'innerEngineer')
  form = await openSheet(manager, '回复任务单')
  expect(await form.getByRole('button', { name: '提交' }).isDisabled()).toBe(true)
  release()
  await fill(form, '回复内容', '周五到货')
  await tap(form, '提交')
  await see(form, '请选择交付问题责任方')
  await choose(form, '交付问题责任方', '门店')
  await row(form, '预计交货日期').getByRole('button').first().tap()
  await tap(sheet(manager, '预计交货日期'), '确定')
  await save(form, '提交')
  expect(full).toHaveLength(1)
  expect(full[0]).toMatchObject({
    responsibleParty: '2',
    replyContent: `交付问题责任方: 门店, 预计交货日期: ${full[0]!.deliveryDate}, 周五到货`,
  })
  expect(full[0]).not.toHaveProperty('merchantStock')
})

it('an appeal on the service side is approved only once it is judged, and the store reads the bill', async () => {
  const store = await signIn('store')
  await appealTask(store, 'RW2570007')

  const maker = await signIn('maker')
  const faults = await inspect(maker)
  await openTask(maker, 'RWS2570007')
  await see(maker, '申诉判责记录')
  await tap(maker, '同意')
  await said(maker, '请先进行判责')
  await judge(maker, async form => {
    await tap(form, '提交')
    await said(maker, '请完成审批后提交')
    await pickRule(form, '延迟交付')
    await fill(form, '处罚金额', '260')
  })
  await fact(maker, '奖惩三级分类', '延迟交付').waitFor()
  await tap(maker, '任务单判责')
  await said(maker, '数据已提交，请勿重复操作')
  await agree(maker)
  expect(await faults()).toEqual([])

  await loseCall(store, 'get-by-bill-id')
  await store.reload()
  await fact(store, '奖惩单号', '奖惩单加载失败').waitFor()
  await tap(store, '重试')
  await fact(store, '奖惩单号', /JC\d+/).waitFor()
  await fact(store, '申诉审核状态', '审核不通过').waitFor()
  const download = store.waitForEvent('download')
  await tap(store, '通知RW2570007.txt')
  await download
  await said(store, '文件已下载')
})

it('a made-up approval of a task order can be judged and approved', async () => {
  const approver = await signIn('provider')
  await openTask(approver, 'RW2025')
  await judge(approver, form => pickRule(form, '延迟交付').then(() => fill(form, '处罚金额', '260')))
  await agree(approver)
})

it('an appeal on the channel side passes all its nodes, up to the payment adjustment', async () => {
  const store = await signIn('agentstore')
  await openResult(store, 'RW2570007')
  await button(store, '重试').waitFor()
  expect(await button(store, '判责申诉').count()).toBe(0)
  await appealTask(store, 'RW2570012')

  const approvers = [await signIn('maker'), await signIn('manager')]
  const steps: ((form: Locator) => Promise<unknown>)[] = [
    form => pickRule(form, '拒绝核销').then(() => fill(form, '处罚金额', '500')),
    form => fill(form, '处罚金额', '700'),
    async form => expect(await row(form, '处罚金额').locator('textarea').inputValue()).toBe('700'),
    form => pickRule(form, '延迟交付').then(() => fill(form, '处罚金额', '800')),
    form => choose(form, '参照处理意见', '渠道经理意见'),
  ]
  for (const [place, fill] of steps.entries()) {
    const approver = approvers[place % 2]!
    await openTask(approver, 'RWS2570012')
    await judge(approver, fill)
    await agree(approver)
  }

  await store.reload()
  await fact(store, '奖惩三级分类', '拒绝核销').waitFor()
  await fact(store, '调整金额', '700').waitFor()
  await fact(store, '款项调整单号', 'KT2570012').waitFor()
})
