// The options for the lines of a work order, and their warranty.
import dayjs from 'dayjs'
import type { FaultReason, RepairAction, ReplacementPart } from '@/api/aftersalePartChange'
import type { Verdict } from '@/api/warranty'
import { fail } from '../../kit/calls'
import { spareParts, type Goods } from '../../world/goods'
import type { Department } from '../../world/people'
import { stockOf } from '../../world/stock'
import type { Vehicle } from '../../world/vehicles'
import { replacements, warranties } from '../ordering/catalogue.calls'

/**
 * Gives undefined for a missing or unknown code, so callers must check the result or have
 * validated the code before.
 */
export const partOf = (code?: string | null) => spareParts.find(part => part.code === code)

/**
 * A store without a stock row for the part counts the same as one with a quantity of 0.
 */
export const stockStatusOf = (store: Department, part: Goods) => (stockOf(store, part)?.totalQty ? '1' : '0')

/**
 * The model code is the one asked for, not one read from the part, which may fit several models.
 * Callers have to check the fit themselves.
 */
export const offered = (part: Goods, store: Department, productModelCode: string): ReplacementPart => ({
  id: part.id,
  productName: part.name,
  productCode: part.code,
  productModelCode,
  isSerialControl: part.isSerial ? '1' : '0',
  stockStatus: stockStatusOf(store, part),
  componentType: part.isBattery ? '1' : '0',
  newPartStockCheck: '1',
  isNeedJudgment: ['电机', '控制器'].includes(part.category[1]) ? '1' : '0',
})

/** Whether these parts can replace each other, in either direction. */
export const areSubstitutes = (one: string, other: string) =>
  replacements.some(
    ({ beforePartCode: before, afterPartCode: after }) =>
      (before === one && after === other) || (before === other && after === one),
  )

// prettier-ignore
const works = [
  '更换', '拆检后更换', '更换并调试', '更换并匹配', '更换并紧固', '更换并路试', '更换并做防水处理', '更换并清洁', '更换并校准',
  '更换并检查线路', '更换并润滑', '更换并升级程序', '更换并检查接插件', '更换并调整间隙', '更换并做绝缘检测', '更换并复位故障码',
  '更换并检查支架', '更换并补漆', '更换并整理线束', '更换并做气密检测', '更换并做满载测试', '更换并整车检查', '应急更换',
]

/**
 * Ids, codes and grades follow the position in works: the first is WX101 with grade 1, the third
 * WX103 with grade 3, the fourth WX104 with grade 1 again. Inserting a work in the middle
 * therefore shifts the codes after it.
 */
export const measuresFor = ({ category: [, kind] }: Goods): RepairAction[] =>
  works.map((work, i) => ({
    id: String(i + 1),
    code: `WX${101 + i}`,
    name: kind + work,
    repairGrade: String(1 + (i % 3)),
  }))

export const faultReasons: FaultReason[] = ['性能衰减', '内部短路', '进水腐蚀', '外力损伤', '自然磨损'].map(
  (faultReasonName, i) => ({
    id: String(i + 1),
    faultReasonId: `YY${i + 1}`,
    faultReasonName,
    faultCode: `GZ-0${i + 1}`,
  }),
)

// prettier-ignore
const workshop: [name: string, fee: number][] = [
  ['整车安全检查', 30], ['常规保养', 80], ['深度保养', 150], ['整车清洗', 25], ['电池健康检测', 40], ['刹车调整', 15],
  ['补胎', 20], ['轮胎充气', 0], ['固件升级', 20], ['遥控钥匙匹配', 35], ['整车紧固', 18], ['灯光调校', 12.5],
  ['减震调校', 28], ['加装尾箱', 20], ['加装手机支架', 10], ['加装挡风被', 10], ['车身贴膜', 120], ['代办上牌', 50],
  ['线束整理', 45], ['防水处理', 60], ['电池均衡', 90], ['长期存放养护', 68], ['旧车评估', 30],
]
const item = (nonRepairCode: string, itemName: string, userLaborCost: number) => ({
  id: nonRepairCode,
  nonRepairCode,
  itemName,
  userLaborCost,
})

/**
 * Codes follow the position as well, from NR-101 on. New entries belong at the end, or existing
 * codes come to mean another service.
 */
export const workshopItems = workshop.map(([name, fee], i) => item(`NR-${101 + i}`, name, fee))
export const tripItems = [
  item('NR-HOME', '上门服务', 30),
  item('NR-TOW', '拉修服务', 80),
  item('NR-FAR', '远程拉修服务', 160),
]

/**
 * 10 kilometres cost 20 + 10 * 2.5 = 45. Zero, negative and non-numeric distances cost 0, because
 * NaN > 0 is false.
 */
export const rescueFeeFor = (kilometres: unknown) =>
  Number(kilometres) > 0 ? 20 + Number(kilometres) * 2.5 : 0

/** The warranty from the vehicle's activation to the day when the work order was created. */
function verdict({ activateTime }: Vehicle, raised: string, months: number, policy: string): Verdict {
  // Without an activation time the period starts when the work order was created, so a positive
  // period still covers the repair.
  const start = dayjs(activateTime || raised)
  // dayjs keeps the result inside the target month: 31 January plus one month is the last day of
  // February.
  const end = start.add(months, 'month')
  // The end is exclusive: twelve months from 2023-05-10 cover an order raised on 2024-05-09, but
  // not one raised at the very moment the period ends.
  return {
    status: end.isAfter(raised) ? 1 : 2,
    warrantyStartTime: start.format('YYYY-MM-DD'),
    warrantyEndTime: end.format('YYYY-MM-DD'),
    warrantyPeriod: months,
    extendWarrantyPeriod: null,
    warrantyPolicy: policy,
  }
}

export function judgePart(vehicle: Vehicle, raised: string, code?: string | null) {
  // A part without a policy is refused rather than treated as out of warranty, so saving a line
  // with such an old part fails too.
  const rule = warranties.find(({ partCode }) => partCode === code) ?? fail(500, '该备件没有质保政策')
  return verdict(vehicle, raised, Number(rule.warrantyPeriod), rule.qualityPolicyName ?? '')
}

/**
 * Matched by name, so renaming one of these workshop items also ends its free first year.
 */
const freeAtFirst = ['整车安全检查', '电池健康检测', '固件升级']

export function judgeService(vehicle: Vehicle, raised: string, code?: string | null): Verdict {
  // Trip items and unknown codes are not found here and count as paid services, with status 2 and
  // no dates. Unlike judgePart, this refuses nothing.
  const isFree = workshopItems.some(one => one.nonRepairCode === code && freeAtFirst.includes(one.itemName))
  return isFree
    ? verdict(vehicle, raised, 12, '首年免费服务政策')
    : { status: 2, warrantyPolicy: '自费服务项目' }
}
