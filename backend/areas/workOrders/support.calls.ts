/*
 * Answers the lookups behind a work order form: the vehicle, the codes for faults, services and
 * cancelling, the stores with their free slots, and their staff. The handlers change nothing. Free
 * places and the engineers' workload are counted from the current work orders on each request, so
 * a new booking or assignment shows up in the next answer. Store data comes from the stores
 * module, and storeRecord puts it into the shape the client expects.
 */
import dayjs from 'dayjs'
import type * as support from '@/api/aftersaleWorkOrderSupport'
import type { fetchClientStoreInfo } from '@/api/beforesaleClient'
import { fail, get, post } from '../../kit/calls'
import { pageOf } from '../../kit/query'
import { stores } from '../../world/buyers'
import { dictionaries } from '../../world/dictionaries'
import type { Department } from '../../world/people'
import { notActivated, onTheRoad } from '../../world/vehicles'
import { cancelReasons, faultTypes, modesOf } from './codes'
import { isOpen, placesLeft, workOrders } from './orders'
import {
  addressOf,
  advisorsOf,
  daysOf,
  engineersOf,
  placeOf,
  providerFields,
  serviceStores,
  slotsOn,
} from './stores'
import { productOf } from './views'

const path = '/zentrik-aftersale/zentrik/workOrder/support'

/**
 * Spaces around the VIN and lower case are accepted. The form is checked before the search, so a
 * mistyped VIN gets a different message from an unknown one, and a missing VIN counts as mistyped.
 */
export function vehicleOf(vin?: string | null) {
  const wanted = vin?.trim().toUpperCase() ?? ''
  if (!/^[A-Z\d]{17}$/.test(wanted)) fail(500, '车架号应为17位字母或数字')
  return (
    [...onTheRoad(), ...notActivated].find(one => one.vin === wanted) ?? fail(500, '未查询到该车架号的车辆')
  )
}

/**
 * Needs a store with a merchant, as the provider fields are read from it. A slot booked beyond its
 * capacity shows 0 places instead of a negative number.
 */
const storeRecord = (store: Department): support.ServiceStoreRecord => ({
  storeCode: store.code,
  storeName: store.name,
  storeAddress: addressOf(store),
  ...providerFields(store.merchant!),
  serviceManager: '周明远',
  serviceManagerId: '101',
  serviceArea: placeOf(store).cityName,
  appointmentDateList: daysOf(store).map(date => ({
    date,
    appointmentItemList: slotsOn(store, date).map(slot => ({
      startTime: slot.startTime,
      endTime: slot.endTime,
      bookingStartTime: slot.startTime,
      bookingEndTime: slot.endTime,
      capacityCode: slot.capacityCode,
      timeSpanCategory: slot.timeSpanCategory,
      remainingAmount: Math.max(0, placesLeft(slot)),
    })),
  })),
})

function engineerRecords(store: Department): support.StoreEngineerRecord[] {
  // Compared with createTime as plain text, which works as long as that starts with the date in
  // this same form. Orders created at any hour of the day seven days ago then still count.
  const since = dayjs().subtract(7, 'day').format('YYYY-MM-DD')
  const open = workOrders.rows.filter(order => isOpen(order) && order.createTime >= since)
  return engineersOf(store).map(engineer => {
    const own = open.filter(order => order.engineer?.engineerCode === engineer.engineerCode).length
    // Assumes eight orders as a day's work: three open orders leave 5, and nine leave 0 rather
    // than -1.
    return { ...engineer, uncompletedWorkOrder: own, estimateDayWorkOrder: Math.max(0, 8 - own) }
  })
}

/**
 * Returns a list instead of failing like serviceStore, so an unknown or missing code leads to an
 * empty answer once it goes through flatMap.
 */
const withCode = (code?: string) => serviceStores.filter(store => store.code === code)

export default [
  get<typeof support.checkWorkOrderVin>(`${path}/vin/check`)(({ query }) => productOf(vehicleOf(query.vin))),
  get<typeof support.fetchFaultTypeList>(`${path}/fault/list`)(() => faultTypes),
  get<typeof support.fetchServiceTypeList>('/zentrik-aftersale/zentrik//workOrder/support/serviceType/list')(
    () =>
      dictionaries.get('service_type')!.map(({ dictKey, dictValue }) => ({
        dictKey,
        serviceTypeCode: dictKey,
        serviceTypeName: dictValue,
      })),
  ),
  get<typeof support.fetchServiceModeList>(`${path}/serviceMode/list`)(({ query }) =>
    modesOf(query.serviceType),
  ),
  get<typeof support.fetchCancelReasonList>(`${path}/cancel/reason/list`)(() => cancelReasons),

  // the stores in the customer's province, nearest first; without a region, the user's own store comes first
  post<typeof support.fetchServiceStoreList>(`${path}/store/list`)(({ user, body }) => {
    // A missing keyword becomes an empty text, which every name and address contains, so the
    // filter lets all stores through.
    const { provinceCode, districtCode, keyword = '', current, size } = body
    // Gives 1 or 0 so that two stores can be subtracted in the sort. With a district the county
    // decides; otherwise it is the user's own store, compared as an object.
    const isFirst = (store: Department) =>
      Number(districtCode ? placeOf(store).county === districtCode : store === user.store)
    // The filters produce a new array, so sorting it leaves serviceStores in order; engineersOf
    // depends on that order. Stores that rank equal keep their original sequence.
    const found = serviceStores
      .filter(store => !provinceCode || placeOf(store).province === provinceCode)
      .filter(store => `${store.name} ${addressOf(store)}`.includes(keyword))
      .sort((a, b) => isFirst(b) - isFirst(a))
    // Sorting comes before paging, so the preferred store is on the first page whatever the page
    // size.
    return pageOf(found.map(storeRecord), { current, size })
  }),
  post<typeof support.fetchStoreEngineerList>(`${path}/store/engineer/list`)(({ body }) =>
    pageOf(withCode(body.storeCode).flatMap(engineerRecords), { current: body.current, size: body.size }),
  ),
  get<typeof support.fetchStoreServiceAdvisors>(
    '/zentrik-aftersale/zentrik/workOrder/common/getStoreServiceAdvisor',
  )(({ query }) => withCode(query.storeCode).flatMap(advisorsOf)),

  get<typeof fetchClientStoreInfo>('/zentrik-beforesale/client/store/info')(({ query }) =>
    placeOf(stores.find(({ code }) => code === query.storeCode) ?? fail(500, '门店不存在')),
  ),
]
