import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { answer, said, see, signIn, takePhone, tap, top } from './phone'

const tiles = (phone: Page) => top(phone).getByRole('list').getByRole('button')
const sections = (phone: Page) => top(phone).getByRole('heading', { level: 2 })

test.each([
  ['maker', '客户档案', ['我的待办'], ''],
  ['provider', '备件下单', ['今日工单统计', '备件统计数据'], '杭州远途车辆服务有限公司'],
  ['agent', '整车下单', ['整车统计数据'], '苏州新程电动车有限公司'],
  ['store', '新建工单', ['今日工单统计', '备件统计数据'], '杭州远途车辆服务有限公司 ｜ 远途西湖文三路店'],
])('%s sees a workbench of their own', async (account, tile, blocks, place) => {
  const phone = await signIn(account)
  await top(phone).getByRole('button', { name: tile }).waitFor()
  expect(await tiles(phone).last().innerText()).toBe('更多')
  await expect.poll(() => sections(phone).allInnerTexts()).toEqual(blocks)
  const bar = top(phone).locator('.channel-info p')
  expect((await bar.allInnerTexts()).join('').replace(/\s+/g, ' ')).toBe(place)
})

test('after a switch of stores nothing is left of the one before', async () => {
  const phone = await signIn('manager')
  await tap(phone, '我的')
  await phone.waitForURL('**/pages/mine/index')
  await tap(phone, '工作台')
  await phone.waitForURL('**/pages/index')
  await tap(phone, '切换')
  // two posts in one store, but only one row
  const rows = phone.getByRole('radio')
  await expect.poll(() => rows.count()).toBe(5)
  await rows.filter({ hasText: '新程工业园区店' }).click()
  await answer(phone, '切换店铺')

  await said(phone, '切换门店成功')
  await see(phone, '整车统计数据')
  const old = /文三路|今日工单统计|备件下单/
  expect(await phone.locator('body').innerText()).not.toMatch(old)
  expect(await phone.evaluate(() => JSON.stringify(localStorage))).not.toMatch(old)
})

test('apps are put in order with the finger, and are found so after the next sign-in', async () => {
  const phone = await signIn('direct')
  const names = async () => (await tiles(phone).allInnerTexts()).slice(0, -1)
  await top(phone).getByRole('button', { name: '更多' }).waitFor()
  const [first, second, ...others] = await names()

  await tap(phone, '更多')
  await tap(phone, '编辑')
  await tap(phone, `删除 ${second}`)
  await tap(phone, '添加 任务单')
  const held = await phone.locator('.drag-sorts .cell', { hasText: first }).boundingBox()
  const target = await phone.locator('.drag-sorts .cell', { hasText: others[1] }).boundingBox()
  await phone.mouse.move(held!.x + 40, held!.y + 30)
  await phone.mouse.down()
  await phone.mouse.move(target!.x + 40, target!.y + 30, { steps: 5 })
  await phone.mouse.up()
  await tap(phone, '保存')
  await phone.locator('.drag-sorts').waitFor({ state: 'detached' })

  const order = [...others.slice(0, 2), first, ...others.slice(2), '任务单']
  await tap(phone, '工作台')
  await phone.waitForURL('**/pages/index')
  expect(await names()).toEqual(order)
  const next = await signIn('direct')
  await top(next).getByRole('button', { name: '任务单' }).waitFor()
  expect((await tiles(next).allInnerTexts()).slice(0, -1)).toEqual(order)
})

test('without a network the workbench shows what it knew', async () => {
  const phone = await signIn('store')
  const open = top(phone).getByText('未完成工单').locator('..')
  await expect.poll(() => open.innerText()).toMatch(/\d/)
  const known = await open.innerText()
  await phone.route(/zentrik|vexor/, route =>
    route.request().isNavigationRequest() ? route.continue() : route.abort(),
  )
  await phone.reload()
  await top(phone).getByRole('button', { name: '新建工单' }).waitFor()
  expect(await open.innerText()).toBe(known)
  await see(phone, '加载失败，请重试')
})

test('a group of the menu without entries takes no other group with it', async () => {
  const phone = await takePhone()
  await phone.route('**/menu/routes*', async route => {
    const json = await (await route.fetch()).json()
    json.data[0].children[0].children[0].children = null
    await route.fulfill({ json })
  })
  await signIn('provider', phone)
  await phone.goto('/pages/home/apps/index')
  await see(phone, '服务库存')
  expect(await top(phone).getByText('备件与衍生品').count()).toBe(0)
})
