import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { choose, press, row, save, sheet, upload } from './forms'
import { loseAnswer, loseCall, sentTo } from './network'
import { said, signIn, top } from './phone'
import { agree, openTask } from './steps/approve'
import type { StoreChange } from '@/api/beforesaleStoreChange'

const submission = 'archive/change/apply'

const input = (within: Locator, label: string) => row(within, label).locator('input, textarea')
const newest = (phone: Page) => top(phone).locator('[data-index="0"]')
const shows = (phone: Page, label: string, text: string) => row(top(phone), label).getByText(text).waitFor()
const one = async (within: Locator, label: string, ...options: string[]) =>
  (await choose(within, label, ...options)).waitFor({ state: 'hidden' })
const confirmed = async (picker: Locator) => {
  await picker.getByRole('button', { name: /^确/ }).click()
  await picker.waitFor({ state: 'hidden' })
}
const several = async (within: Locator, label: string, ...options: string[]) =>
  confirmed(await choose(within, label, ...options))
const all = async (within: Locator, label: string) => {
  const picker = await choose(within, label)
  for (const option of await picker.getByRole('checkbox').all()) await option.click()
  await confirmed(picker)
}

async function find(
  phone: Page,
  label: string,
  title: string,
  keyword: string,
  name: string | RegExp = keyword,
) {
  await row(top(phone), label).getByRole('button').first().click()
  const picker = sheet(phone, title)
  await picker.locator('input').first().fill(keyword)
  await picker.getByText(name).first().click()
  await picker.waitFor({ state: 'hidden' })
}

async function start(phone: Page, changeClass: number, store?: string) {
  await phone.goto(`/pages/store-change/detail/index?mode=add&changeClass=${changeClass}`)
  if (store) await find(phone, '门店名称', '门店查询', store)
  return top(phone)
}

async function submit(phone: Page) {
  await press(top(phone), '提交')
  await press(phone.getByRole('dialog').filter({ hasText: '确定要提交门店变更申请吗？' }), '确定')
}

/** The number of the change that has just been submitted. */
async function submitted(phone: Page) {
  await phone.waitForURL('**/store-change/list/index')
  await newest(phone).getByText('审批中').waitFor()
  return /BG\d+/.exec(await newest(phone).innerText())![0]
}

async function approve(code: string, ...accounts: string[]) {
  for (const account of accounts) {
    const phone = await signIn(account)
    await openTask(phone, code)
    await top(phone).getByText('变更分类').waitFor()
    await agree(phone)
  }
}

test('the deposit follows a decoration, the approver corrects an area, and the next change starts from it', async () => {
  const provider = await signIn('provider')
  const form = await start(provider, 3, '远途仁和东山路店')
  const before = parseFloat((await row(form, '核定面积').innerText()).replace(/^\D+/, ''))
  await one(form, '门店装修等级', '标准店')
  await input(form, '拟扩店面积').fill('20')
  await input(form, '翻新面积').fill('30')
  await expect.poll(() => input(form, '需缴纳保证金').inputValue()).toMatch(/^(7500|6000|5000|4000)$/)
  await press(form, '提交')
  await said(provider, '请输入变更原因')
  await input(form, '变更原因').fill('扩大展厅')
  const deposit = '**/decoration/deposit'
  await provider.route(deposit, route =>
    route.fulfill({ json: { code: 500, success: false, msg: '保证金服务繁忙', data: null } }),
  )
  await input(form, '翻新面积').fill('31')
  await press(form, '提交')
  await said(provider, '请重试：保证金服务繁忙')
  await provider.unroute(deposit)
  await submit(provider)
  const code = await submitted(provider)

  const maker = await signIn('maker')
  await openTask(maker, code)
  await input(top(maker), '拟扩店面积').fill('25')
  await agree(maker)
  await approve(code, 'manager')

  await provider.reload()
  await newest(provider).getByText('审批通过').waitFor()
  await start(provider, 1, '远途仁和东山路店')
  await shows(provider, '核定面积', String(before + 25))
})

test('a relocation waits for every section, reads back, and becomes the store’s present data', async () => {
  const provider = await signIn('provider')
  const sent = sentTo<StoreChange>(provider, submission)
  await loseCall(provider, 'archive/warehouse/page')
  const form = await start(provider, 4, '远途余杭仓前旗舰店')
  await press(form, '重试')
  await input(form, '变更原因').fill('拆迁')
  await input(form, '新门店名称').fill('远途苏州旗舰店')
  await row(form, '省/市/区').getByRole('button').first().click()
  for (const place of ['浙江省', '江苏省', '苏州市', '吴中区'])
    await sheet(provider, '省/市/区')
      .getByText(place, { exact: true })
      .filter({ visible: true })
      .first()
      .click()
  await row(form, '营业执照').getByRole('button', { name: /删除/ }).click()
  await upload(row(form, '营业执照'), '拍照上传', 'licence.png')
  await expect.poll(() => input(form, '实际经营地址').inputValue()).toContain('文三路388号')

  const banks = form.getByRole('region', { name: '银行信息' })
  await press(banks, '删除')
  await press(provider.getByRole('dialog').filter({ hasText: '确定要删除' }), '确定')
  await press(banks, '添加银行信息')
  const account = sheet(provider, '添加银行信息')
  await upload(account, '拍照上传', 'card.png')
  await one(account, '银行卡类型', '对公账户')
  await row(account, '银行开户行名称').getByRole('button').first().click()
  const search = sheet(provider, '银行查询')
  await search.locator('input').first().fill('农村')
  await search.getByText('402332000724').click()
  await input(account, '账户名称').fill('陈晓东')
  await save(account, '确定')

  await one(form, '是否特批', '是')
  await input(form, '特批实际缴纳金额').fill('800')
  await press(form, '提交')
  await said(provider, '请上传特批扣款截图')
  const chooser = provider.waitForEvent('filechooser')
  await row(form, '特批扣款截图').getByRole('button').first().click()
  await (
    await chooser
  ).setFiles({ name: 'proof.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF') })
  await submit(provider)
  const code = await submitted(provider)
  const members = sent[0]!.storeChangeDTO!
  expect(members.storeWarehouseAddressInfoDTOList).toHaveLength(12)
  expect(members).toMatchObject({
    storeUserBasicInfoDTO: { province: '320000', county: '320506' },
    storeDecorationInfoDTO: { makeUpDeposit: 800 },
    storeBusinessLicenseInfoDTOList: [{ businessLicenseEndDate: '9999-12-31' }],
    storeBankInfoDTOList: [
      {},
      {},
      { unionPayNumber: '402332000724', paymentBankAccount: '6222021202300000008' },
    ],
  })

  await newest(provider).click()
  await shows(provider, '新门店名称', '远途苏州旗舰店')
  await approve(code, 'maker', 'manager')
  await start(provider, 4, '远途苏州旗舰店')
  await shows(provider, '省/市/区', '吴中区')
  await top(provider).getByText('6222021202300000008').waitFor()
}, 120_000)

test('an agent adds the service range, which is locked the next time, and may not change heads', async () => {
  const agent = await signIn('agent')
  const form = await start(agent, 5, '新程虎丘浒关店')
  await several(form, '经营范围', '服务门店')
  await find(agent, '服务商抬头', '抬头查询', '宁波', '宁波分公司')
  await several(form, '服务范围', '保内维修')
  for (const label of ['电动车售后服务类型', '服务品牌']) await all(form, label)
  await input(form, '变更原因').fill('增设维修工位')
  await submit(agent)
  await approve(await submitted(agent), 'maker')

  const ranges = await choose(await start(agent, 5, '新程虎丘浒关店'), '经营范围')
  await ranges.locator('button:disabled', { hasText: '服务门店' }).waitFor()
  await start(agent, 9)
  await agent.waitForURL('**/error-page/403')
})

test('a stored change cannot be sent anew without the right for its class', async () => {
  const provider = await signIn('provider')
  await provider.goto('/pages/store-change/detail/index?mode=add&applyCode=BG2025500110')
  await provider.waitForURL('**/error-page/403')
})

test('an express-train application with a warning, first declined, then confirmed, opens class 10', async () => {
  const provider = await signIn('provider')
  const sent = sentTo<StoreChange>(provider, submission)
  await start(provider, 10, '远途闲林老街店')
  await said(provider, '该门店不是直通车门店，若需要')

  const form = await start(provider, 8, '远途闲林老街店')
  await upload(row(form, '法人身份证正反面'), '拍照上传', 'front.png')
  await expect.poll(() => input(form, '电子签章联系人').inputValue()).toBe('陈晓东')
  await upload(row(form, '法人身份证正反面'), '拍照上传', 'back.png')
  await upload(row(form, '营业执照'), '拍照上传', 'licence.png')
  await upload(row(form, '法人银行卡正反面'), '点击上传', 'a.png', 'b.png')
  for (const label of ['纳税资质证明', '开户许可证', '面试附件', '售后承诺书'])
    await upload(row(form, label), '点击上传', 'a.png')
  const typed = {
    另一个名称: ['客户名称', '客户简称', '经营地址', '发票联系人', '发票邮寄地址'],
    '12900001111': ['法人联系电话', '注册电话', '发票联系电话', '电子签章电话'],
    'a@example.com': ['发票电子邮箱', '电子签章邮箱'],
  }
  for (const [text, labels] of Object.entries(typed))
    for (const label of labels) await input(form, label).fill(text)
  for (const [label, option] of Object.entries({
    建档类型: '销售档案',
    开票类型: '增值税专用发票',
    售后保证金: '5000元',
  }))
    await one(form, label, option)
  for (const label of ['服务功能', '服务品类', '服务网络', '授权类型']) await all(form, label)

  const warning = provider.getByRole('dialog').filter({ hasText: '三要素校验未通过' })
  await submit(provider)
  await press(warning, '去修改')
  await warning.waitFor({ state: 'hidden' })
  expect(sent).toEqual([])
  await submit(provider)
  await press(warning, '确认提交')
  await approve(await submitted(provider), 'maker')
  expect(sent).toMatchObject([
    {
      changeType: '3',
      storeChangeDTO: {
        storeDirectTrainHeadUpDTOList: [
          {
            id: '',
            sparePartsDeposit: 3000,
            legalPersonIdCardImageUrls: expect.stringMatching(/^[^,]+,[^,]+$/),
          },
        ],
        storeBankInfoList: [],
      },
    },
  ])

  const next = await start(provider, 10, '远途闲林老街店')
  await shows(provider, '客户编码', 'ZK')
  expect(await input(next, '客户名称').inputValue()).toBe('另一个名称')
}, 120_000)

test('the maker moves a head’s stores but one', async () => {
  const maker = await signIn('maker')
  async function chooseHeads() {
    const form = await start(maker, 9)
    for (const side of ['调出', '调入']) await find(maker, `${side}客户组`, '客户组查询', '成都顺达')
    await one(form, '经营范围', '服务门店')
    await find(maker, '调出抬头名称', '抬头查询', '', '10221201')
    await find(maker, '调入抬头名称', '抬头查询', '', '10221202')
    return form
  }
  const form = await chooseHeads()
  await row(form, '调入抬头名称').getByRole('button').first().click()
  await sheet(maker, '抬头查询').getByText('温州分公司').click()
  await said(maker, 'sap客户编码为空')
  await sheet(maker, '抬头查询').getByText('10221202').click()
  await press(form.getByRole('row', { name: '二号店' }), '编辑')
  await one(sheet(maker, '编辑抬头信息'), '是否转移抬头', '否')
  await save(sheet(maker, '编辑抬头信息'), '确定')
  await submit(maker)
  await approve(await submitted(maker), 'manager')

  const left = (await chooseHeads()).getByRole('row', { name: '号店' })
  await expect.poll(() => left.allInnerTexts()).toEqual([expect.stringContaining('二号店')])
})

test('a new controller reads back', async () => {
  const provider = await signIn('provider')
  const form = await start(provider, 6, '远途闲林老街店')
  await upload(row(form, '实控人身份证').first(), '拍照上传', 'front.png')
  await expect.poll(() => input(form, '实控人姓名').inputValue()).toBe('陈晓东')
  await input(form, '实控人手机号').fill('13900001111')
  await one(form, '门店类型', '服务店')
  await input(form, '变更原因').fill('转让')
  await submit(provider)
  await submitted(provider)
  await newest(provider).click()
  await shows(provider, '实控人姓名', '陈晓东')
})

test('a licence change whose answer is lost is neither lost nor doubled', async () => {
  const provider = await signIn('provider')
  const form = await start(provider, 7, '远途闲林老街店')
  await input(form, '变更原因').fill('执照换发')
  const sent = sentTo(provider, submission)
  await loseAnswer(provider, submission)
  await submit(provider)
  await press(provider.getByRole('dialog').filter({ hasText: '没有收到回复' }), '确定')
  await submit(provider)
  await submitted(provider)
  expect(sent).toHaveLength(1)
  await newest(provider).click()
  await shows(provider, '变更原因', '执照换发')
})
