/*
 * Supplies the stores that do repairs, together with their address, provider fields, bookable
 * slots and staff. Apart from a few fixed tables, everything is worked out from the store on each
 * call: daysOf gives the dates, and slotsOn turns a store and one date into slots. Bookings aren't
 * recorded here, so a slot's capacity is what it starts with, not what is left.
 */
import dayjs from 'dayjs'
import { fail } from '../../kit/calls'
import { rows } from '../../kit/sample'
import { defaultHeader } from '../../world/buyers'
import { departments, type Department } from '../../world/people'
import { place } from '../../world/places'

/** The stores that do repairs. Agents' stores only sell. */
export const serviceStores = departments.filter(({ kind }) => kind === 'store' || kind === 'directStore')

/**
 * A missing code matches no store and ends in the same failure as an unknown one.
 */
export const serviceStore = (code?: string | null) =>
  serviceStores.find(store => store.code === code) ?? fail(500, '门店不存在')

/** The store's region. The store's code ends with the code of its county. */
export const placeOf = (store: Department) => place(store.code.slice(2))

const streets: Record<string, string> = {
  MD330106: '文三路268号',
  MD330108: '江南大道1090号',
  MD330110: '良渚街道玉鸟路56号',
  MD320104: '中华路412号',
  MD510104: '春熙路南段77号',
}

/**
 * A store without an entry in the street table gets just its city and county.
 */
export function addressOf(store: Department) {
  const { cityName, countyName } = placeOf(store)
  return `${cityName}${countyName}${streets[store.code] ?? ''}`
}

/**
 * The header is optional, so a provider without one has an undefined SAP code and header name.
 */
export function providerFields(provider: Department) {
  const header = defaultHeader(provider.code)
  return {
    serviceProviderCode: provider.code,
    serviceProviderName: provider.name,
    serviceProviderSapCode: header?.sapCustomerCode,
    serviceProviderHeaderName: header?.customerName,
  }
}

// ---- appointments

export interface Slot {
  capacityCode: string
  date: string
  startTime: string
  endTime: string
  timeSpanCategory: string
  capacity: number
}

/**
 * Start, end, part of the day and capacity. The 0 makes the 11:00 slot full from the start.
 */
const hours = [
  ['09:00', '11:00', 'morning', 12],
  ['11:00', '12:00', 'morning', 0],
  ['13:00', '15:00', 'afternoon', 12],
  ['15:00', '18:00', 'afternoon', 2],
] as const

/**
 * The slots are new objects each time, so compare them by capacityCode, which joins store code,
 * date and start time.
 */
export const slotsOn = (store: Department, date: string): Slot[] =>
  hours.map(([startTime, endTime, timeSpanCategory, capacity]) => ({
    capacityCode: `${store.code}-${date}-${startTime}`,
    date,
    startTime,
    endTime,
    timeSpanCategory,
    capacity,
  }))

/** The available days, counted from today. One store is full, and one starts tomorrow. */
const offered: Record<string, number[]> = { MD330110: [], MD320104: [1, 2, 3] }

/**
 * An empty list of days stays empty, because only a store without an entry falls back to today and
 * the next two days.
 */
export const daysOf = (store: Department) =>
  (offered[store.code] ?? [0, 1, 2]).map(days => dayjs().add(days, 'day').format('YYYY-MM-DD'))

// ---- staff

export interface Engineer {
  engineerCode: string
  engineerName: string
  grade: string
}

const names = ['李建军', '张伟', '黄志勇', '周凯', '马文博', '郑小龙', '高翔', '许国强', '罗成', '谢天宇']

/**
 * The first store gets six engineers, the others three. Each store starts three names further on
 * and wraps round after ten: store index 3 with i = 1 gives (9 + 1) % 10 = 0, the first name. The
 * grades cover six engineers, so a longer list needs more of them.
 */
export const engineersOf = (store: Department): Engineer[] =>
  rows(store === serviceStores[0] ? 6 : 3, i => ({
    engineerCode: `E${store.id}${i + 1}`,
    engineerName: names[(serviceStores.indexOf(store) * 3 + i) % names.length]!,
    grade: '324123'[i]!,
  }))

/**
 * One store has no advisors, so callers must cope with an empty list.
 */
export const advisorsOf = (store: Department) =>
  (store.code === 'MD330108' ? [] : ['沈佳宁', '何雨欣', '杜明哲']).map((userName, i) => ({
    userCode: `A${store.id}${i + 1}`,
    userName,
  }))
