import AdvisorSheet from './AdvisorSheet.vue'
import { completionBody } from './bodies'
import { confirmTowingFee } from './towingFee'
import { useNotes } from './useNotes'
import type { WorkOrder } from './useWorkOrder'
import { completeWorkOrder } from '@/api/aftersaleWorkOrderDetail'
import { fetchStoreServiceAdvisors } from '@/api/aftersaleWorkOrderSupport'
import { serviceType, towedBy, workOrderStatus } from '@/components/workOrder/status'
import { t } from '@/locale'
import { findLocation } from '@/shell/location'
import { confirm, toast, toastSuccess } from '@/shell/message'
import { openSheet } from '@/shell/sheets'
import { dataOf } from '@/signin/reply'
import { RequestError } from '@/signin/request'
import { needAnswer, needLoaded, optional, settled } from '@/utils/sources'
import { useSubmit } from '@/utils/useSubmit'

const kinds = {
  service: {
    step: 'serviceCompleted',
    completedMode: 1,
    leadsTo: workOrderStatus.completed,
    question: 'workOrder.completion.service',
    done: 'ticketDetail.serviceCompleted',
  },
  consultation: {
    step: 'consultationCompleted',
    completedMode: 2,
    leadsTo: workOrderStatus.closed,
    question: 'workOrder.completion.consultation',
    done: 'ticketDetail.consultationCompleted',
  },
} as const

/** Completes an order. If the towing fee is missing, it shows the tab where it is entered. */
export function useCompletion(order: WorkOrder, showProcessing: () => void) {
  const { askForFaultPhotos } = useNotes(order)

  async function findAdvisors() {
    const storeCode = order.head.data!.storeCode || order.info.storeCode
    if (!storeCode) return undefined
    return fetchStoreServiceAdvisors({ storeCode })
      .then(dataOf)
      .catch((error: RequestError) => error.claim())
  }

  /**
   * Asks for an advisor. If the store has none, the completion continues without one; if they could not be loaded, only
   * if the user agrees. Closing the sheet cancels it.
   */
  async function chooseAdvisor(finding: ReturnType<typeof findAdvisors>) {
    const advisors = await finding
    if (advisors instanceof RequestError) {
      const { msg } = (advisors.reply ?? {}) as { msg?: string }
      const reason = msg || t('workOrder.completion.noAdvisors')
      await confirm(`${reason}\n${t('workOrder.completion.withoutAdvisor')}`)
      return undefined
    }
    return advisors?.length ? openSheet(AdvisorSheet, { advisors }) : undefined
  }

  return useSubmit(
    async (kind: keyof typeof kinds) => {
      const { step, completedMode, leadsTo, question, done } = kinds[kind]
      await needLoaded(order.head, order.detail)
      const isTowedOutside = order.standing.method === towedBy.outsider
      if (isTowedOutside) {
        await needLoaded(order.rescue)
        await needAnswer(order.invoices)
        if (!Number(order.fee)) {
          showProcessing()
          return toast(t('ticketDetail.thirdPartyTowageFeeRequired'))
        }
      }

      const isRescue = kind === 'service' && order.standing.type === serviceType.rescue
      if (isTowedOutside && isRescue && (await confirmTowingFee(order)))
        await order.saveAside('ticketDetail.saveSuccess')
      await settled(order.bill)

      // found while the user reads the question
      const advisors = findAdvisors()
      await confirm(t(question), {
        title: t('common.tips'),
        icon: 'warning',
        confirmText: t('ticketDetail.confirm'),
      })
      const advisor = await chooseAdvisor(advisors)
      const found = await findLocation()
      const position = typeof found === 'object' ? found : undefined

      // the order can be completed without its bill
      const bill = order.bill.data && !order.bill.error ? [optional(order.bill)] : []
      const completion = await order.take(
        step,
        completeWorkOrder,
        () => completionBody(order.head.data!, order.base, { completedMode, advisor, position }),
        {
          leadsTo,
          over: [order.head, ...bill],
          // a colleague may have added a part
          sees: () => Number(order.bill.data?.serviceTotalFee) || 0,
        },
      )
      const monitoredPart = completion?.oldPartCode
      if (kind === 'service' && monitoredPart) await askForFaultPhotos(monitoredPart)
      else toastSuccess(t(done))
    },
    // a completed order takes no more photos
    { loading: t('common.processing'), closing: true },
  )
}
