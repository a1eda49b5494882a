import { computed, reactive } from 'vue'
import { barActions, menuActions, type Action } from './rules'
import { awaitsCode } from './service/lineViews'
import RightsSheet from './service/RightsSheet.vue'
import { useCompletion } from './useCompletion'
import { useSteps } from './useSteps'
import type { WorkOrder } from './useWorkOrder'
import { t } from '@/locale'
import { toastSuccess } from '@/shell/message'
import { openSheet } from '@/shell/sheets'
import { useSubmit } from '@/utils/useSubmit'

export interface ActionButton {
  /** A text's key. */
  text: string
  /** Without this right, the button is hidden. */
  permission: string
  /** "done" is a next step; the others are less prominent. */
  cls: 'confirm' | 'done' | 'cancel'
  handler: () => unknown
}

const button = (text: string, right: string, cls: ActionButton['cls']) => ({
  text,
  permission: `workOrder:${right}`,
  cls,
})

const buttons: Record<Action, Omit<ActionButton, 'handler'>> = {
  save: button('common.save', 'saveDetail', 'confirm'),
  dispatchToStore: button('ticketDetail.dispatchToStore', 'dispatchToStore', 'confirm'),
  assignWork: button('ticketDetail.assignWork', 'assign', 'done'),
  startProcessing: button('ticketDetail.startProcessing', 'startProcessing', 'done'),
  consultationCompleted: button('ticketDetail.consultationComplete', 'consultationComplete', 'confirm'),
  serviceCompleted: button('ticketDetail.serviceComplete', 'serviceComplete', 'done'),
  markVehiclePickedUp: button('ticketDetail.receivedOrRescued', 'receivedOrRescued', 'done'),
  markVehicleDispatched: button('ticketDetail.vehicleDispatched', 'vehicleDispatched', 'done'),
  returnToProcessing: button('ticketDetail.reopenTicket', 'reopenTicket', 'confirm'),
  cancelWorkOrderRequest: button('ticketDetail.handleCancelApplication', 'cancelService', 'done'),
  cancelService: button('ticketDetail.cancelService', 'cancelService', 'confirm'),
}

/** The buttons in the bar and the menu, depending on the order's state. */
export function useActions(order: WorkOrder, page: { showProcessing(): void; askToCancel(): void }) {
  const save = useSubmit(
    async () => {
      await order.save()
      toastSuccess(t('ticketDetail.saveSuccess'))
    },
    { loading: t('common.saving') },
  )
  const complete = useCompletion(order, page.showProcessing)

  const handlers: Record<Action, () => unknown> = {
    save,
    ...useSteps(order, page.showProcessing),
    consultationCompleted: () => complete('consultation'),
    serviceCompleted: () => complete('service'),
    cancelWorkOrderRequest: page.askToCancel,
    cancelService: page.askToCancel,
  }
  const buttonFor = (action: Action): ActionButton => ({
    ...buttons[action],
    async handler() {
      await handlers[action]()
      // until the order has been reloaded, the bar still offers the last step
      if (action !== 'save') await order.renewed()
    },
  })

  const forRights = (name: string, redeemOnly: boolean): ActionButton => ({
    ...button(`ticketDetail.${name}`, name, redeemOnly ? 'cancel' : 'done'),
    handler: () => openSheet(RightsSheet, { order, redeemOnly }),
  })
  const rights = computed(() =>
    order.usages.data?.some(awaitsCode)
      ? [forRights('rightsConfirm', false), forRights('rightsUsage', true)]
      : [],
  )

  return reactive({
    save,
    // the rights come first, so that the next step is the main action
    bar: computed(() => [...rights.value, ...barActions(order.standing).map(buttonFor)]),
    menu: computed(() => menuActions(order.standing).map(buttonFor)),
  })
}
