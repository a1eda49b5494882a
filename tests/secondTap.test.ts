// Users tap twice when nothing seems to happen. The second tap must not hit something that has appeared meanwhile.
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { choose, openPicker, save, tab } from './forms'
import { holdCall, sentTo } from './network'
import { answer, button, listed, see, sheet, signIn, takePhone, tap, top } from './phone'
import { agentPages, enterCode, ordering, storePages } from './steps/orderAndSellVehicles'

/** Taps the target. When something else has appeared in its place, taps there two more times within a while. */
async function tapOn(target: Locator) {
  const phone = target.page()
  // The touchscreen taps at viewport coordinates and does not scroll, so the target must be in
  // view before its box is measured. A box at x 20, y 700 that is 100 wide and 40 high gives the
  // place 70, 720.
  await target.scrollIntoViewIfNeeded()
  const { x, y, width, height } = (await target.boundingBox())!
  const place = [x + width / 2, y + height / 2] as const
  // The handle pins the node that is there before the tap. The locator would be resolved again
  // later and could then match the element that took its place.
  const before = await target.elementHandle()
  await phone.touchscreen.tap(...place)
  // A node contains itself and its descendants, so an icon or a text inside the button does not
  // count as a change. The later taps have to wait for this, or they would hit the same button
  // again.
  await phone.waitForFunction(([button, x, y]) => !button?.contains(document.elementFromPoint(x, y)), [
    before,
    ...place,
  ] as const)
  // The pauses add up: the second tap follows the change at once, the third about 300 ms after the
  // second.
  for (const pause of [0, 300]) {
    await phone.waitForTimeout(pause)
    await phone.touchscreen.tap(...place)
  }
}

/** Opens a page and waits until all of it has loaded: the app ignores taps on what has just moved. */
async function openWhole(phone: Page, address: string) {
  await phone.goto(address)
  await phone.waitForLoadState('networkidle')
}

/**
 * The test uses `find` to get to the target before it starts counting calls, so requests made on
 * the way there do not matter. It evaluates `then` twice, once to wait for the result and once to
 * see that it has stayed.
 */
interface Case {
  user: string
  page: string
  /** The element to tap. */
  find(phone: Page): Promise<Locator> | Locator
  /** The result of the first tap, which the others must not affect. */
  then(phone: Page): Locator
  /** The call that the later taps would cause. With `once`, the first tap causes it too. */
  call: RegExp
  once?: true
}

/**
 * The keys become the titles of the tests. A new entry needs no other code, provided that its
 * first tap puts another element under the finger, because `tapOn` waits for that.
 */
const cases: Record<string, Case> = {
  'a refund is opened, not filed': {
    user: 'provider',
    page: '/pages/service-provider-inventory/my-orders/list/index',
    async find(phone) {
      await tab(phone, '衍生品')
      await listed(phone, '已支付').first().locator('dl').tap()
      return button(phone, '退款')
    },
    then: phone => button(phone, '提交'),
    call: /refundOrder/,
  },
  'a sale is shown before it is confirmed': {
    user: 'agentstore',
    page: `${agentPages}/retail-outbound/index`,
    async find(phone) {
      await tap(phone, '创建出库单')
      await enterCode(phone, 'LZTM52AB5RA200614')
      // Waits until the scanned unit is counted, so that the sheet is confirmed with something in
      // it.
      await see(phone, /共 1 件/)
      return button(sheet(phone, '扫码'), '确定')
    },
    then: phone => button(phone, '确认出库'),
    call: /retailOutSave/,
  },
  'an order is not submitted before its total can be read': {
    user: 'agent',
    page: '/pages/service-provider-inventory/spare-parts/shop-cart/index',
    async find(phone) {
      await listed(phone, '前碟刹刹车片').getByRole('checkbox').tap()
      await tap(phone, '结算')
      // a question that has just popped up ignores taps
      await phone.waitForTimeout(600)
      // The call must be held before the answer opens the checkout. Otherwise its reply could
      // arrive first, and the button would no longer read 请稍候 when it is looked up.
      const release = await holdCall(phone, 'activityDiscountList')
      await answer(phone, '是否去结算')
      await phone.waitForURL('**/checkout/index')
      // after the first tap
      setTimeout(release, 2000)
      // The timer is not awaited, so this waiting button is returned and tapped while the reply is
      // still held. After the release, `tapOn` finds another element in its place and taps there
      // twice.
      return top(phone).getByRole('button', { name: '请稍候' })
    },
    then: phone => button(phone, '提交订单'),
    call: /order\/submit/,
  },
  'shipments are summed up, not signed for': {
    user: 'agent',
    page: `${ordering}/shipment-sign/list`,
    find: phone => button(phone, '一键签收'),
    // The pattern below ends with `$`, so a request whose URL continues after `oneKeySign` is not
    // counted as signing.
    then: phone => button(sheet(phone, '一键签收'), '确认签收'),
    call: /oneKeySign$/,
  },
  'a vehicle is shown before it is handed over for a coupon': {
    user: 'store',
    page: '/pages/order-management/o2o-order/detail/index?couponCode=QM3001021&tabFrom=15',
    async find(phone) {
      await tap(phone, '添加车辆信息')
      await phone.getByPlaceholder('VIN/SN').fill('LZTL72AB5RA400001')
      return button(sheet(phone, '添加商品'), '确认核销')
    },
    then: phone => phone.getByText('L7 Pro-星空灰'),
    call: /coupon\/verify$/,
  },
  'one vehicle of a filtered list is booked out': {
    user: 'agentstore',
    page: `${storePages}/activation-query/index`,
    async find(phone) {
      await tap(phone, '筛选')
      // The exact match leaves out longer texts that contain these words. If several elements
      // match, the last one in the document is tapped.
      await phone.getByText('激活未出库', { exact: true }).last().tap()
      await save(sheet(phone), '确定')
      return button(phone, '出库登记').first()
    },
    then: phone => phone.getByText('出库登记成功'),
    call: /supplementRetailOut/,
    once: true,
  },
  'a note is sent, and no empty one after it': {
    user: 'store',
    page: '/pages/work-order/ticket-detail/index?id=GD2560311&richOrderCode=GD2560311',
    async find(phone) {
      await tab(phone, '服务反馈')
      await phone.getByPlaceholder('200字以内').fill('已联系用户')
      // the notes above have just loaded, and moved the button
      await phone.waitForTimeout(600)
      return button(phone, '提交')
    },
    then: phone => phone.getByText('已联系用户', { exact: true }),
    call: /serviceprocessfeedback\/save/,
    once: true,
  },
}

test.each(Object.entries(cases))('%s', async (_, { user, page, find, then, call, once }) => {
  // With `no-preference`, animations that depend on the reduced-motion setting run, so the later
  // taps also meet sheets and pages that are still moving.
  const phone = await signIn(user, await takePhone({ slowTaps: true, reducedMotion: 'no-preference' }))
  await openWhole(phone, page)
  const target = await find(phone)
  const sent: string[] = []
  // The listener is added after `find` and before the taps, so the list holds nothing but matching
  // requests sent from here on.
  phone.on('request', request => call.test(request.url()) && sent.push(request.url()))
  await tapOn(target)
  await then(phone).waitFor()
  // by now, a call caused by a later tap would have been sent
  await phone.waitForLoadState('networkidle')
  // With `once`, the first tap accounts for the one request, so a second entry would come from a
  // later tap. Without it, even a single entry is too many.
  expect(sent).toHaveLength(once ? 1 : 0)
  // Checked again because a later tap could have closed the result after it first appeared.
  expect(await then(phone).isVisible()).toBe(true)
  await phone.context().close()
})

/** Runs in the browser: taps a position as soon as another element is there. */
async function tapWhenChanged([clientX, clientY]: readonly [number, number]) {
  // `evaluate` sends this function to the page as source text, so whatever it uses must be in its
  // body, among its arguments or a browser global.
  const hit = () => document.elementFromPoint(clientX, clientY)!
  const nextFrame = () => new Promise(requestAnimationFrame)
  const before = hit()
  // Compares nodes, not their looks, once per frame. If nothing changes at this position, the loop
  // goes on until the test times out.
  while (hit() === before) await nextFrame()
  // waits until the change is visible
  for (let i = 0; i < 3; i++) await nextFrame()
  // The event goes to whatever is there now, and it bubbles so that handlers on ancestors get it
  // too. A `detail` of 1 marks it as a single pointer click; a click from the keyboard has 0.
  hit().dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1, clientX, clientY }))
}

test('a tap where a late reply has just moved the orders pays for none of them', async () => {
  const phone = await signIn('agent', await takePhone({ slowTaps: true }))
  // Held before the page is opened, so that its first request for the orders is already caught.
  const release = await holdCall(phone, /orderPageDetail/)
  await phone.goto(`${agentPages}/my-order/index`)
  const pay = button(phone, '支付')
  await pay.waitFor()
  const { x, y } = (await pay.boundingBox())!
  const sent = sentTo(phone, /\/pay/i)
  // the tap comes right after the change, even on a slow machine
  const tapping = phone.evaluate(tapWhenChanged, [x + 10, y + 10] as const)
  // The reply is released after `tapWhenChanged` has been started. In the reverse order, the moved
  // list could be taken for the initial state, and the loop would wait for another change.
  release()
  await tapping
  await phone.waitForLoadState('networkidle')
  expect(sent).toEqual([])
  // Paying could also begin with a question instead of a request, so no dialog may be open either.
  expect(await phone.getByRole('dialog').count()).toBe(0)
})

test('a note that comes while the user taps the next part is not confirmed unread', async () => {
  const phone = await signIn('provider', await takePhone({ slowTaps: true }))
  await openWhole(phone, '/pages/service-provider-inventory/spare-parts/item-list/index')
  const release = await holdCall(phone, /getTipsDescribe/)
  const add = button(phone, '加购')
  await add.first().tap()
  // The position of the second 加购 is measured while the note is still held back, so the tap is
  // aimed at the next part and lands on what covers it.
  const { x, y } = (await add.nth(1).boundingBox())!
  const sent = sentTo(phone, /addItem/)
  const tapping = phone.evaluate(tapWhenChanged, [x + 10, y + 10] as const)
  release()
  await tapping
  // `sent` is checked once below, without polling, so a wrong request needs this time to show up.
  await phone.waitForTimeout(500)
  const note = phone.getByRole('dialog', { name: '售后物料提示' })
  expect(await note.isVisible()).toBe(true)
  expect(sent).toEqual([])
  await tap(note, '确定')
  // The note's own button still works: confirming it lets exactly one `addItem` through.
  await expect.poll(() => sent.length).toBe(1)
  await phone.context().close()
})

test('who taps through the steps of a profile does not submit it in passing', async () => {
  const phone = await signIn('maker', await takePhone({ slowTaps: true }))
  await openWhole(phone, '/pages/customer-management/customer-profile/detail/index?id=52216&mode=edit')
  // Starts on the last tab but one, so that a single 下一步 leads to the final step.
  await top(phone).getByRole('tab').nth(-2).tap()
  const sent = sentTo(phone, /customerbasicinfoflow/)
  await button(phone, '下一步').evaluate(async element => {
    // Measured once, before the first click. The second click goes to the same point about 600 ms
    // later and hits whatever has replaced the button by then.
    const { x, y } = element.getBoundingClientRect()
    const [clientX, clientY] = [x + 10, y + 10]
    for (let taps = 0; taps < 2; taps++) {
      const hit = document.elementFromPoint(clientX, clientY)!
      hit.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1, clientX, clientY }))
      await new Promise(resolve => setTimeout(resolve, 600))
    }
  })
  expect(sent).toEqual([])
  // A deliberate tap must still submit. This also shows that the pattern matches the real request,
  // so the empty list above means something.
  await tap(phone, '提交')
  await expect.poll(() => sent.length).toBeGreaterThan(0)
  await phone.context().close()
})

test('a thumb that goes on tapping is ignored for a second at most', async () => {
  const motion = { reducedMotion: 'no-preference' } as const
  const phone = await signIn('store', await takePhone({ slowTaps: true, ...motion }))
  await openWhole(phone, '/pages/work-order/create-ticket/index')
  await choose(phone, '服务类型', '维修')
  await phone.waitForTimeout(600)
  const way = (await openPicker(phone, '服务方式')).getByText('到店', { exact: true })
  // waits until the sheet has come to rest
  await way.tap({ trial: true })
  const { y, height } = (await way.boundingBox())!
  // The lower edge of the option: with y 600 and a height of 24, the taps land at 624.
  const place = [195, y + height] as const
  await phone.touchscreen.tap(...place)
  const next = phone.getByRole('dialog', { name: '期望服务时间' })
  // Up to five more taps follow, at about 300, 600, 900, 1200 and 1500 ms, so the last ones come
  // after the second has passed. The loop stops once the next sheet is visible, so that it is not
  // tapped as well.
  for (let taps = 0; taps < 5 && !(await next.isVisible()); taps++) {
    await phone.waitForTimeout(300)
    await phone.touchscreen.tap(...place)
  }
  await next.waitFor()
  await phone.context().close()
})

test('a tap counts when only the bar around its button has just grown', async () => {
  const phone = await signIn('agent', await takePhone({ slowTaps: true }))
  await phone.goto(`${ordering}/agent-ordering/detail?modelCode=L7-1&sapCode=10210101&baseCode=1`)
  const quantity = top(phone).getByRole('textbox').first()
  await quantity.waitFor()
  const sent = sentTo(phone, '/cart/merchant/addItem')
  await button(phone, '加入购物车').evaluate(
    async (element, field) => {
      const nextFrame = () => new Promise(requestAnimationFrame)
      const bar = element.closest('footer')!
      const height = bar.offsetHeight
      ;(field as HTMLInputElement).value = '3'
      // Setting `value` from a script fires no event, so the page learns of the new quantity
      // through this one.
      field!.dispatchEvent(new Event('input'))
      while (bar.offsetHeight === height) await nextFrame()
      for (let i = 0; i < 3; i++) await nextFrame()
      // Measured after the bar has grown, because its growth can move the button.
      const { x, y } = element.getBoundingClientRect()
      const [clientX, clientY] = [x + 10, y + 10]
      element.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1, clientX, clientY }))
    },
    await quantity.elementHandle(),
  )
  await expect.poll(() => sent.length).toBe(1)
  await phone.context().close()
})

test('of rows that look alike, one is removed', async () => {
  const phone = await takePhone({ slowTaps: true })
  await openWhole(phone, '/pages/customer-management/resource-pool/detail/index?mode=guest')
  await top(phone).getByText('团队人员').tap()
  const remove = button(phone, '删除')
  await remove.first().waitFor()
  for (const count of [2, 3]) {
    await tap(phone, '新建条目')
    await expect.poll(() => remove.count()).toBe(count)
    // the time that a user needs to move to the button's new position
    await phone.waitForTimeout(600)
  }
  // The rows look alike, but `tapOn` compares nodes, so it notices when the next row's button
  // moves up into this place.
  await tapOn(remove.first())
  await phone.waitForTimeout(300)
  // Three rows less one. If the later taps had counted, one row or none would be left.
  expect(await remove.count()).toBe(2)
})
