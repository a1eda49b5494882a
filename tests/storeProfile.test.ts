/*
 * Edits store profiles as a provider, an agent and the maker, and checks both what the page says
 * and which calls it makes. Lists from sentTo fill up while a test runs, so they are set up before
 * the calls they count; a lost or refused call is likewise arranged before the tap that makes it.
 * submit and saved are the two halves of a successful save, and a test that expects a refusal uses
 * only the first. Three tests sign in a second role, to check that what one user saved is what the
 * other gets.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { box, choose, fill, row, save, search, tab, upload } from './forms'
import { inspect } from './inspect'
import { loseAnswer, loseCall, sentTo } from './network'
import { answer, said, see, sheet, signIn, tap, top } from './phone'
import { agree, openTask } from './steps/approve'

const edit = (phone: Page, code: string) =>
  phone.goto(`/pages/store-profile/detail/index?id=${code}&mode=edit`)

/**
 * The refusal comes with HTTP status 200 and has the 500 only in its body. The call never reaches
 * the server, and times: 1 lets the next attempt through.
 */
const refuseOnce = (phone: Page, call: string, msg: string) =>
  phone.route(`**/${call}`, route => route.fulfill({ json: { code: 500, success: false, msg } }), {
    times: 1,
  })

async function submit(phone: Page, lastTab: string) {
  await tab(phone, lastTab)
  await tap(phone, '提交')
}
async function saved(phone: Page) {
  await answer(phone, '确认提交门店档案吗？')
  await phone.waitForURL('**/store-profile/list/index')
}

test('a provider adds a default warehouse for parts, and its store is offered it', async () => {
  const phone = await signIn('provider')
  await phone.goto('/pages/store-profile/list/index')
  await top(phone).getByPlaceholder('请输入门店名称').fill('远途西湖文三路店')
  await phone.keyboard.press('Enter')
  // The list has to shrink to the one match first, or the tap on 编辑 could meet another store's
  // button.
  await expect.poll(() => top(phone).locator('[data-index]').count()).toBe(1)
  await tap(phone, '编辑')
  await fill(await tab(phone, '门店信息'), '门店名称', '远途西湖文三路店（新）')
  expect(await top(phone).getByRole('tab').count()).toBe(9)

  const warehouses = await tab(phone, '仓库地址')
  await tap(warehouses, '添加仓库地址')
  const form = sheet(phone, '新增仓库地址')
  await choose(form, '地址类型', '收货地址')
  await fill(form, '仓库面积', '35.5')
  await choose(form, '省市区', '浙江省', '杭州市', '拱墅区')
  await fill(form, '详细地址', '莫干山路9号备件库')
  await fill(form, '联系人', '王海涛')
  await fill(form, '联系电话', '13800000004')
  await choose(form, '默认地址', '是')
  await choose(form, '地址服务范围', '备件')
  await save(form, '新增')
  await submit(phone, '线上平台')
  await said(phone, '默认地址只能设置一个')

  // With this address no longer a default, only one is left, and the same submit goes through.
  await tap(warehouses.getByRole('article').nth(1), '编辑')
  await choose(sheet(phone, '编辑仓库地址'), '默认地址', '否')
  await save(sheet(phone, '编辑仓库地址'), '保存')
  await submit(phone, '线上平台')
  await saved(phone)
  await see(phone, '远途西湖文三路店（新）')

  const store = await signIn('store')
  await store.goto('/pages/service-portal-inventory/spare-parts/shop-cart/index')
  await top(store).getByRole('article').first().getByRole('checkbox').tap()
  await tap(store, '结算')
  await answer(store, '是否去结算')
  // The address was typed by the provider in another session, so finding it here shows that the
  // saved profile reaches the store's order.
  await top(store)
    .getByRole('button', { name: '收货地址' })
    .filter({ hasText: '拱墅区莫干山路9号备件库' })
    .waitFor()
})

test('an agent adds an address, onboards the store, and later changes its account', async () => {
  const phone = await signIn('agent')
  const syncs = sentTo(phone, 'citic/sync')
  const changes = sentTo<{ bankInfo: object }>(phone, 'citic/processBankInfo')
  await edit(phone, 'MS320505001')
  const online = await tab(phone, '线上资料')
  await tap(online, '添加地址')
  const form = sheet(phone, '新增地址')
  await choose(form, '地址类型', '退货地址')
  await choose(form, '省市区', '江苏省', '苏州市', '吴中区')
  await fill(form, '详细地址', '宝带东路7号')
  await save(form, '新增')

  await loseAnswer(phone, 'citic/sync')
  await tap(online, '同步中信')
  await answer(phone, '门店可能已进件')
  await tap(online, '同步中信')
  await answer(phone, '可能已成功', '取消')
  expect(syncs).toHaveLength(1)
  await tap(online, '同步中信')
  await phone.getByText('可能已成功').waitFor()

  // the bank has registered the store but the archive has not been saved; the next tap must not register it again
  await loseCall(phone, 'online/info/update')
  await answer(phone, '可能已成功', '仍要提交')
  await answer(phone, '银行已受理，但线上资料未能保存')
  await tap(online, '同步中信')
  await said(phone, '同步成功')
  const number = await box(online, '商户号').inputValue()
  expect(number).toMatch(/^\d+$/)
  // Four taps made three calls, as the second tap was cancelled. The first two calls went without
  // a number, and the third carries the one now shown in the form, which keeps it from being a new
  // registration.
  expect(syncs.map(({ mchNo }) => mchNo)).toEqual(['', '', number])

  await edit(phone, 'MS320505001')
  await see(await tab(phone, '线上资料'), '宝带东路7号')
  await see(online, '进件成功，商户已开通')
  await choose(online, '进件银行', /556677$/)
  await refuseOnce(phone, 'online/info/update', '第1条线上地址已被他人删除')
  await tap(online, '同步中信')
  await answer(phone, /线上资料未能保存.*已被他人删除/s)
  await tap(online, '同步中信')
  await said(phone, '同步成功')
  // toMatchObject also compares the length, so two taps made just these two calls: the first tap
  // removes the old account (2) and adds the new one (1), and the second only has the saving left
  // to do.
  expect(changes).toMatchObject([
    { mchNo: number, bankInfo: { operateType: '2', certType: '03' } },
    { mchNo: number, bankInfo: { operateType: '1', certType: '01' } },
  ])

  // the bank refuses the other account after it has removed this one, which then has to come back
  changes.length = 0
  // The list was emptied in place, so it counts from 1 again, with the call in hand included: the
  // removal passes at 1, the new account is refused at 2, and the call that brings the old one
  // back passes at 3.
  await phone.route('**/citic/processBankInfo', route =>
    changes.length === 2 ? route.fulfill({ json: { code: 500, msg: '账户校验未通过' } }) : route.fallback(),
  )
  // Takes an account that does not end in 556677: the lookbehind checks the six characters up to
  // and including the last digit.
  await choose(online, '进件银行', /\d(?<!556677)$/)
  await tap(online, '同步中信')
  await said(phone, '账户校验未通过')
  const [removed, , restored] = changes.map(({ bankInfo }) => bankInfo)
  expect(restored).toEqual({ ...removed, operateType: '1' })
})

test("an agent releases a platform, the maker enters the platform's code, and it is listed", async () => {
  const phone = await signIn('agent')
  await edit(phone, 'MS320505001')
  const panels = await tab(phone, '电商平台')
  const panel = (name: string) => panels.locator('.fold-card', { hasText: name })
  await tap(panels, '全部展开')
  await fill(panel('美团'), '美团门店名称', '还没上架')
  await fill(panel('得物'), '得物门店名称', '岚拓虎丘店')
  await tap(panel('得物'), '上架')
  await said(phone, '请输入得物门店ID')
  await fill(panel('得物'), '得物门店ID', '待分配')
  await choose(panel('得物'), '线上平台地址', '江苏省苏州市虎丘区星湖街218号')
  await choose(panel('得物'), '核销账号', /101$/)
  // Counting starts after the tap that lacked an ID, so the one release is that of the complete
  // form, and the cancelled repeat adds none.
  const releases = sentTo(phone, 'online-platform/approval')
  await loseAnswer(phone, 'online-platform/approval')
  await tap(panel('得物'), '上架')
  await answer(phone, '服务器无响应')
  await tap(panel('得物'), '上架')
  await answer(phone, /得物.*可能已成功/, '取消')
  expect(await box(panel('美团'), '美团门店名称').inputValue()).toBe('还没上架')
  expect(releases).toHaveLength(1)

  const maker = await signIn('maker')
  const faults = await inspect(maker)
  // With no store found in the archive for the maker, the task still has to show its shipping
  // address.
  await maker.route('**/archive/user/page', route =>
    route.fulfill({ json: { code: 200, success: true, data: { records: [], total: 0 } } }),
  )
  await openTask(maker, 'DS2025500104')
  await see(maker, '发货地址 江苏省苏州市虎丘区星湖街218号')
  await fill(maker, '得物门店ID', 'DW-7781')
  expect(await faults()).toEqual([])
  await agree(maker)

  await phone.goto('/pages/store-profile/detail/index?id=MS320505001')
  await tap(await tab(phone, '电商平台'), '得物')
  await see(panel('得物'), 'DW-7781')
  await see(panel('得物'), '已上架')
})

test('what was released stays in sight while the stored record is still empty', async () => {
  const phone = await signIn('agent')
  await edit(phone, 'MS320505001')
  const panel = (await tab(phone, '电商平台')).locator('.fold-card', { hasText: '拼多多' })
  await tap(panel, '拼多多')
  await fill(panel, '拼多多门店名称', '岚拓虎丘店')
  // Spaces are dropped inside the ID as well as around it, so this becomes 778120.
  await fill(panel, '拼多多门店ID', ' 7781 20 ')
  // The route starts after the page has loaded, so only later loads get this record: a status of 2
  // with the name and the ID still null. The page must take the status from it and keep what was
  // typed.
  const stored = { storeCode: 'MS320505001', pddStoreName: null, pddStoreCode: null, platformStoreStatus: 2 }
  await phone.route('**/archive/pdd/page', route =>
    route.fulfill({ json: { code: 200, success: true, data: { records: [stored], total: 1 } } }),
  )
  await tap(panel, '上架')
  await see(row(panel, '平台门店状态'), '上架中')
  expect(await box(panel, '拼多多门店名称').inputValue()).toBe('岚拓虎丘店')
  expect(await box(panel, '拼多多门店ID').inputValue()).toBe('778120')
})

test('a section that failed stops the submit, and trying again loses nothing', async () => {
  const phone = await signIn('agent')
  const [users, saves] = [sentTo(phone, 'archive/user/page'), sentTo(phone, 'experience/update')]
  await loseCall(phone, 'archive/warehouse/page')
  await edit(phone, 'MD320571')
  await fill(await tab(phone, '门店信息'), '门店简称', '园区旗舰店')
  await fill(await tab(phone, '小程序'), '小程序核销账号', 'yuanqu01')
  await fill(await tab(phone, '线上资料'), '银行卡绑定手机号', '13800000005')
  // The submit loads the missing section again, and this makes that attempt fail too, so nothing
  // is sent yet.
  await loseCall(phone, 'archive/warehouse/page')
  await submit(phone, '电商平台')
  await said(phone, '数据加载失败')

  // A colleague changes the same store between the two attempts. The agent's second submit has to
  // carry 沈小满, so it must fetch the warehouses at that moment.
  const maker = await signIn('maker')
  await edit(maker, 'MD320571')
  const warehouses = await tab(maker, '仓库地址')
  await tap(warehouses.getByRole('article').first(), '编辑')
  await box(sheet(maker, '编辑仓库地址'), '联系人').first().fill('沈小满')
  await save(sheet(maker, '编辑仓库地址'), '保存')
  await submit(maker, '电商平台')
  await saved(maker)

  await submit(phone, '电商平台')
  await answer(phone, '本次提交不包含“线上资料”')
  await phone.waitForURL('**/store-profile/list/index')
  // One save in all: the failed submit sent none. The empty objects match any address but fix the
  // number at three.
  expect(saves).toMatchObject([
    {
      storeUserBasicInfoDTO: { storeAbbrev: '园区旗舰店' },
      storeWarehouseAddressInfoDTOList: [{ contactName: '沈小满' }, {}, {}],
    },
  ])
  // the profile, the profile again before saving, and the list
  await expect.poll(() => users.length).toBe(3)

  await phone.goto('/pages/store-profile/detail/index?id=MD320571')
  await see(await tab(phone, '小程序'), 'yuanqu01')
  // The provider edits this store in the next test, so it exists, but the agent is told that it
  // was not found.
  await phone.goto('/pages/store-profile/detail/index?id=MD330108&mode=edit')
  await see(phone, '未找到该门店的档案')
})

test('an old record is saved as it reads, and a photo of the licence does not move the store', async () => {
  const phone = await signIn('provider')
  const [lookups, saves] = [sentTo(phone, 'geocoding'), sentTo(phone, 'experience/update')]
  // The real reply is fetched and only the company name is blanked; the save must still contain a
  // name.
  await phone.route('**/archive/service/page', async route => {
    const json = await (await route.fetch()).json()
    for (const record of json.data.records) record.serviceBelongSalesCompanyName = null
    await route.fulfill({ json })
  })
  await edit(phone, 'MD330108')

  await tap(await tab(phone, '营业执照'), '编辑')
  const licence = sheet(phone, '编辑营业执照')
  const photo = row(licence, '营业执照照片')
  await tap(photo, /删除/)
  await upload(photo, '拍照上传', 'licence.png')
  await said(phone, 'OCR识别成功')
  await save(licence, '保存')

  await tap(await tab(phone, '银行信息'), '添加银行信息')
  const account = sheet(phone, '新增银行信息')
  await choose(account, '银行卡类型', '法人银行卡')
  await search(account, '银行名称', '工商', '中国工商银行杭州西湖支行')
  await fill(account, '银行账号', '6222 0212 0230 0000 008')
  await fill(account, '持卡人姓名', '王海涛')
  await save(account, '新增')

  await submit(phone, '线上平台')
  await saved(phone)
  // No geocoding call means that reading the licence did not look up a new position for the store.
  expect(lookups).toEqual([])
  // The first {} is the account that was there before. The new one carries a unionPayNumber that
  // was never typed, so it has to follow from the branch that was picked.
  expect(saves).toMatchObject([
    {
      storeServiceInfoDTO: { serviceBelongSalesCompanyName: '岚拓华东销售有限公司' },
      storeBankInfoDTOList: [{}, { unionPayNumber: '102331000110', paymentBankAccountOcr: '' }],
    },
  ])
})
