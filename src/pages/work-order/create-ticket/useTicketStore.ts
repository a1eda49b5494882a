import { shallowRef } from 'vue'
import { appointmentFields, noAppointment, storeFields, type Ticket } from './newTicket'
import { fetchServiceStoreList, type ServiceStoreRecord } from '@/api/aftersaleWorkOrderSupport'
import { fetchClientStoreInfo } from '@/api/beforesaleClient'
import { fetchRegionChildren } from '@/api/system'
import { useStorePicker } from '@/components/workOrder/pickStore'
import TimeSlotSheet from '@/components/workOrder/TimeSlotSheet.vue'
import { t } from '@/locale'
import { toast } from '@/shell/message'
import { openSheet } from '@/shell/sheets'
import { useCurrentUser } from '@/signin/currentUser'
import { quietly } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import { sameCode } from '@/utils/sameCode'
import type { Draft } from '@/utils/useDraft'

const nameOf = async (code: string, parent: string) =>
  (await fetchRegionChildren(parent).catch(quietly))?.data?.find(place => sameCode(place.code, code))?.name ??
  ''

/**
 * The store of a new order and the appointment there. For users of a store, it starts with their store and its region.
 */
export function useTicketStore(ticket: Draft<Ticket>) {
  const days = shallowRef<ServiceStoreRecord['appointmentDateList']>()
  const pickStore = useStorePicker()

  function take(store?: ServiceStoreRecord) {
    Object.assign(ticket.value, storeFields(store), noAppointment)
    days.value = store?.appointmentDateList
  }

  function storeQuery() {
    const { userProvince, userCity, userDistrict, faultCodeList, serviceType, orderProduct } = ticket.value
    return {
      provinceCode: userProvince,
      cityCode: userCity,
      districtCode: userDistrict,
      faultCodeList,
      productCategoryCode: orderProduct.productCategoryCode,
      productSeriesCode: orderProduct.productSeriesCode,
      serviceType,
    }
  }

  const chooseStore = async () => take(await pickStore(storeQuery(), ticket.value.storeCode))

  async function chooseSlot() {
    const { storeCode, bookingDate: date, bookingStartTime: startTime } = ticket.value
    if (!storeCode) return toast(t('workOrder.create.storeFirst'))
    const appointment = await openSheet(TimeSlotSheet, { days: days.value, date, startTime })
    Object.assign(ticket.value, appointmentFields(appointment))
  }

  /** Reloads the days after a refusal, because the time slot may be full. */
  async function renewDays() {
    const query = { current: 1, size: 10, keyword: ticket.value.serviceStore, ...storeQuery() }
    const stores = (await fetchServiceStoreList(query).then(dataOf).catch(quietly))?.records
    const store = stores?.find(({ storeCode }) => storeCode === ticket.value.storeCode)
    if (store) days.value = store.appointmentDateList
  }

  // Fills in the store's region. On a slow connection the user may already have entered one, which stays.
  async function fillFrom(storeCode: string) {
    const place = dataOf(await fetchClientStoreInfo({ storeCode }))
    await Promise.all([
      fillRegion(place?.province ?? '', place?.city ?? '', place?.county ?? ''),
      fillStore(),
    ])
  }

  async function fillRegion(userProvince: string, userCity: string, userDistrict: string) {
    const [userProvinceName, userCityName, userDistrictName] = await Promise.all([
      nameOf(userProvince, 'CN'),
      nameOf(userCity, userProvince),
      nameOf(userDistrict, userCity),
    ])
    if (ticket.value.userProvince) return
    ticket.fillIn({
      userProvince,
      userCity,
      userDistrict,
      userProvinceName,
      userCityName,
      userDistrictName,
    })
  }

  async function fillStore() {
    const own = dataOf(await fetchServiceStoreList({ current: 1, size: 10 }))?.records?.[0]
    if (!ticket.value.storeCode) {
      ticket.fillIn(storeFields(own))
      days.value = own?.appointmentDateList
    }
    if (!ticket.value.userAddress) ticket.fillIn({ userAddress: own?.storeAddress ?? '' })
  }

  const { storeDeptCode } = useCurrentUser()
  if (storeDeptCode.value) fillFrom(storeDeptCode.value).catch(quietly)

  return { chooseStore, chooseSlot, renewDays }
}
