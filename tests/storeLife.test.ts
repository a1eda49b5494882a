import type { Page } from 'playwright-core'
import { beforeAll, describe, expect, test } from 'vitest'
import { box, choose, fill, jump, next, row, search, step, tab, upload } from './forms'
import { refuse } from './network'
import { answer, fact, listed, scrollTo, see, signIn, takePhone, tap, top } from './phone'
import { openNode, openTaskList, submit, submitNode } from './steps/workThroughTaskList'
import * as joining from './steps/applyToJoin'
import * as opening from './steps/applyForStore'
import { agree, openTask } from './steps/approve'

const [name, phoneNumber] = ['新程木渎店', '13705710011']
let maker: Page, agent: Page, manager: Page

beforeAll(async () => {
  ;[maker, agent, manager] = await Promise.all([signIn('maker'), signIn('agent'), signIn('manager')])
})

const prospect = () => top(maker).locator('article').filter({ hasText: phoneNumber })

/** Opens the store's profile as the agent. Its tabs have to show these values. */
async function profileShows(tabs: Record<string, Record<string, string>>) {
  await agent.goto('/pages/store-profile/list/index')
  await listed(agent, name).getByText(name).first().click()
  for (const [title, rows] of Object.entries(tabs)) {
    const section = await tab(agent, title)
    for (const [label, text] of Object.entries(rows))
      await expect.poll(() => row(section, label).first().innerText()).toContain(text)
  }
}

describe('one store, each step starting from the one before', { timeout: 180_000 }, () => {
  test('a guest applies to join, and the maker interviews', async () => {
    const guest = await takePhone()
    await guest.goto('/pages/customer-management/resource-pool/detail/index')
    await step(guest, '意向').getByRole('radio', { name: '客户' }).click()
    await step(guest, '意向').getByText('授权销售业务').click()
    const basics = await next(guest, '基本信息')
    await upload(basics.getByRole('group', { name: '身份证(正反)' }), '上传文件', 'front.png')
    await fill(basics, '客户名称', '木渎晓东车行')
    await fill(basics, '地址', '金山路18号')
    await joining.fillByHand(basics, phoneNumber)
    const stored = guest.waitForResponse(/customerresourcepool\/submit/)
    await joining.submit(guest)
    await stored

    await maker.goto(joining.list)
    await prospect().getByText('未转化').click()
    await expect
      .poll(async () =>
        row(await jump(maker, '基本信息'), '客户名称')
          .locator('textarea')
          .inputValue(),
      )
      .toBe('木渎晓东车行')
    await tap(await jump(maker, '面试反馈'), '新建条目')
    await joining.interview(maker)
    await joining.submit(maker)
    await maker.waitForURL(`**${joining.list}`)
  })

  test("an agent applies for that person's store, whose approval makes them a partner", async () => {
    const asking = await opening.check(agent, '陈晓东', phoneNumber, ['代理'])
    await tap(asking, '发起建店')
    await opening.fillWhoAndWhere(agent, name)
    await opening.fillFromDocuments(agent, '91330106MA2B1XTE07')
    await opening.submit(agent)
    await see(listed(agent, name), '审批中')

    await openTask(maker, 'JD', name)
    await fill(maker, '门店名称', name)
    await see(await tab(maker, '资源池信息验证结果'), /代理能力/)
    await agree(maker)
    await maker.goto(joining.list)
    await see(prospect(), '合作成功')
    await profileShows({ 门店信息: { 营业状态: '未营业', 所属客户组名称: '苏州新程' } })
  })

  test("it is set up node by node, and the deposit leaves the agent's account", async () => {
    const tickAll = async () => {
      await top(agent).getByRole('checkbox').first().waitFor()
      for (const box of await top(agent).getByRole('checkbox').all()) await box.click()
    }
    await openTaskList(agent, 'shop-setup-task', name)
    const task = agent.url()
    await openNode(agent, '装修押金缴纳')
    await see(agent, '苏州新程电动车有限公司宁波分公司')
    await fill(agent, '扣款金额', '800')
    await submitNode(agent)
    await openNode(agent, '门店装修')
    await choose(agent, '门店装修等级', '旗舰店')
    await submitNode(agent)
    await profileShows({ 门店信息: { 营业状态: '装修中' } })

    await agent.goto(task)
    await openNode(agent, '自采清单')
    await tickAll()
    await upload(agent, '上传文件', '展台.png')
    await submitNode(agent)
    for (const training of ['新店培训-体验', '新店培训-服务']) {
      await openNode(agent, training)
      await top(agent).frameLocator('iframe').getByText('学员').waitFor()
      await submitNode(agent)
    }
    await openNode(agent, '激活试驾')
    await tickAll()
    await submitNode(agent)
    await see(agent, '100%')
    await profileShows({ 门店信息: { 营业状态: '营业中' }, 基本信息: { 装修保证金: '800' } })

    await agent.goto('/pages/customer-reconciliation-management/index')
    const account = await scrollTo(listed(agent, '宁波分公司').first())
    await tap(account, '查询')
    await see(top(agent).locator('tbody[data-index]', { hasText: '装修押金' }), /^-800/)
  })

  test('it is enlarged, starting from what its set-up left', async () => {
    await agent.goto('/pages/store-change/detail/index?mode=add&changeClass=3')
    await search(agent, ['门店名称', '门店查询'], name, name)
    await expect.poll(() => row(agent, '核定面积').innerText()).toContain('12.5')
    await see(row(agent, '门店装修等级'), '旗舰店')
    await choose(agent, '门店装修等级', '标准店')
    await fill(agent, '拟扩店面积', '20')
    await fill(agent, '翻新面积', '10')
    await fill(agent, '变更原因', '扩大展厅')
    await expect.poll(() => box(agent, '需缴纳保证金').inputValue()).toBe('3600')
    expect(await box(agent, '剩余保证金').inputValue()).toBe('800')
    await submit(agent, '确定要提交门店变更申请吗？')
    await see(listed(agent, name), '审批中')
    for (const approver of [maker, manager]) {
      await openTask(approver, 'BG', name)
      await see(approver, '变更分类')
      await agree(approver)
    }
    await profileShows({ 基本信息: { 代理商申报面积: '32.5', 装修保证金: '3,600' } })
  })

  test('it is closed with the deposit that the change left', async () => {
    await refuse(agent, 'store/asset/apply/page', '没有权限')
    await agent.goto('/pages/store-close/detail/index')
    await search(agent, ['门店名称', '门店查询'], name, name)
    await choose(agent, '关闭经营范围', '销售门店')
    await choose(agent, '闭店详细类别', '房租到期')
    await choose(agent, '库存处理方案', '转移到其他门店')
    await search(agent, ['接受门店', '门店查询'], '工业园区', '新程工业园区店')
    await choose(agent, '是否不可抗力', '否')
    await choose(agent, '设备处理方案', '返还厂家')
    await fill(agent, '闭店原因', '房东收回门面')
    await expect.poll(() => fact(agent, '门店剩余装修押金').innerText()).toBe('3,600.00')
    await submit(agent, '“资产清算”没有取得')
    await answer(agent, '确定要提交闭店申请吗？')
    await agent.waitForURL(url => !url.pathname.includes('store-close/detail'))

    await openTask(maker, 'BD', name)
    await see(maker, '陈晓东')
    await agree(maker)
    await openTaskList(agent, 'shop-setup-task', `${name}闭店`)
    await openNode(agent, '经营范围确认')
    await submitNode(agent, '确认提交当前经营范围确认结果吗？')
    await see(agent, '100%')
    await profileShows({ 门店信息: { 营业状态: '停止营业', 闭店原因: '房东收回门面' } })
  })
})
