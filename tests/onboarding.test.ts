import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { box, choose, fill, jump, next, row, step, tab, upload } from './forms'
import { inspect } from './inspect'
import { holdCall, loseAnswer, loseCall, sentTo } from './network'
import { answer, said, see, signIn, tap, top } from './phone'
import {
  address,
  attach,
  fillAccount,
  fillAddress,
  fillBasics,
  fillInvoice,
  findBank,
  photograph,
  pictures,
  start,
} from './steps/takeOnCustomer'
import { agree, openTask } from './steps/approve'
import type { CustomerFlow } from '@/api/beforesaleCustomer'

const submission = 'customerbasicinfoflow/submit'
const draftOf = (phone: Page) => phone.evaluate(() => localStorage.getItem('customer_profile_creation_draft'))

test('a service customer is taken on from photos, approved, and found in the list', async () => {
  const maker = await start()
  const sent = sentTo<CustomerFlow>(maker, submission)
  const basic = await fillBasics(maker, '晓风', '服务')
  expect(await box(basic, '抬头名称').inputValue()).toBe('杭州晓风电动车有限公司')
  await row(basic, '注册地址').locator('textarea').fill('')
  await maker.keyboard.type('文三路12-3号，')
  await fillAccount(await next(maker, '银行信息'))

  const contract = await next(maker, '售后合同')
  await choose(contract, '服务网络', '城区网点')
  await choose(contract, '服务功能', '维修')
  await choose(contract, '服务品类', '两轮车')
  await choose(contract, '授权类型', '授权服务')
  await choose(contract, '售后保证金（元）', '10000元')
  await fillInvoice(await next(maker, '发票签章'))
  await fillAddress(await next(maker, '地址信息'))
  await next(maker, '附件')
  const release = await holdCall(maker, 'put-file')
  await attach(maker, '法人银行卡', '售后承诺书')
  await tap(maker, '提交')
  release()

  await answer(maker, '已有同名客户', '去修改')
  await tap(maker, '提交')
  for (const warning of ['已有同名客户', '营业执照号码与客户']) {
    await answer(maker, warning, '确认提交')
  }
  await maker.waitForURL('**/pages/index')
  expect(sent).toHaveLength(1)
  expect(sent[0]).not.toHaveProperty('userConfirmedVerification')
  expect(sent[0]!.headerInfoList![0]!.data).toMatchObject({
    registeredAddress: '文三路12-3号',
    businessAddress: '文三路12-3号',
    legalPersonIdcardEndDate: '2038-03-16 00:00:00',
    businessLicenseType: '2',
    electronicSignatureIdcard: '330106198805120007',
    sparePartsDeposit: 5000,
    rebateTypeList: ['1', '2', '3'],
  })
  expect(sent[0]!.customerDeliveryAddressList).toMatchObject([
    { data: { area: 120.5, addressLabel: '1,2', county: '330106', contactPerson: '陈晓东' } },
  ])

  const manager = await signIn('manager')
  const reply = manager.waitForResponse(/customerbasicinfo\/detail/)
  await openTask(manager, 'KHNT0101', '杭州市晓风')
  const { headerInfoList, customerCategoryList } = (await (await reply).json()).data
  const codes = headerInfoList[0].customerBasicAttachList.map((one: { attachType: string }) => one.attachType)
  expect([customerCategoryList, codes]).toEqual([['2'], ['1', '2', '4', '3', '5', '6', '7']])
  for (const [name, text] of [
    ['抬头', '杭州晓风电动车有限公司'],
    ['银行信息', '571900001234'],
    ['送货仓库地址信息', '晓风中心仓'],
  ] as const)
    await see(await tab(manager, name), text)
  await agree(manager)

  const listed = maker.waitForResponse(/customerbasicinfo\/page/)
  await maker.goto('/pages/customer-management/customer-profile/list/index')
  const [newest] = (await (await listed).json()).data.records
  expect(newest).toMatchObject({ merchantName: '杭州市晓风', approvalStatus: '3', deposit: 0 })
  await see(maker, '杭州市晓风')
})

test('an agent with another controller and a personal card; a reload at step 4; empty afterwards', async () => {
  const maker = await start()
  const sent = sentTo<CustomerFlow>(maker, submission)
  const faults = await inspect(maker)
  const basic = await fillBasics(maker, '云骑', '代理', 'longterm')
  await basic.getByRole('radio', { name: '否' }).click()
  expect(await box(basic, '实控人姓名').inputValue()).toBe('')
  await photograph(basic, '实控人身份证（正反面）', 'blur.png', 'back.png')
  await fill(basic, '实控人姓名', '林若溪')
  await fill(basic, '实控人手机号', '13905710002')
  await choose(basic, '与法人的关系', '配偶')
  await basic.getByRole('radio', { name: '否' }).click()
  await jump(maker, '售后合同')
  await said(maker, '请先在基本信息中选择经营范围「服务」')

  const bank = await next(maker, '银行信息')
  await choose(bank, '账户类型', '法人银行卡')
  await photograph(bank, '法人银行卡（正反面）', 'a.png', 'b.png')
  // the search knows no code for this bank
  await findBank(bank, '法人开户银行', '民泰村镇银行')
  await fill(bank, '法人开户银行联行号', '320391000015')
  const invoice = await next(maker, '发票签章')
  await fillInvoice(invoice)
  await fill(invoice, '发票电子邮箱', 'chen@example')
  await fill(invoice, '发票联系人', '')
  await maker.reload()
  expect(await box(invoice, '发票联系人').inputValue()).toBe('')
  await fill(invoice, '发票联系人', '小周')
  await tap(maker, '下一步')
  await see(invoice, '请输入正确的邮箱地址')
  await fill(invoice, '发票电子邮箱', 'zhou@example.com')
  await fillAddress(await next(maker, '地址信息'))
  expect(await pictures(await next(maker, '附件'), '法人银行卡').count()).toBe(2)
  expect(await faults()).toEqual([])
  await attach(maker, '开户许可证')
  await tap(maker, '提交')
  await maker.waitForURL('**/pages/index')

  expect(sent).toMatchObject([
    {
      actualControllerInfoList: [{ data: { actualController: '林若溪', legalRelation: '2' } }],
      customerBankInfoList: [
        {
          data: {
            paymentBankAccount: '6222021202300000008',
            cardholderName: '陈晓东',
            unionPayNumber: '320391000015',
          },
        },
      ],
      headerInfoList: [
        { data: { businessLicenseEndDate: '2038-03-15 00:00:00', legalPersonIdcardLicenseType: '2' } },
      ],
    },
  ])
  expect(await draftOf(maker)).toBeNull()
  await maker.goto(address)
  expect(await box(basic, '客户简称').inputValue()).toBe('')
})

test('a late photo reaches the later steps, and step 6 alone leads back to step 1', async () => {
  const maker = await start()
  const checks = sentTo(maker, 'checkVerification')
  const release = await holdCall(maker, 'ocrRequest')
  await upload(row(step(maker, '基本信息'), '营业执照'), '拍照上传', 'licence.png')
  const invoice = await jump(maker, '发票签章')
  release()
  await expect.poll(() => box(invoice, '发票邮寄地址').inputValue()).toContain('文三路388号')

  await jump(maker, '附件')
  await tap(maker, '提交')
  await see(maker, /请上传法人身份证附件/)
  await attach(maker, '法人身份证', '法人银行卡', '纳税资质证明', '开户许可证')
  await tap(maker, '提交')
  await see(step(maker, '基本信息'), '请选择经营范围')
  expect(checks).toEqual([])
})

test('the network is lost at the submit, and there is one customer at the end', async () => {
  const maker = await start()
  await fillBasics(maker, '断网', '代理')
  await fillAccount(await next(maker, '银行信息'))
  await fillInvoice(await next(maker, '发票签章'))
  await fillAddress(await next(maker, '地址信息'))
  await next(maker, '附件')
  await attach(maker, '法人银行卡')

  await loseCall(maker, 'checkVerification')
  const lost = maker.waitForEvent('requestfailed')
  await tap(maker, '提交')
  await lost
  await loseAnswer(maker, submission)
  await tap(maker, '提交')
  await maker.waitForURL('**/pages/index')
  await maker.goto('/pages/customer-management/customer-profile/list/index')
  await see(maker, '杭州市断网')
  expect(await top(maker).getByText('杭州市断网').count()).toBe(1)
})
