import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { checkbox, choose, fill, openPicker, row, save, search, tab, upload } from './forms'
import { inspect } from './inspect'
import { loseAnswer, loseCall, refuse, sentTo } from './network'
import { answer, button, fact, listed, said, see, sheet, signIn, tap, top } from './phone'
import { openNode, openTaskList, select, submit, submitNode } from './steps/workThroughTaskList'
import { agree, openTask } from './steps/approve'
import type { StoreClosureApply } from '@/api/beforesaleStoreClosure'

const storeList = '/pages/store-close/list/index'
const saving = 'closure/apply/saveOrUpdate'

const section = (phone: Page, title: string) =>
  top(phone).locator('.fold-card', { has: phone.locator('.head', { hasText: title }) })

/** Retries a node that was not fully loaded. Until then it cannot be submitted. */
async function retryLoad(phone: Page) {
  await button(phone, '重试').waitFor()
  expect(await top(phone).getByRole('button', { name: '提交' }).count()).toBe(0)
  await tap(phone, '重试')
}

test('a provider closes a store, the maker approves, and the other scope goes with it', async () => {
  const phone = await signIn('provider')
  const sent = sentTo<StoreClosureApply>(phone, saving)
  await phone.goto('/pages/store-close/detail/index')
  await submit(phone)
  await said(phone, '请选择门店')

  await search(phone, ['门店名称', '门店查询'], '文三路', '远途西湖文三路店')
  await choose(phone, '关闭经营范围', '服务门店')
  await expect.poll(() => fact(phone, '需要补扣金额').innerText()).toBe('7,600.00')
  expect(await fact(phone, '补扣款业务承担方').innerText()).toBe('授权服务中心')

  await loseCall(phone, 'store/asset/apply/page')
  await search(phone, ['门店名称', '门店查询'], '上城', '远途上城人民路店')
  await expect.poll(() => fact(phone, '门店剩余装修押金').innerText()).toBe('-')
  await choose(phone, '关闭经营范围', '销售门店')
  await choose(phone, '闭店详细类别', '房租到期')
  await choose(phone, '库存处理方案', '转移到其他门店')
  await search(phone, ['接受门店', '门店查询'], '良渚', '远途余杭良渚店')
  await choose(phone, '是否不可抗力', '否')
  await choose(phone, '设备处理方案', '返还厂家')
  await fill(phone, '闭店原因', '房东收回门面')

  const costs = section(phone, '装修清算')
  await tap(costs, '编辑')
  // "." must not be read as 0, because the maker would then pay everything
  await fill(sheet(phone, '编辑概览'), '门店承担特批金额', '.')
  await tap(sheet(phone, '编辑概览'), '确定')
  await said(phone, '请输入有效数字')
  // a negative amount would refund more than the deposit
  await fill(sheet(phone, '编辑概览'), '门店承担特批金额', '-2500')
  await save(sheet(phone, '编辑概览'), '确定')
  await expect.poll(() => fact(phone, '可退装修押金').innerText()).toBe('7,500.00')
  await tab(costs, '明细查询')
  await tap(costs, '新增明细')
  for (const label of ['物料名称', '物料编码', '数量']) await fill(sheet(phone, '新增明细'), label, '3')
  await save(sheet(phone, '新增明细'), '确定')
  await upload(section(phone, '附件'), '点击上传', '协议.png', '清单.png')

  // the assets failed to load, so the store's share of their value is unknown
  await loseCall(phone, 'store/asset/apply/page')
  await submit(phone)
  await said(phone, '数据加载失败')
  await submit(phone)
  await loseAnswer(phone, saving)
  await answer(phone, '确定要提交闭店申请吗？')
  await phone.waitForURL('**/store-close/list/index')
  expect(sent).toHaveLength(1)
  expect(sent[0]).toMatchObject({
    storeCode: 'MS330102001',
    acceptStoreCode: 'MD330110',
    actualController: '沈立新',
    attachList: [{ attachName: '协议.png', extension: 'png' }, { attachName: '清单.png' }],
    renovationDetailList: [{ materialName: '3' }],
    renovationOverview: { currentDeductionAmount: '2500.00', additionalDeductionUndertaker: '1' },
  })
  expect(sent[0]!.assetLiquidationList).toHaveLength(12)

  const maker = await signIn('maker')
  await openTask(maker, 'BD2025600129', '远途上城人民路店')
  await see(maker, '房东收回门面')
  await agree(maker)

  await openTaskList(phone, 'shop-setup-task', '远途上城人民路店闭店')
  await loseCall(phone, 'store_service_range')
  await openNode(phone, '经营范围确认')
  await retryLoad(phone)
  await see(phone, '房东收回门面')
  expect(await checkbox(phone, '租车门店').isDisabled()).toBe(true)
  await checkbox(phone, '服务门店').click()
  await submitNode(phone, '确认提交当前经营范围确认结果吗？')
  await see(phone, '100%')
  await phone.goto('/pages/store-profile/detail/index?id=MS330102001')
  for (const text of ['停止营业', '房东收回门面']) await see(phone, text)
})

test('what the approver changes on an editing node, the applicant reads', async () => {
  const maker = await signIn('maker')
  const faults = await inspect(maker)
  // the closure has them already
  for (const call of ['belong-info', 'store/asset/apply/page']) await refuse(maker, call, '没有权限')
  await openTask(maker, 'BD2025600126', '新程虎丘人民路店')
  await fill(maker, '闭店原因', '')
  await tap(maker, '同意')
  await see(maker, '请输入闭店原因')
  expect(await row(maker, '门店名称').getByRole('button').count()).toBe(0)
  expect(await section(maker, '装修清算').getByText('编辑').count()).toBe(0)
  await fill(maker, '闭店原因', '与邻店合并')
  await agree(maker)
  expect(await faults()).toEqual([])

  const agent = await signIn('agent')
  await agent.goto(storeList)
  await listed(agent, 'BD2025600126').click()
  await see(agent, '与邻店合并')
})

test('a rejected closure is edited and sent again; nobody else finds it', async () => {
  const phone = await signIn('provider')
  const sent = sentTo<StoreClosureApply>(phone, saving)
  await phone.goto(storeList)
  await listed(phone, 'BD2025600128').click()
  for (const button of ['编辑', '取消', '编辑']) await tap(top(phone).locator('footer'), button)
  await fill(phone, '备注', '已补齐材料')
  await tab(phone, '明细查询')
  await tap(listed(phone, 'ZX30101'), '删除')
  await answer(phone, '确定删除该明细吗？')
  await tap(listed(phone, 'ZX30103'), '编辑')
  await fill(sheet(phone, '编辑明细'), '数量', '7.5')
  await save(sheet(phone, '编辑明细'), '确定')
  const address = phone.url()
  const colleague = await phone.context().newPage()
  await colleague.goto(address)
  await button(colleague, '提交').waitFor()
  await submit(phone, '确定要提交闭店申请吗？')
  await see(listed(phone, 'BD2025600128'), '审批中')
  expect(sent[0]!.renovationDetailList!.slice(0, 2)).toMatchObject([
    { materialCode: 'ZX30102', quantity: '2' },
    { materialCode: 'ZX30103', quantity: '7.5' },
  ])

  // what the colleague typed is neither sent nor shown as if it were on the record
  const late = sentTo(colleague, saving)
  await fill(colleague, '闭店原因', '与邻店合并')
  await submit(colleague, '确定要提交闭店申请吗？')
  await answer(colleague, '该记录已更新')
  expect(late).toEqual([])
  await see(colleague, '已补齐材料')
  expect(await top(colleague).getByText('与邻店合并').count()).toBe(0)

  const agent = await signIn('agent')
  await agent.goto(address)
  await see(agent, '未找到详情数据')
  expect(await top(agent).locator('footer').count()).toBe(0)
})

test('a customer is closed in favour of a successor, through both approvals', async () => {
  const [maker, manager] = [await signIn('maker'), await signIn('manager')]
  const [name, successor] = ['青岛捷安电动车有限公司', '合肥绿驰电动车有限公司']
  await maker.goto('/pages/customer-close/detail/index?mode=create')
  await search(maker, ['承接客户组名称', '承接客户组'], '绿驰', successor)
  const groups = await openPicker(maker, ['客户组名称', '客户组'])
  await groups.locator('input').fill('绿驰')
  await groups.getByText(successor).click()
  await said(maker, '承接客户组不可与客户组相同')
  await groups.locator('input').fill('捷安')
  await groups.getByText(name).click()
  await groups.waitFor({ state: 'hidden' })
  await choose(maker, '抬头信息', name)
  // this header does not have the second scope, so it is removed
  for (const scope of ['代理', '服务']) await choose(maker, ['关闭的经营范围', '关闭经营范围'], scope)
  await said(maker, '所选抬头没有该经营范围：服务')
  await choose(maker, '关闭原因', '主动退出')
  await choose(maker, '闭户方式', '转让')
  await submit(maker)
  await said(maker, '请选择承接客户抬头')
  await choose(maker, '承接客户抬头', successor)
  await submit(maker, '确认提交？')
  await see(listed(maker, 'BH2025600152'), '审批中')

  await openTask(manager, 'BH2025600152', name)
  await see(row(manager, '承接客户抬头'), successor)
  await agree(manager)

  await openTaskList(maker, 'customer-task-list', name)
  await loseCall(maker, 'business_scope')
  await openNode(maker, '经营范围确认')
  await retryLoad(maker)
  await checkbox(maker, '服务').click()
  await submitNode(maker, '确认提交？')

  await openTask(manager, 'KR20256', name)
  expect([await checkbox(manager, '服务').isChecked(), await checkbox(manager, '服务').isDisabled()]).toEqual(
    [true, true],
  )
  await agree(manager)
  await maker.reload()
  await see(maker, '100%')
  await maker.goto('/pages/customer-management/customer-profile/detail/index?id=52216&mode=view')
  await see(maker, '终止')
})

test('merchant and store take an opening task from the deposit to the trial vehicles', async () => {
  const [agent, store] = [await signIn('agent'), await signIn('agentstore')]
  const task = '新程工业园区店建店'
  const tickAll = async (count: number) => {
    for (let at = 0; at < count; at++) await top(store).getByRole('checkbox').nth(at).click()
  }
  const train = async (phone: Page, node: string, number: string) => {
    await openNode(phone, node)
    await top(phone).frameLocator('iframe').getByText(`学员：${number}`).waitFor()
    await submitNode(phone)
  }

  await openTaskList(agent, 'shop-setup-task', task)
  await button(agent, '编辑').waitFor()
  await loseCall(agent, 'query-node-detail')
  await openNode(agent, '装修押金缴纳')
  await retryLoad(agent)
  await submit(agent)
  await said(agent, '请填写扣款金额')
  await fill(agent, '扣款金额', '12000.5')
  await refuse(agent, 'archive/user/page', '请求过于频繁')
  await submit(agent)
  await said(agent, '获取最新数据失败')
  await agent.unrouteAll()
  await submitNode(agent)
  await refuse(agent, 'archive/user/page', '没有权限')
  await openNode(agent, '门店装修')
  await choose(agent, '门店装修等级', '标准店')
  await submitNode(agent, '“门店信息”没有取得')

  await openTaskList(store, 'shop-setup-task', task)
  await openNode(store, '自采清单')
  await tickAll(2)
  await submit(store)
  await said(store, '请完成采购清单，并勾选已完成状态')
  await top(store).getByRole('checkbox').last().click()
  await upload(store, '上传文件', '展台.png')
  await submitNode(store)
  await train(store, '新店培训-体验', '13800000005')
  await train(store, '新店培训-服务', '13800000005')

  await agent.reload()
  await select(agent, '新店培训-服务')
  await tap(agent, '赵雨晴')
  await openNode(agent, '新店培训-服务', '查看')
  await see(agent, '仅本人可进入培训')
  await agent.goBack()
  await tap(agent, '林嘉怡')
  await train(agent, '新店培训-服务', '13800000003')

  await store.reload()
  await openNode(store, '激活试驾')
  await tickAll(2)
  await submitNode(store)
  await see(store, '100%')
  await select(store, '装修押金缴纳')
  await tap(store, '林嘉怡')
  await openNode(store, '装修押金缴纳', '查看')
  await see(store, '12,000.5')
  await expect.poll(() => fact(store, '转款编号').innerText()).toMatch(/^ZK/)
  await store.goBack()
  await select(store, '门店建档')
  await tap(store, '查看')
  await see(store, 'MD320571')
})
