import { dispatchBody } from './bodies'
import type { WorkOrder } from './useWorkOrder'
import {
  dispatchWorkOrderToStore,
  reopenWorkOrder,
  reportVehicleDispatched,
  reportVehiclePickedUp,
  startWorkOrderProcessing,
  type PickupPlace,
} from '@/api/aftersaleWorkOrderDetail'
import { bookedAt } from '@/components/workOrder/appointment'
import { useStorePicker } from '@/components/workOrder/pickStore'
import TimeSlotSheet from '@/components/workOrder/TimeSlotSheet.vue'
import { serviceMode, workOrderStatus } from '@/components/workOrder/status'
import { assignedIn } from '@/components/workOrder/ticketLink'
import { t } from '@/locale'
import { explainLocationSettings, findLocation } from '@/shell/location'
import { confirm, decide, toast, toastSuccess } from '@/shell/message'
import { openPage } from '@/shell/pages'
import { openSheet } from '@/shell/sheets'
import { listOf } from '@/utils/listOf'
import { hasSame } from '@/utils/sameFields'
import { needLoaded, optional } from '@/utils/sources'
import { useSubmit } from '@/utils/useSubmit'

/** The steps of an order, up to its completion, and the step back. */
export function useSteps(order: WorkOrder, showProcessing: () => void) {
  const { orderCode: orderNo, richOrderCode } = order
  const which = () => ({ id: order.base.id, richOrderCode })
  const processing = { loading: t('common.processing') }
  const pickStore = useStorePicker()

  const dispatchToStore = useSubmit(async () => {
    // the status allows a second choice, so a colleague's has to be looked for
    const dispatched = () => `${order.base.storeCode} ${order.base.dispatchOrderTime}`
    const seen = dispatched()
    const { userProvince, userCity, userDistrict, faultCode } = order.info
    const { productCategoryCode, productSeriesCode, serviceType } = order.head.data!
    const store = await pickStore({
      provinceCode: userProvince,
      cityCode: userCity,
      districtCode: userDistrict,
      faultCodeList: faultCode ? listOf(faultCode) : undefined,
      productCategoryCode,
      productSeriesCode,
      serviceType,
    })
    const appointment = await openSheet(TimeSlotSheet, { days: store.appointmentDateList })
    await order.take(
      'dispatchToStore',
      dispatchWorkOrderToStore,
      () => dispatchBody(order, order.base, store, appointment),
      {
        over: [order.head, order.detail],
        open: () => dispatched() === seen,
        arrived: () =>
          dispatched() !== seen &&
          hasSame(order.base, { storeCode: store.storeCode, ...bookedAt(appointment) }),
      },
    )
    toastSuccess(t('workOrder.actions.dispatched'))
  }, processing)

  function assignWork() {
    const { storeCode, serviceStore } = order.info
    // the engineers are those of the order's store
    if (!storeCode) return toast(t('workOrder.actions.noStore'))
    const { id } = order.head.data!
    const query = {
      storeCode,
      id,
      orderCode: orderNo,
      richOrderCode,
      serviceStore,
      assigned: assignedIn(order.base),
    }
    return openPage('/pages/work-order/store-engineer/index', query)
  }

  const startProcessing = useSubmit(async () => {
    if (order.standing.mode === serviceMode.inStore)
      await confirm(t('ticketDetail.checkServiceMode'), { title: t('common.tips') })
    await order.take('startProcessing', startWorkOrderProcessing, which, {
      leadsTo: workOrderStatus.inProgress,
    })
    toastSuccess(t('ticketDetail.serviceStart'))
  }, processing)

  const markVehicleDispatched = useSubmit(async () => {
    await needLoaded(order.rescue)
    if (!order.plate.trim()) {
      showProcessing()
      return toast(t('workOrder.actions.noPlate'))
    }
    await order.take(
      'markVehicleDispatched',
      reportVehicleDispatched,
      () => ({ ...which(), orderNo, dispatchVehicleNumber: order.plate.trim() }),
      {
        over: [order.head, order.rescue],
        sees: () => order.plate.trim(),
        // the plate may have been saved before
        before: () => order.trip.dispatchTime ?? '',
        arrived: before =>
          (order.trip.dispatchTime ?? '') !== before &&
          order.trip.dispatchVehicleNumber === order.plate.trim(),
      },
    )
    toastSuccess(t('ticketDetail.vehicleDispatchedToast'))
  }, processing)

  const locate = useSubmit(findLocation, { loading: t('workOrder.location.finding') })

  const pickedUpAt = useSubmit(async (place: PickupPlace) => {
    await order.take(
      'markVehiclePickedUp',
      reportVehiclePickedUp,
      () => ({ ...which(), orderNo, ...place }),
      {
        over: [order.head, optional(order.rescue)],
        // a home visit keeps its status
        arrived: () => !!order.standing.hasArrived && order.standing.status !== workOrderStatus.vehicleSent,
      },
    )
    toastSuccess(t('ticketDetail.receivedOrRescuedToast'))
  }, processing)

  async function markVehiclePickedUp(): Promise<void> {
    const found = await locate()
    if (typeof found === 'object')
      return pickedUpAt({
        isRepairLocation: '0',
        userLongitude: found.longitude,
        userLatitude: found.latitude,
      })
    if (!found) return
    if (found === 'other') return toast(t('workOrder.location.other'))
    if (found === 'refused') {
      await confirm(t('workOrder.location.why'), {
        title: t('workOrder.location.needed'),
        confirmText: t('workOrder.location.settings'),
      })
      return explainLocationSettings()
    }
    const again = await decide(t('workOrder.location.advice'), {
      title: t('workOrder.location.failed'),
      cancelText: t('workOrder.location.useAddress'),
      confirmText: t('app.retry'),
    })
    if (again) return markVehiclePickedUp()
    return pickedUpAt({ isRepairLocation: '1', rescuePickupLocation: order.trip.rescuePickupLocation })
  }

  const returnToProcessing = useSubmit(async () => {
    await order.take('returnToProcessing', reopenWorkOrder, which, { leadsTo: workOrderStatus.inProgress })
    toastSuccess(t('ticketDetail.returnedToProcessing'))
  }, processing)

  return {
    dispatchToStore,
    assignWork,
    startProcessing,
    markVehicleDispatched,
    markVehiclePickedUp,
    returnToProcessing,
  }
}
