import { expect, it, vi } from 'vitest'
import { createApp, h } from 'vue'
import { flushPending } from './usePending'
import { useUpload, type StoredFile } from './useUpload'
import { Cancelled } from '@/shell/message'
import { RequestError } from '@/signin/failure'
import { SessionOver } from '@/signin/session'

const uploadToOss = vi.hoisted(() => vi.fn())
vi.mock('@/api/resource', () => ({ uploadToOss }))

const files = ['a.png', 'b.png', 'c.png'].map(name => new File(['x'], name, { type: 'image/png' }))

function drawField(stored: StoredFile[] = [], save?: (file: StoredFile) => Promise<unknown>) {
  let upload!: ReturnType<typeof useUpload>
  const root = document.createElement('div')
  createApp({
    setup: () => (
      (upload = useUpload(
        file => stored.push(file),
        () => ({ save }),
      )),
      () => h('i')
    ),
  }).mount(root)
  return { upload, root }
}

it('keeps a file that could not be sent until it is, and sends the others', async () => {
  uploadToOss.mockImplementation(async ({ file }: { file: File }) => {
    if (file.name === 'b.png') throw new RequestError(0, 'offline')
    return { data: { link: `/oss/${file.name}`, originalName: file.name } }
  })
  const stored: StoredFile[] = []
  const { upload, root } = drawField(stored)
  const revealed = vi.fn()
  root.addEventListener('reveal', revealed)

  upload.add(files)
  // submitting the form waits for the uploads, and then fails because one is missing
  await expect(flushPending(undefined)).rejects.toBeInstanceOf(Cancelled)
  expect(revealed).toHaveBeenCalledOnce()
  expect(stored.map(({ url }) => url)).toEqual(['/oss/a.png', '/oss/c.png'])
  expect(upload.pending.value).toMatchObject([
    { file: { name: 'b.png' }, failed: true, fault: expect.stringMatching('offline') },
  ])

  uploadToOss.mockResolvedValue({ data: { url: '/oss/b.png' } })
  upload.retry(upload.pending.value[0]!)
  await flushPending(undefined)
  expect(stored.at(-1)).toMatchObject({ url: '/oss/b.png', name: 'b.png' })
})

it('uploads the next file while the record that takes the first is still slow to answer', async () => {
  uploadToOss
    .mockReset()
    .mockImplementation(async ({ file }: { file: File }) => ({ data: { link: file.name } }))
  const answers: (() => void)[] = []
  const stored: StoredFile[] = []
  const { upload } = drawField(stored, () => new Promise<void>(resolve => answers.push(resolve)))
  upload.add(files)
  await vi.waitFor(() => expect(answers).toHaveLength(3))
  expect([stored, upload.pending.value.length]).toEqual([[], 3])
  // other actions do not wait for them, but one that closes the record does
  await flushPending(undefined)
  const closing = flushPending(undefined, true)
  expect(stored).toEqual([])
  answers.forEach(answer => answer())
  await closing
  expect(stored.map(({ url }) => url)).toEqual(['a.png', 'b.png', 'c.png'])
})

it('sends none of the further files after the end of the session', async () => {
  uploadToOss.mockReset().mockRejectedValue(new SessionOver('').claim())
  const { upload } = drawField()
  upload.add(files)
  await expect(flushPending(undefined)).rejects.toBeInstanceOf(Cancelled)
  expect(uploadToOss).toHaveBeenCalledOnce()
  expect(upload.pending.value.map(({ failed }) => failed)).toEqual([true, true, true])
})
