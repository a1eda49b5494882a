import { readFileSync } from 'node:fs'
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { holdCall, loseAnswer, loseCall, sentTo } from './network'
import { button, said, signIn, takePhone, top } from './phone'
import { answer } from './steps/handleWorkOrder'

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
  await row(phone, 'A001').waitFor()
  return phone
}

const row = (phone: Page, code: string) => top(phone).locator('tr', { hasText: code })
const tick = (phone: Page, code: string) => top(phone).getByRole('checkbox', { name: code })
const chip = (phone: Page, label: string) => top(phone).locator('.status-chips .chip', { hasText: label })
const counts = (phone: Page) => top(phone).locator('.status-chips b').allTextContents()
const sheet = (phone: Page) => top(phone).locator('.bottom-sheet:visible')
const soon = <Value>(read: () => Value) => expect.poll(read, { timeout: 15_000 })

async function lookUp(phone: Page, orderCode: string) {
  await sheet(phone).getByRole('textbox').fill(orderCode)
  await button(phone, '查询工单').tap()
}

it('takes one number for a work order, however often it is asked for', async () => {
  const phone = await atCounter('store')
  await button(phone, '取号').tap()
  await lookUp(phone, 'GD0')
  await sheet(phone).getByText('未查询到本门店的该工单').waitFor()
  await lookUp(phone, 'GD2561001')
  await sheet(phone).getByText('待派工').waitFor()
  await sheet(phone).getByRole('textbox').fill('GD2561002')
  await button(phone, '签到取号').waitFor({ state: 'detached' })

  await button(phone, '查询工单').tap()
  await button(phone, '签到取号').tap()
  await sheet(phone).getByText('取号成功').waitFor()
  await sheet(phone).getByText('A025').waitFor()
  await phone.goBack()
  await soon(() => counts(phone)).toEqual(['25', '9', '2', '4', '3', '6'])

  await button(phone, '取号').tap()
  await lookUp(phone, 'GD2561003')
  await loseAnswer(phone, 'takeSvcNumber')
  await button(phone, '签到取号').tap()
  await answer(phone, '没有收到回复', '确定')
  await button(phone, '签到取号').tap()
  await sheet(phone).getByText('工单已有取号记录').waitFor()
  await sheet(phone).getByText('A026').waitFor()
  await button(phone, '确认').tap()
  await soon(() => chip(phone, '全部').textContent()).toContain('26')
  await phone.context().close()
})

it('calls two customers aloud, whom a colleague hands over and passes over', async () => {
  const clerk = await atCounter('store')
  await button(clerk, '叫号').tap()
  await answer(clerk, '请选择一条数据', '确定')
  await chip(clerk, '排队中').tap()
  await row(clerk, 'A001').waitFor({ state: 'detached' })
  await tick(clerk, 'A010').tap()
  await tick(clerk, 'A015').tap()
  const calls = sentTo(clerk, /Portal\/callNumber/)
  await button(clerk, '叫号').tap()
  await sheet(clerk).getByText('叫号中').waitFor()
  for (let i = 0; i < 4; i++) await endSentence(clerk)
  const [first, second] = ['请A010号顾客到服务台', '请A015号顾客到服务台']
  expect(await heard(clerk)).toEqual([first, first, second, second])
  await button(clerk, '重呼').tap()
  await button(clerk, '暂停呼叫').tap()
  await button(clerk, '重呼').tap()
  await clerk.goBack()
  await soon(async () => (await heard(clerk)).slice(4)).toEqual([first, '(cut)', first, '(cut)'])
  expect(calls).toHaveLength(1)

  await chip(clerk, '已叫号').tap()
  await tick(clerk, 'A010').tap()

  const manager = await atCounter('manager')
  await chip(manager, '已叫号').tap()
  await row(manager, 'A015').getByText('已叫号').waitFor()
  await tick(manager, 'A010').tap()
  await button(manager, '安排服务').tap()
  await said(manager, '已安排服务')
  await tick(manager, 'A015').tap()
  await button(manager, '过号').tap()
  await answer(manager, '确认将此服务码过号？', '确认')
  await soon(async () => (await counts(manager)).slice(2)).toEqual(['2', '5', '4', '6'])

  await button(clerk, '叫号').tap()
  await said(clerk, '服务码A010当前为“服务中”')
  expect(await tick(clerk, 'A010').isChecked()).toBe(true)
  expect(await heard(clerk)).toHaveLength(8)
  const passed = sentTo(clerk, 'crossingNumber')
  await button(clerk, '过号').tap()
  await answer(clerk, '确认将此服务码过号？', '确认')
  await answer(clerk, '这条记录已有新的进展', '确定')
  expect(passed).toEqual([])
  await Promise.all([clerk, manager].map(phone => phone.context().close()))
})

it('narrows the queue, keeps ticks over further pages, and follows the day', async () => {
  const phone = await atCounter('store')
  const asked = sentTo<{ items: { field: string; fieldValue: string }[] }>(phone, 'callNumberQueue/page')
  const conditions = () => asked.at(-1)?.items.map(({ field, fieldValue }) => `${field} ${fieldValue}`)
  await tick(phone, 'A001').tap()
  await soon(async () => {
    await top(phone)
      .locator('.data-table')
      .evaluate(table => table.scrollBy(0, 500))
    return row(phone, 'A024').count()
  }).toBe(1)
  await top(phone)
    .locator('.data-table')
    .evaluate(table => table.scrollTo(0, 0))
  expect(await tick(phone, 'A001').isChecked()).toBe(true)

  await button(phone, '搜索').tap()
  await phone.goBack()
  await button(phone, '搜索').tap()
  await top(phone).getByRole('searchbox').fill('A011')
  await phone.keyboard.press('Enter')
  await row(phone, 'A001').waitFor({ state: 'detached' })
  await row(phone, 'A011').getByText('异常').waitFor()
  await top(phone).locator('.keyword', { hasText: 'A011' }).tap()

  await button(phone, '全部工程师').tap()
  await top(phone).getByRole('radio', { name: '张伟' }).tap()
  await soon(conditions).toEqual(['engineerCode E30012', 'isToday 0'])
  await loseCall(phone, 'engineer/list')
  await button(phone, '张伟').tap()
  await top(phone).getByRole('radio', { name: '全部工程师' }).tap()
  await soon(conditions).toEqual(['isToday 0'])

  const day = top(phone).locator('.day')
  await phone.clock.setFixedTime(new Date(2031, 2, 5, 9))
  await chip(phone, '全部').tap()
  await day.getByText('2031-03-05').waitFor()
  await day.tap()
  await sheet(phone).locator('.van-picker-column').last().getByText('4日', { exact: true }).tap()
  await button(phone, '确定').tap()
  await soon(conditions).toEqual(['arrivalDate 2031-03-04', 'isToday 1'])
  await top(phone).getByText('暂无更多数据').waitFor()
  await phone.context().close()
})

it("serves an agent's store without chips, without a voice and with two buttons", async () => {
  const phone = await atCounter('agentstore', () => Reflect.deleteProperty(window, 'speechSynthesis'))
  await loseCall(phone, 'queueStatus')
  await phone.reload()
  await tick(phone, 'A003').tap()
  await top(phone).locator('.status-chips').getByText('加载失败').tap()
  await chip(phone, '全部').waitFor()
  expect(await top(phone).locator('.bottom button').allInnerTexts()).toEqual(['叫号', '过号'])
  await button(phone, '叫号').tap()
  await sheet(phone).getByText('语音播报失败').waitFor()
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
  await button(phone, '下载排队码').tap()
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
  const choosing = phone.waitForEvent('filechooser')
  await phone.locator('.tools button').last().tap()
  await (await choosing).setFiles({ name: names[0]!, mimeType: 'image/png', buffer })
  await top(phone).getByText('storeCode=MD330106').waitFor()
  await phone.context().close()
})
