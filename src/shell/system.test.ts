import { expect, it } from 'vitest'
import { fileKind } from './files'
import { openInBrowser, webAddress } from './system'

it.each([
  ['https://files.example.com/a.pdf?x=1', 'https://files.example.com/a.pdf?x=1'],
  ['HTTP://example.com', 'http://example.com/'],
  ['/static/files/a.pdf', `${location.origin}/static/files/a.pdf`],
  ['javascript:alert(1)', undefined],
  [' javascript:alert(1)', undefined],
  ['data:text/html,x', undefined],
  ['file:///etc/hosts', undefined],
  ['https://', undefined],
  ['', undefined],
])('takes %j for the address %j', (address, expected) => expect(webAddress(address)).toBe(expected))

it('leaves installers alone unless asked', async () => {
  expect(await openInBrowser('itms-services://?action=download-manifest')).toBe(false)
  expect(await openInBrowser('javascript:alert(1)', { installer: true })).toBe(false)
})

it.each<[string, string, string?]>([
  ['https://files.example.com/shop%20front.JPG?x-oss-process=image/resize,w_600', 'image'],
  ['走廊.mp4', 'video'],
  ['https://files.example.com/a.png.pdf', 'document'],
  ['png', 'document'],
  ['门店视频', 'video', '/oss/a.mp4?size=2'],
])('judges %s by its ending', (name, kind, address) => expect(fileKind(name, address)).toBe(kind))
