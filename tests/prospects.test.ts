import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { box, choose, fill, jump, next, row, save, step, upload } from './forms'
import { inspect } from './inspect'
import { answer, listed, said, see, sheet, signIn, takePhone, tap, top } from './phone'
import { addAttendee, fillByHand, interview, list, submit } from './steps/applyToJoin'
import { holdCall, loseAnswer, loseCall, refuse, sentTo } from './network'
import type { DataInvitation, MeetingInvitation, ProspectSubmission } from '@/api/beforesaleProspect'

const detail = '/pages/customer-management/resource-pool/detail/index'
const submission = /customerresourcepool\/submit$/

async function asMaker(address = list) {
  const maker = await signIn('maker')
  await maker.goto(address)
  return maker
}
async function cooperate(phone: Page, name: string, way: string) {
  const tick = listed(phone, name).getByRole('checkbox')
  if (!(await tick.isChecked())) await tick.click()
  await tap(phone, '发起合作')
  await sheet(phone, '发起合作').getByRole('radio', { name: way }).click()
  await save(sheet(phone, '发起合作'), '确定')
}

test('a guest applies over a weak connection, and the maker finds one prospect with all that was sent', async () => {
  const guest = await takePhone()
  await guest.goto('/pages/login/index')
  await guest.evaluate(() => localStorage.setItem('checked', 'true'))
  await guest.reload()
  await loseCall(guest, 'dictionary-biz')
  await tap(guest, '申请加盟')
  await tap(step(guest, '意向'), /^加载失败/)
  const read = sentTo(guest, 'ocrRequest')
  const sent = sentTo<ProspectSubmission>(guest, submission)
  await step(guest, '意向').getByRole('radio', { name: '客户' }).click()
  await step(guest, '意向').getByText('授权销售业务').click()

  const basics = await next(guest, '基本信息')
  await upload(row(basics, '营业执照'), '上传文件', 'licence.png')
  await expect.poll(() => box(basics, '客户名称').inputValue()).toBe('杭州晓风电动车有限公司')
  await upload(basics.getByRole('group', { name: '身份证(正反)' }), '上传文件', 'front.png', 'back.png')
  await expect.poll(() => box(basics, '经营者姓名').inputValue()).toBe('陈晓东')
  expect(read).toMatchObject(Array(3).fill({ taskItem: [{ dataId: '1' }] }))
  await loseCall(guest, 'put-file')
  await upload(row(basics, '个人征信报告'), '点击上传', 'credit.png')
  await fillByHand(basics, '13705710009')
  await tap(guest, '下一步')
  await said(guest, '文件尚未上传完成')
  await tap(basics, '重试')

  await tap(await next(guest, '现营品牌'), '新建条目')
  await choose(sheet(guest, '新建品牌'), ['品牌名称', '品牌'], '汽车品牌')
  await save(sheet(guest, '新建品牌'), '确定')
  const team = await next(guest, '团队人员')
  await team.getByRole('button').first().tap()
  await sheet(guest, '选择岗位类型').getByText('店长', { exact: true }).tap()
  await team.getByPlaceholder('人员数量').fill('2')
  await fill(await next(guest, '地方关系'), '备注信息', '商会理事')
  await tap(guest, '《隐私协议》')
  await guest.waitForURL(/webview/)
  await guest.goBack()
  await loseAnswer(guest, submission)
  await submit(guest)
  await answer(guest, '服务器无响应')
  await tap(guest, '提交')
  await answer(guest, '可能已成功', '取消')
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
  await listed(maker, '杭州众行').waitFor()
  expect(await listed(maker, '杭州晓风').count()).toBe(1)
  await listed(maker, '陈晓东｜杭州市｜13705710009').click()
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
  await addAttendee(meeting, '参会人')
  await meeting.getByText('请选择日期').click()
  await tap(sheet(maker, '日期'), `${new Date().getFullYear() + 1}年`)
  await save(sheet(maker, '日期'), '确定')
  await meeting.getByText('请选择时间').click()
  await save(sheet(maker, '时间'), '确定')
  await save(meeting, '确定')
  await answer(maker, /会议ID:\d{9}/, '确认')
  expect(meetings).toMatchObject([{ startTime: expect.stringMatching(/\d 09:00:00$/), duration: 60 }])

  await listed(maker, '宁波捷安').getByText('合作进行中').click()
  const feedback = await jump(maker, '面试反馈')
  await tap(maker, '下一步')
  await said(maker, '请选择第1条反馈的面试类型')
  await feedback.getByText('服务', { exact: true }).click()
  const entry = sheet(maker, '编辑面试反馈')
  await see(entry, /许文涛/)
  await choose(entry, '面试类型', '视频面谈')
  await choose(entry, '面试意见', '同意')
  await fill(entry, '服务准入评分', '75')
  await save(entry, '完成')
  await jump(maker, '意向')
  await see(await jump(maker, '面试反馈'), '视频面谈')
  await submit(maker)
  await maker.waitForURL(`**${list}`)

  await cooperate(maker, '宁波捷安', '发起合作流程')
  await save(sheet(maker, '资料填写邀约'), '确定')
  await answer(maker, '邀请完成', '确认')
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
  await fill(await jump(colleague, '地方关系'), '备注信息', '同行推荐')
  await fill(await jump(maker, '基本信息'), '地址', '滨江路12号')
  await loseCall(maker, 'teammembers/page')
  await submit(maker)
  await said(maker, '加载团队人员数据失败')
  expect(sent).toEqual([])
  await tap(maker, '提交')
  await said(maker, '更新成功')
  expect([sent[0]!.operatingBrandsList.length, sent[0]!.teamMembersList.length]).toEqual([23, 1])

  await submit(colleague)
  await said(colleague, '更新成功')
  expect(later).toMatchObject([
    { ...sent[0], localRelationRemark: '同行推荐', submitTime: expect.any(String) },
  ])
  expect(sent[0]!.address).toBe('滨江路12号')
})

test('the maker is asked before a review is left out, a failed one needs a remark, and a refusal keeps it', async () => {
  const maker = await asMaker()
  const sent = sentTo(maker, 'submitInvitationRecord')
  await refuse(maker, 'queryKeyIndicators', '评审维护中')
  await cooperate(maker, '苏州联骑', '发起合作流程')
  const asking = sheet(maker, '资料填写邀约')
  await tap(asking, '确定')
  await answer(maker, '评审维护中', '取消')
  await maker.unrouteAll()
  await tap(asking, '确定')
  await see(asking, '不合格')
  await asking.getByRole('alert').waitFor()
  expect(sent).toEqual([])
  await fill(asking, '备注信息', '区域经理担保')
  await tap(asking, '确定')
  await answer(maker, '黑名单客户，不能邀请')
  expect(await maker.getByText('不能邀请').count()).toBe(1)
  expect(await box(asking, '备注信息').inputValue()).toBe('区域经理担保')
})

test("a guest with somebody's id gets an empty form, which cannot be sent empty", async () => {
  const guest = await takePhone()
  const faults = await inspect(guest)
  const asked = sentTo(guest, 'customerresourcepool')
  await guest.goto(`${detail}?id=6005`)
  await jump(guest, '面试反馈')
  await step(guest, '意向').getByText('授权售后业务').click()
  await submit(guest)
  await see(guest, /请填写客户名称/)
  expect(await box(step(guest, '基本信息'), '客户名称').inputValue()).toBe('')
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
    await answer(maker, '确定要删除客户', '删除')
  }
  await listed(maker, '南京绿驰').waitFor()
  // a slow reload of the list does not hold up the next deletion
  const release = await holdCall(maker, 'customerresourcepool/page')
  await remove('南京绿驰')
  await said(maker, '删除失败：合作成功的客户不能删除')
  await remove('杭州捷安')
  release()
  await listed(maker, '杭州捷安').waitFor({ state: 'detached' })

  await tap(maker, '筛选')
  const filter = sheet(maker, '筛选')
  await filter.getByRole('heading', { name: '合作状态' }).waitFor()
  for (const chip of ['门店', '门店', '合作进行中', '近6个月']) await tap(filter, chip)
  await save(filter, '确定')
  await expect
    .poll(() => asked.at(-1)?.items)
    .toMatchObject([{ field: 'coopStatus', fieldValue: '2' }, { field: 'createTime' }])
})

test('an agent enters an unknown applicant with a first interview, whom the check then passes', async () => {
  const agent = await signIn('agent')
  await agent.goto('/pages/store-application/list/index')
  async function check() {
    await tap(agent, '新建建店申请')
    const asking = sheet(agent, '资源池校验')
    await fill(asking, '实控人', '陈晓东')
    await fill(asking, '手机号', '13705710010')
    await choose(asking, '经营范围', '代理')
    await tap(asking, '校验')
    return asking
  }
  await tap(await check(), '填写信息')
  await step(agent, '意向').getByRole('radio', { name: '客户' }).click()
  const basics = await next(agent, '基本信息')
  expect(await box(basics, '经营者手机号').inputValue()).toBe('13705710010')
  await upload(basics.getByRole('group', { name: '身份证(正反)' }), '上传文件', 'front.png')
  await fill(basics, '客户名称', '湖州新风车行')
  await fill(basics, '地址', '红旗路8号')
  await fillByHand(basics, '13705710010')

  await jump(agent, '面试反馈')
  await interview(agent)
  await submit(agent)
  await agent.waitForURL('**/store-application/list/index')
  await (await check()).getByRole('button', { name: '发起建店' }).waitFor()
})
