import type { Page } from 'playwright-core'
import { beforeAll, expect, test } from 'vitest'
import { tab } from './forms'
import { inspect } from './inspect'
import { holdCall, loseAnswer, loseCall, sentTo } from './network'
import { answer, button, fact, listed, said, see, sheet, signIn, takePhone, tap, top } from './phone'

const [customers, stores, letters] = [
  '/pages/customer-reconciliation-management',
  '/pages/store-reconciliation-management',
  '/pages/reconciliation-letter-management',
]
let provider: Page, maker: Page, agent: Page
let faults: Awaited<ReturnType<typeof inspect>>

beforeAll(async () => {
  provider = await takePhone()
  faults = await inspect(provider)
  ;[, maker, agent] = await Promise.all([signIn('provider', provider), signIn('maker'), signIn('agent')])
})

const rows = (phone: Page) => top(phone).locator('[data-index]')
const figure = (text: string) => Number(text.replace(/[¥,]/g, ''))

/** Orders the first line of the cart and returns the order's number. */
async function order(phone: Page, folder: string) {
  await phone.goto(`/pages/${folder}/spare-parts/shop-cart/index`)
  await listed(phone, '前碟刹刹车片').first().getByRole('checkbox').tap()
  await tap(phone, '结算')
  await answer(phone, '是否去结算')
  await top(phone).getByRole('button', { name: '收货地址' }).filter({ hasText: '省' }).waitFor()
  await tap(phone, '提交订单')
  await said(phone, '订单提交成功')
  return top(phone)
    .getByText(/^SO\d+$/)
    .innerText()
}

test("a store's order lowers its quota, and it and its provider find the order among the movements", async () => {
  async function openQuota(phone: Page) {
    await phone.goto(`${stores}/index`)
    await tap(listed(phone, '备件款额度'), '查询')
    await phone.waitForURL('**/details/index?*')
    await rows(phone).first().waitFor()
    return figure(await fact(phone, '剩余额度').innerText())
  }
  const store = await signIn('store')
  const before = await openQuota(store)
  const orderNo = await order(store, 'service-portal-inventory')

  for (const phone of [store, provider]) {
    const quota = await openQuota(phone)
    expect(quota).toBeLessThan(before)
    expect(figure(await listed(phone, orderNo).getByRole('cell').nth(3).innerText())).toBeCloseTo(
      quota - before,
    )
  }
  expect(await faults()).toEqual([])
})

test("the maker's staff single out a provider, and find its order and the balance that its cart shows", async () => {
  const orderNo = await order(provider, 'service-provider-inventory')

  const asked = sentTo<{ customerCodes: string[] }>(maker, '/account/statistics/service')
  await maker.goto(`${customers}/index`)
  await said(maker, '默认查询前500个客户名称以汇总账号金额')
  await tab(maker, '服务业务')
  await top(maker).locator('.party-box .tap-field').click()
  await sheet(maker).getByPlaceholder('请输入客户名称').fill('杭州远途')
  const names = () => sheet(maker).locator('.pick-row').allInnerTexts()
  await expect.poll(async () => (await names()).every(name => name.includes('杭州远途'))).toBe(true)
  await tap(sheet(maker), '确定')
  await expect.poll(() => asked.map(({ customerCodes }) => customerCodes.length)).toEqual([500, 12])

  await tap(listed(maker, '备件款'), '查询')
  await listed(maker, orderNo).waitFor()
  await expect.poll(() => fact(maker, '账户可用余额').innerText()).toMatch(/^¥/)
  const balance = await fact(maker, '账户可用余额').innerText()
  await provider.goto('/pages/service-provider-inventory/spare-parts/shop-cart/index')
  await expect
    .poll(async () => (await top(provider).innerText()).replace(/\s/g, ''))
    .toContain(balance.slice(1))
})

test('the card shows the figures of its tab at once, and failures can be tried again', async () => {
  await loseCall(agent, '/account-types/merchant')
  await loseCall(agent, '/headerinfo/finance/page')
  await loseCall(agent, '/account/statistics/agent')
  await agent.goto(`${customers}/index`)
  await button(agent, '重试').waitFor()
  expect(await agent.locator('.van-toast').count()).toBe(0)
  await tap(agent, '重试')
  expect(await fact(agent, '*授信').innerText()).toBe('*****')
  await tap(agent, '显示金额')
  expect(await fact(agent, '*授信').innerText()).toBe('-')
  await tap(agent, '加载失败，请重试')
  await expect.poll(() => fact(agent, '*授信').innerText()).toBe('¥5,000.00')

  const release = await holdCall(agent, '/account/statistics/service')
  await tab(agent, '服务业务')
  expect(await fact(agent, '服务账户总额').innerText()).toMatch(/^¥/)
  release()

  await provider.goto(`${stores}/index`)
  await tap(provider, '显示金额')
  await expect.poll(() => fact(provider, '备件款额度').innerText()).toMatch(/^¥/)
  await loseCall(provider, '/account/statistics/service_store')
  await top(provider).getByText('请输入门店名称').tap()
  await sheet(provider).getByRole('checkbox').first().tap()
  await tap(sheet(provider), '确定')
  await button(provider, '加载失败，请重试').waitFor()
  expect(await fact(provider, '备件款额度').innerText()).toBe('-')

  await agent.goto(`${stores}/details/index?accountType=50&storeCode=MD330106&accountBalance=999`)
  await see(agent, /无权查看该账户/)
  expect(await fact(agent, '剩余额度').innerText()).toBe('-')
})

test("a letter's PDF is read in the app, also after lost requests, and can be handed to the browser", async () => {
  await provider.goto(`${letters}/index`)
  await tab(provider, '售后服务')
  await rows(provider).first().click()
  const lostOnce = ['**/oss/letters/*', '**/UniGB*.bcmap']
  for (const address of lostOnce) await provider.route(address, route => route.abort(), { times: 1 })
  await tap(provider, '预览')
  await tap(provider, '重试')
  await tap(provider, '重试')

  // the first line is Chinese, in a font that is not in the file
  const inkOfHeading = await top(provider)
    .getByRole('img', { name: '第1页' })
    .evaluate(async (page: HTMLImageElement) => {
      await page.decode()
      const [width, height] = [page.naturalWidth, Math.round(page.naturalHeight / 10)]
      const drawing = new OffscreenCanvas(width, height).getContext('2d')!
      drawing.drawImage(page, 0, 0)
      return drawing.getImageData(0, 0, width, height).data.filter(shade => shade < 128).length
    })
  expect(inkOfHeading).toBeGreaterThan(500)
  expect(await provider.locator('iframe').count()).toBe(0)

  const handedOver = provider.context().waitForEvent('request', request => request.isNavigationRequest())
  await tap(provider, '在浏览器中打开')
  expect((await handedOver).url()).toMatch(/\/oss\/letters\/DZ\d+\.pdf$/)
})

test("a provider saves an objection, opens the letter again and submits it, and the maker's staff see it", async () => {
  await provider.goto(`${letters}/index`)
  await tab(provider, '售后服务')
  const number = await rows(provider).first().getByRole('heading').innerText()
  await listed(provider, number).click()
  const download = provider.waitForEvent('download')
  await tap(provider, '下载')
  expect((await download).suggestedFilename()).toBe(`${number}对账函.pdf`)

  await top(provider).getByText('是', { exact: true }).click()
  await tap(provider, '保存')
  await see(provider, '请输入异议说明')
  await top(provider).getByPlaceholder('输入内容').fill('运费重复扣款')
  await tap(provider, '保存')
  await said(provider, '保存成功')
  expect(await faults()).toEqual([])
  await provider.goBack()
  await see(listed(provider, number), '有异议')

  await listed(provider, number).click()
  const objections = sentTo(provider, '/update-objection')
  const submitted = sentTo(provider, '/reconciliation-statement/submit')
  await loseAnswer(provider, '/update-objection')
  await loseCall(provider, '/reconciliation-statement/submit')
  await tap(provider, '提交')
  await answer(provider, '本次未提交成功')
  await tap(provider, '提交')
  await said(provider, '提交成功')
  const objection = { hasObjection: 1, objectionRemark: '运费重复扣款' }
  expect(objections).toMatchObject([objection, objection])
  expect(submitted.at(-1)).toMatchObject({ ...objection, statementType: '02' })
  await expect.poll(() => listed(provider, number).getByText('有异议', { exact: true }).count()).toBe(2)

  await maker.goto(`${letters}/index`)
  await tab(maker, '售后服务')
  await listed(maker, number).click()
  await see(maker, '运费重复扣款')
  expect(await button(maker, '提交').count()).toBe(0)
})

test('a file that only the browser can open asks for another tap, but not on the next page', async () => {
  const phone = await signIn('provider')
  await phone.route('**/reconciliation-statement/**', async route => {
    const response = await route.fetch()
    const body = (await response.text()).replaceAll('/oss/letters/', 'https://files.example/')
    await route.fulfill({ response, body })
  })
  await phone.route('https://files.example/**', route => route.abort())
  // as on an iPhone after each call
  await phone.addInitScript(() => (window.open = () => null))
  await phone.goto(`${letters}/index`)
  await tab(phone, '售后服务')
  await rows(phone).first().click()
  await tap(phone, '下载')
  await phone.getByText('在浏览器中打开').waitFor()
  await phone.getByRole('button', { name: '取消' }).tap()

  const fail = await holdCall(phone, 'files.example')
  await tap(phone, '下载')
  await tap(phone, '返回')
  await rows(phone).first().waitFor()
  fail()
  await said(phone, '保存失败')
  await phone.getByText('在浏览器中打开').waitFor({ state: 'hidden' })
})

test('a letter that was submitted meanwhile is not opened again, and shown anew', async () => {
  await agent.goto(`${letters}/index`)
  await rows(agent).first().click()
  await button(agent, '保存').waitFor()
  const colleague = await signIn('agent')
  await colleague.goto(agent.url())
  await tap(colleague, '提交')
  await said(colleague, '提交成功')

  const saved = sentTo(agent, '/reconciliation-statement/update')
  await tap(agent, '保存')
  await answer(agent, '该记录已更新')
  expect(saved).toEqual([])
  await expect.poll(() => fact(agent, '对账函状态').innerText()).toBe('已确认')
  expect(await button(agent, '保存').count()).toBe(0)
})

test('an agent finds one payment in both lists and reads it in both details', async () => {
  await agent.goto('/pages/payment-management/index')
  const asked = sentTo<{ items: unknown[] }>(agent, '/payment-recognition/page')
  await top(agent).getByPlaceholder('请输入查询条件').fill(' PJ ')
  await tab(agent, '已认款')
  await expect
    .poll(() => asked.at(-1)?.items)
    .toEqual([
      { field: 'status', fieldQueryType: 10, fieldValue: 2 },
      { field: 'paymentCode', fieldQueryType: 3, fieldValue: 'PJ' },
    ])
  const number = await rows(agent).first().getByRole('cell').first().innerText()
  await top(agent).getByText(number).click()
  await see(agent, '整车信用')
  expect(await fact(agent, '票据种类名称').innerText()).toBe('银行承兑汇票')
  const [amount, bank] = [
    await fact(agent, '收款金额').innerText(),
    await fact(agent, '付款方银行').innerText(),
  ]

  await agent.goto('/pages/pledge-slip/slip-list/index')
  await top(agent).getByPlaceholder('请输入查询条件').fill(bank)
  await agent.keyboard.press('Enter')
  await top(agent).locator('.data-table').last().getByText(number).click()
  await expect.poll(() => fact(agent, '收款金额').innerText()).toBe(`¥${amount}`)
})
