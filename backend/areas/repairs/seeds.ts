import type { PartChangeLine } from '@/api/aftersalePartChange'
import { picture } from '../../kit/pictures'
import { hoursAgo } from '../../kit/sample'
import { derivatives } from '../../world/goods'
import { stockOf } from '../../world/stock'
import { models, repaired, type Vehicle } from '../../world/vehicles'
import { orders } from '../ordering/orders'
import { attach, isOpen, workOrders, type WorkOrder } from '../workOrders/orders'
import { tell } from '../workOrders/seeds'
import { faultReasons, judgePart, measuresFor, offered, partOf } from './catalogue'
import { decide, noteInArchive, partLines, savePart } from './parts'
import { customerRights, usageOf } from './rights'
import { addService, gifts, judgementFiles, judgements } from './services'

/** Adds a vehicle that was activated this many months ago. */
export function vehicleOf(place: number, months: number, model = models[0]!) {
  const number = 300000 + place
  const vehicle: Vehicle = {
    vin: `LZT${model.modelCode || 'X0'}2AB5RA${number}`,
    vehicleSn: `ZT${model.modelCode}${number}`,
    model,
    batterySn: `BAT25${number}`,
    motorSn: `MOT12${number}`,
    activateTime: hoursAgo(months * 730),
  }
  repaired.push(vehicle)
  return vehicle
}

const find = (code: string) => workOrders.rows.find(({ orderCode }) => orderCode === code)!

function raise(orderCode: string, until: string, vehicle: Vehicle) {
  tell({ until, orderCode, vehicle, time: hoursAgo(60) })
  return find(orderCode)
}

const using = (order: WorkOrder, place: number) => ({
  usedEquity: '1',
  equityId: customerRights(order)[place]!.benefitsCode,
})

/** Adds a line as the app would. `stored` contains the results of later steps. */
export function replace(
  order: WorkOrder,
  code: string,
  stored: PartChangeLine = {},
  entered: PartChangeLine = {},
) {
  const { modelCode } = order.vehicle.model
  const oldPart = partOf(entered.oldPartCode ?? code)!
  const [part, old] = [partOf(code)!, oldPart].map(one => offered(one, order.store!, modelCode))
  const [measure, reason] = [measuresFor(oldPart)[0]!, faultReasons[0]!]
  const body = {
    newPartCode: code,
    newPartName: part!.productName,
    isNewSerialControl: part!.isSerialControl,
    oldPartCode: oldPart.code,
    oldPartName: oldPart.name,
    isOldSerialControl: old!.isSerialControl,
    newProductModelCode: modelCode,
    oldProductModelCode: modelCode,
    newPartQuantity: 1,
    repairActionCode: measure.code,
    repairActionName: measure.name,
    repairGrade: measure.repairGrade,
    faultyReason: reason.faultReasonId,
    faultyReasonName: reason.faultReasonName,
    isNeedInnerDetermine: old!.isNeedJudgment,
    warrantyPolicy: judgePart(order.vehicle, order.createTime, oldPart.code).warrantyPolicy,
    warrantySource: '质保中心',
    ...entered,
  }
  const line = savePart(order, body, () => stored)
  if (stored.detailLineStatus) {
    const serials = entered.newPartSn ? [entered.newPartSn] : []
    line.traces = { replacedId: noteInArchive(line, order.createTime).id, serials }
  }
  return line
}

function doEverything(order: WorkOrder, number: number) {
  const submitted = { detailLineStatus: '1' }
  // an order is only completed when all its parts have been submitted
  const saved = isOpen(order) ? {} : submitted
  const card = {
    faultCardId: `GZ0000000${number}`,
    faultCardCreateTime: hoursAgo(3),
    faultCardCreateUser: '王海涛',
  }
  const serials = { newPartSn: `BT7245900${number}`, oldPartSn: order.vehicle.batterySn }
  replace(
    order,
    'BT7245-G3',
    { ...submitted, ...card },
    { ...serials, newPartSnMatch: '1', oldPartSnMatch: '1' },
  )
  order.oldPartCode = 'BT7245-G3'
  replace(order, 'LG1101-F', submitted, using(order, 0))
  replace(order, 'TY3010-14', saved, using(order, 5))
  replace(order, 'MT1200-07', saved)
  replace(order, 'HN4403-K', saved)
  replace(order, 'MR0902-R', saved, { oldPartCode: 'MR0901-L' })

  const applied = {
    ...saved,
    approvalStatus: '0',
    warrantyChangeType: '1',
    approvalReason: '刚过质保期，同批次已有多例相同故障',
  }
  if (isOpen(order)) replace(order, 'DS4301-C', applied)
  decide(replace(order, 'WH3102-R', applied), '1', '', hoursAgo(2))
  decide(replace(order, 'SH1202-L7', applied), '2', '照片显示为碰撞损伤，不属于质量问题', hoursAgo(2))

  addService(order, { itemCode: 'NR-101' })
  Object.assign(usageOf(addService(order, { itemCode: 'NR-102', ...using(order, 2) }).id)!, {
    recordStatus: '2',
    verificationCodeCreator: '王海涛',
    verificationCodeCreateTime: hoursAgo(2),
    verifier: '王海涛',
    verificationTime: hoursAgo(2),
  })
  usageOf(addService(order, { itemCode: 'NR-104', ...using(order, 6) }).id)!.recordStatus = '3'
  for (const goods of derivatives.slice(0, 2)) gifts.insert({ order, goods, quantity: 1 })

  judgements.set(order, {
    judgmentStatus: order.orderStatus === '3' ? 3 : 1,
    innerEngineerName: '顾建华',
    judgmentStartTime: hoursAgo(4),
    judgmentDescription: '电机霍尔信号异常，需有空载运转的视频',
  })
  attach(order, judgementFiles, [
    { fileName: '电机铭牌.svg', fileUrl: picture('motor', '电机铭牌') },
    { fileName: '空载运转.webm', fileUrl: '/oss/judgement/video.webm' },
    { fileName: '检测报告.pdf', fileUrl: '/oss/statement/sample.pdf' },
  ])
}

function seed() {
  // this work order has an order for parts in the store's list
  const open = find('GD2560311')
  open.vehicle = vehicleOf(1, 8)
  doEverything(open, 1)
  const partOrder = orders().rows.find(({ billNo }) => billNo === open.orderCode)!
  replace(open, partOrder.lines[0]!.goods.code).partOrderNo = partOrder.orderNo

  doEverything(raise('GD2562001', '4', vehicleOf(2, 8)), 2)
  raise('GD2562002', '3', vehicleOf(3, 8, { modelCode: '', modelName: '', seriesCode: '' }))
  raise('GD2562003', '3', vehicleOf(4, 36))

  // a fixed serial number for the README
  stockOf(open.store!, partOf('BT7245-G3')!)!.serials.splice(-1, 1, 'BT72450001')
}

// the dev server reloads this file after a change, and must not add the lines again
if (!partLines.rows.length) seed()
