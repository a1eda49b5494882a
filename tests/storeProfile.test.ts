import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { choose, press, row, save, sheet, tab, upload } from './forms'
import { inspect } from './inspect'
import { loseAnswer, loseCall, sentTo } from './network'
import { said, signIn, top } from './phone'
import { agree, openTask } from './steps/approve'

const input = (within: Locator, label: string) => row(within, label).locator('input, textarea')
const one = async (within: Locator, label: string, ...options: string[]) =>
  (await choose(within, label, ...options)).waitFor({ state: 'hidden' })
const edit = (phone: Page, code: string) =>
  phone.goto(`/pages/store-profile/detail/index?id=${code}&mode=edit`)

const refuseOnce = (phone: Page, call: string, msg: string) =>
  phone.route(`**/${call}`, route => route.fulfill({ json: { code: 500, success: false, msg } }), {
    times: 1,
  })

async function submit(phone: Page, lastTab: string) {
  await tab(phone, lastTab)
  await press(top(phone), '提交')
}
async function saved(phone: Page) {
  await phone.getByRole('button', { name: '确定' }).click()
  await phone.waitForURL('**/store-profile/list/index')
}

test('a provider adds a default warehouse for parts, and its store is offered it', async () => {
  const phone = await signIn('provider')
  await phone.goto('/pages/store-profile/list/index')
  await top(phone).getByPlaceholder('请输入门店名称').fill('远途西湖文三路店')
  await phone.keyboard.press('Enter')
  await expect.poll(() => top(phone).locator('[data-index]').count()).toBe(1)
  await press(top(phone), '编辑')
  await input(await tab(phone, '门店信息'), '门店名称').fill('远途西湖文三路店（新）')
  expect(await top(phone).getByRole('tab').count()).toBe(9)

  const warehouses = await tab(phone, '仓库地址')
  await press(warehouses, '添加仓库地址')
  const form = sheet(phone, '新增仓库地址')
  await one(form, '地址类型', '收货地址')
  await input(form, '仓库面积').fill('35.5')
  await one(form, '省市区', '浙江省', '杭州市', '拱墅区')
  await input(form, '详细地址').fill('莫干山路9号备件库')
  await input(form, '联系人').fill('王海涛')
  await input(form, '联系电话').fill('13800000004')
  await one(form, '默认地址', '是')
  await (await choose(form, '地址服务范围', '备件')).getByRole('button', { name: /^确/ }).click()
  await save(form, '新增')
  await submit(phone, '线上平台')
  await said(phone, '默认地址只能设置一个')

  await press(warehouses.getByRole('article').nth(1), '编辑')
  await one(sheet(phone, '编辑仓库地址'), '默认地址', '否')
  await save(sheet(phone, '编辑仓库地址'), '保存')
  await submit(phone, '线上平台')
  await saved(phone)
  await top(phone).getByText('远途西湖文三路店（新）').waitFor()

  const store = await signIn('store')
  await store.goto('/pages/service-portal-inventory/spare-parts/shop-cart/index')
  await top(store).getByRole('article').first().getByRole('checkbox').tap()
  await press(top(store), '结算')
  await store.getByRole('button', { name: '确定' }).tap()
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
  await press(online, '添加地址')
  const form = sheet(phone, '新增地址')
  await one(form, '地址类型', '退货地址')
  await one(form, '省市区', '江苏省', '苏州市', '吴中区')
  await input(form, '详细地址').fill('宝带东路7号')
  await save(form, '新增')

  await loseAnswer(phone, 'citic/sync')
  await press(online, '同步中信')
  const unknown = phone.getByRole('dialog').filter({ hasText: '门店可能已经进件' })
  await press(unknown, '确定')
  await press(online, '同步中信')
  await press(unknown, '取消')
  expect(syncs).toHaveLength(1)
  await press(online, '同步中信')
  await unknown.waitFor()

  // the bank has registered the store but the archive has not been saved; the next tap must not register it again
  await loseCall(phone, 'online/info/update')
  await press(unknown, '仍要提交')
  await phone.getByText('银行已受理，但线上资料未能保存').waitFor()
  await phone.getByRole('button', { name: '确定' }).click()
  await press(online, '同步中信')
  await said(phone, '同步成功')
  const number = await input(online, '商户号').inputValue()
  expect(number).toMatch(/^\d+$/)
  expect(syncs.map(({ mchNo }) => mchNo)).toEqual(['', '', number])

  await edit(phone, 'MS320505001')
  await (await tab(phone, '线上资料')).getByText('宝带东路7号').waitFor()
  await online.getByText('进件成功，商户已开通').waitFor()
  await (await choose(online, '进件银行')).getByText(/556677$/).click()
  await refuseOnce(phone, 'online/info/update', '第1条线上地址已被他人删除')
  await press(online, '同步中信')
  await phone.getByText(/线上资料未能保存.*已被他人删除/s).waitFor()
  await phone.getByRole('button', { name: '确定' }).click()
  await press(online, '同步中信')
  await said(phone, '同步成功')
  expect(changes).toMatchObject([
    { mchNo: number, bankInfo: { operateType: '2', certType: '03' } },
    { mchNo: number, bankInfo: { operateType: '1', certType: '01' } },
  ])
})

test("an agent releases a platform, the maker enters the platform's code, and it is listed", async () => {
  const phone = await signIn('agent')
  await edit(phone, 'MS320505001')
  const panels = await tab(phone, '电商平台')
  const panel = (name: string) => panels.locator('.fold-card', { hasText: name })
  await press(panels, '全部展开')
  await input(panel('美团'), '美团门店名称').fill('还没上架')
  await input(panel('得物'), '得物门店名称').fill('岚拓虎丘店')
  await press(panel('得物'), '上架')
  await said(phone, '请输入得物门店ID')
  await input(panel('得物'), '得物门店ID').fill('待分配')
  await one(panel('得物'), '线上平台地址', '江苏省苏州市虎丘区星湖街218号')
  await (await choose(panel('得物'), '核销账号')).getByText(/101$/).click()
  const releases = sentTo(phone, 'online-platform/approval')
  await loseAnswer(phone, 'online-platform/approval')
  await press(panel('得物'), '上架')
  await press(phone.getByRole('dialog').filter({ hasText: '没有收到回复' }), '确定')
  await press(panel('得物'), '上架')
  await row(panel('得物'), '平台门店状态').getByText('上架中').waitFor()
  expect(await input(panel('美团'), '美团门店名称').inputValue()).toBe('还没上架')
  expect(releases).toHaveLength(1)

  const maker = await signIn('maker')
  const faults = await inspect(maker)
  await openTask(maker, 'DS2025500104')
  await top(maker).getByText('发货地址 江苏省苏州市虎丘区星湖街218号').waitFor()
  await input(top(maker), '得物门店ID').fill('DW-7781')
  expect(await faults()).toEqual([])
  await agree(maker)

  await phone.goto('/pages/store-profile/detail/index?id=MS320505001')
  await press(await tab(phone, '电商平台'), '得物')
  await panel('得物').getByText('DW-7781').waitFor()
  await panel('得物').getByText('已上架').waitFor()
})

test('a section that failed stops the submit, and trying again loses nothing', async () => {
  const phone = await signIn('agent')
  const [users, saves] = [sentTo(phone, 'archive/user/page'), sentTo(phone, 'experience/update')]
  await loseCall(phone, 'archive/warehouse/page')
  await edit(phone, 'MD320571')
  await input(await tab(phone, '门店信息'), '门店简称').fill('园区旗舰店')
  await input(await tab(phone, '小程序'), '小程序核销账号').fill('yuanqu01')
  await input(await tab(phone, '线上资料'), '银行卡绑定手机号').fill('13800000005')
  await loseCall(phone, 'archive/warehouse/page')
  await submit(phone, '电商平台')
  await said(phone, '所需的数据没有加载成功')

  const maker = await signIn('maker')
  await edit(maker, 'MD320571')
  const warehouses = await tab(maker, '仓库地址')
  await press(warehouses.getByRole('article').first(), '编辑')
  await input(sheet(maker, '编辑仓库地址'), '联系人').first().fill('沈小满')
  await save(sheet(maker, '编辑仓库地址'), '保存')
  await submit(maker, '电商平台')
  await saved(maker)

  await submit(phone, '电商平台')
  await phone.getByText('本次提交不包含“线上资料”').waitFor()
  await saved(phone)
  expect(saves).toMatchObject([
    {
      storeUserBasicInfoDTO: { storeAbbrev: '园区旗舰店' },
      storeWarehouseAddressInfoDTOList: [{ contactName: '沈小满' }, {}, {}],
    },
  ])
  // the profile, the profile again before saving, and the list
  await expect.poll(() => users.length).toBe(3)

  await phone.goto('/pages/store-profile/detail/index?id=MD320571')
  await (await tab(phone, '小程序')).getByText('yuanqu01').waitFor()
  await phone.goto('/pages/store-profile/detail/index?id=MD330108&mode=edit')
  await top(phone).getByText('未找到该门店的档案').waitFor()
})

test('an old record is saved as it reads, and a photo of the licence does not move the store', async () => {
  const phone = await signIn('provider')
  const [lookups, saves] = [sentTo(phone, 'geocoding'), sentTo(phone, 'experience/update')]
  await phone.route('**/archive/service/page', async route => {
    const json = await (await route.fetch()).json()
    for (const record of json.data.records) record.serviceBelongSalesCompanyName = null
    await route.fulfill({ json })
  })
  await edit(phone, 'MD330108')

  await press(await tab(phone, '营业执照'), '编辑')
  const licence = sheet(phone, '编辑营业执照')
  const photo = row(licence, '营业执照照片')
  await photo.getByRole('button', { name: /删除/ }).click()
  await upload(photo, '拍照上传', 'licence.png')
  await said(phone, 'OCR识别成功')
  await save(licence, '保存')

  await press(await tab(phone, '银行信息'), '添加银行信息')
  const account = sheet(phone, '新增银行信息')
  await one(account, '银行卡类型', '法人银行卡')
  const banks = await choose(account, '银行名称')
  await banks.locator('input').fill('工商')
  await banks.getByText('中国工商银行杭州西湖支行').click()
  await input(account, '银行账号').fill('6222 0212 0230 0000 008')
  await input(account, '持卡人姓名').fill('王海涛')
  await save(account, '新增')

  await submit(phone, '线上平台')
  await saved(phone)
  expect(lookups).toEqual([])
  expect(saves).toMatchObject([
    {
      storeServiceInfoDTO: { serviceBelongSalesCompanyName: '岚拓华东销售有限公司' },
      storeBankInfoDTOList: [{}, { unionPayNumber: '102331000110', paymentBankAccountOcr: '' }],
    },
  ])
})
