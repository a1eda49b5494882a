import type { Ref } from 'vue'
import { Incomplete, type Form } from './useForm'
import type { CardType, OcrResult } from '@/api/external'
import type { DictionaryItem } from '@/api/system'
import { imageEntry } from '@/components/dossier/photoField'
import { recognise, worthWriting } from '@/components/dossier/recognition'
import { t } from '@/locale'
import { hideLoading, showLoading, toast, toastSuccess } from '@/shell/message'
import { storeFile } from '@/utils/useUpload'

const say = (key: string) => t(`storeChange.detail.relocationForm.${key}`)

/** Whose document it is, and which side of it. */
type DocumentKind = 'actual' | 'bank' | 'front' | 'back' | 'business'
type ReadFields = (document: OcrResult, kind: DocumentKind, record: object) => object | false

/** What the sections of a store change share. `readFields` turns a recognised document into fields of their record. */
export function useStoreChangeForm(record: Ref<object>, form: Form, readFields: ReadFields) {
  async function validate() {
    try {
      await form.validate()
      return true
    } catch (error) {
      // the section may be folded
      if (error instanceof Incomplete) toast(error.message)
      throw error
    }
  }

  const transformDictData = (items?: DictionaryItem[]) =>
    (items ?? []).map(({ dictKey, dictValue }) => ({ value: dictKey, label: dictValue }))

  async function send(file: File) {
    showLoading(say('uploading'))
    return storeFile(file).finally(hideLoading)
  }

  async function uploadFileToServer(file: File) {
    const stored = await send(file)
    toastSuccess(say('uploadSuccess'))
    return imageEntry(stored)
  }

  /** The picture stays in the record, whatever can be read from it. */
  async function uploadAndOcrIdentify(file: File, cardType: CardType, kind: DocumentKind) {
    const stored = await send(file)
    place(imageEntry(stored), cardType, kind)

    showLoading(say('recognizing'))
    const documents = await recognise(stored.url, cardType, stored.attachId ?? Date.now()).finally(
      hideLoading,
    )
    if (!documents.length) return toast(say('noValidInfoRecognized'))
    for (const document of documents)
      Object.assign(
        record.value,
        worthWriting(readFields(document, kind, record.value) || {}, record.value, true),
      )
    toastSuccess(say('recognitionSuccess'))
  }

  function place(image: ReturnType<typeof imageEntry>, cardType: CardType, kind: DocumentKind) {
    const fields = record.value as Record<string, unknown[] | undefined>
    if (cardType === 'bank-card') fields.paymentBankAccountOcr = [image]
    else if (cardType === 'id-card-back') fields.idCardBackUrl = [image]
    else if (cardType === 'business-license') fields.businessLicenseUrl = fields.businessLicenseUrls = [image]
    else if (kind === 'actual') fields.actualControllerOcr = [image]
    else {
      fields.idCardFrontUrl = [image]
      fields.legalPersonIdCardImageUrls = [...(fields.legalPersonIdCardImageUrls ?? []), image]
    }
  }

  return {
    validate,
    getFormData: () => record.value,
    transformDictData,
    uploadFileToServer,
    uploadAndOcrIdentify,
  }
}
