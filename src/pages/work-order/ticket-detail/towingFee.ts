import type { WorkOrder } from './useWorkOrder'
import { checkNonRepair, confirmThirdPartyProof } from '@/api/aftersaleRescue'
import { t } from '@/locale'
import { confirm } from '@/shell/message'
import { dataOf } from '@/signin/reply'
import type { RequestError } from '@/signin/request'
import { optional } from '@/utils/sources'
import { gotNoAnswer } from '@/utils/useWrite'

/**
 * Makes sure that the fee of an external towing service is proven and confirmed. Returns true if the user has just
 * confirmed it.
 */
export async function confirmTowingFee(order: WorkOrder) {
  const { richOrderCode } = order
  await checkNonRepair({ richOrderCode })
    .then(dataOf)
    .catch((error: unknown) => {
      // a network failure says nothing about the fee
      if (!gotNoAnswer(error)) (error as RequestError).message = t('workOrder.completion.feeIncomplete')
      throw error
    })
  if (order.standing.feeConfirmed) return false
  // what the user confirms is the fee on the screen
  const seen = Number(order.fee)
  await confirm(t('workOrder.completion.confirmFee'), {
    title: t('common.tips'),
    icon: 'warning',
    confirmText: t('ticketDetail.confirm'),
  })
  await order.actOnLatest(
    confirmThirdPartyProof,
    { richOrderCode },
    {
      over: [order.head, order.rescue, optional(order.invoices)],
      open: () => !order.standing.feeConfirmed && Number(order.fee) === seen,
      arrived: () => order.standing.feeConfirmed,
    },
  )
  return true
}
