import { afterEach, expect, it, vi } from 'vitest'
import { openFile, saveFile } from './files'
import { hideMessage, notice } from './message'

function watchLinks() {
  const followed: string[] = []
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    followed.push(this.download)
  })
  vi.spyOn(window, 'open').mockImplementation(url => (followed.push(String(url)), window))
  vi.spyOn(URL, 'createObjectURL').mockReturnValue('blob:file')
  return followed
}
afterEach(() => {
  vi.restoreAllMocks()
  hideMessage()
})

const found = async () => new Response('%PDF')
const unreachable = () => Promise.reject(new TypeError('Failed to fetch'))
const brokenOff = async () => ({ ok: true, blob: unreachable }) as unknown as Response
const foreign = 'https://files.example/a.pdf'

it.each([
  ['a file that is there', '/a.pdf', found, true, ['对账函.pdf'], undefined],
  ['a missing file', '/a.pdf', async () => new Response('', { status: 404 }), false, [], '下载失败'],
  ['a download that breaks off', '/a.pdf', brokenOff, false, [], '下载失败'],
  ['no connection', '/a.pdf', unreachable, false, [], '下载失败'],
  ['an address that is not of the web', 'data:image/png;base64,AA', found, false, [], '下载失败'],
  ['no address', null, found, false, [], '下载失败'],
  ['a server that only the browser may read', foreign, unreachable, false, [foreign], undefined],
])('says whether it saved: %s', async (_case, address, reply, isSaved, links, said) => {
  const followed = watchLinks()
  vi.spyOn(globalThis, 'fetch').mockImplementation(reply)
  expect(await saveFile(address, '对账函.pdf', '下载失败')).toBe(isSaved)
  expect(followed).toEqual(links)
  expect(notice.value?.text).toBe(said)
})

it.each([
  [foreign, true],
  ['javascript:alert(1)//a.png', false],
  [null, false],
])('says whether it opened %s', async (address, isOpened) => {
  const followed = watchLinks()
  expect(await openFile(address, null)).toBe(isOpened)
  expect(followed).toEqual(isOpened ? [address] : [])
})
