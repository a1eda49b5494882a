import type { Page } from 'playwright-core'
import { beforeAll, expect, test } from 'vitest'
import { inspect } from './inspect'
import { holdCall, loseCall, sentTo } from './network'
import { button, signIn, takePhone, top } from './phone'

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

const rows = (phone: Page) => top(phone).locator('tbody[data-index]')
const rowOf = (phone: Page, text: string) => rows(phone).filter({ hasText: text }).first()
const openTab = (phone: Page, name: string) => top(phone).getByRole('tab', { name }).click()
const sheet = (phone: Page) => phone.getByRole('dialog').filter({ visible: true }).last()
const confirm = (phone: Page) => sheet(phone).getByRole('button', { name: '确定' }).click()
/** The value beside or below a label. */
const fact = (phone: Page, label: string) =>
  top(phone).locator(`dt:has-text("${label}") + dd`).first().innerText()
const figure = (text: string) => Number(text.replace(/[¥,]/g, ''))

/** Orders the first line of the cart and returns the order's number. */
async function order(phone: Page, folder: string) {
  await phone.goto(`/pages/${folder}/spare-parts/shop-cart/index`)
  await top(phone)
    .getByRole('article')
    .filter({ hasText: '前碟刹刹车片' })
    .first()
    .getByRole('checkbox')
    .tap()
  await button(phone, '结算').tap()
  await phone.getByRole('button', { name: '确定' }).tap()
  await top(phone).getByRole('button', { name: '收货地址' }).filter({ hasText: '省' }).waitFor()
  await button(phone, '提交订单').tap()
  await phone.getByText('订单提交成功').waitFor()
  return top(phone)
    .getByText(/^SO\d+$/)
    .innerText()
}

test("a store's order lowers its quota, and it and its provider find the order among the movements", async () => {
  async function openQuota(phone: Page) {
    await phone.goto(`${stores}/index`)
    await rowOf(phone, '备件款额度').getByRole('button', { name: '查询' }).click()
    await phone.waitForURL('**/details/index?*')
    await rows(phone).first().waitFor()
    return figure(await fact(phone, '剩余额度'))
  }
  const store = await signIn('store')
  const before = await openQuota(store)
  const orderNo = await order(store, 'service-portal-inventory')

  for (const phone of [store, provider]) {
    const quota = await openQuota(phone)
    expect(quota).toBeLessThan(before)
    expect(figure(await rowOf(phone, orderNo).getByRole('cell').nth(3).innerText())).toBeCloseTo(
      quota - before,
    )
  }
  expect(await faults()).toEqual([])
})

test("the maker's staff single out a provider, and find its order and the balance that its cart shows", async () => {
  const orderNo = await order(provider, 'service-provider-inventory')

  const asked = sentTo<{ customerCodes: string[] }>(maker, '/account/statistics/service')
  await maker.goto(`${customers}/index`)
  await maker.getByText('默认查询前500个客户名称以汇总账号金额').waitFor()
  await openTab(maker, '服务业务')
  await top(maker).locator('.party-box .tap-field').click()
  await sheet(maker).getByPlaceholder('请输入客户名称').fill('杭州远途')
  const names = () => sheet(maker).locator('.pick-row').allInnerTexts()
  await expect.poll(async () => (await names()).every(name => name.includes('杭州远途'))).toBe(true)
  await confirm(maker)
  await expect.poll(() => asked.map(({ customerCodes }) => customerCodes.length)).toEqual([500, 12])

  await rowOf(maker, '备件款').getByRole('button', { name: '查询' }).click()
  await rowOf(maker, orderNo).waitFor()
  await expect.poll(() => fact(maker, '账户可用余额')).toMatch(/^¥/)
  const balance = await fact(maker, '账户可用余额')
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
  await button(agent, '重试').click()
  expect(await fact(agent, '*授信')).toBe('*****')
  await button(agent, '显示金额').click()
  expect(await fact(agent, '*授信')).toBe('-')
  await button(agent, '加载失败，请重试').click()
  await expect.poll(() => fact(agent, '*授信')).toBe('¥5,000.00')

  const release = await holdCall(agent, '/account/statistics/service')
  await openTab(agent, '服务业务')
  expect(await fact(agent, '服务账户总额')).toMatch(/^¥/)
  release()

  await provider.goto(`${stores}/index`)
  await button(provider, '显示金额').click()
  await expect.poll(() => fact(provider, '备件款额度')).toMatch(/^¥/)
  await loseCall(provider, '/account/statistics/service_store')
  await top(provider).getByText('请输入门店名称').click()
  await sheet(provider).getByRole('checkbox').first().click()
  await confirm(provider)
  await button(provider, '加载失败，请重试').waitFor()
  expect(await fact(provider, '备件款额度')).toBe('-')

  await agent.goto(`${stores}/details/index?accountType=50&storeCode=MD330106&accountBalance=999`)
  await top(agent).getByText('无权查看该账户').waitFor()
  expect(await fact(agent, '剩余额度')).toBe('-')
})

test("a letter's PDF is read in the app, also after lost requests, and can be handed to the browser", async () => {
  await provider.goto(`${letters}/index`)
  await openTab(provider, '售后服务')
  await rows(provider).first().locator('.link').click()
  const lostOnce = ['**/oss/letters/*', '**/UniGB*.bcmap']
  for (const address of lostOnce) await provider.route(address, route => route.abort(), { times: 1 })
  await button(provider, '预览').click()
  await button(provider, '重试').click()
  await button(provider, '重试').click()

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
  await button(provider, '在浏览器中打开').click()
  expect((await handedOver).url()).toMatch(/\/oss\/letters\/DZ\d+\.pdf$/)
})

test("a provider saves an objection, opens the letter again and submits it, and the maker's staff see it", async () => {
  await provider.goto(`${letters}/index`)
  await openTab(provider, '售后服务')
  const number = await rows(provider).first().locator('.link').innerText()
  await rowOf(provider, number).locator('.link').click()
  const download = provider.waitForEvent('download')
  await button(provider, '下载').click()
  expect((await download).suggestedFilename()).toBe(`${number}对账函.pdf`)

  await top(provider).getByText('是', { exact: true }).click()
  await button(provider, '保存').click()
  await top(provider).getByText('请输入异议说明').waitFor()
  await top(provider).getByPlaceholder('输入内容').fill('运费重复扣款')
  await button(provider, '保存').click()
  await provider.getByText('保存成功').waitFor()
  expect(await faults()).toEqual([])
  await provider.goBack()
  await rowOf(provider, number).getByText('有异议').waitFor()

  await rowOf(provider, number).locator('.link').click()
  const objections = sentTo(provider, '/update-objection')
  const submitted = sentTo(provider, '/reconciliation-statement/submit')
  await loseCall(provider, '/reconciliation-statement/submit')
  await button(provider, '提交').click()
  await confirm(provider)
  await button(provider, '提交').click()
  await provider.getByText('提交成功').waitFor()
  const answer = { hasObjection: 1, objectionRemark: '运费重复扣款' }
  expect(objections).toMatchObject([answer, answer])
  expect(submitted.at(-1)).toMatchObject({ ...answer, statementType: '02' })
  await expect.poll(() => rowOf(provider, number).getByText('有异议').count()).toBe(2)

  await maker.goto(`${letters}/index`)
  await openTab(maker, '售后服务')
  await rowOf(maker, number).locator('.link').click()
  await top(maker).getByText('运费重复扣款').waitFor()
  expect(await button(maker, '提交').count()).toBe(0)
})

test('a letter that was submitted meanwhile is not opened again, and shown anew', async () => {
  await agent.goto(`${letters}/index`)
  await rows(agent).first().locator('.link').click()
  await button(agent, '保存').waitFor()
  const colleague = await signIn('agent')
  await colleague.goto(agent.url())
  await button(colleague, '提交').click()
  await colleague.getByText('提交成功').waitFor()

  const saved = sentTo(agent, '/reconciliation-statement/update')
  await button(agent, '保存').click()
  await agent.getByText('这条记录已有新的进展').waitFor()
  await confirm(agent)
  expect(saved).toEqual([])
  await expect.poll(() => fact(agent, '对账函状态')).toBe('已确认')
  expect(await button(agent, '保存').count()).toBe(0)
})

test('an agent finds one payment in both lists and reads it in both details', async () => {
  await agent.goto('/pages/payment-management/index')
  const asked = sentTo<{ items: unknown[] }>(agent, '/payment-recognition/page')
  await top(agent).getByPlaceholder('请输入查询条件').fill(' PJ ')
  await openTab(agent, '已认款')
  await expect
    .poll(() => asked.at(-1)?.items)
    .toEqual([
      { field: 'status', fieldQueryType: 10, fieldValue: 2 },
      { field: 'paymentCode', fieldQueryType: 3, fieldValue: 'PJ' },
    ])
  const number = await rows(agent).first().getByRole('cell').first().innerText()
  await top(agent).getByText(number).click()
  await top(agent).getByText('整车信用').first().waitFor()
  expect(await fact(agent, '票据种类名称')).toBe('银行承兑汇票')
  const [amount, bank] = [await fact(agent, '收款金额'), await fact(agent, '付款方银行')]

  await agent.goto('/pages/pledge-slip/slip-list/index')
  await top(agent).getByPlaceholder('请输入查询条件').fill(bank)
  await agent.keyboard.press('Enter')
  await top(agent).locator('.data-table').last().getByText(number).click()
  await expect.poll(() => fact(agent, '收款金额')).toBe(`¥${amount}`)
})
