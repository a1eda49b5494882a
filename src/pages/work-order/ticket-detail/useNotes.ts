import type { WorkOrder } from './useWorkOrder'
import {
  fetchServiceFeedbackTable,
  saveServiceCompleteFeedback,
  type NewFeedback,
} from '@/api/aftersaleFeedback'
import type { NewAttachment } from '@/api/aftersaleRescue'
import { fillIn } from '@/components/form/fillIn'
import { asAttachment, unlimited } from '@/components/workOrder/attachments'
import { t } from '@/locale'
import { toastSuccess } from '@/shell/message'
import { dataOf } from '@/signin/reply'
import { useWrite } from '@/utils/useWrite'

export function useNotes(order: WorkOrder) {
  const { richOrderCode } = order
  const write = useWrite()

  function sendNote<Note extends NewFeedback>(call: (note: Note) => Promise<unknown>, note: Note) {
    const countOf = async (content: string) =>
      (dataOf(await fetchServiceFeedbackTable({ richOrderCode })) ?? []).filter(
        one => (one.content ?? '').trim() === content.trim(),
      ).length
    // notes have no id: this one has arrived if there is one more with the same text, which the backend may have trimmed
    return order.after(
      write(call, note, {
        key: `note on ${richOrderCode}`,
        name: note.content,
        before: async () => ({ content: note.content, count: await countOf(note.content) }),
        arrived: async ({ content, count }) => (await countOf(content)) > count,
      }),
      [],
    )
  }

  /** Asks for photos if a part that the maker monitors was replaced. */
  async function askForFaultPhotos(code: string) {
    await fillIn({
      title: t('workOrder.notes.faultTitle'),
      record: { photos: [] as NewAttachment[] },
      fields: () => [
        {
          name: 'photos',
          label: t('workOrder.notes.faultRequest', { code }),
          kind: 'files',
          placeholder: 'workOrder.notes.upload',
          entry: asAttachment,
          ...unlimited,
        },
      ],
      confirmText: t('common.submit'),
      save: ({ photos }) =>
        sendNote(saveServiceCompleteFeedback, {
          richOrderNo: richOrderCode,
          content: `物料${code}于重点监控产品，请上传故障现象`,
          feedbackType: '3',
          ext: code,
          attachmentDtoList: photos,
        }),
    })
    toastSuccess(t('common.subSuccess'))
  }

  return { sendNote, askForFaultPhotos }
}
