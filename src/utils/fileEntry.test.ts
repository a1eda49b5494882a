import { expect, it } from 'vitest'
import { fileAddress, fileName, type FileEntry } from './fileEntry'

it.each<[FileEntry, string, string]>([
  ['/oss/shop%20front.jpg?size=2', '/oss/shop%20front.jpg?size=2', 'shop front.jpg'],
  ['/oss/100%.png', '/oss/100%.png', '100%.png'],
  [{ fileUrl: '/oss/a.pdf', fileName: '合同.pdf' }, '/oss/a.pdf', '合同.pdf'],
  [{ attachLink: '/oss/b.pdf', attachName: '', originalName: 'b.pdf' }, '/oss/b.pdf', 'b.pdf'],
])('reads %j', (entry, address, name) => {
  expect([fileAddress(entry), fileName(entry)]).toEqual([address, name])
})
