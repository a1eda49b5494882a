/*
 * Loads the evaluations of an order, keeps one of them selected and offers its appeal and review
 * buttons. A load clears the selection and then selects the first row of the reply, so the
 * buttons, which are computed from the selection, are gone in between. Both actions send their
 * call through `write` inside `order.after`, with an `arrived` check that looks for the effect of
 * the call in the evaluations.
 */
import { computed, reactive, ref, watch } from 'vue'
import type { ActionButton } from '../useActions'
import type { WorkOrder } from '../useWorkOrder'
import { isNegative, offersAppeal, offersReview } from './rules'
import {
  approveServiceEvaluation,
  fetchServiceEvaluationList,
  submitEvaluationAppeal,
  type AppealAttachment,
  type ServiceEvaluationRecord,
} from '@/api/aftersaleEvaluation'
import { fillIn } from '@/components/form/fillIn'
import { asAttachment, unlimited } from '@/components/workOrder/attachments'
import { judgeEvaluation } from '@/components/workOrder/judgementSheet'
import { t } from '@/locale'
import { alert, Cancelled, toast, toastSuccess } from '@/shell/message'
import { failsWith } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import { useLatest } from '@/utils/useLatest'
import { useSubmit } from '@/utils/useSubmit'
import { useWrite } from '@/utils/useWrite'

/** The evaluations of the order, the selected one, and its actions. They are loaded when their tab is opened. */
export function useEvaluations(order: WorkOrder) {
  // Shared by the list and the review, which reads the evaluations again without touching the list
  // or the selection.
  const fetchAll = () => fetchServiceEvaluationList({ orderNo: order.orderCode, evaluationType: '1' })
  const selectedId = ref<string>()
  const list = useLatest(
    () => {
      // no actions while the evaluations are being reloaded
      selectedId.value = undefined
      return fetchAll()
    },
    rows => (selectedId.value = rows?.[0]?.id),
  )
  // A new round reloads the list only if it has been loaded before. While it is idle, the first
  // load is left to the opening of the tab.
  watch(
    () => order.round,
    () => list.state !== 'idle' && list.retry(),
  )
  // Only the id is stored, so this is the record of the current list, or undefined if the id is no
  // longer in it.
  const selected = computed(() => list.data?.find(({ id }) => id === selectedId.value))
  const toggle = (id: string) => (selectedId.value = id === selectedId.value ? undefined : id)

  const write = useWrite()

  const appeal = useSubmit(async (evaluation: ServiceEvaluationRecord) => {
    // The button depends on the approval status alone, so an evaluation that is not negative is
    // turned away here, before the form opens.
    if (!isNegative(evaluation)) return toast(t('reviews.appeal.needless'))
    await fillIn({
      title: t('reviews.appeal.title'),
      record: { id: evaluation.id, appealReason: '', attachmentList: [] as AppealAttachment[] },
      fields: () => [
        {
          name: 'appealReason',
          label: 'ticketDetail.serviceEvaluation.appealReason',
          multiline: true,
          maxlength: 500,
          placeholder: 'ticketDetail.enterAppealReason',
          required: 'ticketDetail.enterAppealReason',
        },
        {
          name: 'attachmentList',
          label: 'ticketDetail.attachment',
          kind: 'files',
          accept: ['file'],
          entry: file => ({ ...asAttachment(file), bizType: 'CANCEL_ORDER', uid: Date.now() }),
          ...unlimited,
        },
      ],
      toast: true,
      confirmText: t('common.submit'),
      save: body =>
        order.after(
          write(submitEvaluationAppeal, body, {
            key: `evaluation ${evaluation.id}`,
            over: list,
            // The appeal is only open while the evaluation is still listed and still offers one.
            open: () => list.data?.some(one => one.id === evaluation.id && offersAppeal(one)),
            // The submitted reason on the evaluation shows that the appeal has arrived.
            arrived: () =>
              list.data?.some(one => one.id === evaluation.id && one.appealReason === body.appealReason),
          }),
          [],
        ),
    })
  })

  const review = useSubmit(async (evaluation: ServiceEvaluationRecord) => {
    // The number of entries tells how many reviews there have been.
    const judgements = (one?: ServiceEvaluationRecord) => one?.responsibilityList?.length ?? 0
    const readAgain = async () => dataOf(await fetchAll())?.find(({ id }) => id === evaluation.id)

    /**
     * Makes sure that there has been no other review. The call does not say which round it is for, so after a
     * colleague's first review it would count as the second.
     */
    async function checkRound() {
      const latest = await readAgain()
      // If the dialog was opened with 1 entry and there are now 2, a colleague was faster.
      // `Cancelled` then ends the action before the call is sent.
      if (latest && offersReview(latest) && judgements(latest) > judgements(evaluation)) {
        await alert(t('reviews.judgement.overtaken'))
        throw new Cancelled()
      }
      // This count reaches `arrived` as `before`. If the evaluation is not found, the count from
      // the opening of the dialog is used.
      return judgements(latest ?? evaluation)
    }

    await judgeEvaluation(evaluation, body =>
      order.after(
        // a repeated call would count as the second review
        write(approveServiceEvaluation, body, {
          key: `review ${evaluation.id}`,
          before: checkRound,
          async arrived(before) {
            const latest = await readAgain()
            // The comment alone proves nothing, since an earlier review may have the same words.
            // The list must also have grown, for example from 1 entry to 2.
            const mine = latest?.responsibilityList?.at(-1)?.approvalComments === body.approvalComments
            return mine && judgements(latest) > before
          },
        }).catch(failsWith(t('common.submitFailed'))),
        [],
      ),
    )
    toastSuccess(t('reviews.judgement.sent'))
  })

  const actions = [
    { text: 'negativeReviewAppeal', right: 'appeal', offered: offersAppeal, run: appeal },
    { text: 'appealApproval', right: 'appealApproval', offered: offersReview, run: review },
  ]
  const buttons = computed((): ActionButton[] => {
    const evaluation = selected.value
    if (!evaluation) return []
    return actions
      .filter(({ offered }) => offered(evaluation))
      .map(({ text, right, run }) => ({
        text: `ticketDetail.${text}`,
        permission: `workOrder:${right}`,
        cls: 'done',
        // The handler keeps the evaluation for which the button was made, even if the selection
        // changes later.
        handler: () => run(evaluation),
      }))
  })

  return reactive({ list, selected, toggle, buttons })
}

export type Evaluations = ReturnType<typeof useEvaluations>
