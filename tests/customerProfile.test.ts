import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { box, choose, fill, giveUp, row, save, search, tab, upload } from './forms'
import { inspect } from './inspect'
import { holdCall, loseAnswer, loseCall, refuse, sentTo } from './network'
import { answer, said, see, sheet, signIn, tap, top } from './phone'
import { agree, openTask, sendBack } from './steps/approve'
import type { CustomerFlow, CustomerProfile } from '@/api/beforesaleCustomer'

const profiles = '/pages/customer-management/customer-profile'
const submission = 'customerbasicinfoflow/submit'

/** Opens a profile and returns the backend's record of it. */
async function open(phone: Page, id: string, mode = 'view') {
  const reply = phone.waitForResponse(/customerbasicinfo\/detail/)
  await phone.goto(`${profiles}/detail/index?mode=${mode}&id=${id}`)
  return (await (await reply).json()).data as CustomerProfile
}

async function submit(phone: Page) {
  await tab(phone, '服务基本信息')
  await tap(phone, '提交')
}

test('a change goes through approval, and its new title can be chosen at checkout', async () => {
  const maker = await signIn('maker')
  const before = await open(maker, '52001', 'edit')
  const colleague = await maker.context().newPage()
  await open(colleague, '52001', 'edit')
  const pages = sentTo(maker, 'customerdeliveryaddress/page')
  await fill(maker, '详细地址', '文三路90号')
  // the change does not touch them
  await refuse(maker, 'actualcontrollerinfo/page', '无权查看')
  await see(await tab(maker, '实际控制人'), '无权查看')

  await tap(await tab(maker, '抬头'), '新增抬头')
  const title = sheet(maker, '新增抬头')
  await tab(title, '工商信息')
  await upload(row(title, '法人身份证(正反面)'), '拍照上传', 'front.png', 'back.png')
  await expect.poll(() => row(title, '法人').locator('textarea').inputValue()).toBe('陈晓东')
  const release = await holdCall(maker, 'ocrRequest')
  await upload(row(title, '营业执照'), '拍照上传', 'licence.png')
  await see(title, '识别中...')
  // saving waits for the upload of the licence, and then shows that the name is missing
  await tap(title, '保存')
  release()
  await fill(title, '客户名称', '杭州晓风电动车有限公司')
  await save(title, '保存')

  const addresses = await tab(maker, '送货仓库地址信息')
  await tap(addresses, '删除')
  await answer(maker, '确定要删除该收货地址吗？')
  await submit(maker)
  await maker.waitForURL('**/list/index')
  // loaded again before the change is sent
  expect(pages).toHaveLength(2)
  expect(await top(maker).getByRole('button', { name: '审批中' }).first().isDisabled()).toBe(true)
  const sent = sentTo<CustomerFlow>(colleague, submission)
  await submit(colleague)
  await answer(colleague, '该客户正在审批中')

  const manager = await signIn('manager')
  await openTask(manager, 'KBNT0102', '杭州远途')
  await expect.poll(() => row(manager, '变更后详细地址').innerText()).toContain('文三路90号')
  expect(await row(manager, '详细地址').innerText()).toContain(before.detailedAddress)
  await see(await tab(manager, '送货仓库地址信息'), '本次变更删除 1 条')
  const added = (await tab(manager, '抬头')).getByRole('article', { name: '杭州晓风' })
  expect(await added.innerText()).toMatch(/纳税人识别号\s+-\s+变更后纳税人识别号\s+91330106MA2B1XTE07/)
  await agree(manager)

  await submit(colleague)
  await answer(colleague, '该记录已更新')
  await submit(colleague)
  await colleague.waitForURL('**/list/index')
  expect(sent).toMatchObject([{ detailedAddress: '文三路90号' }])

  const after = await open(maker, '52001')
  expect(after.detailedAddress).toBe('文三路90号')
  expect(after.customerDeliveryAddressList).toEqual(before.customerDeliveryAddressList!.slice(1))
  expect(after.headerInfoList!.slice(1)).toEqual(before.headerInfoList)

  const provider = await signIn('provider')
  await provider.goto('/pages/service-provider-inventory/spare-parts/shop-cart/index')
  await top(provider).getByRole('article').first().waitFor()
  await top(provider).getByText('切换').click()
  await sheet(provider).getByText('杭州晓风电动车有限公司').tap()
  await save(sheet(provider), '确定')
  await top(provider).getByRole('button', { name: '杭州晓风电动车有限公司｜' }).waitFor()
})

test('an approver corrects an account and adds a controller, and both arrive', async () => {
  const maker = await signIn('maker')
  await openTask(maker, 'KBNT0102800102')
  const banks = await tab(maker, '银行信息')
  await tap(banks, '编辑')
  const account = sheet(maker, '编辑银行信息')
  await fill(account, '付款银行账户', '622202')
  await tap(account, '保存')
  await see(account, '银行卡号格式不正确')
  await fill(account, '付款银行账户', '6222021202300000008')
  await save(account, '保存')
  expect(await banks.innerText()).toMatch(/变更后付款银行账户\s+6222021202300000008/)

  const controllers = await tab(maker, '实际控制人')
  await tap(controllers, '编辑')
  const edited = sheet(maker, '编辑实控人')
  await fill(edited, '联系电话', '13920012000')
  await tap(edited, '保存')
  await said(maker, '更新失败：该手机号已被其他客户的实控人使用')
  await giveUp(edited)
  expect(await controllers.innerText()).not.toContain('13920012000')

  await tap(controllers, '新增实际控制人')
  const controller = sheet(maker, '新增实控人')
  await fill(controller, '姓名', '黄思远')
  await fill(controller, '身份证号', '35020319900307001x')
  await fill(controller, '联系电话', '18659200001')
  await choose(controller, '与法人关系', '股东')
  await choose(controller, '状态', '在职')
  await save(controller, '新增')

  const addresses = await tab(maker, '送货仓库地址信息')
  await tap(addresses, '编辑')
  const address = sheet(maker, '编辑收货地址')
  await fill(address, '地址全称', '广东省广州市天河区文三路28号2幢仓库')
  await save(address, '更新')
  // the card has its new place as the title, because the address has its old name again
  await addresses.getByRole('article', { name: '福建省厦门市思明区环岛东路1699号B座' }).waitFor()

  const agent = await tab(maker, '代理基本信息')
  await choose(agent, '变更后授权区域 - 城市', '福州市')
  await see(agent, '请选择授权区域 - 区县（多选）')

  const channel = await tab(maker, '客户渠道信息')
  await see(channel, '郭晓峰')
  await choose(channel, '最末级区域', '海南省区域')
  await see(channel, '郭晓峰')

  const base = await tab(maker, '基本信息')
  const street = await box(base, '变更后详细地址').inputValue()
  await fill(base, '变更后详细地址', '')
  await tap(maker, '转办')
  await said(maker, '详细地址不能为空')
  await fill(base, '变更后详细地址', street)
  await agree(maker)

  const after = await open(maker, '52206')
  expect(after.customerBankInfoList).toMatchObject([
    { paymentBankAccount: '6222021202300000008', customerBasicAttachList: [{ attachType: '5' }] },
  ])
  expect(after.actualControllerInfoList!.map(one => one.actualController)).toEqual([
    '林若溪',
    '黄思远',
    '郑国华',
  ])
  expect(after.agentBasicInfo).toMatchObject({
    id: '522061',
    authorizedCityCode: '350100',
    authorizedDistrictCodes: '',
  })
})

test('a returned change leaves the profile as it was', async () => {
  const maker = await signIn('maker')
  const before = await open(maker, '52201')
  await openTask(maker, 'KBNT0102800101')
  await row(maker, '变更后省份').waitFor()
  await sendBack(maker, '缺少迁址证明')
  expect(await open(maker, '52201')).toEqual({
    ...before,
    approvalStatus: '4',
    approvalTime: expect.any(String),
  })
})

test('a new customer is submitted only once its warning is confirmed', async () => {
  const maker = await signIn('maker')
  const sent = sentTo<CustomerFlow>(maker, submission)
  await maker.goto(`${profiles}/detail/index?mode=create`)
  await submit(maker)
  const base = top(maker).getByRole('region', { name: '基本信息', exact: true })
  await see(base, '客户组名称不能为空')
  await fill(base, '客户组名称', '南京捷行车辆服务有限公司')
  await choose(base, '客户分类', '公司')
  await choose(base, '客户类型', '大客户')
  await choose(base, '省份 / 城市 / 区县', '江苏省', '南京市', '鼓楼区')
  await fill(base, '详细地址', '中山北路8号')

  await submit(maker)
  await answer(maker, '已有同名客户', '去修改')
  expect(sent).toEqual([])
  await tap(maker, '提交')
  await answer(maker, '已有同名客户', '确认提交')
  await maker.waitForURL('**/list/index')
  expect(sent).toMatchObject([
    {
      flowType: 'NT0101',
      county: '320106',
      agentCustomerChannelInfo: { militaryRegion: '101', lastLevelRegion: '1132' },
      serviceBasicInfo: { region: '201', area: '2132' },
    },
  ])
  expect(sent[0]).not.toHaveProperty('agentBasicInfo')
})

test('a check asks on its own page, even if the user goes back before it ends', async () => {
  const maker = await signIn('maker')
  await maker.route('**/checkVerification', route =>
    route.fulfill({ json: { code: 200, success: true, data: '已有同名客户' } }),
  )
  const question = maker.getByText('已有同名客户')
  await open(maker, '52101', 'edit')
  await submit(maker)
  await question.waitFor()
  await answer(maker, '已有同名客户', '去修改')

  const release = await holdCall(maker, 'checkVerification')
  await tap(maker, '提交')
  await maker.goBack()
  release()
  await question.waitFor()
  expect(maker.url()).toContain('/customer-profile/detail/index')
})

test('nothing is lost or overwritten when the network goes', async () => {
  const maker = await signIn('maker')
  const sent = sentTo<CustomerFlow>(maker, submission)
  await maker.route('**/agentcustomerchannelinfo/detail*', route => route.abort())
  await open(maker, '52101', 'edit')
  await fill(maker, '详细地址', '观前街1号')

  await loseCall(maker, 'headerinfo/detail')
  await tap(await tab(maker, '抬头'), '编辑')
  const title = sheet(maker, '编辑抬头')
  await see(title, '加载失败')
  expect(await title.getByRole('button', { name: '更新' }).isDisabled()).toBe(true)
  await tap(title, '重试')
  await row(title, '客户名称').waitFor()
  await tab(title, '工商信息')
  await tap(row(title, '营业执照'), '删除 照片')
  await upload(row(title, '营业执照'), '拍照上传', 'blur.png')
  await said(maker, '上传成功，但识别失败，请手动填写')
  await row(title, '营业执照').getByRole('button', { name: '删除 照片' }).waitFor()
  await giveUp(title)

  await tap(await tab(maker, '银行信息'), '编辑')
  const account = sheet(maker, '编辑银行信息')
  await upload(row(account, '开户行许可证'), '选择文件', 'permit.png')
  await said(maker, '上传成功')
  await search(account, '银行名称', '村镇', '民泰村镇银行营业部')
  await save(account, '更新')

  // meanwhile, the customer has paid for parts
  await maker.route('**/customerbasicinfo/detail?*', async route => {
    const json = await (await route.fetch()).json()
    json.data.headerInfoList[0].accountDtoList = []
    await route.fulfill({ json })
  })
  await loseAnswer(maker, submission)
  await submit(maker)
  await maker.waitForURL('**/list/index')

  expect(sent).toHaveLength(1)
  expect(sent[0]).not.toHaveProperty('agentCustomerChannelInfo')
  expect(sent[0]!.agentBasicInfo).toMatchObject({ orderAvailableRebate: 0 })
  expect(sent[0]!.customerBankInfoList![0]!.data).toMatchObject({
    unionPayNumber: '',
    customerBasicAttachList: [{ opType: 'delete' }, { opType: 'create', data: { attachName: 'permit.png' } }],
  })
})

test('a title is not blanked by a detail that is empty, or lacks what the list has', async () => {
  const maker = await signIn('maker')
  await open(maker, '52001', 'edit')
  const details = [null, { customerCategoryList: null, saleDeposit: null }]
  await maker.route('**/headerinfo/detail?*', route =>
    route.fulfill({ json: { code: 200, success: true, data: details.shift() } }),
  )
  const titles = await tab(maker, '抬头')
  const card = titles.getByRole('article').first()
  const before = await card.innerText()
  await tap(card, '编辑')
  const title = sheet(maker, '编辑抬头')
  await tap(title, '重试')
  await row(title, '客户名称').waitFor()
  await save(title, '更新')
  expect(await card.innerText()).toBe(before)
})

test('a change whose entries did not come cannot be agreed to', async () => {
  const maker = await signIn('maker')
  await maker.route('**/customerchangerecord/list/group', route => route.abort())
  await openTask(maker, 'KBNT0102800103')
  await see(maker, '加载失败')
  await tap(maker, '同意')
  await said(maker, '数据加载失败')
})

test('the list finds customers by name and by filter', async () => {
  const maker = await signIn('maker')
  const asked = sentTo<{ items?: object[] }>(maker, 'customerbasicinfo/page')
  await maker.goto(`${profiles}/list/index`)
  const filter = async () => {
    await tap(maker, '筛选')
    await sheet(maker).getByText('冻结', { exact: true }).tap()
    await save(sheet(maker), '确定')
  }
  await filter()
  await expect.poll(() => top(maker).getByRole('article').count()).toBe(1)
  await filter()
  await top(maker).getByPlaceholder('客户名称').fill('驰悦')
  await expect
    .poll(() => asked.at(-1)!.items)
    .toEqual([{ field: 'merchantName', fieldQueryType: 3, fieldValue: '驰悦' }])
  await top(maker).getByText('上海驰悦电动车有限公司').click()
  await see(row(maker, '城市'), '上海市')
  await tap(await tab(maker, '抬头'), '查看')
  await see(row(sheet(maker, '查看抬头'), '客户简称'), '上海驰悦')
  expect(await top(maker).locator('textarea').count()).toBe(0)
})

test.each([
  ['whole', ''],
  ['sparse', 'sparse'],
])('every tab of a profile and of both approvals reads well with %s replies', async (_, sample) => {
  const maker = await signIn('maker')
  const faults = await inspect(maker)
  const regions = sentTo<{ code: string }>(maker, 'region/select')
  if (sample)
    await maker.route('**/zentrik-beforesale/**', route =>
      route.continue({ headers: { ...route.request().headers(), 'x-sample': sample } }),
    )
  for (const go of [
    () => open(maker, '52001'),
    () => openTask(maker, 'KBNT0102800103'),
    () => openTask(maker, 'KHNT0101800105'),
  ]) {
    await go()
    await row(maker, '客户组编码').waitFor()
    regions.length = 0
    for (const name of await top(maker).getByRole('tab').allInnerTexts()) {
      await tab(maker, name)
      expect(await faults()).toEqual([])
    }
    expect(new Set(regions.map(({ code }) => code)).size).toBe(regions.length)
  }
})
