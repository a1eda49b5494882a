import { expect, it, vi } from 'vitest'
import { changePhotos } from './useStoreChangeForm'
import type { Taken } from '@/components/dossier/DocumentPhotos.vue'
import { photoField } from '@/components/dossier/photoField'
import { normaliseRecognition } from '@/components/dossier/recognition'
import { t } from '@/locale'
import { toast, toastSuccess } from '@/shell/message'

vi.mock('@/shell/message')

const before = { idCardFrontUrl: '', legalPersonName: '', legalPersonIdcard: '3301' }

function take(outcome: Partial<Taken>) {
  const record: Record<string, unknown> = { ...before }
  const field = photoField(
    record,
    { label: '' },
    {
      ...changePhotos,
      slots: [{ name: 'idCardFrontUrl', cardType: 'id-card-front' }],
      read: ({ name, number = '' }) => ({ legalPersonName: name, legalPersonIdcard: number, other: 1 }),
    },
  )
  if (field.kind === 'custom')
    field.draw({ view: false }).props!.onTaken([{ slot: 0, file: { url: '/front.png' }, ...outcome }], true)
  return record
}

it('keeps the picture and takes over what was read, but never emptiness or a field of another section', () => {
  expect(take({ documents: [normaliseRecognition({ type: 'front', name: '王海涛' })] })).toEqual({
    idCardFrontUrl: '/front.png',
    legalPersonName: '王海涛',
    legalPersonIdcard: '3301',
  })
  expect(toastSuccess).toHaveBeenLastCalledWith(t(changePhotos.texts.filled))
})

it.each([
  [undefined, changePhotos.texts.unread],
  ['', changePhotos.texts.readFailed('')],
  ['证件已过期', '证件已过期'],
])('keeps the picture of a document that cannot be read (refused: %s)', (readFailed, said) => {
  expect(take({ documents: [], readFailed })).toEqual({ ...before, idCardFrontUrl: '/front.png' })
  expect(toast).toHaveBeenLastCalledWith(t(said))
})
