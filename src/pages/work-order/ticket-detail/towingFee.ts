import type { WorkOrder } from './useWorkOrder'
import { checkNonRepair, confirmThirdPartyProof } from '@/api/aftersaleRescue'
import { t } from '@/locale'
import { confirm } from '@/shell/message'
import { dataOf } from '@/signin/reply'
import type { RequestError } from '@/signin/request'
import { gotNoAnswer } from '@/utils/useWrite'

/** Goes on only with an outside towing fee that is proven and confirmed. True if the user confirmed it just now. */
export async function confirmTowingFee(order: WorkOrder) {
  const { richOrderCode } = order
  await checkNonRepair({ richOrderCode })
    .then(dataOf)
    .catch((error: unknown) => {
      // a lost network says nothing about the fee
      if (!gotNoAnswer(error)) (error as RequestError).message = t('workOrder.completion.feeIncomplete')
      throw error
    })
  if (order.standing.feeConfirmed) return false
  order.endIfLeft()
  await confirm(t('workOrder.completion.confirmFee'), {
    title: t('common.tips'),
    icon: 'warning',
    confirmText: t('ticketDetail.confirm'),
  })
  await order.actOnLatest(
    confirmThirdPartyProof,
    { richOrderCode },
    { over: order.head, open: () => !order.standing.feeConfirmed, step: 'confirmFee' },
  )
  return true
}
