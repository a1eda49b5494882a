import type { WorkOrderUser } from '@/api/aftersaleWorkOrder'
import type { ServiceStoreRecord, WorkOrderProduct } from '@/api/aftersaleWorkOrderSupport'
import { bookingFields, type Appointment } from '@/components/workOrder/appointment'
import { serviceType as types } from '@/components/workOrder/status'
import { sameCode } from '@/utils/sameCode'

export const storeFields = (store?: ServiceStoreRecord) => ({
  storeCode: store?.storeCode ?? '',
  serviceStore: store?.storeName ?? '',
  storeAddress: store?.storeAddress ?? '',
  serviceProviderName: store?.serviceProviderName ?? '',
  serviceProviderCode: store?.serviceProviderCode ?? '',
  serviceProviderSapCode: store?.serviceProviderSapCode ?? '',
  serviceProviderHeaderName: store?.serviceProviderHeaderName ?? '',
  serviceManager: store?.serviceManager ?? '',
  serviceManagerId: store?.serviceManagerId ?? '',
  serviceArea: store?.serviceArea ?? '',
})

export const noAppointment = {
  bookingDate: '',
  bookingStartTime: '',
  bookingEndTime: '',
  capacityCode: '',
  timeSpanCategory: '',
  appointmentDate: '',
}

export function appointmentFields({ date, time }: Appointment) {
  const { bookingStartTime: from, bookingEndTime: to } = time
  return {
    ...bookingFields({ date, time }),
    appointmentDate: `${date} (${from ?? time.startTime}-${to ?? time.endTime})`,
  }
}

export const noVehicle = () => ({ productModel: '', orderProduct: {} as WorkOrderProduct })

const noUser = {
  userName: '',
  userPhone: '',
  userProvince: '',
  userProvinceName: '',
  userCity: '',
  userCityName: '',
  userDistrict: '',
  userDistrictName: '',
  userAddress: '',
} satisfies Required<WorkOrderUser>

export const blankTicket = () => ({
  productVin: '',
  ...noVehicle(),
  faultCodeList: [] as string[],
  serviceNeedsDesc: '',
  ...noUser,
  serviceType: '',
  serviceMode: '',
  allowAppointWhenFull: '' as unknown,
  ...storeFields(),
  ...noAppointment,
})

export type Ticket = ReturnType<typeof blankTicket>

/** The message if this service type is not possible for the vehicle, as a text's key. */
export function activationConflict({ serviceType, orderProduct: { activateState } }: Ticket) {
  const isPreSale = sameCode(serviceType, types.preSale)
  if (sameCode(activateState, 1) && isPreSale) return 'createTicket.activatedCannotCreatePreSale'
  if (sameCode(activateState, 2) && serviceType && !isPreSale)
    return 'createTicket.notActivatedCannotCreateAfterSale'
  return undefined
}

/** The message for the first field that is missing to search for stores, as a text's key. */
export function missingForStore({
  userProvince,
  userCity,
  userDistrict,
  serviceType,
  faultCodeList,
}: Ticket) {
  if (!userProvince || !userCity || !userDistrict) return 'workOrder.create.regionFirst'
  return sameCode(serviceType, types.repair) && !faultCodeList.length
    ? 'workOrder.create.faultsFirst'
    : undefined
}

/** As the backend writes it, which may differ from what was typed. */
export const vinOf = ({ productVin, orderProduct }: Pick<Ticket, 'productVin' | 'orderProduct'>) =>
  orderProduct.productVin || productVin.trim()

export function createBody({ orderProduct, ...ticket }: Ticket) {
  const user = Object.keys(noUser).map(field => [field, ticket[field as keyof typeof noUser]])
  const { firstOwnerUid, currentOwnerUid } = orderProduct
  return {
    orderProduct,
    orderUser: { ...(Object.fromEntries(user) as typeof noUser), firstOwnerUid, currentOwnerUid },
    orderBase: {
      ...ticket,
      productVin: vinOf({ ...ticket, orderProduct }),
      faultCode: ticket.faultCodeList.join(),
      // the backend expects these fields, which are always empty
      description: '',
      serviceShop: '',
      appointmentTime: '',
      createSussessData: {},
    },
    orderAttachments: [] as [],
  }
}
