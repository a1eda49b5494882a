/*
 * Opens the forms for the two things a store can send about a task, a reply and an appeal, and
 * shows a toast when they have been sent. A reply to a delivery problem may get extra fields,
 * depending on the user's post, and its text is then composed from them. Both writes come with a
 * check that recognises their own entry in the task. The reply does so by counting equal texts,
 * the appeal by reading the second record of the task shown.
 */
import { reactive } from 'vue'
import { barAction, deliveryReply, isDeliveryCase } from './rules'
import type { TaskAttachment } from '@/api/aftersaleJudgement'
import {
  fetchTaskWorkDetail,
  replyTaskProcessRecord,
  submitResponsibilityComplaint,
  type TaskOrderRecord,
  type TaskReply,
} from '@/api/aftersaleTaskOrder'
import { fetchStockQuantity } from '@/api/stock'
import { fillIn } from '@/components/form/fillIn'
import type { Field, Fields } from '@/components/form/useForm'
import { asAttachment, unlimited } from '@/components/workOrder/attachments'
import { holdsPost } from '@/components/workOrder/posts'
import { t } from '@/locale'
import { toast } from '@/shell/message'
import { dataOf } from '@/signin/reply'
import { ownName, useDict } from '@/utils/useDict'
import type { Latest } from '@/utils/useLatest'
import { useSubmit } from '@/utils/useSubmit'
import { noneIfRefused, useWrite } from '@/utils/useWrite'

type Stocks = Pick<TaskReply, 'merchantStock' | 'storeStock'>

const key = (name: string) => `taskOrder.taskReplyForm.${name}`

const filesRow = (accept: 'file' | 'image'): Field<'attachmentDTOList'> => ({
  name: 'attachmentDTOList',
  label: key('uploadFiles'),
  tip: key('fileTips'),
  kind: 'files',
  accept: [accept],
  entry: asAttachment,
  ...unlimited,
})

/**
 * Starts both requests without waiting for them and puts the results into the given object. That
 * object has to be reactive, or an open form would not notice a number that comes later.
 */
function lookUpStocks(task: TaskOrderRecord, stocks: Stocks) {
  async function lookUp(name: keyof Stocks, ownerCode: string | null | undefined, wareHouseType: '1' | '2') {
    // Without an owner's code nothing is requested and the stock stays undefined.
    if (!ownerCode) return
    const reply = await fetchStockQuantity({ ownerCode, wareHouseType, applicableModel: task.productModel })
    stocks[name] = dataOf(reply)?.stockQuantity ?? undefined
  }
  // the reply can also be sent without the stock
  lookUp('merchantStock', task.merchantCode, '1').catch(() => undefined)
  lookUp('storeStock', task.storeCode, '2').catch(() => undefined)
}

/** The store's actions for a task. The task is also reloaded after a refusal, since a colleague may have handled it. */
export function useTaskActions(shown: Latest<TaskOrderRecord | null, never[]>) {
  const write = useWrite()
  const dict = useDict(['responsible_party'])

  // The stock is passed in instead of being kept here, so each call builds the rows with the
  // current numbers.
  const deliveryRows = ({ storeStock, merchantStock }: Stocks): Fields<TaskReply> => [
    {
      name: 'storeStock',
      label: key('storeInventory'),
      value: storeStock,
      view: true,
      placeholder: key('storeInventoryPlaceholder'),
    },
    {
      name: 'merchantStock',
      label: key('agentInventory'),
      value: merchantStock,
      view: true,
      placeholder: key('agentInventoryPlaceholder'),
    },
    {
      name: 'responsibleParty',
      label: key('responsibleParty'),
      kind: 'select',
      options: dict.options('responsible_party'),
      required: 'reviews.task.noParty',
    },
    {
      name: 'deliveryDate',
      label: key('expectedDeliveryDate'),
      kind: 'date',
      required: 'reviews.task.noDate',
    },
  ]

  // Sends a reply and reloads the task whether the write succeeds or fails. The reload is not
  // awaited, so it does not hold up the form.
  function send(reply: TaskReply) {
    const { taskNo, replyContent } = reply
    // Trims both sides, so a text still matches if the backend has removed spaces at its ends.
    const countOf = async (content: string) =>
      (dataOf(await fetchTaskWorkDetail({ taskNo }))?.taskProcessRecordVOList ?? []).filter(
        one => one.replyContent?.trim() === content.trim(),
      ).length
    // replies have no id: this one has arrived if there is one more with the same text, which the backend may have trimmed
    return write(replyTaskProcessRecord, reply, {
      key: `reply to task ${taskNo}`,
      name: replyContent,
      // Has to be counted before the write. If the task already has two replies "ok", a count of 3
      // afterwards means that this one arrived, and 2 means that it did not.
      before: async () => ({ replyContent, count: await countOf(replyContent) }),
      arrived: async before => (await countOf(before.replyContent)) > before.count,
    }).finally(() => void shown.retry())
  }

  const reply = useSubmit(async (task: TaskOrderRecord) => {
    const record: TaskReply = { taskNo: task.taskNo ?? '', replyContent: '', attachmentDTOList: [] }
    // Reactive, because the post and the stocks become known after this object has been created,
    // and the fields depend on both.
    const delivery = reactive({ isAsked: false, stocks: {} as Stocks })
    // Not awaited, so a slow stock request does not delay the form.
    if (isDeliveryCase(task)) void lookUpStocks(task, delivery.stocks)

    /**
     * Checks the user's post. The form waits for it, because it decides which fields are required. If the backend
     * refuses it, the form is the plain one.
     */
    async function checkPost() {
      // The select needs the options of the dictionary, so both are awaited together. The catch
      // covers the post alone: if the dictionary fails to load, this check fails too.
      const [isAsked] = await Promise.all([holdsPost('is_ba').catch(noneIfRefused), dict.load()])
      delivery.isAsked = !!isAsked
      return record
    }
    // The composed text should contain the party's name. If none is found, the code takes its
    // place.
    const partyOf = async ({ responsibleParty = '' }: TaskReply) =>
      (await ownName('responsible_party', responsibleParty)) || responsibleParty

    await fillIn({
      title: t(key('replyTaskOrder')),
      record,
      load: isDeliveryCase(task) ? checkPost : undefined,
      // A function, so that it reads the post and the stocks as they are when it is called, not as
      // they were when the form was opened.
      fields: () => [
        ...(delivery.isAsked ? deliveryRows(delivery.stocks) : []),
        {
          name: 'replyContent',
          label: 'reviews.task.replyContent',
          multiline: true,
          maxlength: 300,
          placeholder: key('placeholder'),
          required: true,
        },
        filesRow('file'),
      ],
      confirmText: t(key('submit')),
      // The order of the spreads matters: the composed text must come after the draft to replace
      // what the user typed. With party A, day 2026-03-10 and the text "ok", it becomes "交付问题责任方:
      // A, 预计交货日期: 2026-03-10, ok". For the plain form the typed text is sent as it is.
      save: async draft =>
        send({
          ...draft,
          ...delivery.stocks,
          ...(delivery.isAsked && { replyContent: deliveryReply(draft, await partyOf(draft)) }),
        }),
    })
    // Reached only if fillIn resolves, so a form that ends with an error shows no success.
    toast(t('common.submitSuccess'))
  })

  const complaint = useSubmit(async ({ taskNo }: TaskOrderRecord) => {
    await fillIn({
      title: t('reviews.task.appealTitle'),
      record: { taskNo: taskNo ?? '', approvalComments: '', attachmentDTOList: [] as TaskAttachment[] },
      fields: () => [
        {
          name: 'approvalComments',
          label: 'reviews.task.appealReason',
          multiline: true,
          maxlength: 100,
          placeholder: 'reviews.task.appealHint',
        },
        filesRow('image'),
      ],
      confirmText: t('common.submit'),
      save: appeal =>
        write(submitResponsibilityComplaint, appeal, {
          key: `appeal in task ${taskNo}`,
          over: shown,
          // The same rule that offers the button in the bar, applied to the task as it is shown by
          // then. As soon as there is a second record, an appeal is no longer possible.
          open: () => barAction(shown.data!, 'result') === 'complaint',
          // The appeal is the second record. Comparing its comments tells this appeal from one
          // that a colleague has sent with another text.
          arrived: () =>
            shown.data!.taskResponsibilityRecordVOList?.[1]?.approvalComments === appeal.approvalComments,
        }),
    })
    toast(t('common.submitSuccess'))
  })

  // The names are the ones barAction returns, so its result can be used as a key here.
  return {
    reply: { text: 'taskOrder.taskDetail.replyTaskOrder', run: reply },
    complaint: { text: 'taskOrder.taskDetail.responsibilityAppeal', run: complaint },
  }
}
