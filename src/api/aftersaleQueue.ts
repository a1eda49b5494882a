import type { Loose, Texts } from './fields'
import type { PageQuery } from './query'
import { get, patient, post, type PageResult } from '@/signin/request'

const path = '/zentrik-aftersale/zentrik'

/** The QR code at the store's door, as a `data:` address. */
export const previewStoreQrcode = (params: { storeCode: string }) =>
  post<string | null>(`${path}/workOrder/storeQrcode/previewQrcode`, undefined, { params })

export type QueueRow = { id: string } & Loose<{ queueStatus: string | number }> &
  Texts<'serviceCode' | 'customerName' | 'svcOrderNo' | 'waitTime' | 'engineerName' | 'storeName'>

export const fetchQueuePage = (query: PageQuery) =>
  post<PageResult<QueueRow> | null>(`${path}/callNumberQueue/page`, query)

/** "Lable" is the backend's spelling. */
export type QueueCount = Loose<{ queueStatus: string | number; queueStatusLable: string; count: number }>

/** Counts today's customers, for all engineers. */
export const fetchQueueCounts = () => get<QueueCount[] | null>(`${path}/callNumberQueue/queueStatus`)

type ReservationKeys = Texts<'orderCode' | 'storeCode' | 'richOrderCode'>
export type Reservation = ReservationKeys & Texts<'userName' | 'serviceStore' | 'bookingDate' | 'orderStatus'>

export const fetchReservation = (params: { orderCode: string }) =>
  get<Reservation | null>(`${path}/callNumberQueuePortal/reservation`, params)

/** `isTakeStatus`: "0" for a new number; otherwise the order already had it. */
export type TakenNumber = Texts<'number' | 'queueTypeName' | 'isTakeStatus'>

export const takeSvcNumber = (body: ReservationKeys) =>
  post<TakenNumber | null>(`${path}/callNumberQueuePortal/takeSvcNumber`, body)

/** The text to be spoken. "#" in `callNumberContent` is replaced by the `svcCode`. */
export type CallRecord = Loose<{ svcCode: string; callNumberContent: string; callNumberTimes: number }>

export const callNumber = (body: { ids: string[] }) =>
  post<CallRecord[] | null>(`${path}/callNumberQueuePortal/callNumber`, body)

export const arrangeSvc = (body: { ids: string[] }) =>
  post(`${path}/callNumberQueuePortal/arrangeSvc`, body, patient)

/** Skips customers who did not come when called. */
export const crossingNumber = (body: { ids: string[] }) =>
  post(`${path}/callNumberQueuePortal/crossingNumber`, body, patient)
