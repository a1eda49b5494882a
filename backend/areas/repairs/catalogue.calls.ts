/*
 * Answers the calls that fill in a work order line: choosing parts, measures and fault reasons,
 * checking serial numbers, and judging warranty and fees. Part lists run through partsFor, which
 * checks the store first and then narrows the catalogue; serial checks run through unitOf.
 * Warranty calls find the vehicle through the user's own work orders before the catalogue module
 * judges it. Nothing here changes stored data.
 */
import type * as api from '@/api/aftersalePartChange'
import type { calcRescueFeeByDistance, fetchNonRepairProductPage } from '@/api/aftersaleWorkOrderItems'
import type * as warranty from '@/api/warranty'
import { fail, get, post } from '../../kit/calls'
import { pageOf } from '../../kit/query'
import { retailPrice, spareParts, type Goods } from '../../world/goods'
import type { User } from '../../world/people'
import { isVisible, stock } from '../../world/stock'
import { models, onTheRoad } from '../../world/vehicles'
import { workOrders, workOrdersOf } from '../workOrders/orders'
import { serviceStore } from '../workOrders/stores'
import * as catalogue from './catalogue'
import { partLines } from './parts'

const service = '/zentrik-aftersale/zentrik'
const support = `${service}/workOrder/partChangeSupport`
const rules = '/zentrik-product-record/zentrik/judgeVehicleRule'

/**
 * Applies the visibility rule for stock to an object that has only an owner, so a store passes
 * even if it holds no stock rows.
 */
function storeOf(user: User, code: string) {
  const owner = serviceStore(code)
  return isVisible(user)({ owner }) ? owner : fail(500, '无权查看该门店的库存')
}

/**
 * The store is checked before any filtering, so an unreadable store is refused even when no part
 * would match. An empty keyword matches everything. The stock filter comes last because
 * stockStatus only exists once offered has built the entry.
 */
function partsFor(user: User, query: api.PartQuery, wanted: (part: Goods) => boolean) {
  const store = storeOf(user, query.storeCode)
  const keyword = query.keyword.trim().toUpperCase()
  return spareParts
    .filter(part => wanted(part) && part.models.includes(query.productModelCode))
    .filter(({ code, name }) => `${code} ${name}`.toUpperCase().includes(keyword))
    .map(part => catalogue.offered(part, store, query.productModelCode))
    .filter(({ stockStatus }) => !query.hasStock || stockStatus === '1')
}

/** Finds the part with this serial number: in stock, installed by a repair, or original in a vehicle. */
function unitOf(serial: string) {
  // Vehicles on the road and those in work orders are both searched, by battery and by motor
  // number.
  const vehicle = [...onTheRoad(), ...workOrders.rows.map(order => order.vehicle)].find(
    ({ batterySn, motorSn }) => serial === batterySn || serial === motorSn,
  )
  const kind = serial === vehicle?.batterySn ? '电池' : '电机'
  // The order decides: a serial in stock wins over one installed by a repair, and the vehicle's
  // original part is only the last resort. That one is found by kind and model, since the vehicle
  // holds serials but no part codes. The result is undefined if nothing matches.
  return (
    stock.rows.find(({ serials }) => serials.includes(serial))?.goods ??
    catalogue.partOf(
      partLines.rows.find(({ traces }) => traces?.serials.includes(serial))?.fields.newPartCode,
    ) ??
    (vehicle &&
      spareParts.find(part => part.category[1] === kind && part.models.includes(vehicle.model.modelCode)))
  )
}

/**
 * Searches only the work orders that the user can see, so a vehicle outside them is refused even
 * if it exists.
 */
const vehicleOf = (user: User, vin?: string | null) =>
  workOrdersOf(user).find(({ vehicle }) => vehicle.vin === vin)?.vehicle ?? fail(500, '没有该车辆的质保信息')

const modelCodes = models.map(({ modelCode }) => modelCode)

/**
 * The new-part page uses the catalogue's length as its size, so all matches fit on one page
 * whatever the caller asks for. Among substitutes, the part itself passes only when isNewPart is
 * '0'; other parts need a replacement pair.
 */
export default [
  post<typeof api.fetchNewPartStockPage>(`${support}/pageNewPartStock`)(({ user, body }) =>
    pageOf(
      partsFor(user, body, ({ price }) => price > 0),
      { size: spareParts.length },
    ),
  ),
  // an old part can also be replaced by the same kind; the app itself puts a new part at the top of its substitutes
  post<typeof api.fetchSubstitutePartList>(`${support}/substitute/list`)(({ user, body }) =>
    partsFor(user, body, ({ code }) =>
      code === body.partCode ? body.isNewPart === '0' : catalogue.areSubstitutes(code, body.partCode ?? ''),
    ),
  ),
  post<typeof api.fetchRepairActionList>(`${support}/repairAction/list`)(({ body }) => {
    // The names of the measures begin with the old part's kind, so a known old part is required.
    const measures = catalogue.measuresFor(catalogue.partOf(body.oldPartCode) ?? fail(500, '请先选择旧件'))
    const found = measures.filter(({ name }) => name!.includes(body.repairActionName ?? ''))
    return pageOf(found, { current: body.current, size: body.size })
  }),
  post<typeof api.fetchFaultReasonList>(`${support}/faultReason/list`)(() => catalogue.faultReasons),
  post<typeof api.fetchPartPrice>(`${support}/partPrice`)(({ body }) =>
    retailPrice(catalogue.partOf(body.partCode) ?? fail(500, '备件不存在')),
  ),
  post<typeof api.validatePartSn>(`${support}/snValidate`)(({ user, body }): api.ValidatedSerial => {
    // An unknown serial, or a part that does not fit the model, is a normal negative answer and
    // not an error. The store is only checked after that.
    const part = unitOf(body.productSn)
    if (!part?.models.includes(body.productModelCode)) return { isChecked: false }
    return {
      ...catalogue.offered(part, storeOf(user, body.storeCode), body.productModelCode),
      isChecked: true,
    }
  }),
  post<typeof api.matchPartSnCode>(`${support}/snCode/match`)(
    ({ body }) => unitOf(body.productSn)?.code === body.productCode,
  ),

  get<typeof warranty.fetchMaintainPriceDetail>('/zentrik-goods-price/maintainpricedetail/detail')(
    ({ query }) => ({
      paonePrice: 20 * Number(query.maintenanceLevel),
      releaseBailPrice: 15 * Number(query.maintenanceLevel),
    }),
  ),
  post<typeof warranty.judgeVehiclePartRule>(`${rules}/judgeVehiclePartRule`)(({ user, body }) =>
    catalogue.judgePart(vehicleOf(user, body.vin), body.wordOrderCreateTime ?? '', body.partCode),
  ),
  post<typeof warranty.judgeVehicleServiceRule>(`${rules}/judgeVehicleSvcRule`)(({ user, body }) =>
    catalogue.judgeService(vehicleOf(user, body.vin), body.wordOrderCreateTime ?? '', body.svcCode),
  ),

  post<typeof fetchNonRepairProductPage>(`${service}/workOrder/nonrepairproduct/getPageByEnable`)(
    ({ body }) =>
      pageOf([...catalogue.workshopItems, ...catalogue.tripItems], body, {
        // The combined list holds the same objects as tripItems, so includes can tell them apart
        // by identity. Trip items belong to model A001 only, while workshop items go with every
        // model.
        productModelCode: item => (catalogue.tripItems.includes(item) ? 'A001' : modelCodes),
        serviceType: () => ['1', '2', '3', '4'],
        keyWord: ({ itemName }) => itemName,
      }),
  ),
  post<typeof calcRescueFeeByDistance>(`${service}/rescueFeeStandard/calcFreeByDistance`)(({ body }) => ({
    userStandardRepairFee: catalogue.rescueFeeFor(body.equityMileage),
  })),
]
