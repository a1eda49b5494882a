/*
 * Builds the archive of a vehicle and answers two smaller queries about VINs. archiveOf() combines
 * what the simulated world has recorded, such as repairs and completed in/out orders, with
 * invented history. The invented part depends on the position of the vehicle in `vehicles`, so
 * that a vehicle keeps the same number of faults and earlier repairs from call to call. Nothing is
 * changed here.
 */
import dayjs from 'dayjs'
import type { getVehicleInfoByVin } from '@/api/aftersaleLine'
import type { validateVinModel } from '@/api/aftersaleOrder'
import type { getVehicleArchive, VehicleArchive } from '@/api/productRecord'
import { get, post } from '../../kit/calls'
import { spareParts } from '../../world/goods'
import { hoursAgo, now, rows } from '../../kit/sample'
import { stockOrders } from '../../world/stockOrders'
import { modelOf, onTheRoad, replacedParts, vehicles, type Vehicle } from '../../world/vehicles'

/**
 * Model codes that are not listed are shown as 电动摩托车 by archiveOf().
 */
const classes: Record<string, string> = { T6: '电动三轮车', V2: '电动自行车', M3: '电动自行车' }
const faults = [
  ['E03', '控制器过温保护'],
  ['E07', '转把信号异常'],
  ['E11', '电池通信中断'],
]

/**
 * An empty time is returned as it is, so a vehicle without an activation time gets no made-up
 * dates before it.
 */
const daysBefore = (time: string, days: number) =>
  time && dayjs(time).subtract(days, 'day').format('YYYY-MM-DD HH:mm:ss')

/** The parts replaced in this vehicle, latest first. */
export function replacedIn(vehicle: Vehicle) {
  // The vehicle must be the object from `vehicles` itself, since indexOf() compares identity and
  // would give -1 for a copy. Position 5 gets 5 % 3 = 2 earlier repairs, GD2560155 and GD2560156,
  // paid 200 and 600 hours ago.
  const i = vehicles.indexOf(vehicle)
  const earlier = rows(i % 3, n => ({
    orderNo: `GD25${String(60120 + i * 7 + n)}`,
    store: '远途西湖文三路店',
    partCode: spareParts[4 + n]!.code,
    partName: spareParts[4 + n]!.name,
    measures: '更换',
    warrantyStatus: '1',
    payedTime: hoursAgo(200 + n * 400),
  }))
  return [...replacedParts.rows.filter(({ vin }) => vin === vehicle.vin), ...earlier]
}

/** The batteries or motors that repairs have installed in this vehicle, latest first. */
const builtInto = (vehicle: Vehicle, kind: string) =>
  replacedParts.rows.flatMap(({ vin, builtIn, payedTime }) =>
    vin === vehicle.vin && builtIn?.kind === kind ? [{ ...builtIn, since: payedTime }] : [],
  )

/** The completed in/out orders with this vehicle, latest first. */
const papersOf = ({ vin }: Vehicle) =>
  stockOrders.rows.filter(
    ({ stockAdjustStatus, details }) =>
      stockAdjustStatus === 2 && details.some(line => line.serialNumber === vin),
  )

export function archiveOf(vehicle: Vehicle): VehicleArchive {
  const { vin, model, batterySn, motorSn, vehicleSn, activateTime } = vehicle
  const i = vehicles.indexOf(vehicle)
  // Only a fallback for the battery's name, used when no repair has installed another battery.
  const battery = spareParts.find(part => part.isBattery && part.models.includes(model.modelCode))
  const newBatteries = builtInto(vehicle, '电池')
  // Latest first, with the battery from the vehicle's own record at the end. In batteryList each
  // one was last used when its successor, the entry before it, was installed. If a repair in May
  // replaced a battery in use since January, the old one ends in May and the new one, which has no
  // successor, ends now.
  const batteries = [...newBatteries, { serial: batterySn, since: activateTime }]
  const papers = papersOf(vehicle)
  const sales = papers.filter(({ outInBoundType }) => outInBoundType === 12 || outInBoundType === 13)
  // The papers are sorted latest first, so at(-1) is the earliest one. Without papers, delivery is
  // set 17 days before the activation.
  const delivered = papers.at(-1)?.createTime ?? daysBefore(activateTime, 17)
  // batterySn and motorSn show what is installed after the latest repair. controlSn is derived
  // from the vehicle's original motorSn, so it stays the same when the motor is replaced.
  return {
    info: {
      vin,
      vehicleSn,
      partName: `岚拓 ${model.modelName}`,
      activateTime,
      classifyName: classes[model.modelCode] ?? '电动摩托车',
      seriesName: `${model.seriesCode} 系列`,
      modelName: model.modelName,
      batteryModel: (newBatteries[0] ?? battery)?.name,
      batterySn: batteries[0]!.serial,
      motorSn: builtInto(vehicle, '电机')[0]?.serial ?? motorSn,
      controlSn: `CTL${motorSn.slice(3)}`,
      deliverGoodsTime: delivered,
      productionInStoreTime: daysBefore(delivered, 17),
    },
    batteryList: [
      ...batteries.map(({ serial, since }, n) => ({
        batterySn: serial,
        firstUseTime: since,
        lastUseTime: batteries[n - 1]?.since ?? now(),
      })),
      // some vehicles also have an earlier battery that was replaced
      ...(i % 3
        ? []
        : [
            {
              batterySn: `BAT24${vehicleSn.slice(4)}`,
              firstUseTime: hoursAgo(9000),
              lastUseTime: activateTime,
            },
          ]),
    ],
    faultList: rows(i % 4, n => {
      // `i % 4` is at most 3, the length of `faults`, so n always finds an entry. Three faults are
      // dated 6, 37 and 68 hours ago. A longer list would need no change here, but a shorter one
      // would leave blank entries.
      const [faultCode = '', faultDetails = ''] = faults[n]!
      return { faultCode, faultDetails, faultTime: hoursAgo(6 + n * 31) }
    }),
    payedList: replacedIn(vehicle),
    retailList: sales.map(({ outInBoundCode, outBoundDate }) => ({
      orderNo: outInBoundCode,
      workOrderCloseTime: outBoundDate!,
      productSeries: `${model.seriesCode} 系列`,
      productModel: model.modelName,
      partCode: `ZT${model.modelCode}`,
      partName: `岚拓 ${model.modelName}`,
      partSnNumber: '1',
    })),
  }
}

export default [
  get<typeof getVehicleArchive>(
    '/zentrik-product-record/zentrik/vehicleActivationInfo/getAppVehicleActivationInfo',
  )(({ query }) => {
    // The user may enter the VIN or the vehicleSn, in lower case too. Only vehicles from
    // onTheRoad() are searched, and no match gives null instead of an error.
    const vehicle = onTheRoad().find(({ vin, vehicleSn }) =>
      [vin, vehicleSn].includes(query.vinSn?.toUpperCase() ?? ''),
    )
    return vehicle ? archiveOf(vehicle) : null
  }),
  get<typeof getVehicleInfoByVin>('/zentrik-aftersale/order/vehicleInfoByVin')(({ query }) =>
    // only complete VINs are known
    query.vin?.length === 17
      ? { motorCode: vehicles.find(({ vin }) => vin === query.vin)?.motorSn ?? `MOT12${query.vin.slice(-6)}` }
      : null,
  ),
  // accepts vehicles that the backend does not know
  post<typeof validateVinModel>('/zentrik-aftersale/order/validateVinModel')(({ body }) => {
    const model = modelOf(body.vin)
    // An empty list of model codes allows every model. Only a known model that is missing from a
    // non-empty list is refused.
    return !model || !body.modelCodeList.length || body.modelCodeList.includes(model.modelCode)
  }),
]
