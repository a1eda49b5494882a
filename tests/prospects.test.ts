import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { press, row, save, sheet, type, upload } from './forms'
import { inspect } from './inspect'
import { addAttendee, fillByHand, interview, list, pickIn, submit } from './steps/applyToJoin'
import { loseAnswer, loseCall, sentTo } from './network'
import { signIn, takePhone, top } from './phone'
import { jump, next, step } from './wizard'
import type { DataInvitation, MeetingInvitation, ProspectSubmission } from '@/api/beforesaleProspect'

const detail = '/pages/customer-management/resource-pool/detail/index'
const submission = /customerresourcepool\/submit$/

const said = (phone: Page, text: string | RegExp) => phone.getByText(text).first().waitFor()
const valueOf = (within: Locator, label: string) => row(within, label).locator('textarea').inputValue()
const card = (phone: Page, name: string) => top(phone).locator('article').filter({ hasText: name })

async function asMaker(address = list) {
  const maker = await signIn('maker')
  await maker.goto(address)
  return maker
}
async function cooperate(phone: Page, name: string, way: string) {
  const tick = card(phone, name).getByRole('checkbox')
  if (!(await tick.isChecked())) await tick.click()
  await press(top(phone), '发起合作')
  await sheet(phone, '发起合作').getByRole('radio', { name: way }).click()
  await save(sheet(phone, '发起合作'), '确定')
}

test('a guest applies over a weak connection, and the maker finds one prospect with all that was sent', async () => {
  const guest = await takePhone()
  await guest.goto('/pages/login/index')
  await guest.evaluate(() => localStorage.setItem('checked', 'true'))
  await guest.reload()
  await loseCall(guest, 'dictionary-biz')
  await press(top(guest), '申请加盟')
  await step(guest, '意向').getByRole('button', { name: '加载失败' }).click()
  const read = sentTo(guest, 'ocrRequest')
  const sent = sentTo<ProspectSubmission>(guest, submission)
  await step(guest, '意向').getByRole('radio', { name: '客户' }).click()
  await step(guest, '意向').getByText('授权销售业务').click()

  const basics = await next(guest, '基本信息')
  await upload(row(basics, '营业执照'), '上传文件', 'licence.png')
  await expect.poll(() => valueOf(basics, '客户名称')).toBe('杭州晓风电动车有限公司')
  await upload(basics.getByRole('group', { name: '身份证(正反)' }), '上传文件', 'front.png', 'back.png')
  await expect.poll(() => valueOf(basics, '经营者姓名')).toBe('陈晓东')
  expect(read).toMatchObject(Array(3).fill({ taskItem: [{ dataId: '1' }] }))
  await loseCall(guest, 'put-file')
  await upload(row(basics, '个人征信报告'), '点击上传', 'credit.png')
  await fillByHand(basics, '13705710009')
  await press(top(guest), '下一步')
  await said(guest, '文件尚未上传完成')
  await press(basics, '重试')

  await press(await next(guest, '现营品牌'), '新建条目')
  await pickIn(row(sheet(guest, '新建品牌'), '品牌名称'), '选择品牌', '汽车品牌')
  await save(sheet(guest, '新建品牌'), '确定')
  const team = await next(guest, '团队人员')
  await pickIn(team, '选择岗位类型', '店长')
  await team.getByPlaceholder('人员数量').fill('2')
  await type(await next(guest, '地方关系'), '备注信息', '商会理事')
  await press(top(guest), '《隐私协议》')
  await guest.waitForURL(/webview/)
  await guest.goBack()
  await loseAnswer(guest, submission)
  await submit(guest)
  const unknown = guest.getByRole('dialog').filter({ hasText: '没有收到回复' })
  await press(unknown, '确定')
  await press(top(guest), '提交')
  await press(unknown, '取消')
  expect(sent).toHaveLength(1)
  expect(sent[0]).toMatchObject({
    id: null,
    birthDate: '1988-05-12',
    accountBalance: '120.5',
    localRelationRemark: '商会理事',
    resourcePoolAttachList: ['licence', 'front', 'back', 'credit'].map(name => ({
      originalName: expect.stringContaining(name),
    })),
    operatingBrandsList: [{ brandName: '3', marketShare: '' }],
    teamMembersList: [{ memberType: 'P3001', memberCount: '2' }],
    interviewFeedbackList: [],
  })
  expect(await guest.evaluate(() => JSON.stringify(localStorage))).not.toContain('陈晓东')

  const maker = await asMaker()
  const again = sentTo<ProspectSubmission>(maker, submission)
  await card(maker, '杭州众行').waitFor()
  expect(await card(maker, '杭州晓风').count()).toBe(1)
  await card(maker, '陈晓东｜杭州市｜13705710009').click()
  await expect.poll(async () => (await jump(maker, '基本信息')).locator('img').count()).toBe(4)
  await submit(maker)
  await said(maker, '更新成功')
  expect(again[0]).toMatchObject({ ...sent[0], id: expect.any(String), submitTime: expect.any(String) })
})

test('the maker meets a prospect, completes the feedback and asks for its data', async () => {
  const maker = await asMaker()
  const meetings = sentTo<MeetingInvitation>(maker, 'submitInterviewInvitation')
  const invitations = sentTo<DataInvitation>(maker, 'submitInvitationRecord')
  await cooperate(maker, '宁波捷安', '线上合作洽谈')
  const meeting = sheet(maker, '线上合作洽谈')
  await addAttendee(row(meeting, '参会人'), '选择参会人')
  await meeting.getByText('请选择日期').click()
  await press(sheet(maker, '日期'), `${new Date().getFullYear() + 1}年`)
  await save(sheet(maker, '日期'), '确定')
  await meeting.getByText('请选择时间').click()
  await save(sheet(maker, '时间'), '确定')
  await save(meeting, '确定')
  await said(maker, /会议ID:\d{9}/)
  await maker.getByRole('button', { name: '确认', exact: true }).click()
  expect(meetings).toMatchObject([{ startTime: expect.stringMatching(/\d 09:00:00$/), duration: 60 }])

  await card(maker, '宁波捷安').getByText('合作进行中').click()
  const feedback = await jump(maker, '面试反馈')
  await press(top(maker), '下一步')
  await said(maker, '请选择第1条反馈的面试类型')
  await feedback.getByText('服务', { exact: true }).click()
  const entry = sheet(maker, '编辑面试反馈')
  await entry.getByText('许文涛').waitFor()
  await pickIn(row(entry, '面试类型'), '选择面试类型', '视频面谈')
  await pickIn(row(entry, '面试意见'), '选择面试意见', '同意')
  await type(entry, '服务准入评分', '75')
  await save(entry, '完成')
  await jump(maker, '意向')
  await (await jump(maker, '面试反馈')).getByText('视频面谈').waitFor()
  await submit(maker)
  await maker.waitForURL(`**${list}`)

  await cooperate(maker, '宁波捷安', '发起合作流程')
  await save(sheet(maker, '资料填写邀约'), '确定')
  await said(maker, '邀请完成')
  expect(invitations).toMatchObject([
    { reviewResult: '1', remark: '', qualificationEvaluationList: [{ metricScore: '75' }] },
  ])
})

test('a stored prospect is not sent before all its lists have come, and loses none of their rows', async () => {
  const maker = await asMaker(`${detail}?id=6001`)
  const sent = sentTo<ProspectSubmission>(maker, submission)
  const colleague = await maker.context().newPage()
  const later = sentTo<ProspectSubmission>(colleague, submission)
  await colleague.goto(maker.url())
  await type(await jump(colleague, '地方关系'), '备注信息', '同行推荐')
  await type(await jump(maker, '基本信息'), '地址', '滨江路12号')
  await loseCall(maker, 'teammembers/page')
  await submit(maker)
  await said(maker, '加载团队人员数据失败')
  expect(sent).toEqual([])
  await press(top(maker), '提交')
  await said(maker, '更新成功')
  expect([sent[0]!.operatingBrandsList.length, sent[0]!.teamMembersList.length]).toEqual([23, 1])

  await submit(colleague)
  await said(colleague, '更新成功')
  expect(later).toMatchObject([
    { ...sent[0], localRelationRemark: '同行推荐', submitTime: expect.any(String) },
  ])
  expect(sent[0]!.address).toBe('滨江路12号')
})

test('a review is waited for, a failed one needs a remark, and a refusal keeps it', async () => {
  const maker = await asMaker()
  const sent = sentTo(maker, 'submitInvitationRecord')
  await loseCall(maker, 'queryKeyIndicators')
  await cooperate(maker, '苏州联骑', '发起合作流程')
  const asking = sheet(maker, '资料填写邀约')
  await press(asking, '确定')
  await asking.getByRole('button', { name: '获取评审数据失败' }).click()
  await asking.getByText('不合格').waitFor()
  await press(asking, '确定')
  await asking.getByRole('alert').waitFor()
  expect(sent).toEqual([])
  await type(asking, '备注信息', '区域经理担保')
  await press(asking, '确定')
  await said(maker, '黑名单客户，不能邀请')
  expect(await maker.getByText('不能邀请').count()).toBe(1)
  expect(await valueOf(asking, '备注信息')).toBe('区域经理担保')
})

test("a guest with somebody's id gets an empty form, which cannot be sent empty", async () => {
  const guest = await takePhone()
  const faults = await inspect(guest)
  const asked = sentTo(guest, 'customerresourcepool')
  await guest.goto(`${detail}?id=6005`)
  await jump(guest, '面试反馈')
  await step(guest, '意向').getByText('授权售后业务').click()
  await submit(guest)
  await said(guest, '请填写客户名称')
  expect(await valueOf(step(guest, '基本信息'), '客户名称')).toBe('')
  expect(asked).toEqual([])
  expect(await faults()).toEqual([])
})

test('the list is filtered by what is chosen, and a prospect is deleted unless it is a partner', async () => {
  const maker = await asMaker()
  const asked = sentTo(maker, 'customerresourcepool/page')
  async function remove(name: string) {
    await top(maker)
      .locator('.van-swipe-cell', { hasText: name })
      .getByRole('button', { name: '删除' })
      .press('Enter')
    await maker.getByRole('dialog').getByRole('button', { name: '删除' }).click()
  }
  await remove('南京绿驰')
  await said(maker, '删除失败：合作成功的客户不能删除')
  await remove('杭州捷安')
  await card(maker, '杭州捷安').waitFor({ state: 'detached' })

  await press(top(maker), '筛选')
  const filter = sheet(maker, '筛选')
  await filter.getByRole('heading', { name: '合作状态' }).waitFor()
  for (const chip of ['门店', '门店', '合作进行中', '近6个月']) await press(filter, chip)
  await save(filter, '确定')
  await expect
    .poll(() => asked.at(-1)?.items)
    .toMatchObject([{ field: 'coopStatus', fieldValue: '2' }, { field: 'createTime' }])
})

test('an agent enters an unknown applicant with a first interview, whom the check then passes', async () => {
  const agent = await signIn('agent')
  await agent.goto('/pages/store-application/list/index')
  async function check() {
    await press(top(agent), '新建建店申请')
    const asking = sheet(agent, '资源池校验')
    await type(asking, '实控人', '陈晓东')
    await type(asking, '手机号', '13705710010')
    await pickIn(row(asking, '经营范围'), '选择经营范围', '代理', true)
    await press(asking, '校验')
    return asking
  }
  await press(await check(), '填写信息')
  await step(agent, '意向').getByRole('radio', { name: '客户' }).click()
  await step(agent, '意向').getByText('授权销售业务').click()
  const basics = await next(agent, '基本信息')
  await upload(basics.getByRole('group', { name: '身份证(正反)' }), '上传文件', 'front.png')
  await type(basics, '客户名称', '湖州新风车行')
  await type(basics, '地址', '红旗路8号')
  await fillByHand(basics, '13705710010')

  await jump(agent, '面试反馈')
  await interview(agent)
  await submit(agent)
  await agent.waitForURL('**/store-application/list/index')
  await (await check()).getByRole('button', { name: '发起建店' }).waitFor()
})
