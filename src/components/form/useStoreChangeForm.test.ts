/*
 * Checks what a photo upload with recognition leaves in the record, once with an answer and once
 * with a failure. Storing and recognition are mocked, so no request goes out, and `read` turns
 * what was recognised into fields. Both tests share `requestOcr` and set its outcome before they
 * upload.
 */
import { expect, it, vi } from 'vitest'
import { ref } from 'vue'
import type { Form } from './useForm'
import { useStoreChangeForm } from './useStoreChangeForm'
import type { OcrResult } from '@/api/external'
import { notice } from '@/shell/message'

vi.mock('@/utils/useUpload', () => ({
  storeFile: async ({ name }: File) => ({ url: `/oss/${name}`, name, attachId: 7 }),
}))
/**
 * Hoisted, because `vi.mock` is moved above the imports and its factory needs this function.
 */
const requestOcr = vi.hoisted(() => vi.fn())
vi.mock('@/api/external', () => ({ requestOcr }))

const front = { url: '/oss/front.PNG', name: 'front.PNG', extname: 'PNG', fileType: 'image' }
const photo = new File([''], 'front.PNG')
/**
 * A missing name or number becomes an empty text, and `other` is a field that the record lacks:
 * neither may reach the record.
 */
const read = ({ name = '', number = '' }: OcrResult) => ({
  legalPersonName: name,
  legalPersonIdcard: number,
  other: 1,
})

it('keeps the picture and takes over what was read, but never emptiness or a field of another section', async () => {
  const record = ref<object>({
    legalPersonName: '',
    legalPersonIdcard: '3301',
    legalPersonIdCardImageUrls: ['old'],
  })
  const { uploadAndOcrIdentify } = useStoreChangeForm(record, {} as Form, read)
  // No number was read, so '3301' has to survive the empty one.
  requestOcr.mockResolvedValue({ code: 200, success: true, data: [{ type: 'front', name: '王海涛' }] })
  await uploadAndOcrIdentify(photo, 'id-card-front', 'front')
  expect(requestOcr).toHaveBeenCalledWith({
    taskItem: [{ url: front.url, dataId: '7' }],
    cardType: 'id-card-front',
  })
  expect(record.value).toEqual({
    legalPersonName: '王海涛',
    legalPersonIdcard: '3301',
    idCardFrontUrl: [front],
    legalPersonIdCardImageUrls: ['old', front],
  })
})

it('keeps the picture of a document that cannot be read', async () => {
  const record = ref({})
  const { uploadAndOcrIdentify } = useStoreChangeForm(record, {} as Form, read)
  requestOcr.mockRejectedValue(new Error('offline'))
  // The caller still gets the error, although the picture is kept.
  await expect(uploadAndOcrIdentify(photo, 'id-card-front', 'actual')).rejects.toThrow('offline')
  expect([record.value, notice.value]).toEqual([{ actualControllerOcr: [front] }, undefined])
})
