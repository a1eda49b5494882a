import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { choose, row, tab } from './forms'
import { inspect } from './inspect'
import { holdCall, loseAnswer, loseCall, refuse, sentTo } from './network'
import {
  answer,
  button,
  chooseFiles,
  fact,
  listed,
  said,
  scan,
  see,
  sheet,
  signIn,
  takePhone,
  tap,
  top,
} from './phone'
import {
  assign,
  bookSlot,
  fillTicket,
  fromMenu,
  located,
  openTicket,
  statusIs,
} from './steps/handleWorkOrder'

const pathOf = (phone: Page) => top(phone).getAttribute('data-page')

const scrollOn = (phone: Page) =>
  top(phone)
    .locator('.app-page > .scroller')
    .evaluate(scroller => scroller.scrollBy(0, 300))

function choosePhoto(phone: Page, label: string | RegExp) {
  const photo = { name: '现场.png', mimeType: 'image/png', buffer: Buffer.from('picture') }
  return chooseFiles(phone, photo, () => row(phone, label).locator('.add').tap())
}

async function addPhoto(phone: Page, label: string | RegExp) {
  await choosePhoto(phone, label)
  await button(phone, '删除 现场.png').waitFor()
}

it('takes an order from its creation to its completion, and a note from the maker to the store', async () => {
  const store = await located()
  const faults = await inspect(store)
  await signIn('store', store)
  const completions = sentTo(store, '/workOrder/complete')
  await fillTicket(store, 'LZTM52AB5RA100789')
  await tap(store, '提交工单')
  await answer(store, '工单创建成功')
  await statusIs(store, '待派工')
  await see(store, '西湖区')
  const orderCode = new URL(store.url()).searchParams.get('id')!

  await assign(store)
  await loseAnswer(store, /workOrder\/process$/)
  await tap(store, '开始处理')
  await answer(store, '请检查服务方式是否正确')
  await said(store, '开始服务')
  await tap(store, '服务完工')
  await answer(store, '是否确认完成服务？', '确认')
  await tap(sheet(store), '关闭')
  await tap(store, '服务完工')
  await answer(store, '是否确认完成服务？', '确认')
  await top(store).getByRole('radio', { name: '何雨欣' }).tap()
  await loseAnswer(store, '/workOrder/complete')
  await tap(store, '确定')
  await statusIs(store, '已完工')
  expect(completions).toMatchObject([{ completedMode: 1, serviceAdvisorName: '何雨欣', userLatitude: 30.27 }])
  for (const name of ['处理信息', '服务反馈', '服务进度']) {
    await tab(store, name)
    expect(await faults()).toEqual([])
  }
  await see(store, '售后服务已完成')

  // the form has closed, and the list replaces the order
  await tap(store, '返回')
  await see(top(store).locator('tr', { hasText: orderCode }), '已完工')
  expect(await store.locator('[data-page*=work-order]').count()).toBe(1)

  const maker = await signIn('maker')
  await openTicket(maker, orderCode)
  await statusIs(maker, '已完工')
  expect(await button(maker, '退回至处理中').count()).toBe(0)
  await tab(maker, '服务反馈')
  await choose(maker, '反馈人', '门店')
  await top(maker).getByPlaceholder('200字以内').fill('请补充充电器型号')
  await loseAnswer(maker, '/serviceprocessfeedback/save')
  await tap(maker, '提交')
  await said(maker, '反馈成功')

  await openTicket(store, orderCode)
  await tab(store, '服务反馈')
  await see(store, '@门店 请补充充电器型号')
  expect(await top(store).getByRole('article').count()).toBe(1)
}, 120_000)

it('lets the provider dispatch a home visit, which the store makes without a position', async () => {
  const provider = await signIn('provider')
  await openTicket(provider, 'GD2561018')
  await fromMenu(provider, '派单到店')
  await top(provider).getByRole('radio', { name: '良渚店' }).tap()
  await see(provider, '该门店最近三日内预约已满')
  await provider.goBack()
  await fromMenu(provider, '派单到店')
  await top(provider).getByRole('radio', { name: '文三路店' }).tap()
  await bookSlot(provider)
  await statusIs(provider, '待派工')

  const store = await takePhone()
  await store.addInitScript(() => {
    // refused at first; once it is allowed, there is no position
    let asked = 0
    navigator.geolocation.getCurrentPosition = (_found, failed) => failed!({ code: asked++ ? 2 : 1 } as never)
  })
  await signIn('store', store)
  const pickups = sentTo(store, '/workOrder/pickedUp')
  const completions = sentTo(store, '/workOrder/complete')
  await openTicket(store, 'GD2561018')
  await assign(store)
  await tap(store, '已接车/救援')
  await answer(store, '需要定位权限', '去设置')
  await answer(store, '设置')
  for (const dismiss of [() => store.goBack(), () => store.locator('.van-dialog').press('Escape')]) {
    await tap(store, '已接车/救援')
    await store.getByText('位置获取出错，请重试').waitFor()
    await dismiss()
    await store.locator('.van-dialog').waitFor({ state: 'hidden' })
  }
  expect(pickups).toEqual([])
  await tap(store, '已接车/救援')
  await answer(store, '位置获取出错', '使用报修地址')
  await tap(store, '开始处理')
  await tap(store, '咨询完工')
  await answer(store, '是否确认咨询完工？', '确认')
  await tap(store, '确定')
  await statusIs(store, '已关闭')
  expect(pickups).toMatchObject([{ isRepairLocation: '1' }])
  expect(completions).toMatchObject([{ completedMode: 2, userLatitude: '', userLongitude: '' }])
  expect(completions[0]).not.toHaveProperty('serviceAdvisorCode')
}, 120_000)

it('takes a towing from the plate through the invoice to the confirmed fee', async () => {
  const store = await signIn('store', await located())
  await openTicket(store, 'GD2561005')
  await tap(store, '已派车')
  await said(store, '请填写车牌号')
  const plate = top(store).getByPlaceholder('已派车辆车牌号')
  await plate.fill('浙A88K21')

  // a choice that could not be saved is reset, but the number plate stays
  await tab(store, '基本信息')
  await loseCall(store, '/processSave')
  await choose(store, '拉修方式', '标准拉修')
  await answer(store, '服务器无响应')
  await see(row(store, '拉修方式'), '请选择拉修方式')
  await choose(store, '拉修方式', '第三方拉修')
  await answer(store, '救援后请在处理信息中上传费用证明', '知道了')
  await loseAnswer(store, '/dispatched')
  await tap(store, '已派车')
  await said(store, '已派车')
  await tap(store, '已接车/救援')
  await tap(store, '开始处理')
  await tap(store, '服务完工')
  await said(store, '第三方拉修费不能为空')

  await tab(store, '处理信息')
  expect(await plate.inputValue()).toBe('浙A88K21')
  await choose(store, '费用证明类型', '费用凭证')
  await row(store, '第三方拉修费（元）').locator('.tap-field').tap()
  await sheet(store).getByRole('textbox').fill('-9x5')
  await tap(sheet(store), '保存')
  await see(row(store, '第三方拉修费（元）'), '95.00')
  await tap(store, '服务完工')
  await said(store, '请完善第三方拉修费用与证明文件')
  await addPhoto(store, '费用证明附件')

  const removals = sentTo(store, '/attachment/remove')
  await choose(store, '费用证明类型', '发票')
  await answer(store, '已上传的费用证明将被删除', '取消')
  await choose(store, '费用证明类型', '发票')
  await answer(store, '已上传的费用证明将被删除')
  const [service] = await Promise.all([store.context().waitForEvent('page'), tap(store, '上传发票')])
  await service.getByRole('button', { name: '上传发票' }).tap()
  await store.bringToFront()
  await see(row(store, '第三方拉修费（元）'), '180.00')
  expect(removals).toHaveLength(1)

  const saves = sentTo(store, '/processSave')
  await tap(store, '服务完工')
  await answer(store, '确认后将不可更改', '确认')
  await answer(store, '是否确认完成服务？', '确认')
  await tap(store, '确定')
  await statusIs(store, '已完工')
  expect(saves).toMatchObject([{ orderProcessSaveDTO: { repairFee: 180, repairFeeType: '1' } }])
  await tap(store, '退回至处理中')
  await statusIs(store, '处理中')
  expect(await row(store, '费用证明类型').locator('.tap-field').isDisabled()).toBe(true)
}, 120_000)

it('accepts the cancellation of a customer, and returns to a list that knows it', async () => {
  const store = await signIn('store')
  await store.goto('/pages/work-order/my-tickets/index')
  await top(store)
    .getByRole('tab', { name: /已取消\s*2/ })
    .waitFor()
  await tab(store, '处理中')
  // cards are only drawn near the screen
  const card = listed(store, 'GD2561010')
  await expect.poll(() => scrollOn(store).then(() => card.count()), { timeout: 15_000 }).toBe(1)
  await card.getByText('产品型号').tap()
  await tap(store, '处理取消申请')
  await choose(store, '原因', '其他原因')
  await tap(store, '确认取消工单')
  await see(store, '请输入原因说明')
  await top(store).getByPlaceholder('请输入取消说明').fill('用户已搬家')
  const sent = sentTo(store, /workOrder\/cancel$/)

  // whoever does not want to wait for an upload closes the sheet, and nothing is sent
  const release = await holdCall(store, '/put-file')
  await choosePhoto(store, '附件')
  await tap(store, '确认取消工单')
  await tap(store, '关闭')
  release()
  await tap(store, '处理取消申请')
  await button(store, '删除 现场.png').waitFor()
  expect(sent).toEqual([])
  await tap(store, '确认取消工单')
  await top(store)
    .getByRole('tab', { name: /已取消\s*3/ })
    .waitFor()
  expect(sent).toMatchObject([
    {
      cancelReasonCode: 'C99',
      cancelComment: '用户已搬家',
      cancelAttachments: [{ bizType: 'CANCEL_ORDER' }],
    },
  ])
  await top(store).getByText('GD2561010').waitFor({ state: 'detached' })

  // without a comment, the order keeps that of the customer, also where the answer is lost
  await openTicket(store, 'GD2561011')
  await fromMenu(store, '服务取消')
  await choose(store, '原因', '重复建单')
  await loseAnswer(store, /workOrder\/cancel$/)
  await tap(store, '确认取消工单')
  await said(store, '工单已取消')
})

it('says nothing about half a frame number to a user who scans it instead, or goes back', async () => {
  const store = await signIn('store')
  await store.goto('/pages/work-order/create-ticket/index')
  const vin = top(store).getByPlaceholder('请扫描或输入车架号')
  await vin.fill('LZTS92AB5RA100863')
  await tap(store, '扫一扫')
  await tap(sheet(store), '关闭')
  await store.getByPlaceholder('请输入二维码或条形码内容').waitFor({ state: 'detached' })
  await see(row(store, '产品型号'), /S9/)
  await vin.fill('LZTM32')
  await tap(store, '扫一扫')
  await scan(store, 'LZTM32AB5RA100826')
  await see(row(store, '产品型号'), /M3/)
  await vin.fill('LZTM32')
  await tap(store, '返回')
  await answer(store, '放弃刚才填写的内容', '放弃')
  await expect.poll(() => pathOf(store)).toBe('/pages/index')
  await tap(store, '新建工单')
  await vin.waitFor()
})

it('loses and doubles nothing when the network goes at the creation', async () => {
  const store = await signIn('store')
  await fillTicket(store, 'LZTM32AB5RA100826')
  const vin = top(store).getByPlaceholder('请扫描或输入车架号')
  await vin.fill('LZTM32AB5RA999999')
  await tap(store, '提交工单')
  await answer(store, '未查询到该车架号的车辆')
  await said(store, '未查询到该车架号的车辆')
  await vin.fill('LZTM32AB5RA100826')

  const created = sentTo(store, '/workOrder/create')
  await loseAnswer(store, '/workOrder/create')
  await tap(store, '提交工单')
  await answer(store, '工单创建成功')
  await statusIs(store, '待派工')
  expect(created).toHaveLength(1)

  // some replies do not contain the new order
  await fillTicket(store, 'LZTM32AB5RA100826')
  await store.route('**/workOrder/create', route => route.fulfill({ json: { code: 200, data: null } }))
  await tap(store, '提交工单')
  await answer(store, '工单创建成功')
  await expect.poll(() => pathOf(store)).toBe('/pages/index')

  // the page stays until the answer is there
  await store.addInitScript(() => Object.assign(window.pace!, { slow: 600 }))
  await fillTicket(store, 'LZTM32AB5RA100826')
  const release = await holdCall(store, '/workOrder/create')
  await tap(store, '提交工单')
  await said(store, '仍在处理中')
  await tap(store, '返回')
  await store.goBack()
  expect(await pathOf(store)).toBe('/pages/work-order/create-ticket/index')
  release()
  await answer(store, '工单创建成功')
}, 60_000)

it.each([
  ['继续填写', 1],
  ['放弃', 0],
])(
  'sends nothing behind the question whether to leave: %s',
  async (choice, sent) => {
    const store = await signIn('store')
    await fillTicket(store, 'LZTM32AB5RA100826')
    const created = sentTo(store, '/workOrder/create')
    const vin = top(store).getByPlaceholder('请扫描或输入车架号')
    const release = await holdCall(store, /vin/i)
    await vin.fill('LZTM32AB5RA100825')
    await vin.fill('LZTM32AB5RA100826')
    await tap(store, '提交工单')
    await store.goBack()
    const question = store.getByText('放弃刚才填写的内容')
    await question.waitFor()
    release()
    await store.waitForLoadState('networkidle')
    expect(created).toEqual([])
    await answer(store, '放弃刚才填写的内容', choice)
    if (!sent) await expect.poll(() => pathOf(store)).toBe('/pages/index')
    await expect.poll(() => created.length).toBe(sent)
  },
  60_000,
)

it('announces an order that got its engineer at once three times, also after the page is left', async () => {
  const store = await takePhone()
  const spoken: string[] = []
  await store.exposeFunction('heard', (text: string) => spoken.push(text))
  await store.addInitScript(() => {
    speechSynthesis.speak = utterance => {
      void (window as unknown as { heard(text: string): unknown }).heard(utterance.text)
      utterance.dispatchEvent(new Event('end'))
    }
  })
  await signIn('direct', store)
  await fillTicket(store, 'LZTS92AB5RA100863')
  await tap(store, '提交工单')
  await answer(store, '工单创建成功', '取消')
  await expect.poll(() => spoken, { timeout: 20_000 }).toHaveLength(3)
  expect(spoken[2]).toMatch(/^您接到一张新工单 GD\d+，请及时联系用户处理$/)
  expect(await pathOf(store)).toBe('/pages/index')
})

it('saves nothing before it has read the fee, and asks for photos of a monitored part', async () => {
  const store = await signIn('store')
  const saves = sentTo(store, '/processSave')
  await loseCall(store, '/roadRescueDetail')
  await openTicket(store, 'GD2561007')
  await button(store, '加载失败，请重试').waitFor()
  const release = await holdCall(store, '/roadRescueDetail')
  await button(store, '保存').first().tap()
  await said(store, '保存中')
  expect(saves).toEqual([])
  release()
  await said(store, '保存成功')
  expect(saves).toMatchObject([
    {
      orderProcessSaveDTO: { repairFee: 120, repairFeeType: '2' },
      consumerBillSummaryDTO: { storeDiscountFee: 0 },
    },
  ])

  const notes = sentTo(store, '/saveSvcComplate')
  await openTicket(store, 'GD2561012')
  await tap(store, '服务完工')
  await answer(store, '是否确认完成服务？', '确认')
  await tap(store, '确定')
  await addPhoto(store, /届于重点监控产品/)
  await statusIs(store, '已完工')
  await tap(sheet(store), '提交')
  await said(store, '提交成功')
  expect(notes).toMatchObject([{ feedbackType: '3', attachmentDtoList: [{ fileName: '现场.png' }] }])
})

it('does without what the backend refuses, but not without the fee of a towing', async () => {
  const store = await signIn('store')
  const saves = sentTo(store, '/processSave')
  for (const call of ['/thirdpartinvoice/list', '/consumerbilldetail/detail', '/roadRescueDetail'])
    await refuse(store, call, '无权限')
  await openTicket(store, 'GD2561013')
  await button(store, '保存').first().tap()
  await said(store, '保存成功')
  await tap(store, '服务完工')
  await answer(store, '是否确认完成服务？', '取消')
  await refuse(store, '/getStoreServiceAdvisor', '无权限')
  await tap(store, '咨询完工')
  await answer(store, '是否确认咨询完工？', '确认')
  await answer(store, '工单将不记录服务顾问', '取消')
  await statusIs(store, '处理中')
  expect(saves).toMatchObject([{ consumerBillSummaryDTO: {} }])

  await openTicket(store, 'GD2561008')
  await button(store, '保存').first().tap()
  await said(store, '本次未提交')
  await store.unrouteAll()
  await refuse(store, '/thirdpartinvoice/list', '无权限')
  await openTicket(store, 'GD2561008')
  await button(store, '保存').first().tap()
  await said(store, '保存成功')
  expect(saves.slice(1)).toMatchObject([{ orderProcessSaveDTO: { repairFee: 150, repairFeeType: '1' } }])
  await tap(store, '服务完工')
  await answer(store, '确认后将不可更改', '取消')
})

it('shows what a colleague has done meanwhile, and nothing of the order of another store', async () => {
  const [store, colleague] = [await signIn('store'), await signIn('provider')]
  for (const phone of [store, colleague]) await openTicket(phone, 'GD2561004')
  for (const phone of [store, colleague]) await fromMenu(phone, '派工')
  await tap(colleague, /^周凯/)
  await said(colleague, '派工成功')
  await tap(store, /^李建军/)
  await answer(store, '该记录已更新')
  await fact(store, '工程师', '周凯').waitFor()

  // the step ends although some of the data that is read again does not come
  const release = await holdCall(colleague, '/equityUsage/list')
  await tap(colleague, '开始处理')
  await said(colleague, '开始服务')
  release()
  await statusIs(colleague, '处理中')
  await tap(store, '开始处理')
  await answer(store, '该记录已更新')
  await button(store, '服务完工').waitFor()

  const stranger = await signIn('newcomer')
  await stranger.goto(store.url())
  await see(stranger, '工单不存在或无权查看')
  expect(await button(stranger, '保存').count()).toBe(0)
})

it("saves over no colleague's plate, and nothing from a record that came as null", async () => {
  const [store, colleague] = [await signIn('store'), await signIn('provider')]
  for (const phone of [store, colleague]) await openTicket(phone, 'GD2561007')
  const saves = sentTo<{ orderProcessSaveDTO: object }>(store, '/processSave')
  await tab(colleague, '处理信息')
  await top(colleague).getByPlaceholder('已派车辆车牌号').fill('浙A66666')
  await tap(colleague, '返回')
  await answer(colleague, '放弃刚才填写的内容', '继续填写')
  await button(colleague, '保存').first().tap()
  await said(colleague, '保存成功')

  await button(store, '保存').first().tap()
  await said(store, '保存成功')
  expect(saves).toMatchObject([{ orderProcessSaveDTO: { dispatchVehicleNumber: '浙A66666' } }])

  await store.route('**/roadRescueDetail*', route =>
    route.fulfill({ json: { code: 200, success: true, msg: '', data: null } }),
  )
  await button(store, '保存').first().tap()
  await said(store, '本次未提交')
  expect(saves).toHaveLength(1)
})

it('keeps tab and filter in force during a search, and counts the badges without them', async () => {
  const store = await signIn('store')
  const [lists, counts] = [sentTo(store, '/app/list'), sentTo(store, '/status/statistic')]
  await store.goto('/pages/work-order/my-tickets/index')
  await tab(store, '待派工')
  const withoutPhone = listed(store, 'GD2561014')
  await button(store, '筛选').first().tap()
  await tap(store, '重置')
  await tap(store, '上门')
  await tap(store, '确定')
  await tap(withoutPhone, '用户电话')
  await said(store, '暂无联系电话')

  await top(store).getByRole('searchbox').press('Enter')
  await said(store, '请输入工单号/车架号/任务单号')
  await top(store).getByRole('searchbox').fill('1014')
  await store.keyboard.press('Enter')
  await top(store).locator('tr:visible', { hasText: 'GD2561014' }).waitFor()
  expect(lists[0]).toMatchObject({
    current: 1,
    size: 20,
    keyword: '',
    orderStatus: '',
    timeCategoryQuickSearch: '1',
  })
  expect(lists.at(-1)).toMatchObject({
    keyword: '1014',
    orderStatus: '2',
    serviceModeList: ['1'],
    createEndTime: '',
  })
  expect(lists.at(-1)).not.toHaveProperty('timeCategoryQuickSearch')
  expect(counts).toEqual([{ current: 1, size: 20, keyword: '', timeCategoryQuickSearch: '1' }])
})

it('asks to confirm a fee on its own order, and does not open a link to two orders', async () => {
  const store = await signIn('store')
  await openTicket(store, 'GD2561008')
  const link = store.url()
  const release = await holdCall(store, '/checkNonRepair')
  await tap(store, '服务完工')
  await said(store, '处理中')
  await store.goBack()
  release()
  await answer(store, '确认后将不可更改', '取消')
  await button(store, '服务完工').waitFor()

  await store.goto(link.replace('id=GD2561008', 'id=GD2561007'))
  await button(store, '重试').waitFor()
  expect(await button(store, '保存').count()).toBe(0)
})

it('changes the mode, and keeps photos and itineraries as the backend has them', async () => {
  const store = await signIn('store')
  const saves = sentTo(store, '/processSave')
  await openTicket(store, 'GD2561002')
  await choose(store, '服务方式', '上门')
  await button(store, '已接车/救援').waitFor()
  expect(saves).toMatchObject([{ orderBaseSaveDTO: { serviceMode: '1', pullRepairMethod: '' } }])

  await openTicket(store, 'GD2561008')
  await tab(store, '处理信息')
  await choosePhoto(store, '行程单')
  await said(store, '绑定成功')
  await store.context().setOffline(true)
  await tap(store, '删除 现场照片.svg')
  await said(store, '网络错误')
  expect(await pathOf(store)).toBe('/pages/work-order/ticket-detail/index')
  await store.context().setOffline(false)
  await tap(store, '删除 现场照片.svg')
  await said(store, '删除成功')
  expect(await row(store, '作业照片').locator('img').count()).toBe(0)
})
