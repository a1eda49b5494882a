import type { JudgedLine, ReturnOrderLine } from '@/api/aftersaleReturn'
import { hoursAgo, rows } from '../../kit/sample'
import { addressesOf, headers } from '../../world/buyers'
import { spareParts, type Goods } from '../../world/goods'
import { addOldPart, type OldPart } from '../../world/oldParts'
import { notePastRepair, workshopOf } from '../../world/pastRepairs'
import { people, type Department } from '../../world/people'
import { newSerials } from '../../world/stock'
import { nextNumber } from '../ordering/orders'
import '../ordering/orderSeeds'
import { demands, review, suppliers } from './demands'
import { asItem, asOrderLine, boughtLines, cents, reverseItems } from './returnable'
import { advance, leftOf, returnOrders } from './returnOrders'

const [provider, store, direct] = ['provider', 'store', 'direct'].map(name =>
  people.find(({ account }) => account === name)!,
)
const batteries = spareParts.filter(({ isBattery }) => isBattery)
const others = spareParts.slice(0, 40).filter(({ isBattery }) => !isBattery)
const nth = <Row>(list: Row[], i: number) => list[i % list.length]!

/** An offset, so that the owners have different parts. */
const shift = (owner: Department) => Number(owner.id) % 7

const merchantOf = (owner: Department) => owner.merchant ?? owner
const headersOf = (owner: Department) =>
  headers.rows.filter(one => one.merchantCode === merchantOf(owner).code)

/** Adds an old part from a repair this many hours ago. */
function replaced(owner: Department, goods: Goods, hours: number, isCovered = true) {
  const [snCode, createTime] = [newSerials(goods, 1)[0], hoursAgo(hours)]
  const part = { goods, isCovered, oldSerial: snCode }
  const workOrderCode = notePastRepair({ store: workshopOf(owner)!, time: createTime, part })
  return { owner, goods, header: headersOf(owner)[0]!, snCode, workOrderCode, createTime }
}

/**
 * Adds old parts without a return order: from today back to more than a year ago. Every fourth is a battery, and some
 * belong to another header.
 */
function waiting(owner: Department) {
  rows(28, n => {
    const i = 27 - n
    const goods = i % 4 === 1 ? nth(batteries, (i - 1) / 4 + shift(owner)) : nth(others, i * 5 + shift(owner))
    const header = headersOf(owner)[i % 5 === 4 ? 1 : 0]!
    addOldPart({ ...replaced(owner, goods, i < 16 ? i * 9 : 500 + (i - 16) * 800), header })
  })
  rows(14, i =>
    reverseItems.insert({
      ...replaced(owner, nth(others, i * 3 + shift(owner)), 700 - i * 45, false),
      detailRowCode: nextNumber('NX', owner, 1000),
      quantity: 1 + (i % 4),
    }),
  )
}

function lineOf(part: Omit<OldPart, 'returnStatus'>): ReturnOrderLine {
  const { id, ...item } = asItem(part)
  return { ...item, detailRowId: id, sendQuantity: part.quantity }
}

const oldLines = (owner: Department, goods: Goods[], hours: number) =>
  goods.map((one, i) => lineOf(addOldPart(replaced(owner, one, hours + 20 + i * 3))))

/** One unit each of two bought lines. The very first line is returned completely. */
function spareLines(owner: Department, i: number): ReturnOrderLine[] {
  const own = boughtLines().filter(
    one => one.order.receiver === owner && !one.line.goods.isSerial && leftOf(one),
  )
  return own.slice(-2 - i, own.length - i).map((bought, n) => {
    const { orderNo, orderDate, itemNo, pctCode, pctName, ...row } = asOrderLine(bought, leftOf(bought))
    const sendQuantity = i === 1 && !n ? leftOf(bought) : 1
    return {
      ...row,
      afterSaleOrderCode: orderNo,
      afterSaleOrderItemNo: itemNo,
      createTime: orderDate,
      sendQuantity,
      sparePartsCode: pctCode,
      sparePartsName: pctName,
      returnAmount: cents(sendQuantity * Number(row.pctPrice)),
    }
  })
}

function addressOf(owner: Department) {
  const { id, warehouseCode, contactPerson, contactName, contactPhone, ...address } =
    addressesOf(owner).rows[1]!
  const { country, countryName, province, provinceName, city, cityName, county, countyName } = address
  return {
    warehouseId: id,
    warehouseCode,
    country,
    countryName,
    province,
    provinceName,
    city,
    cityName,
    county,
    countyName,
    receiveAddress: [provinceName, cityName, countyName, address.detailedAddress].join(''),
    linkMan: contactPerson ?? contactName,
    linkPhone: contactPhone,
  }
}

const reject = (line: ReturnOrderLine): JudgedLine => ({
  ...line,
  rejectPerson: '郑海燕',
  rejectReason: '实物与单据不符，外壳有人为拆解痕迹',
})

/** The factory's result for the lines, by the status of the order. */
function verdict(status: number, lines: ReturnOrderLine[]) {
  if (status === 3) return { signDetailList: lines.slice(0, 1), rejectDetailList: lines.slice(1).map(reject) }
  if (status === 6) return { rejectDetailList: lines.map(reject) }
  return status > 3 ? { signDetailList: lines } : {}
}

function place(
  owner: Department,
  returnCategory: number,
  orderStatus: number,
  detailList: ReturnOrderLine[],
  hours: number,
) {
  const { sapCustomerCode, customerCode, customerName, registeredAddress, registeredPhone } =
    headersOf(owner)[0]!
  const sum = (field: 'returnAmount' | 'sendQuantity') =>
    cents(detailList.reduce((all, line) => all + Number(line[field]), 0))
  const order = returnOrders().insert({
    owner,
    returnCategory,
    orderStatus,
    detailList,
    ...addressOf(owner),
    ...(owner.merchant && { storeId: owner.id, storeCode: owner.code, storeName: owner.name }),
    sapCustomerCode,
    invoiceHeadCode: sapCustomerCode,
    invoiceTitleId: customerCode,
    invoiceHead: customerName,
    invoiceHeadName: customerName,
    invoiceAddress: registeredAddress,
    invoiceLinkPhone: registeredPhone,
    returnOrderCode: nextNumber('RT', owner, 3000),
    merchantCode: merchantOf(owner).code,
    merchantName: merchantOf(owner).name,
    returnType: returnCategory === 1 ? 5 : 1,
    returnWay: 1,
    logisticsCompanyName: '德邦物流',
    logisticsCode: nextNumber('DPK', owner, 560100),
    associatedOrderCode: detailList[0]?.afterSaleOrderCode ?? detailList[0]?.workOrderCode,
    orderAmount: sum('returnAmount'),
    orderTotal: sum('sendQuantity'),
    createTime: hoursAgo(hours),
  })
  return advance(order, verdict(orderStatus, detailList))
}

/** Adds return orders of all categories in all statuses. */
function history(owner: Department) {
  for (let i = 22; i >= 0; i--) {
    const hours = 4 + i * i * 6 + (Number(owner.id) % 7)
    const round = Math.floor(i / 3)
    const lines = [
      () => oldLines(owner, [nth(others, i + shift(owner)), nth(others, i + 7 + shift(owner))], hours),
      () => spareLines(owner, round % 6),
      () =>
        reverseItems.rows
          .filter(item => item.owner === owner)
          .slice(round, round + 2)
          .map(lineOf),
    ][i % 3]!()
    if (lines.length) place(owner, 1 + (i % 3), round < 6 ? round + 1 : 5, lines, hours)
  }
}

/** Adds battery returns in all statuses, and return orders that are not part of one. */
function batteryReturns(owner: Department) {
  const order = (i: number, status: number, hours: number) =>
    place(
      owner,
      1,
      status,
      oldLines(
        owner,
        rows(1 + (i % 2), n => nth(batteries, i + n)),
        hours,
      ),
      hours,
    )
  const { county, countyName, ...address } = addressOf(owner)
  for (const [i, approvalStatus] of [4, 4, 4, 4, 4, 4, 4, 5, 3, 4, 1, 2].entries()) {
    const hours = 6 + (11 - i) * 130
    const demand = demands.insert({
      owner,
      approvalStatus,
      ...address,
      district: county,
      districtName: countyName,
      batteryReturnFactoryCode: nextNumber('DC', owner, 5000),
      merchantCode: owner.code,
      merchantName: owner.name,
      planPickUpSupplier: suppliers[address.province!],
      createTime: hoursAgo(hours),
      returnOrderIdList: rows(
        approvalStatus === 2 ? 2 : 1,
        n => order(i + n, approvalStatus === 4 ? 4 : 2, hours + 5).id,
      ),
    })
    if (approvalStatus === 2) review(demand, provider!, demand.createTime)
  }
  rows(6, i => order(i, 2, 150 - i * 22))
}

// the dev server reloads this file after a change, and must not add the orders again
if (!returnOrders().rows.length) {
  for (const owner of [provider!, store!, direct!].map(({ departments }) => departments[0]!)) {
    waiting(owner)
    history(owner)
  }
  batteryReturns(provider!.departments[0]!)
}
