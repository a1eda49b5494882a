/*
 * Checks which address the image loads: a stored photo is first asked for as a resized copy and
 * falls back to the original on an error.
 */
import { expect, it } from 'vitest'
import { createApp, nextTick } from 'vue'
import StoredPicture from './StoredPicture.vue'

function draw(address: string) {
  const root = document.createElement('div')
  createApp(StoredPicture, { address }).mount(root)
  return root.querySelector('img')!
}

it('shows the whole photo where the file storage makes no small copy', async () => {
  const photo = draw('/oss/door.jpg?sign=1')
  // The address already has a query, so the resize parameter must follow with "&" and leave `sign`
  // untouched.
  expect(photo.getAttribute('src')).toMatch(/^\/oss\/door\.jpg\?sign=1&x-oss-process=image\/resize/)
  photo.dispatchEvent(new Event('error'))
  await nextTick()
  expect(photo.getAttribute('src')).toBe('/oss/door.jpg?sign=1')
})

it('leaves a photo alone that is still on the phone', () => {
  expect(draw('blob:http://localhost/1').getAttribute('src')).toBe('blob:http://localhost/1')
})
