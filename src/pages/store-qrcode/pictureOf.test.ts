/*
 * Checks that a base64 picture address gives its type and bytes, and that other input gives
 * undefined.
 */
import { expect, it } from 'vitest'
import { pictureOf } from './pictureOf'

it('gives the bytes of a picture, also when its text is broken into lines', async () => {
  const picture = pictureOf('data:image/png;base64,iVBO\r\nRw==')!
  expect(picture.type).toBe('image/png')
  expect([...new Uint8Array(await picture.arrayBuffer())]).toEqual([0x89, 0x50, 0x4e, 0x47])
})

// The last case matches the pattern, but atob throws on it.
it.each([
  null,
  'https://example.com/code.png',
  'data:text/html;base64,PGI+',
  'data:image/svg+xml;base64,PGI+',
  'data:image/png;base64,',
  'data:image/png;base64,%%%',
])('refuses %s', address => expect(pictureOf(address)).toBeUndefined())
