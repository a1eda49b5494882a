import { readFileSync } from 'node:fs'
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { holdCall, loseAnswer, loseCall, sentTo } from './network'
import { answer, button, chooseFiles, listed, said, see, sheet, signIn, takePhone, tap, top } from './phone'

/** A stand-in for the phone's voice. It records the sentences, and ends each one when told to. */
function recordVoice() {
  const voice = {
    heard: [] as string[],
    current: undefined as SpeechSynthesisUtterance | undefined,
    getVoices: () => [{ lang: 'xx' }],
    speak(sentence: SpeechSynthesisUtterance) {
      voice.heard.push(sentence.text)
      voice.current = sentence
    },
    cancel: () => voice.heard.push('(cut)'),
  }
  Object.defineProperty(window, 'speechSynthesis', { value: voice })
}
const heard = (phone: Page) => phone.evaluate<string[]>('speechSynthesis.heard')
const endSentence = (phone: Page) => phone.evaluate('speechSynthesis.current.onend()')

async function atCounter(account: string, voice: () => unknown = recordVoice) {
  const phone = await takePhone()
  await phone.addInitScript(voice)
  await signIn(account, phone)
  await phone.goto('/pages/store-record/index')
  await listed(phone, 'A001').waitFor()
  return phone
}

const tickOf = (phone: Page, code: string) => listed(phone, code).getByRole('checkbox')
const chip = (phone: Page, label: string) => top(phone).locator('.status-chips .chip', { hasText: label })
const counts = (phone: Page) => top(phone).locator('.status-chips b').allTextContents()
const soon = <Value>(read: () => Value) => expect.poll(read, { timeout: 15_000 })

async function lookUp(phone: Page, orderCode: string) {
  await sheet(phone).getByRole('textbox').fill(orderCode)
  await tap(phone, '查询工单')
}

it('takes one number for a work order, however often it is asked for', async () => {
  const phone = await atCounter('store')
  await tap(phone, '取号')
  await lookUp(phone, 'GD0')
  await see(sheet(phone), '未查询到本门店的该工单')
  await lookUp(phone, 'GD2561001')
  await see(sheet(phone), '待派工')
  await sheet(phone).getByRole('textbox').fill('GD2561002')
  await button(phone, '签到取号').waitFor({ state: 'detached' })

  await tap(phone, '查询工单')
  await tap(phone, '签到取号')
  await see(sheet(phone), '取号成功')
  await see(sheet(phone), 'A025')
  await phone.goBack()
  await soon(() => counts(phone)).toEqual(['25', '9', '2', '4', '3', '6'])

  await tap(phone, '取号')
  await lookUp(phone, 'GD2561003')
  await loseAnswer(phone, 'takeSvcNumber')
  await tap(phone, '签到取号')
  await answer(phone, '服务器无响应')
  await tap(phone, '签到取号')
  await see(sheet(phone), '工单已有取号记录')
  await see(sheet(phone), 'A026')
  await tap(phone, '确认')
  await soon(() => chip(phone, '全部').textContent()).toContain('26')
  await phone.context().close()
})

it('calls two customers aloud, whom a colleague hands over and passes over', async () => {
  const clerk = await atCounter('store')
  await tap(clerk, '叫号')
  await answer(clerk, '请选择一条数据')
  await chip(clerk, '排队中').tap()
  await listed(clerk, 'A001').waitFor({ state: 'detached' })
  await tickOf(clerk, 'A010').tap()
  await tickOf(clerk, 'A015').tap()
  const manager = await atCounter('manager')
  await chip(manager, '排队中').tap()
  await listed(manager, 'A001').waitFor({ state: 'detached' })
  await tickOf(manager, 'A010').tap()
  const calls = sentTo(clerk, /Portal\/callNumber/)
  await tap(clerk, '叫号')
  await see(sheet(clerk), '叫号中')
  for (let i = 0; i < 4; i++) await endSentence(clerk)
  const [first, second] = ['请A010号顾客到服务台', '请A015号顾客到服务台']
  expect(await heard(clerk)).toEqual([first, first, second, second])
  await tap(clerk, '重呼')
  await tap(clerk, '暂停呼叫')
  await tap(clerk, '重呼')
  await clerk.goBack()
  await soon(async () => (await heard(clerk)).slice(4)).toEqual([first, '(cut)', first, '(cut)'])
  expect(calls).toHaveLength(1)

  await chip(clerk, '已叫号').tap()
  await tickOf(clerk, 'A010').tap()

  // for the manager, both still seem to be waiting
  await tap(manager, '安排服务')
  await said(manager, '已安排服务')
  await chip(manager, '已叫号').tap()
  await see(listed(manager, 'A015'), '已叫号')
  await tickOf(manager, 'A015').tap()
  await tap(manager, '过号')
  await answer(manager, '确认将此服务码过号？', '确认')
  await soon(async () => (await counts(manager)).slice(2)).toEqual(['2', '5', '4', '6'])

  await tap(clerk, '叫号')
  await said(clerk, '服务码A010当前为“服务中”')
  expect(await tickOf(clerk, 'A010').isChecked()).toBe(true)
  expect(await heard(clerk)).toHaveLength(8)
  const passed = sentTo(clerk, 'crossingNumber')
  await tap(clerk, '过号')
  await answer(clerk, '确认将此服务码过号？', '确认')
  await answer(clerk, '该记录已更新')
  expect(passed).toEqual([])
  await Promise.all([clerk, manager].map(phone => phone.context().close()))
})

it('narrows the queue, keeps ticks over further pages, and follows the day', async () => {
  const phone = await atCounter('store')
  const asked = sentTo<{ items: { field: string; fieldValue: string }[] }>(phone, 'callNumberQueue/page')
  const conditions = () => asked.at(-1)?.items.map(({ field, fieldValue }) => `${field} ${fieldValue}`)
  await tickOf(phone, 'A001').tap()
  await soon(async () => {
    await top(phone)
      .locator('.data-table')
      .evaluate(table => table.scrollBy(0, 500))
    return listed(phone, 'A024').count()
  }).toBe(1)
  await top(phone)
    .locator('.data-table')
    .evaluate(table => table.scrollTo(0, 0))
  expect(await tickOf(phone, 'A001').isChecked()).toBe(true)

  await tap(phone, '搜索')
  await phone.goBack()
  await tap(phone, '搜索')
  await top(phone).getByRole('searchbox').fill('A011')
  await phone.keyboard.press('Enter')
  await listed(phone, 'A001').waitFor({ state: 'detached' })
  await see(listed(phone, 'A011'), '异常')
  await top(phone).locator('.keyword', { hasText: 'A011' }).tap()

  await tap(phone, '全部工程师')
  await sheet(phone).getByRole('radio', { name: '张伟' }).tap()
  await soon(conditions).toEqual(['engineerCode E30012', 'isToday 0'])
  await loseCall(phone, 'engineer/list')
  await tap(phone, '张伟')
  await sheet(phone).getByRole('radio', { name: '全部工程师' }).tap()
  await soon(conditions).toEqual(['isToday 0'])

  const day = top(phone).locator('.day')
  await phone.clock.setFixedTime(new Date(2031, 2, 5, 9))
  await chip(phone, '全部').tap()
  await see(day, '2031-03-05')
  await day.tap()
  await sheet(phone).locator('.van-picker-column').last().getByText('4日', { exact: true }).tap()
  await tap(phone, '确定')
  await soon(conditions).toEqual(['arrivalDate 2031-03-04', 'isToday 1'])
  await see(phone, '暂无更多数据')
  await phone.context().close()
})

it("serves an agent's store without chips, without a voice and with two buttons", async () => {
  const phone = await atCounter('agentstore', () => Reflect.deleteProperty(window, 'speechSynthesis'))
  await loseCall(phone, 'queueStatus')
  await phone.reload()
  await tickOf(phone, 'A003').tap()
  await top(phone).locator('.status-chips').getByText('加载失败').tap()
  await chip(phone, '全部').waitFor()
  expect(await top(phone).locator('.bottom button').allInnerTexts()).toEqual(['叫号', '过号'])
  await tap(phone, '叫号')
  await see(sheet(phone), '语音播报失败')
  await phone.context().close()
})

it("downloads a picture that the app's own scanner reads as the store's code", async () => {
  const phone = await signIn('store')
  const names: string[] = []
  phone.on('download', download => names.push(download.suggestedFilename()))
  await phone.goto('/pages/store-qrcode/index')
  await phone.route(/previewQrcode/, route => route.fulfill({ json: { code: 200, data: null } }), {
    times: 1,
  })
  await tap(phone, '下载排队码')
  await said(phone, '下载失败')

  const release = await holdCall(phone, 'previewQrcode')
  const downloading = phone.waitForEvent('download')
  await button(phone, '下载排队码').dblclick()
  release()
  await said(phone, '下载成功')
  const buffer = readFileSync(await (await downloading).path())
  expect(buffer.toString('latin1', 1, 4)).toBe('PNG')
  expect(names).toEqual([expect.stringMatching(/^qrcode_\d{13}\.png$/)])

  await phone.goto('/pages/gallery/index?area=Phone')
  await top(phone).getByText('scanCodeWithHint()').tap()
  const picture = { name: names[0]!, mimeType: 'image/png', buffer }
  const tools = phone.locator('.tools button')
  // without a camera, only the button for pictures is left, and moves to the middle
  await soon(() => tools.count()).toBe(1)
  await chooseFiles(phone, picture, () => tools.tap())
  await see(phone, /storeCode=MD330106/)
  await phone.context().close()
})
