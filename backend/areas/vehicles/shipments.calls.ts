/*
 * Lets an agent look through the shipments from the maker and sign for them. Each handler starts
 * from the shipments or units of the user's own department and turns them into summaries, lines or
 * coded units for the client. Signing works by scanned codes, by shipment or for everything open
 * at once. In all three cases the checks come first and sign changes the records last, so a
 * refused request leaves them as they were.
 */
import type {
  DeliveryLine,
  DeliveryUnit,
  fetchDeliveryLinePage,
  fetchDeliveryUnitPage,
  fetchOneKeySignTip,
  fetchTmsShipPage,
  getTmsShipDetail,
  getTmsShipSnDetail,
  oneKeySignTmsShip,
  scanCodeSignTmsShip,
  Shipment,
  signTmsShip,
} from '@/api/saleShipment'
import { factsOf } from './agentGoods'
import { shipmentsOf, sign, signStatusOf, type MakerShipment } from './agentOrders'
import { companyOf } from './cart'
import { scanned, total, unitsAt } from './units'
import { fail, post } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import { pageOf } from '../../kit/query'
import { addressesOf } from '../../world/buyers'
import type { User } from '../../world/people'

const all = (user: User) => shipmentsOf(user.department).rows
const isOpen = (shipment: MakerShipment) => signStatusOf(shipment) !== 2
/**
 * Searches only the department's own shipments, so the number of another agent's shipment gives
 * the same error as one that does not exist.
 */
const find = (user: User, number?: string) =>
  all(user).find(({ tmsShipNo }) => tmsShipNo === number) ?? fail(500, '运单不存在')

function checkWarehouse(user: User, code: string) {
  if (!addressesOf(user.department).rows.some(({ warehouseCode }) => warehouseCode === code))
    fail(500, '仓库不存在')
}

const summaryOf = (shipment: MakerShipment): Shipment => ({
  tmsShipNo: shipment.tmsShipNo,
  shipTime: shipment.shipTime,
  signStatus: signStatusOf(shipment),
  deliveryAmount: total(shipment.lines, ({ deliveryQty }) => deliveryQty),
})

/**
 * The units are taken out of each line before the rest is copied, so they do not end up in the
 * reply. unitsOf lists them separately.
 */
const linesOf = ({ lines, order, shipTime }: MakerShipment) =>
  lines.map(({ article, units: _units, ...line }): DeliveryLine => {
    const { pctCode, pctName, pctModelName, color, categoryCode } = factsOf(article)
    return {
      ...line,
      pctCode,
      pctName,
      pctModelName,
      color,
      pctCategoryCode: categoryCode,
      saleCompanyDeliveryNo: `${companyOf(article)}${line.deliveryNo}`,
      sapOrderNo: order.orderNo,
      deliveryDate: shipTime.slice(0, 10),
    }
  })

/**
 * Gives one row per coded unit, including units already signed for. Goods without a code have no
 * row here and show up only in linesOf.
 */
const unitsOf = ({ lines }: MakerShipment) =>
  lines.flatMap(({ article, units, deliveryNo }) =>
    units.map(({ unit, signDate }): DeliveryUnit => ({
      ...factsOf(article),
      snNumber: unit.code,
      deliveryNo,
      pctPrice: article.price,
      signDate,
    })),
  )

export default [
  post<typeof fetchTmsShipPage>('/zentrik-sale/tmsShip/page')(({ user, body }) =>
    pageOf(all(user).map(summaryOf), body),
  ),
  post<typeof getTmsShipDetail>('/zentrik-sale/tmsShip/detail')(({ user, query }) => {
    const shipment = find(user, query.tmsShipNo)
    return {
      baseInfo: summaryOf(shipment),
      orderDeliveryItemList: linesOf(shipment),
      orderDeliveryItemSnList: unitsOf(shipment),
    }
  }),
  post<typeof getTmsShipSnDetail>('/zentrik-sale/tmsShip/scanSnDetail')(({ user, body }) =>
    scanned(unitsAt('shipment', user.department, [body.vinOrSn])[0]!),
  ),
  post<typeof fetchOneKeySignTip>('/zentrik-sale/tmsShip/oneKeySignTip')(({ user, body }) => {
    // An empty list of numbers stands for all shipments of the department. Shipments that are
    // fully signed for drop out in both cases.
    const open = (body.length ? body.map(number => find(user, number)) : all(user)).filter(isOpen)
    // Adds up what is still to be signed for: a line of 37 with 5 signed counts as 32. Category
    // A03 counts as parts and everything else as vehicles.
    const left = (isPart: boolean) =>
      total(
        open.flatMap(({ lines }) => lines),
        line => ((line.article.categoryCode === 'A03') === isPart ? line.deliveryQty - line.signQty : 0),
      )
    return { signShipTotal: open.length, signVehicleQty: left(false), signPartsQty: left(true) }
  }),

  post<typeof scanCodeSignTmsShip>('/zentrik-sale/tmsShip/scanCodeSign')(({ user, body }) => {
    checkWarehouse(user, body.warehouseCode)
    // Without a shipment number, the codes may belong to any of the department's shipments.
    const shipments = body.tmsShipNo ? [find(user, body.tmsShipNo)] : all(user)
    const codes = body.details.map(({ sn }) => sn)
    if (!codes.length) fail(500, '请添加签收产品')
    // Rejects codes that are repeated, unknown, held by someone else or already signed for. The
    // check below cannot replace this one, because unitsOf still lists signed units.
    const signed = unitsAt('shipment', user.department, codes)
    const shipped = shipments.flatMap(unitsOf).map(({ snNumber }) => snNumber)
    // Catches units that are on their way to this agent, but in a shipment other than the one
    // named.
    const stray = codes.find(code => !shipped.includes(code))
    if (stray) fail(500, `${stray} 不在该运单中`)
    for (const shipment of shipments) sign(shipment, signed)
  }),
  post<typeof signTmsShip>('/zentrik-sale/tmsShip/sign')(({ user, body }) => {
    checkWarehouse(user, body.warehouseCode)
    const shipment = find(user, body.tmsShipNo)
    if (!isOpen(shipment)) failAsRepeat(500, '该运单已签收')
    sign(shipment)
  }),
  post<typeof oneKeySignTmsShip>('/zentrik-sale/tmsShip/oneKeySign')(({ user, body }) => {
    checkWarehouse(user, body.warehouseCode)
    // Leaving out finished shipments keeps them from being signed for a second time.
    const open = all(user).filter(isOpen)
    if (!open.length) fail(500, '没有待签收的运单')
    for (const shipment of open) sign(shipment)
  }),

  post<typeof fetchDeliveryLinePage>('/zentrik-sale/orderDelivery/pageDeliveryItem')(({ user, body }) =>
    pageOf(all(user).flatMap(linesOf), body),
  ),
  post<typeof fetchDeliveryUnitPage>('/zentrik-sale/orderDelivery/pageDeliveryItemSn')(({ user, body }) =>
    pageOf(all(user).flatMap(unitsOf), body),
  ),
]
