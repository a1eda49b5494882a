/*
 * Takes applications for a new store through the phone pages, from the check of a candidate to the
 * approval or the refusal. The agent fills in and submits, the maker opens the same application as
 * a task by its number or the store's name, and the agent's list then shows the outcome. Other
 * tests stay on one page and cover the filter of the list, edits by an approver, failing calls and
 * tabs without data. Calls are held, lost or answered with an error before the tap that sets them
 * off, and recorded requests show what was really sent.
 */
import { expect, test } from 'vitest'
import { choose, fill, row, save, tab, upload } from './forms'
import { inspect } from './inspect'
import { holdCall, loseAnswer, loseCall, sentTo } from './network'
import { button, listed, said, see, sheet, signIn, tap, top } from './phone'
import { add, check, fillFromDocuments, fillWhoAndWhere, list, submit } from './steps/applyForStore'
import { agree, openTask, sendBack } from './steps/approve'
import type { StoreApplication } from '@/api/beforesaleStoreApply'

/**
 * Any address that contains this part is meant, both for recording the submit and for losing its
 * answer.
 */
const submission = 'store/applyflow/submit'

test('an agent applies from recognised documents, the maker names the store, and it can be moved from', async () => {
  const agent = await signIn('agent')
  const sent = sentTo<StoreApplication>(agent, submission)
  await tap(await check(agent, '石玉梅', '13905712149'), '发起建店')
  await fillWhoAndWhere(agent, '新程木渎店')
  await submit(agent)
  // The submit is refused in the form without a controller, and no request goes out, so the record
  // below has a single entry.
  await said(agent, '请至少添加一个实控人')
  await see(agent, '暂无实控人信息')
  // The longitude is not fixed in the test, so the value the form was given is kept to compare
  // with the request.
  const { lng } = await fillFromDocuments(agent, '91330106MA2B1XTE07')
  await submit(agent)

  await see(top(agent).locator('[data-index="0"]', { hasText: '新程木渎店' }), '审批中')
  expect(sent).toMatchObject([
    {
      customerResourcePoolId: '6005',
      businessScopeList: ['1', '2'],
      storeName: '杭州晓风电动车有限公司',
      agentSapCode: '10210102',
      transferFee: 12.5,
      longitude: lng,
      businessLicenseValidityType: '1',
      businessLicenseValidTo: '9999-12-31 23:59:59',
      legalPersonIdCardValidFrom: '2018-03-16 00:00:00',
      electronicSealContactPerson: '陈晓东',
      bankInfoList: [{ unionPayNumber: '402332000724', paymentBankAccount: '6222021202300000008' }],
    },
  ])

  const maker = await signIn('maker')
  await openTask(maker, 'JD', '新程木渎店')
  await fill(maker, '门店名称', '岚拓木渎体验店')
  // The name is the one text field that the maker can change at this step.
  expect(await top(maker).locator('.form-row textarea').count()).toBe(1)
  await agree(maker)

  await agent.reload()
  await listed(agent, '新程木渎店').getByText('已通过').click()
  await tap(agent, '流程跳转')
  await agent.waitForURL('**/instance-detail?*')
  await see(agent, '岚拓木渎体验店')

  await agent.goto('/pages/store-application/detail/index?mode=add')
  await choose(top(agent), '申请类型', '迁址店')
  // The store is found under the name that the maker gave it, not the one the agent applied with.
  await choose(agent, ['原门店', '门店查询'], '岚拓木渎体验店')
  await see(row(agent, '原门店'), '岚拓木渎体验店')
}, 180_000)

test('a failed check needs a remark, which the approver reads; a lost answer doubles nothing', async () => {
  const agent = await signIn('agent')
  const asking = await check(agent, '潘志远', '13905712297')
  await tap(asking, '发起建店')
  // A candidate who failed the check can still be put forward, but not without a remark.
  await said(agent, '请输入备注说明')
  await fill(asking, '备注说明', '100% 自有资金')
  await tap(asking, '发起建店')
  await fillWhoAndWhere(agent, '新程甪直店')
  await fillFromDocuments(agent, '91330106MA2B1XTE08')

  // The application arrives although its answer is lost; the page must still go on to the list,
  // and the count at the end shows that there is one.
  await loseAnswer(agent, submission)
  await submit(agent)
  await agent.waitForURL('**/store-application/list/index')

  const maker = await signIn('maker')
  await openTask(maker, 'JD', '新程甪直店')
  await see(await tab(maker, '资源池信息验证结果'), '100% 自有资金')
  await sendBack(maker, '评审未达标')

  await agent.goto(list)
  await see(listed(agent, '新程甪直店'), '已驳回')
  expect(await listed(agent, '新程甪直店').count()).toBe(1)
}, 180_000)

test('the check belongs to what was entered, and leads on by what it found', async () => {
  const agent = await signIn('agent')
  const invitations = sentTo(agent, 'cooperation/sendMessage')
  const asking = await check(agent, '姚建平', '13905712186')
  await see(asking, /该资源当前仅包含/)

  // The result is held back so that the name can be changed while the old check is still running.
  const release = await holdCall(agent, 'resourcePool/result')
  await tap(asking, '重新校验')
  await fill(asking, '实控人', '郑国华')
  release()
  // A trial click waits until the button can be pressed but does not press it, so the late result
  // has been dealt with by then.
  await button(asking, '校验').click({ trial: true })
  // The result for the earlier name must not appear beside the new one.
  expect(await asking.getByText('符合准入标准').count()).toBe(0)

  await tap(asking, '校验')
  await button(asking, '填写信息').waitFor()
  // Changing the phone number calls for a new check, and this one leads to an interview instead of
  // the form.
  await fill(asking, '手机号', '13905712001')
  await tap(asking, '校验')
  await save(asking, '发起面试')
  expect(invitations).toEqual([{ businessScopeList: ['1', '2'], customerResourcePoolId: '6001' }])
})

test('the list is narrowed by abbreviation, type and days', async () => {
  const agent = await signIn('agent')
  await agent.goto(list)
  const asked = sentTo(agent, 'store/apply/page')
  await top(agent).getByPlaceholder('搜索门店简称').fill('张家港')
  await agent.keyboard.press('Enter')
  await tap(agent, '筛选')
  const filter = sheet(agent, '筛选')
  await filter.getByText('综合店').click()
  await save(filter, '确定')
  await top(agent).locator('[data-index="0"]', { hasText: 'JD2025300102' }).waitFor()

  await tap(agent, '筛选')
  for (const day of ['起始日期', '终止日期']) {
    // Each day is confirmed as the sheet proposes it, which leaves a span that no application
    // falls into.
    await tap(filter, day)
    await save(sheet(agent, day), '确定')
  }
  await save(filter, '确定')
  // all of them are older than today
  await expect.poll(() => top(agent).locator('[data-index]').count()).toBe(0)
  // The last request holds all three conditions together, so a later filter does not drop the
  // earlier ones.
  expect(asked.at(-1)!.items).toEqual([
    { field: 'storeAbbrev', fieldQueryType: 3, fieldValue: '张家港' },
    { field: 'storeType', fieldQueryType: 1, fieldValue: '3' },
    { field: 'createTime', fieldQueryType: 12, fieldValue: expect.stringMatching(/^[\d-]{10},[\d-]{10}$/) },
  ])
})

test('an approver who may edit everything changes a warehouse, and the applicant sees it', async () => {
  const maker = await signIn('maker')
  await openTask(maker, 'JD2025300103')
  await (await tab(maker, '门店仓库地址')).getByText('后院仓库').click()
  const warehouse = sheet(maker, '编辑地址')
  // A negative area is refused and the sheet stays open for the correction.
  await fill(warehouse, '面积', '-12')
  await tap(warehouse, '保存')
  await said(maker, '面积格式不正确')
  await fill(warehouse, '面积', '88.25')
  await save(warehouse, '保存')
  await agree(maker)

  const agent = await signIn('agent')
  await agent.goto(list)
  await listed(agent, '新程昆山长江路店').getByText('已通过').click()
  await see(await tab(agent, '门店仓库地址'), '88.25 ㎡')

  const provider = await signIn('provider')
  // The same address opened by someone who has no part in the application shows an error and no
  // data.
  await provider.goto(agent.url())
  await see(provider, /加载数据失败/)
})

test('a choice whose dictionary failed is tried again, a failed upload holds up the save, a failed recognition is told', async () => {
  const maker = await signIn('maker')
  // The dictionary fails once, so the choice below succeeds only if the list is asked for again.
  await maker.route(/store_bank_card_type/, route => route.fulfill({ json: { code: 500, msg: '繁忙' } }), {
    times: 1,
  })
  await maker.goto('/pages/store-application/detail/index?mode=add')
  const controller = await add(maker, '门店实控人', '新增实控人')
  await choose(controller, '与法人关系', '配偶')
  await fill(controller, '请输入实控人姓名', '陈晓东')
  await fill(controller, '请输入实控人身份证号', '330106198805120007')
  await fill(controller, '请输入实控人手机号', '13900001111')

  await loseCall(maker, 'put-file')
  const release = await holdCall(maker, 'put-file')
  await upload(controller, '拍照上传', 'front.png')
  await see(controller, '上传中...')
  // The tap comes while the picture is still on its way, so the save has to wait for it; once the
  // upload fails, the sheet stays open with a retry.
  await tap(controller, '新增')
  release()
  await see(controller, /图片上传失败/)
  await tap(controller, '重试')
  await save(controller, '新增')
  await see(maker, '配偶')

  // Unlike the dictionary above, recognition fails here at every attempt.
  await maker.route(/ocrRequest/, route => route.fulfill({ json: { code: 500, msg: '繁忙' } }))
  const photo = row(await add(maker, '门店营业执照', '新增营业执照'), '营业执照照片')
  await upload(photo, '拍照上传', 'licence.png')
  // The picture itself was uploaded and stays in the row, though nothing could be read from it.
  await photo.locator('.file-tile').waitFor()
  await maker.locator('.van-toast', { hasText: /^上传失败$/ }).waitFor()
})

test('every tab of an approval and each kind of authorisation can be read, also with nothing in them', async () => {
  const maker = await signIn('maker')
  const faults = await inspect(maker)
  const shows = { MS2025400101: '城市出行', MS2025400102: '门店营业执照名称', MS2025400103: '产品系列' }
  for (const [number, text] of Object.entries(shows)) {
    await openTask(maker, number)
    await see(maker, text)
  }

  await openTask(maker, 'JD2025300104')
  for (const sample of ['', 'sparse']) {
    // The handler registered last is asked first, so in the second round 'sparse' replaces the
    // empty value of the first.
    await maker.route(/zentrik-beforesale/, route =>
      route.continue({ headers: { ...route.request().headers(), 'x-sample': sample } }),
    )
    // The data is fetched again, as what is already on the page came without the new header.
    await maker.reload()
    for (const title of [
      '门店基础信息',
      '门店实控人',
      '门店营业执照',
      '门店仓库地址',
      '门店银行',
      '附件信息',
      '资源池信息验证结果',
      '用户基本信息',
    ]) {
      await tab(maker, title)
      // The faults are checked after each tab, so a failure points to the tab that caused it.
      expect(await faults()).toEqual([])
    }
  }
  expect(await row(maker, '门店名称').count()).toBe(0)
})
