import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { box, choose, fill, openPicker, row, save, search, upload } from './forms'
import { loseAnswer, loseCall, overtake, refuse, sentTo } from './network'
import { answer, chooseFiles, said, see, sheet, signIn, tap, top } from './phone'
import { agree, openTask } from './steps/approve'
import type { StoreChange } from '@/api/beforesaleStoreChange'

const submission = 'archive/change/apply'

const newest = (phone: Page) => top(phone).locator('[data-index="0"]')
const all = async (within: Locator, label: string) => {
  const picker = await openPicker(within, label)
  for (const option of await picker.getByRole('checkbox').all()) await option.tap()
  await save(picker, '确定')
}

async function start(phone: Page, changeClass: number, store?: string) {
  await phone.goto(`/pages/store-change/detail/index?mode=add&changeClass=${changeClass}`)
  if (store) await search(phone, ['门店名称', '门店查询'], store)
  return top(phone)
}

async function submit(phone: Page) {
  await tap(phone, '提交')
  await answer(phone, '确定要提交门店变更申请吗？')
}

/** The number of the change that has just been submitted. */
async function submitted(phone: Page) {
  await phone.waitForURL('**/store-change/list/index')
  await see(newest(phone), '审批中')
  return /BG\d+/.exec(await newest(phone).innerText())![0]
}

async function approve(code: string, ...accounts: string[]) {
  for (const account of accounts) {
    const phone = await signIn(account)
    await openTask(phone, code)
    await see(phone, '变更分类')
    await agree(phone)
  }
}

test('the deposit follows a decoration, the approver corrects an area, and the next change starts from it', async () => {
  const provider = await signIn('provider')
  const form = await start(provider, 3, '远途仁和东山路店')
  const before = parseFloat((await row(form, '核定面积').innerText()).replace(/^\D+/, ''))
  await choose(form, '门店装修等级', '标准店')
  await fill(form, '拟扩店面积', '20')
  await fill(form, '翻新面积', '30')
  await expect.poll(() => box(form, '需缴纳保证金').inputValue()).toMatch(/^(7500|6000|5000|4000)$/)
  await tap(form, '提交')
  await said(provider, '请输入变更原因')
  await fill(form, '变更原因', '扩大展厅')
  await refuse(provider, 'decoration/deposit', '保证金服务繁忙')
  await fill(form, '翻新面积', '31')
  await tap(form, '提交')
  await answer(provider, '保证金服务繁忙', '取消')
  await see(row(form, '补缴金额'), '自动计算')
  await provider.unrouteAll()
  await tap(form, '提交')
  // they have not read yet which deposit follows from it
  await said(provider, '请查看后再处理')
  await submit(provider)
  const code = await submitted(provider)

  const maker = await signIn('maker')
  await openTask(maker, code)
  await fill(maker, '拟扩店面积', '25')
  await tap(maker, '同意')
  await said(maker, '请查看后再处理')
  await maker.getByText('请查看后再处理').waitFor({ state: 'hidden' })
  await agree(maker)
  await approve(code, 'manager')

  await provider.reload()
  await see(newest(provider), '审批通过')
  await start(provider, 1, '远途仁和东山路店')
  await see(row(provider, '核定面积'), String(before + 25))
})

test("a colleague's change of the same store does not count as one's own", async () => {
  const provider = await signIn('provider')
  const form = await start(provider, 1, '远途西湖文三路店')
  await choose(form, '门店装修等级', '标准店')
  await fill(form, '拟扩店面积', '20')
  await fill(form, '变更原因', '扩大展厅')
  await expect.poll(() => box(form, '需缴纳保证金').inputValue()).not.toBe('')
  await overtake(provider, submission, {
    storeChangeDTO: { storeDecorationInfoDTO: { proposedExpansionArea: '60' } },
  })
  await submit(provider)
  await answer(provider, '可能已成功')
})

test('a relocation waits for every section, reads back, and becomes the store’s present data', async () => {
  const provider = await signIn('provider')
  const sent = sentTo<StoreChange>(provider, submission)
  await loseCall(provider, 'archive/warehouse/page')
  await refuse(provider, 'renewal/apply/feeStatus', '没有权限')
  const form = await start(provider, 4, '远途余杭仓前旗舰店')
  await tap(form, '重试')
  await fill(form, '变更原因', '拆迁')
  await fill(form, '新门店名称', '远途苏州旗舰店')
  await row(form, '省/市/区').getByRole('button').first().click()
  for (const place of ['浙江省', '江苏省', '苏州市', '吴中区'])
    await sheet(provider, '省/市/区')
      .getByText(place, { exact: true })
      .filter({ visible: true })
      .first()
      .click()
  await tap(row(form, '营业执照'), /删除/)
  await upload(row(form, '营业执照'), '拍照上传', 'licence.png')
  await expect.poll(() => box(form, '实际经营地址').inputValue()).toContain('文三路388号')

  const banks = form.getByRole('region', { name: '银行信息' })
  await tap(banks, '删除')
  await answer(provider, '确定要删除')
  await tap(banks, '添加银行信息')
  const account = sheet(provider, '添加银行信息')
  await upload(account, '拍照上传', 'card.png')
  await choose(account, '银行卡类型', '对公账户')
  await search(account, ['银行开户行名称', '银行查询'], '农村', '402332000724')
  await fill(account, '账户名称', '陈晓东')
  await save(account, '确定')

  await choose(form, '是否特批', '是')
  await fill(form, '特批实际缴纳金额', '800')
  await tap(form, '提交')
  await answer(provider, '“软件费用缴纳情况”没有取得')
  await said(provider, '请查看后再处理')
  await tap(form, '提交')
  await said(provider, '请上传特批扣款截图')
  const proof = { name: 'proof.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF') }
  await chooseFiles(provider, proof, () => row(form, '特批扣款截图').getByRole('button').first().click())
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
  await see(row(provider, '新门店名称'), '远途苏州旗舰店')
  await approve(code, 'maker', 'manager')
  await start(provider, 4, '远途苏州旗舰店')
  await see(row(provider, '省/市/区'), /吴中区/)
  await see(provider, '6222021202300000008')
}, 120_000)

test('an agent adds the service range, which is locked the next time, and may not change heads', async () => {
  const agent = await signIn('agent')
  const form = await start(agent, 5, '新程虎丘浒关店')
  await choose(form, '经营范围', '服务门店')
  await search(agent, ['服务商抬头', '抬头查询'], '宁波', '宁波分公司')
  await choose(form, '服务范围', '保内维修')
  for (const label of ['电动车售后服务类型', '服务品牌']) await all(form, label)
  await fill(form, '变更原因', '增设维修工位')
  await submit(agent)
  await approve(await submitted(agent), 'maker')

  const ranges = await openPicker(await start(agent, 5, '新程虎丘浒关店'), '经营范围')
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
  await expect.poll(() => box(form, '电子签章联系人').inputValue()).toBe('陈晓东')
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
    for (const label of labels) await fill(form, label, text)
  for (const [label, option] of Object.entries({
    建档类型: '销售档案',
    开票类型: '增值税专用发票',
    售后保证金: '5000元',
  }))
    await choose(form, label, option)
  for (const label of ['服务功能', '服务品类', '服务网络', '授权类型']) await all(form, label)

  await submit(provider)
  await answer(provider, '三要素校验未通过', '去修改')
  expect(sent).toEqual([])
  await submit(provider)
  await answer(provider, '三要素校验未通过', '确认提交')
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
  await see(row(provider, '客户编码'), /ZK/)
  expect(await box(next, '客户名称').inputValue()).toBe('另一个名称')
}, 120_000)

test('the maker moves a head’s stores but one', async () => {
  const maker = await signIn('maker')
  async function chooseHeads() {
    const form = await start(maker, 9)
    for (const side of ['调出', '调入']) await search(maker, [`${side}客户组`, '客户组查询'], '成都顺达')
    await choose(form, '经营范围', '服务门店')
    await search(maker, ['调出抬头名称', '抬头查询'], '', '10221201')
    await search(maker, ['调入抬头名称', '抬头查询'], '', '10221202')
    return form
  }
  const form = await chooseHeads()
  await row(form, '调入抬头名称').getByRole('button').first().click()
  await sheet(maker, '抬头查询').getByText('温州分公司').click()
  await said(maker, 'sap客户编码为空')
  await sheet(maker, '抬头查询').getByText('10221202').click()
  await tap(form.getByRole('row', { name: '二号店' }), '编辑')
  await choose(sheet(maker, '编辑抬头信息'), '是否转移抬头', '否')
  await save(sheet(maker, '编辑抬头信息'), '确定')
  await loseAnswer(maker, submission)
  await submit(maker)
  await approve(await submitted(maker), 'manager')

  const left = (await chooseHeads()).getByRole('row', { name: '号店' })
  await expect.poll(() => left.allInnerTexts()).toEqual([expect.stringContaining('二号店')])
})

test('a new controller reads back', async () => {
  const provider = await signIn('provider')
  const form = await start(provider, 6, '远途闲林老街店')
  await upload(row(form, '实控人身份证').first(), '拍照上传', 'front.png')
  await expect.poll(() => box(form, '实控人姓名').inputValue()).toBe('陈晓东')
  await fill(form, '实控人手机号', '13900001111')
  await choose(form, '门店类型', '服务店')
  await fill(form, '变更原因', '转让')
  await submit(provider)
  await submitted(provider)
  await newest(provider).click()
  await see(row(provider, '实控人姓名'), '陈晓东')
})

test('a licence change whose answer is lost is neither lost nor doubled', async () => {
  const provider = await signIn('provider')
  const form = await start(provider, 7, '远途闲林老街店')
  await fill(form, '变更原因', '执照换发')
  const sent = sentTo(provider, submission)
  await loseAnswer(provider, submission)
  await submit(provider)
  await submitted(provider)
  expect(sent).toHaveLength(1)
  await newest(provider).click()
  await see(row(provider, '变更原因'), '执照换发')
})
