import { expect, it } from 'vitest'
import { chooseFiles, said, see, takePhone, tap, top } from './phone'

async function open(area: string, options?: Parameters<typeof takePhone>[0]) {
  const phone = await takePhone(options)
  await phone.goto(`/pages/gallery/index?area=${area}`)
  const press = (name: string) => top(phone).getByRole('button', { name, exact: true }).last().tap()
  return { phone, press, sheet: phone.getByRole('dialog').last() }
}

it('keeps few of 5,000 rows in the page, and asks for a failed page again', async () => {
  const { phone, press } = await open('Lists')
  const scroller = phone.locator('.scroller')
  const rows = phone.locator('.paged-list .row')
  await press('5000 条')
  await rows.getByText('1 · SP', { exact: false }).first().waitFor()
  await scroller.evaluate(element => element.scrollTo(0, element.scrollHeight / 2))
  await expect.poll(async () => Number(await rows.first().getAttribute('data-index'))).toBeGreaterThan(2000)
  expect(await rows.count()).toBeLessThan(30)

  // opening a page above does not change the list's scroll position
  const place = await scroller.evaluate(element => element.scrollTop)
  const shown = await rows.nth(6).getAttribute('data-index')
  await rows.nth(6).tap()
  await expect.poll(() => phone.locator('.page-host').count()).toBe(2)
  await phone.goBack()
  await expect.poll(() => phone.locator('.page-host').count()).toBe(1)
  expect(await scroller.evaluate(element => element.scrollTop)).toBe(place)
  expect(await rows.nth(6).getAttribute('data-index')).toBe(shown)

  await press('下页失败')
  await rows.first().waitFor()
  await scroller.evaluate(element => element.scrollTo(0, element.scrollHeight))
  await press('加载失败，请重试')
  await expect.poll(async () => Number(await rows.last().getAttribute('data-index'))).toBeGreaterThan(9)
})

it('chooses by code, also what is no longer offered, and leaves the page when the sheet is dismissed', async () => {
  const { phone, press, sheet } = await open('Choosing')
  const answer = phone.locator('[data-answer]')
  await press('多选')
  await sheet.getByRole('checkbox', { name: '已停用' }).waitFor()
  expect(await sheet.getByRole('checkbox', { name: 'SP2025100004' }).isDisabled()).toBe(true)
  await sheet.getByRole('checkbox', { name: '已停用' }).tap()
  await sheet.getByRole('checkbox', { name: 'SP2025100000' }).tap()
  await press('确定')
  await expect
    .poll(async () => (await answer.innerText()).match(/"id": "\d+"/g))
    .toEqual(['"id": "3"', '"id": "1"'])

  await press('分页并填写数量')
  await sheet.getByText('岚拓城西').first().waitFor()
  await sheet.getByPlaceholder('门店名称').fill('宁波')
  await expect.poll(() => sheet.getByText('岚拓城西').count()).toBe(0)
  await sheet.getByLabel('数量').getByRole('textbox').first().fill('50')
  // the quantity is corrected before it is returned, and the row counts as chosen
  await press('确定')
  await expect.poll(() => answer.innerText()).toMatch(/宁波[^]*"quantity": 20/)

  await press('选一个')
  await sheet.getByText('选择门店').waitFor()
  await phone.goBack()
  await sheet.getByText('选择门店').waitFor({ state: 'detached' })
  expect(phone.url()).toContain('/pages/gallery/index')
})

it('begins with the first row that a search in a picker finds', async () => {
  const { phone, press, sheet } = await open('Choosing')
  await press('1000 个选项')
  const rows = sheet.locator('.row')
  await rows.first().waitFor()
  await sheet.locator('.scroller').evaluate(element => element.scrollTo(0, element.scrollHeight))
  await rows.getByText('SP2025100999').waitFor()
  await sheet.getByRole('searchbox').fill('宁波')
  await expect.poll(() => rows.first().innerText()).toContain('SP2025100002')

  // the user pauses between words
  await phone.goBack()
  await press('分页并填写数量')
  const box = sheet.getByPlaceholder('门店名称')
  await box.fill('宁波 ')
  await expect.poll(() => sheet.getByText('岚拓城西').count()).toBe(0)
  expect(await box.inputValue()).toBe('宁波 ')
})

it('refuses a month to come, and lets the strip grow to one that lies years back', async () => {
  const { phone, press, sheet } = await open('Choosing')
  const long = phone.locator('.year-month-selector:not(.short)')
  const short = phone.locator('.year-month-selector.short')
  const year = new Date().getFullYear()
  const turnTo = async (years: number[]) => {
    for (const back of years) {
      const entry = sheet.getByRole('button', { name: `${year - back}年` })
      await entry.tap()
      await sheet.locator('.van-picker-column__item--selected', { hasText: `${year - back}年` }).waitFor()
    }
    await press('确认')
  }
  await long.getByRole('button', { name: '月份选择' }).tap()
  await turnTo([-1])
  await phone.getByText('不能选择未来的日期').waitFor()
  await turnTo([1, 3])
  await expect.poll(() => long.locator('[aria-pressed=true]').innerText()).toContain(`${year - 3}`)
  expect(await short.innerText()).toContain(`${year - 3}.`)
  expect(await short.locator('.chip').count()).toBe(5)
  // the chosen month was the last, so scrolling to it has loaded more
  await expect.poll(() => long.locator('.chip').count()).toBe(37 + 12)
})

it('filters by what was confirmed, and remembers what was searched for', async () => {
  const { phone, press, sheet } = await open('Filters')
  const items = async () =>
    JSON.parse(await phone.locator('[data-items]').innerText()) as { field: string; fieldValue: string }[]
  const box = phone.getByPlaceholder('订单号')
  await box.fill(' SP7 ')
  await box.press('Enter')
  await press('清空')
  await box.tap()
  await press('SP7')
  expect((await items()).map(({ fieldValue }) => fieldValue)).toEqual(['SP7'])

  await press('筛选')
  await press('近3个月')
  await press('即将超时')
  await press('待发货')
  await press('部分发货')
  await press('近1个月')
  expect(await sheet.getByRole('button', { name: '即将超时' }).getAttribute('aria-pressed')).toBe('false')
  expect(await items()).toHaveLength(1)
  await press('确定')
  await expect
    .poll(async () => (await items()).map(({ field }) => field))
    .toEqual(['orderNo', 'status', 'createTime'])
  expect((await items())[1]!.fieldValue).toBe('02,03')
})

it('takes back one day of a span, and keeps a filter open until its answers pass', async () => {
  const { phone, press, sheet } = await open('Filters')
  await press('筛选')
  await press('起始日期')
  await phone.getByRole('dialog', { name: '起始日期' }).getByRole('button', { name: '确定' }).tap()
  await press('清空 起始日期')
  await press('通勤')
  await phone.getByRole('dialog', { name: '筛选' }).getByRole('button', { name: '确定' }).tap()
  await expect
    .poll(async () => JSON.parse(await phone.locator('[data-items]').innerText()) as unknown)
    .toEqual([{ field: 'series', fieldQueryType: 10, fieldValue: '01,03' }])

  await press('新建变更')
  await press('装修')
  await press('翻新')
  await press('装修')
  await sheet.getByText('变更分类').waitFor({ state: 'hidden' })
  await press('业务')
  await press('确定')
  await phone.getByText('请选择变更分类').waitFor()
  await press('营业执照')
  await press('确定')
  await expect.poll(() => phone.locator('[data-change]').innerText()).toContain('"kind": "04"')
})

it('keeps a form in its sheet until it is right, and what it edits as it was until then', async () => {
  const { phone, press, sheet } = await open('Forms')
  await press('王海涛 13800000004')
  await sheet.getByLabel('手机号').fill('1380000')
  await press('确定')
  await sheet.getByRole('alert').waitFor()
  await phone.goBack()
  await phone.getByRole('button', { name: '放弃' }).click()
  await sheet.waitFor({ state: 'detached' })

  await press('王海涛 13800000004')
  await sheet.getByLabel('手机号').fill('13800000009')
  await press('确定')
  await top(phone).getByRole('button', { name: '王海涛 13800000009' }).waitFor()
})

it('asks for both days of a span, also after a double tap', async () => {
  const { phone, press, sheet } = await open('Forms', { slowTaps: true })
  const span = phone.locator('[data-part=empty] .form-row', { hasText: '装修版本' })
  await span.getByRole('button').tap()
  await sheet.getByRole('button', { name: '下一步' }).dblclick()
  await sheet.getByRole('button', { name: '确定' }).waitFor()
  await phone.waitForTimeout(600)
  await press('确定')
  await expect.poll(() => span.innerText()).toMatch(/\d 至 \d/)
})

it('gives an end that never comes by a button, and only where there may be one', async () => {
  const { phone, press, sheet } = await open('Forms')
  const day = (part: string, label: string) =>
    phone.locator(`[data-part=${part}] .form-row`, { hasText: label }).getByRole('button').first()

  await day('empty', '合同开始').tap()
  await sheet.waitFor()
  expect(await sheet.getByRole('button', { name: '长期' }).count()).toBe(0)
  await phone.goBack()
  await sheet.waitFor({ state: 'detached' })

  await day('empty', '合同结束').tap()
  await sheet.getByRole('button', { name: '长期' }).tap()
  await expect.poll(() => day('empty', '合同结束').innerText()).toBe('长期')
  await sheet.waitFor({ state: 'detached' })

  // the wheels do not have this day, and just opening them changes nothing
  await day('filled', '合同结束').tap()
  await press('关闭')
  await sheet.waitFor({ state: 'detached' })
  expect(await day('filled', '合同结束').innerText()).toBe('长期')
})

it('lets the user go on choosing while a file of the form is not stored, but not submit', async () => {
  const { phone, press, sheet } = await open('Forms')
  const form = phone.locator('[data-part=empty]')
  await phone.route('**/put-file', route => route.abort())
  const contract = { name: '合同.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF') }
  await chooseFiles(phone, contract, () => form.getByRole('button', { name: '添加' }).last().tap())
  await form.getByText('重试').waitFor()

  const ranges = form.locator('.form-row', { hasText: '服务范围' })
  await ranges.getByRole('button').tap()
  const option = sheet.getByRole('checkbox').first()
  const label = await option.innerText()
  await option.tap()
  await press('确定')
  await expect.poll(() => ranges.innerText()).toContain(label)

  await press('提交')
  await phone.getByText('文件尚未上传完成，请重试或移除').waitFor()
})

it('keeps the words of a tooltip on the screen, also after a second tap', async () => {
  const { phone, press } = await open('Choosing')
  await press('适用车型')
  const words = phone.getByText('适用车型：城市系列')
  await words.waitFor()
  await press('适用车型')
  const { y, height } = (await words.boundingBox())!
  expect(y + height).toBeLessThan(phone.viewportSize()!.height)
})

it('gives a screen reader no tab that leads nowhere, and no busy button without a name', async () => {
  const { phone, press } = await open('Waiting')
  await press('先询问，再提交')
  await top(phone).getByRole('button', { name: '请稍候' }).waitFor()
  expect(await top(phone).getByRole('tab').count()).toBeGreaterThan(0)
  expect(await top(phone).locator('[role=tab][aria-controls]').count()).toBe(0)
})

it('leaves a page that cannot go on without the network, and finds it again as it was', async () => {
  const { phone, press } = await open('Waiting')
  await see(phone, '系统接口 500 异常')
  await tap(phone, '重试')
  await see(phone, '订单 SP2025100001')
  await press('打开错误页')
  await phone.waitForURL('**/error-page/500')
  await said(phone, '网络异常')
  await press('返回')
  await see(phone, '订单 SP2025100001')
})
