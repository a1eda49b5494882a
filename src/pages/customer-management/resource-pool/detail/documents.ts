import { key, type ProspectForm } from './record'
import type { ProspectAttachment } from '@/api/beforesaleProspect'
import { photoField, type Photos } from '@/components/dossier/photoField'
import type { Recognised } from '@/components/dossier/recognition'
import { fileExtension } from '@/utils/fileEntry'
import { sameCode } from '@/utils/sameCode'
import type { StoredFile } from '@/utils/useUpload'

export const attachmentOf = (
  attachType: string,
  { url, name, storedName }: StoredFile,
): ProspectAttachment => ({
  extension: fileExtension(name) || (attachType === '3' ? 'pdf' : 'jpg'),
  attachType,
  attachLink: url,
  attachName: storedName ?? name,
  originalName: name,
})

/**
 * Updates the list of documents after a slot got a picture or lost the one with the address `before`. The sides of the
 * identity card are recognised by their order, so each is placed before all others except the front.
 */
export function placeDocument(
  form: ProspectForm,
  type: string,
  file: StoredFile | undefined,
  before: string,
) {
  const isCard = (one: ProspectAttachment) => type === '2' && sameCode(one.attachType, type)
  const list = form.resourcePoolAttachList.filter(one =>
    isCard(one) ? one.attachLink !== before : !sameCode(one.attachType, type),
  )
  const at = list.findIndex(one => isCard(one) && one.attachLink !== form.idCardFront)
  if (file) list.splice(at < 0 ? list.length : at, 0, attachmentOf(type, file))
  form.resourcePoolAttachList = list
}

/** Ignores a picture of the wrong side. */
function readCard({ side, name, birth, firstDay = '', lastDay = '' }: Recognised, slot: number) {
  if (slot === 0) return side === 'back' ? {} : { bossName: name, birthDate: birth }
  return side && side !== 'front' ? { idCardValidStartDate: firstDay, idCardValidEndDate: lastDay } : {}
}

const keyOf = (name: string) => key(`documents.${name}`)

/** The rows of the three documents. */
export function documentFields(form: ProspectForm) {
  const row = (type: string, words: { label: string; tip?: string }, photos: Photos<ProspectForm>) =>
    photoField(form, words, {
      ...photos,
      dataId: '1',
      placed: (_slot, file, before) => placeDocument(form, type, file, before),
      texts: {
        add: keyOf('upload'),
        stored: keyOf('uploaded'),
        failed: keyOf('uploadFailed'),
        ...photos.texts,
      },
    })

  return {
    licence: row(
      '1',
      { label: keyOf('licence'), tip: keyOf('licenceTip') },
      {
        slots: [{ name: 'businessLicense', cardType: 'business-license' }],
        read: ({ company, address }) => ({ companyName: company, address }),
        texts: { filled: keyOf('licenceRead') },
      },
    ),
    idCard: row(
      '2',
      { label: keyOf('idCard') },
      {
        slots: [
          { name: 'idCardFront', caption: keyOf('front'), cardType: 'id-card-front' },
          { name: 'idCardBack', caption: keyOf('back'), cardType: 'id-card-back' },
        ],
        together: true,
        read: readCard,
        texts: {
          filled: read => keyOf(read.bossName || read.birthDate ? 'frontRead' : 'backRead'),
          unread: keyOf('unread'),
          full: keyOf('idCardFull'),
        },
      },
    ),
    creditReport: row(
      '3',
      { label: keyOf('creditReport') },
      { slots: [{ name: 'creditReport' }], texts: { add: keyOf('tapToUpload') } },
    ),
  }
}
