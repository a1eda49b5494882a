// @vitest-environment node
import { expect, test } from 'vitest'
import { call, signIn } from '../../testing'

test('an uploaded file comes back under an address with its extension', async () => {
  const { send } = await signIn('store')
  const body = new FormData()
  body.append('file', new File(['photo'], '门头 照片.JPG', { type: 'image/jpeg' }))
  const { data } = await send<Record<string, string>>('/vexor-resource/oss/endpoint/put-file', {
    method: 'POST',
    body,
  })
  expect(data).toMatchObject({ originalName: '门头 照片.JPG', link: expect.stringMatching(/\.jpg$/) })

  const file = await call(`${data.link}?x-oss-process=image/resize,w_600`, { headers: { authorization: '' } })
  expect(file.headers.get('content-type')).toBe('image/jpeg')
  expect(await file.text()).toBe('photo')
  expect((await call('/oss/upload/none.jpg')).status).toBe(404)
})

test('sample pictures are drawn', async () => {
  const picture = await call(`/oss/sample/avatar/${encodeURIComponent('周<b>')}.svg`)
  expect(picture.headers.get('content-type')).toContain('svg')
  expect(await picture.text()).not.toContain('<b')
})
