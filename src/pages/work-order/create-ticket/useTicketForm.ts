import { watch } from 'vue'
import { activationConflict, blankTicket, missingForStore, noVehicle, type Ticket } from './newTicket'
import { useTicketStore } from './useTicketStore'
import {
  checkWorkOrderVin,
  fetchFaultTypeList,
  fetchServiceModeList,
  fetchServiceTypeList,
} from '@/api/aftersaleWorkOrderSupport'
import { useForm } from '@/components/form/useForm'
import { useLookup } from '@/components/form/useLookup'
import { formatBookingTime } from '@/components/workOrder/appointment'
import { useFailures } from '@/components/workOrder/useFailures'
import { t } from '@/locale'
import { alertHere, toast } from '@/shell/message'
import { dataOf } from '@/signin/reply'
import { optionsIn, withRows } from '@/utils/late'
import { phonePattern } from '@/utils/patterns'
import { sameCode } from '@/utils/sameCode'
import { useDict } from '@/utils/useDict'
import { useDraft } from '@/utils/useDraft'
import { useLatest } from '@/utils/useLatest'
import { gotNoAnswer } from '@/utils/useWrite'

/** Service types whose orders are created elsewhere. */
const notOffered = [2, 6, 7]

const asks = (verb: string) => (part: string, name: keyof Ticket, label: string) => ({
  part,
  name,
  label,
  required: true,
  placeholder: t(verb) + t(label),
})
const typed = asks('common.pleaseInput')
const chosen = asks('common.pleaseSelect')

export function useTicketForm() {
  const ticket = useDraft(blankTicket)
  const { chooseStore, chooseSlot, renewDays } = useTicketStore(ticket)

  const dict = useDict(['service_type', 'service_mode'])
  const faults = useLatest(fetchFaultTypeList)
  const types = useLatest(fetchServiceTypeList)
  const modes = useLatest(fetchServiceModeList)
  const failures = useFailures([faults, types, modes])
  void faults.load()
  void types.load()

  const forgetVehicle = () => Object.assign(ticket.value, noVehicle())
  watch(() => ticket.value.productVin.trim(), forgetVehicle, { flush: 'sync' })
  const vehicle = useLookup(
    () => ticket.value.productVin,
    vin => checkWorkOrderVin({ vin }).then(dataOf),
    {
      found: product =>
        Object.assign(ticket.value, {
          orderProduct: product ?? {},
          productModel: product?.productModel ?? '',
        }),
      failed(error) {
        const { message } = error
        if (error.claimed || (gotNoAnswer(error) as boolean)) return
        error.claim()
        forgetVehicle()
        void alertHere(message, { title: t('workOrder.create.failed'), icon: 'warning' })
      },
    },
  )

  watch(ticket, now => toast(t(activationConflict(now) ?? '')), { deep: true })

  const form = useForm(
    ticket,
    () => [
      {
        ...typed('vehicle', 'productVin', 'createTicket.vin'),
        kind: 'lookup',
        lookup: vehicle,
        scan: true,
        placeholder: 'createTicket.scanOrInputVin',
        // a vehicle that is known already stays when another check gets no answer
        check: () => !ticket.value.productModel && vehicle.error?.message,
      },
      {
        ...typed('vehicle', 'productModel', 'createTicket.productModel'),
        view: true,
        required: 'workOrder.create.noModel',
        placeholder: 'createTicket.autoFillByVin',
      },
      {
        ...chosen('vehicle', 'faultCodeList', 'createTicket.faultType'),
        kind: 'select',
        title: t('common.pleaseSelect') + t('createTicket.faultType'),
        multiple: true,
        separator: ',',
        options: withRows(optionsIn(faults), rows =>
          rows.map(fault => ({ value: fault.faultCode, label: fault.faultName })),
        ),
      },
      { ...typed('vehicle', 'serviceNeedsDesc', 'createTicket.description'), multiline: true },

      typed('user', 'userName', 'createTicket.repairUser'),
      {
        ...typed('user', 'userPhone', 'createTicket.userPhone'),
        type: 'tel',
        check: text => !phonePattern.test(text) && 'workOrder.create.wrongPhone',
      },
      {
        ...chosen('user', 'userProvince', 'workOrder.create.region'),
        kind: 'region',
        fields: {
          province: 'userProvince',
          provinceName: 'userProvinceName',
          city: 'userCity',
          cityName: 'userCityName',
          county: 'userDistrict',
          countyName: 'userDistrictName',
        },
        missing: {
          province: 'workOrder.create.noProvince',
          city: 'workOrder.create.noCity',
          county: 'workOrder.create.noDistrict',
        },
      },
      typed('user', 'userAddress', 'createTicket.contactAddress'),

      {
        ...chosen('service', 'serviceType', 'createTicket.serviceType'),
        kind: 'select',
        options: withRows(optionsIn(types), rows =>
          rows
            .filter(type => !notOffered.includes(Number(type.dictKey)))
            .map(type => ({
              value: type.serviceTypeCode,
              label: dict.translate('service_type', type.serviceTypeName),
            })),
        ),
        changed() {
          Object.assign(ticket.value, { serviceMode: '', allowAppointWhenFull: '' })
          void modes.load({ serviceType: ticket.value.serviceType })
        },
      },
      {
        ...chosen('service', 'serviceMode', 'createTicket.serviceWay'),
        kind: 'select',
        waitsFor: !ticket.value.serviceType && 'createTicket.serviceType',
        options: withRows(optionsIn(modes), rows =>
          rows.map(mode => ({
            value: mode.serviceModeCode,
            label: dict.translate('service_mode', mode.serviceModeName),
          })),
        ),
        changed() {
          const mode = modes.data?.find(one => sameCode(one.serviceModeCode, ticket.value.serviceMode))
          ticket.value.allowAppointWhenFull = mode?.allowAppointWhenFull
        },
      },
      {
        ...chosen('service', 'storeCode', 'createTicket.serviceShop'),
        kind: 'tap',
        text: ticket.value.serviceStore,
        disabled: !!missingForStore(ticket.value),
        tip: missingForStore(ticket.value),
        onOpen: chooseStore,
      },
      {
        ...chosen('service', 'appointmentDate', 'createTicket.appointmentDate'),
        kind: 'tap',
        text: formatBookingTime(ticket.value),
        placeholder: t('common.pleaseSelect') + t('createTicket.appointmentTime'),
        onOpen: chooseSlot,
      },
    ],
    { toast: true },
  )

  return { ticket, form, failures, renewDays }
}
