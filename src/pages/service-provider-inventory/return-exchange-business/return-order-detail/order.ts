/**
 * The draft of a return order. It has exactly the fields that are sent, so that loaded values are sent back unchanged.
 */
import { userKind } from '@/signin/currentUser'
import type { ReturnOrder, ReturnOrderLine } from '@/api/aftersaleReturn'
import type { DeliveryAddress } from '@/api/beforesaleAddress'
import type { BillingHeader } from '@/api/beforesaleHeader'
import { addressFields } from '@/components/returns/returnAddress'
import { enteredIn, repeatedSerial } from '@/components/stock/serials'
import { t } from '@/locale'
import { sameCode } from '@/utils/sameCode'
import { roundToCents, sumBy } from '@/utils/decimal'

export type Draft = ReturnOrder & { detailList: ReturnOrderLine[] }

export const newOrder = (merchantCode: string, merchantName: string): Draft => ({
  returnCategory: 2,
  returnWay: 1,
  returnType: '',
  merchantCode,
  merchantName,
  storeId: '',
  storeCode: '',
  storeName: '',
  logisticsCompanyName: '',
  logisticsCode: '',
  remark: '',
  detailList: [],
})

// prettier-ignore
const sentBack = [
  'orderStatus', 'returnCategory', 'returnWay', 'returnType', 'logisticsCompanyName', 'logisticsCode', 'remark',
  'merchantCode', 'merchantName', 'storeId', 'storeCode', 'storeName',
  'country', 'countryName', 'province', 'provinceName', 'city', 'cityName', 'county',
  'warehouseCode', 'warehouseId', 'receiveAddress', 'linkMan', 'linkPhone',
  'sapCustomerCode', 'invoiceHeadCode', 'invoiceTitleId', 'invoiceHead', 'invoiceHeadName', 'invoiceAddress', 'invoiceLinkPhone',
] as const satisfies (keyof ReturnOrder)[]

export const loadedOrder = (record: ReturnOrder): Draft => ({
  ...Object.fromEntries(sentBack.map(field => [field, record[field]])),
  countyName: record.countyName ?? record.districtName,
  detailList: record.detailList ?? [],
})

export const deliveredTo = (address: DeliveryAddress): ReturnOrder => ({
  ...addressFields(address),
  country: address.country,
  countryName: address.countryName,
  county: address.county,
  countyName: address.countyName,
  warehouseId: address.id,
})

export const billedTo = (header: Partial<BillingHeader>): ReturnOrder => ({
  sapCustomerCode: header.sapCustomerCode,
  invoiceHeadCode: header.sapCustomerCode,
  invoiceTitleId: header.customerCode,
  invoiceHead: header.customerName,
  invoiceHeadName: header.customerName,
  invoiceAddress: header.registeredAddress,
  invoiceLinkPhone: header.registeredPhone,
})

export const needsSerials = ({ snControl }: ReturnOrderLine) => sameCode(snControl, 1)
const lacksSerials = (line: ReturnOrderLine) =>
  needsSerials(line) && enteredIn(line) !== Number(line.sendQuantity)

/** The first thing that is missing for a submit, apart from the form. */
export function whatIsMissing({ warehouseCode, sapCustomerCode, detailList }: Draft) {
  if (!warehouseCode) return t('returnOrders.deliveryInfo.warehouseRequired')
  if (!sapCustomerCode) return t('returnOrders.invoiceInfo.titleRequired')
  if (!detailList.length) return t('returnOrders.returnExchangeDetail.addDetails')
  const line = detailList.find(lacksSerials)
  return line ? (line.sparePartsCode ?? '') + t('inventoryTransfer.snIncomplete') : repeatedSerial(detailList)
}

export const withTotals = (order: Draft): ReturnOrder => ({
  ...order,
  orderAmount: roundToCents(sumBy(order.detailList, 'returnAmount')),
  orderTotal: sumBy(order.detailList, 'sendQuantity'),
})

export interface Writer {
  zentrikType: string
  isDirect: boolean
}

const sourceTypes: Record<string, string> = {
  [userKind.merchant]: '01',
  [userKind.store]: '02',
  [userKind.staff]: '03',
}

export const bodyOf = (order: ReturnOrder, id: string | undefined, writer: Writer): ReturnOrder =>
  id
    ? { ...order, id }
    : { ...order, orderSourceType: writer.isDirect ? '04' : (sourceTypes[writer.zentrikType] ?? '') }
