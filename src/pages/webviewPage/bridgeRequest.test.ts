import { beforeEach, expect, test, vi } from 'vitest'
import { directUpload } from './bridgeRequest'
import { BridgeError } from './protocol'
import { tempFiles } from './tempFiles'
import { notice } from '@/shell/message'

const fetch = vi.fn<(url: URL, init: RequestInit & { headers: Headers }) => Promise<Response>>()
vi.stubGlobal('fetch', fetch)

const sound = new File(['sound'], 'a.mp3')
const url = 'https://files.example/up?kind=a%20b'
const upload = { url, file: tempFiles.add(sound), formData: {} }

beforeEach(() => {
  notice.value = undefined
  fetch.mockReset().mockResolvedValue(new Response('{"code":200}'))
})

test.each([
  [200, '{"code":200,"data":1}', { code: 200, data: 1 }, '上传成功'],
  [200, '{"code":"200","message":"令牌无效"}', '令牌无效', '上传失败'],
  [200, 'ok', '上传失败', '上传失败'],
  [200, 'null', '上传失败', '上传失败'],
  [
    500,
    '{"code":200}',
    { status: 500, body: { code: 200 }, headers: { 'content-type': 'text/plain' } },
    undefined,
  ],
])('the answer %i %s', async (status, body, result, said) => {
  fetch.mockResolvedValue(new Response(body, { status, headers: { 'content-type': 'text/plain' } }))
  expect(await directUpload(upload)).toEqual(result)
  expect(notice.value?.text).toBe(said)
})

test.each([
  { file: '/storage/secret.db' },
  { url: 'http://files.example/up' },
  { url: '/vexor-system/user/info' },
  { url: `blob:${location.origin}/1` },
  { url: undefined },
])('nothing is sent with %j', async wrong => {
  expect(await directUpload({ ...upload, ...wrong })).toEqual({
    errMsg: expect.stringContaining(':fail'),
  })
  expect(fetch).not.toHaveBeenCalled()
})

test('a parameter of the wrong type is an error, not a result', async () => {
  await expect(directUpload({ ...upload, headers: 'token' })).rejects.toThrow(BridgeError)
})

test('an upload is a POST of the file and its fields, with the type left to the browser', async () => {
  const headers = { token: 't', 'Content-Type': 'multipart/form-data' }
  await directUpload({ ...upload, method: 'PUT', headers, formData: { id: 7 } })
  const [address, init] = fetch.mock.lastCall!
  expect([address.href, init.method, init.credentials]).toEqual([url, 'POST', 'omit'])
  expect([...init.headers]).toEqual([['token', 't']])
  expect(Object.fromEntries(init.body as FormData)).toMatchObject({ id: '7', file: { name: 'a.mp3' } })
})

test.each([
  [undefined, `${url}&id=1%262`, undefined],
  ['post', url, '{"id":"1&2"}'],
])('without form fields it is a plain request: method %s', async (method, address, body) => {
  await directUpload({ url, method, file: upload.file, data: { id: '1&2' } })
  const [sentTo, init] = fetch.mock.lastCall!
  expect([sentTo.href, init.body]).toEqual([address, body])
})
