// The work orders on a settlement, with their cost lines.
import dayjs from 'dayjs'
import { now } from '../../kit/sample'
import { defaultHeader } from '../../world/buyers'
import type { Department } from '../../world/people'
import { isSubmitted, partsOf } from '../repairs/parts'
import { servicesOf } from '../repairs/services'
import type { WorkOrder } from '../workOrders/orders'
import { nextNumber } from './expenses'
import { settlements, status, total, type Cost, type Job } from './settlements'

export const expenseTypes = { cloudBox: '1', service: '2' }

/** The kind of document, the kind of fee, the price, and the treatment. */
export type Work = [documentType: string, amountType: string, price: number, treatment?: string | null]

const related = ['relatedPartReplacementId', 'relatedNonRepairServiceId', 'relatedTowingServiceId'] as const

interface Repair {
  store: Department
  workOrderId: string
  engineer?: string
  serviceType?: string
  createTime: string
}

export function jobOf({ store, workOrderId, engineer, serviceType, createTime }: Repair, works: Work[]): Job {
  const detailId = nextNumber('MX', createTime)
  const factor = store.code.endsWith('6') ? 1.05 : 1
  function cost([documentType, type, price, treatment]: Work): Cost {
    const detailCode = nextNumber('FM', createTime)
    return {
      id: detailCode.slice(2),
      detailCode,
      storeSettlementDetailId: detailId,
      [related[Number(documentType) - 1]!]: `XM${detailCode.slice(2)}`,
      workOrderId,
      documentType,
      serviceType,
      createTime,
      createUser: '系统',
      treatmentMethod: treatment ?? undefined,
      storeName: store.name,
      storeType: '服务店',
      warrantyStatus: '保内',
      settlementAmountType: type,
      benefitType: type === '20' || type === '40',
      storeSettlementWithoutFactor: price,
      storeMonthlyAssessmentFactor: factor,
      storeActualSettlementFactor: factor,
      storeActualSettlementAmount: total([price * factor]),
    }
  }
  return {
    detailId,
    workOrderId,
    engineer,
    createTime,
    createUser: '系统',
    businessCategory: '2',
    logisticsFee: 0,
    costs: works.map(cost),
  }
}

/** The paid work in a repair: the maker pays a fixed fee for each part and each service in warranty. */
const worksIn = (order: WorkOrder): Work[] => [
  ...partsOf(order)
    .filter(line => isSubmitted(line) && line.fields.approvalWarrantyStatus === '1')
    .map(({ fields }): Work => ['1', '10', 45, fields.repairActionName]),
  ...servicesOf(order)
    .filter(line => Number(line.warrantyStatus) === 1)
    .map(({ itemName }): Work => ['2', '10', 18, itemName]),
]

/** The provider's pending settlement for this month. It is created for the first repair that needs it. */
function runningSettlement(provider: Department) {
  const header = defaultHeader(provider.code)!
  const [year, month] = [dayjs().year(), dayjs().month() + 1]
  const fields = { header, year, month, expenseType: expenseTypes.service, status: status.pending }
  const names = Object.keys(fields) as (keyof typeof fields)[]
  return (
    settlements.rows.find(one => names.every(name => one[name] === fields[name])) ??
    settlements.insert({ ...fields, number: nextNumber('FJ', now()), shares: [], createTime: now() })
  )
}

/** Adds a completed repair to its provider's next settlement, unless it is already part of one. */
export function addToSettlement(order: WorkOrder) {
  const { orderCode: workOrderId, serviceType, engineer, provider } = order
  const jobs = settlements.rows.flatMap(({ shares }) => shares.flatMap(share => share.jobs))
  if (jobs.some(job => job.workOrderId === workOrderId)) return

  const [store, createTime] = [order.store!, order.orderCompletedTime!]
  const { shares } = runningSettlement(provider)
  if (!shares.some(share => share.store === store))
    shares.push({ code: nextNumber('MJ', createTime), store, jobs: [] })
  const repair = { store, workOrderId, serviceType, createTime, engineer: engineer?.engineerName }
  shares.find(share => share.store === store)!.jobs.push(jobOf(repair, worksIn(order)))
}

/** Removes a reopened repair from its settlement, unless the provider has already applied for that. */
export function removeFromSettlement({ orderCode }: WorkOrder) {
  for (const { shares } of settlements.where(one => one.status === status.pending).rows)
    for (const share of shares) share.jobs = share.jobs.filter(job => job.workOrderId !== orderCode)
}
