import { expect, it } from 'vitest'
import { chooseFiles, signIn, top } from './phone'

async function open(sample: string) {
  const phone = await signIn('provider')
  await phone.goto('/pages/gallery/index?area=Attachments')
  const field = top(phone).locator('.card', { hasText: sample })
  const button = (name: string) => field.getByRole('button', { name, exact: true })
  async function choose(...names: string[]) {
    const files = names.map(name => ({ name, mimeType: 'application/pdf', buffer: Buffer.from('%PDF') }))
    await chooseFiles(phone, files, () => field.locator('.add').tap())
  }
  return { phone, field, button, choose }
}

it('limits each choice, and asks before it downloads or removes a document', async () => {
  const { phone, field, button, choose } = await open('ask-to-remove')
  const answers = phone.getByRole('dialog').getByRole('button')
  await choose('一.pdf', '二.pdf', '三.pdf')
  await button('删除 二.pdf').waitFor()
  expect(await field.locator('.file-tile').count()).toBe(4)

  await button('用户协议.html').tap()
  await phone.getByText('是否下载该文件？').waitFor()
  await Promise.all([
    phone.waitForEvent('download'),
    phone.getByText('下载成功').waitFor(),
    answers.last().tap(),
  ])

  await button('删除 一.pdf').tap()
  await answers.first().tap()
  await button('删除 二.pdf').tap()
  await answers.last().tap()
  await button('二.pdf').waitFor({ state: 'detached' })
  expect(await button('一.pdf').count()).toBe(1)
})

it('shows of a list that is stored at once only what the backend has', async () => {
  const { phone, field, button, choose } = await open('save erase')
  let uploads = 0
  phone.on('request', request => /multipart/.test(request.headers()['content-type'] ?? '') && uploads++)
  await button('后端拒绝').tap()
  await choose('一.pdf')
  await field.getByText('重试').waitFor()
  await button('删除 BT-7200.svg').tap()
  await button('删除 BT-7200.svg').waitFor()

  await button('后端拒绝').tap()
  await button('一.pdf').tap()
  await button('删除 一.pdf').waitFor()
  expect(await field.locator('.file-tile').count()).toBe(2)
  expect(uploads).toBe(1)
  await button('删除 一.pdf').tap()
  await button('一.pdf').waitFor({ state: 'detached' })
})
