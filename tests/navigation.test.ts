import { expect, test } from 'vitest'
import { holdCall } from './network'
import { answer, see, signIn, takePhone, tap, top } from './phone'
import { fillTicket, located } from './steps/handleWorkOrder'

const shown = (page: import('playwright-core').Page) => top(page).getAttribute('data-page')

test('a signed-out user gets to the open pages and, from all others, to the sign-in page', async () => {
  const phone = await takePhone()
  for (const [address, landed] of [
    ['/pages/login/sms-login', '/pages/login/sms-login'],
    ['/pages/account-list/index', '/pages/login/index'],
    ['/pages/no-such-page', '/pages/error-page/404'],
  ]) {
    await phone.goto(address!)
    await expect.poll(() => shown(phone)).toBe(landed)
  }
})

test('a signed-in user is refused what the menu does not hold', async () => {
  const phone = await signIn('store')
  await phone.goto('/pages/customer-management/resource-pool/list/index')
  await expect.poll(() => shown(phone)).toBe('/pages/error-page/403')
})

test('a user gets past an open page that they may no longer see', async () => {
  const phone = await signIn('store')
  await phone.goto('/pages/work-order/my-tickets/index')
  await top(phone).getByText('GD2560310').first().tap()
  await see(phone, '服务进度')
  // the next call finds the token expired, and the renewal brings a smaller menu
  await phone.route('**/menu/routes*', route => route.fulfill({ json: { code: 200, data: [] } }))
  const expire = { 'x-sample': 'expire' }
  await phone.route(
    '**/zentrik-aftersale/**',
    route => route.continue({ headers: { ...route.request().headers(), ...expire } }),
    { times: 1 },
  )
  await top(phone).getByText('服务反馈').tap()
  await phone.waitForFunction(() =>
    Object.values(localStorage).some(text => String(text).includes('"zentrik_routes":[]')),
  )

  await phone.goBack()
  await expect.poll(() => shown(phone)).toBe('/pages/error-page/403')
  await tap(phone, '返回')
  await expect.poll(() => shown(phone)).toBe('/pages/index')
})

test('back, forward, reload and a link from outside behave as on a phone', async () => {
  const phone = await signIn('provider')
  const link = '/pages/spare-parts/search/index?keyword=50%25%20%26%20more'
  await phone.goto(link)
  await expect.poll(() => shown(phone)).toBe('/pages/spare-parts/search/index')
  await phone.reload()
  await expect.poll(() => shown(phone)).toBe('/pages/spare-parts/search/index')
  expect(phone.url()).toContain(link)
  await phone.goBack()
  await expect.poll(() => shown(phone)).toBe('/pages/index')
  await phone.goForward()
  await expect.poll(() => shown(phone)).toBe('/pages/spare-parts/search/index')
  expect(phone.url()).toContain(link)
  await tap(phone, '返回')
  await expect.poll(() => shown(phone)).toBe('/pages/index')
})

test('each press of the back button closes one thing, and adds nothing to the history', async () => {
  const phone = await signIn('provider')
  // a browser leaves the app at the next press if a page adds entries without having been touched since the last one
  await phone.evaluate(() => {
    const add = history.pushState.bind(history)
    history.pushState = (...entry) => {
      document.body.dataset.added = `${document.body.dataset.added ?? ''}+`
      add(...entry)
    }
  })
  const added = () => phone.evaluate(() => document.body.dataset.added?.length ?? 0)

  await tap(phone, '备件下单')
  await top(phone).getByRole('button', { name: '筛选' }).tap()
  const sheet = phone.locator('.bottom-sheet:visible')
  await sheet.waitFor()
  await phone.waitForLoadState('networkidle')
  const atTouch = await added()
  await phone.goBack()
  await sheet.waitFor({ state: 'hidden' })
  await phone.goBack()
  await expect.poll(() => shown(phone)).toBe('/pages/index')
  expect(await added()).toBe(atTouch)
})

test('a form asks before it drops what was entered', async () => {
  const phone = await signIn('provider')
  const form = '/pages/mine/info/edit'
  await phone.goto(form)
  const name = top(phone).locator('textarea').first()
  const arrow = top(phone).getByRole('button', { name: '返回' }).first()
  await name.fill('陈师傅')
  await phone.goBack()
  await answer(phone, '放弃刚才填写的内容', '继续填写')
  await arrow.click()
  await answer(phone, '放弃刚才填写的内容', '放弃')
  await expect.poll(() => shown(phone)).toBe('/pages/index')

  await phone.goto(form)
  await name.click()
  await arrow.click()
  await expect.poll(() => shown(phone)).toBe('/pages/index')
})

test('a form asks also while the next page is on its way', async () => {
  const phone = await signIn('provider')
  const form = '/pages/service-provider-inventory/wholesale-outbound/outbound-detail/index'
  await phone.goto(form)
  const order = top(phone).locator('.card').filter({ hasText: '差速电机' }).last()
  await order.getByRole('button', { name: '减少' }).first().tap()
  await order.getByText('全选').tap()
  await phone.waitForLoadState('networkidle')
  await phone.route('**/assets/*.js', () => undefined)
  const asked = phone.waitForRequest('**/assets/*.js')
  await order.getByText('发货', { exact: true }).tap()
  await asked
  const arrow = top(phone).getByRole('button', { name: '返回' }).first()
  // the first tap gives up the next page
  await arrow.click()
  await arrow.click()
  await answer(phone, '放弃刚才填写的内容', '继续填写')
  expect(await shown(phone)).toBe(form)
})

test.each([
  ['the first page', /assets\/(?!index-)/],
  ['the script', /assets\/index-.*js/],
])('the app starts by itself if %s was lost on a weak connection', async (_, part) => {
  const phone = await takePhone()
  let lost = 0
  await phone.route(part, route => (lost++ < 3 ? route.abort() : route.fallback()))
  await phone.goto('/', { waitUntil: 'commit' })
  await see(phone, '账号登录')
  expect(lost).toBeGreaterThan(0)
})

test('a page that cannot be fetched is not opened, and opens once the network is back', async () => {
  const phone = await signIn('provider')
  const tile = top(phone).getByText('备件下单').first()
  await tile.waitFor()
  await phone.context().setOffline(true)
  await tile.tap()
  await phone.getByText('加载失败').last().waitFor()
  expect(await shown(phone)).toBe('/pages/index')
  await phone.context().setOffline(false)
  await tile.tap()
  await expect.poll(() => shown(phone)).toBe('/pages/service-provider-inventory/spare-parts/item-list/index')
})

test('two quick taps open one page', async () => {
  const phone = await signIn('provider')
  const box = (await top(phone).getByText('备件下单').first().boundingBox())!
  await phone.touchscreen.tap(box.x + 10, box.y + 5)
  await phone.touchscreen.tap(box.x + 10, box.y + 5)
  await expect.poll(() => shown(phone)).toBe('/pages/service-provider-inventory/spare-parts/item-list/index')
  await phone.goBack()
  await expect.poll(() => shown(phone)).toBe('/pages/index')
})

test('while a page is on its way, the next wish of the user takes its place', async () => {
  const phone = await signIn('provider')
  // the tab's own file has to be there before the others are held back
  await tap(phone, '我的')
  await expect.poll(() => shown(phone)).toBe('/pages/mine/index')
  await tap(phone, '工作台')
  const tile = top(phone).getByText('备件下单').first()
  await tile.waitFor()
  await phone.waitForLoadState('networkidle')
  let arrive!: () => void
  const held = new Promise<void>(resolve => (arrive = resolve))
  await phone.route('**/assets/*.js', route => held.then(() => route.continue()))
  const asked = phone.waitForRequest('**/assets/*.js')
  await tile.tap()
  await asked
  await tap(phone, '我的')
  await expect.poll(() => shown(phone)).toBe('/pages/mine/index')
  const come = phone.waitForResponse('**/assets/*.js')
  arrive()
  await come
  await phone.waitForLoadState('networkidle')
  expect(await shown(phone)).toBe('/pages/mine/index')
})

test('an app that was replaced on the server offers to load the new one', async () => {
  const phone = await signIn('provider')
  const tile = top(phone).getByText('备件下单').first()
  await tile.waitFor()
  await phone.route('**/assets/*', route => route.fulfill({ status: 404 }))
  await phone.route('/', route => route.fulfill({ body: '<script type="module" src="/assets/new.js">' }))
  await tile.tap()
  await phone.getByText('应用已更新').waitFor()
  await phone.unrouteAll()
  await Promise.all([phone.waitForEvent('load'), answer(phone, '应用已更新')])
  await tile.tap()
  await expect.poll(() => shown(phone)).toBe('/pages/service-provider-inventory/spare-parts/item-list/index')
})

test('a form that was sent closes even if the next page cannot be loaded', async () => {
  const phone = await signIn('store', await located())
  await fillTicket(phone, 'LZTS92AB5RA100863')
  await phone.route('**/assets/*.js', route => route.abort())
  await tap(phone, '提交工单')
  await answer(phone, '工单创建成功')
  await expect.poll(() => shown(phone)).toBe('/pages/index')
})

test("in the messenger the header's buttons float whole, and clear of the bottom bar", async () => {
  const phone = await takePhone()
  await phone.goto('/pages/login/auth-redirect?code=store&state=1')
  await phone.waitForURL('**/pages/index')

  await phone.goto('/pages/service-portal-inventory/spare-parts/shop-cart/index')
  const remove = top(phone).locator('.drag-button').getByRole('button', { name: '删除' })
  await expect.poll(async () => (await remove.boundingBox())?.x).toBeGreaterThan(300)
  expect((await remove.boundingBox())!.y).toBeLessThan(100)

  await phone.goto('/pages/work-order/my-tickets/index')
  const knowledge = top(phone).getByRole('button', { name: '知识库' })
  await knowledge.waitFor()
  expect(
    await top(phone)
      .locator('.drag-button')
      .evaluate(pill => pill.scrollWidth - pill.clientWidth),
  ).toBe(0)
})

test('an action asks on its own page, even if the user goes back before', async () => {
  const phone = await signIn('maker')
  const release = await holdCall(phone, 'warehouse')
  await phone.goto('/pages/store-profile/detail/index?id=MS330102001&mode=edit')
  await phone.getByRole('tab', { name: '电商平台' }).tap()
  await tap(phone, '提交')
  await phone.goBack()
  release()
  await phone.locator('.van-dialog').waitFor()
  expect(await shown(phone)).toBe('/pages/store-profile/detail/index')
})
