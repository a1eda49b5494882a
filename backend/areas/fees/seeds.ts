/*
 * Fills the settlements and the expense applications with sample data when the module is loaded.
 * `settle` inserts one settlement for a header, a month and an expense type, and `generate`,
 * `submit` and `decided` turn settlements into applications in various states. The statements work
 * on shared collections, so their order matters. The seeds of repairs and work orders are imported
 * for their effect, because `repairsOf` searches the work orders. Months are counted back from
 * today, so the data moves with the calendar.
 */
import dayjs from 'dayjs'
import { hoursAgo, rows } from '../../kit/sample'
import { bills } from '../../world/bills'
import { defaultHeader, headers, stores, type Header } from '../../world/buyers'
import { notePastRepair } from '../../world/pastRepairs'
import { people, type Department } from '../../world/people'
import '../repairs/seeds'
import { workOrders, type WorkOrder } from '../workOrders/orders'
import '../workOrders/seeds'
import { engineersOf } from '../workOrders/stores'
import { addInvoice, generate, nextNumber, setStatus, submit } from './expenses'
import { expenseTypes, jobOf, type Work } from './jobs'
import { moveTo, settlements, status, type Job, type Settlement } from './settlements'

const { cloudBox, service } = expenseTypes
const asText = (time: dayjs.Dayjs) => time.format('YYYY-MM-DD HH:mm:ss')

/**
 * Neighbours matter: a job with an odd index gets two consecutive entries, one with an even index
 * gets one. Index 3 gives entries 3 and 4, and index 13 wraps round to entries 6 and 0.
 */
const works: Work[] = [
  ['1', '10', 45, '更换控制器'],
  ['3', '30', 30, '上门拖车'],
  ['1', '10', 62.5, '更换电机'],
  ['2', '20', 18, '整车保养'],
  ['1', '10', 25, '更换转把'],
  ['3', '40', 40, '道路救援'],
  ['1', '10', 80, '更换电池组'],
]

/**
 * `month` is a `YYYY-MM` prefix of the completion time. Every order in status '4' of the store
 * must have that time.
 */
const repairsOf = (store: Department, month: string) =>
  workOrders.rows.filter(
    order =>
      order.store === store && order.orderStatus === '4' && order.orderCompletedTime!.startsWith(month),
  )

/**
 * A line of a settlement. Without an `order`, it is for a past repair, whose work order is created when it is searched
 * for.
 */
function job(store: Department, expenseType: string, time: string, i: number, order?: WorkOrder): Job {
  // The store needs at least one engineer, unless the order names its own.
  const engineers = engineersOf(store)
  const { engineerName } = order?.engineer ?? engineers[i % engineers.length]!
  const isCloudBox = expenseType === cloudBox
  return jobOf(
    {
      store,
      workOrderId: order?.orderCode ?? notePastRepair({ store, time, engineerName }),
      engineer: engineerName,
      serviceType: isCloudBox ? '7' : ['1', '2', '1', '4', '6'][i % 5],
      createTime: order?.orderCompletedTime ?? time,
    },
    isCloudBox ? [['1', '10', 35, '更换云盒']] : rows(1 + (i % 2), n => works[(i + n) % works.length]!),
  )
}

/** Settles a month on the first day of the next one. `jobs`: the number of work orders in each store. */
function settle(header: Header, monthsAgo: number, expenseType: string, jobs?: number): Settlement {
  // In May, `monthsAgo` 2 gives 1 March here and 1 April, 00:00:00, as `createTime`.
  const month = dayjs().subtract(monthsAgo, 'month').startOf('month')
  const createTime = asText(month.add(1, 'month'))
  const own = stores.filter(({ merchant }) => merchant?.code === header.merchantCode)
  const isMain = expenseType === service && header.isDefaultHeader
  // The default header settles for all stores of the merchant, another header only for the last
  // one.
  const shares = (header.isDefaultHeader ? own : own.slice(-1)).map((store, s) => {
    const repairs = isMain ? repairsOf(store, month.format('YYYY-MM')) : []
    // `??` keeps an explicit 0. Otherwise a service settlement four months ago has 5 + (4 + 1) % 3
    // = 7 jobs in the second store.
    const count = jobs ?? (expenseType === service ? 5 : 1) + ((monthsAgo + s) % 3)
    return {
      code: nextNumber('MJ', asText(month)),
      store,
      jobs: rows(Math.max(count, repairs.length), i => {
        // Days stay within 1 to 28, which exist in every month, and hours within 9 to 17. Index 30
        // falls on day 3 at 12:00.
        const time = asText(month.add(i % 28, 'day').hour(9 + (i % 9)))
        // Real repairs take the first places and the rest become past repairs. Adding `s` and
        // `monthsAgo` makes stores and months start at different works.
        return job(store, expenseType, time, i + s + monthsAgo, repairs[i])
      }),
    }
  })
  const settlement = settlements.insert({
    number: nextNumber('FJ', asText(month)),
    year: month.year(),
    month: month.month() + 1,
    status: status.pending,
    header,
    expenseType,
    shares,
    createTime,
  })
  // The bills are linked by the settlement's number and its share codes, so the settlement has to
  // exist first. Limiting this to the main settlement keeps a second settlement of the month from
  // taking over the same bills.
  if (isMain) bookBills(settlement, month.format('YYYY-MM'))
  return settlement
}

function bookBills(settlement: Settlement, month: string) {
  for (const bill of bills.rows) {
    const share = settlement.shares.find(({ store }) => store.code === bill.storeCode)
    if (share && bill.approvalStatus === '30' && bill.createTime.startsWith(month))
      bills.update(bill.id, { storeSettlementId: share.code, providerSettlementId: settlement.number })
  }
  // The status does not change here. The call copies it to the bills, which `moveTo` finds only
  // after the loop has linked them.
  moveTo(settlement, settlement.status)
}

/** Creates an expense application for these settlements, submitted and decided at the same time. */
function decided(approvalStatus: string, ...some: Settlement[]) {
  // At least one settlement is required, as the first one dates the application, its invoice and
  // the decision.
  const time = some[0]!.createTime
  const expense = Object.assign(generate(some, time), { settlementMethod: '1', submissionTime: time })
  addInvoice(expense, { time })
  setStatus(expense, approvalStatus, time)
}

// ---- the other providers and a second header

for (const header of [defaultHeader('F320101')!, defaultHeader('F510101')!]) {
  // The oldest month is decided, the next has an application that is not submitted, and the last
  // two have none.
  decided('30', settle(header, 4, service))
  generate([settle(header, 3, service)])
  for (const monthsAgo of [2, 1]) settle(header, monthsAgo, service)
}

/**
 * `main` must be the default header, since `settle` adds real repairs and bills only for that one.
 */
const [main, branch] = headers.rows.filter(({ merchantCode }) => merchantCode === 'F330101') as [
  Header,
  Header,
]
for (const monthsAgo of [3, 2, 1]) settle(branch, monthsAgo, service)

// ---- the default header of 杭州远途, from the oldest month

const provider = people.find(({ account }) => account === 'provider')!

for (let monthsAgo = 30; monthsAgo > 8; monthsAgo--) {
  const both = [settle(main, monthsAgo, cloudBox), settle(main, monthsAgo, service)]
  decided('30', ...both)
  // Index 1 is the service settlement. Months other than 9 and 10 get `undefined`, which
  // `asShareRow` shows as '3' once the settlement is paid.
  both[1]!.shares[0]!.paymentStatus = { 9: '4', 10: '10' }[monthsAgo]
}

const withoutMethod = generate([settle(main, 8, cloudBox)])
// `Object.assign` returns the settlement it changes, so the remark and the status end up on the
// same object.
moveTo(Object.assign(settle(main, 8, service), { remarks: '已签署放弃结算函' }), status.waived)

const refused = generate([settle(main, 7, cloudBox)])
refused.settlementMethod = '1'
addInvoice(refused, { passed: false })
decided('40', settle(main, 7, service))

/**
 * Kept aside to share an application with both settlements of the following month, while the
 * service settlement of its own month is frozen.
 */
const oldestOfThree = settle(main, 6, cloudBox)
moveTo(Object.assign(settle(main, 6, service), { remarks: '旧件未返厂，暂缓结算' }), status.frozen)
generate([oldestOfThree, settle(main, 5, cloudBox), settle(main, 5, service)]).settlementMethod = '1'

// Zero jobs give shares without any cost lines, so the fees add up to 0.
settle(main, 4, cloudBox, 0)
// The remark contains a percent sign, an ampersand, quotes and a literal `%20`, which one decoding
// too many would change.
settle(main, 4, service).remarks = '考核系数 105% & "旺季补贴"另计，编号 A%20B'
settle(main, 3, cloudBox)
settle(main, 3, service)
settle(main, 2, cloudBox)

const waiting = generate([settle(main, 2, service)])
Object.assign(waiting, { settlementMethod: '2', reimbursementDescription: '服务费转入备件款，用于旺季备货' })
addInvoice(waiting, { time: hoursAgo(27) })
// sample approvals show the first application, so it has to be one that can be approved
submit(waiting, provider, hoursAgo(26))
submit(withoutMethod, provider, hoursAgo(50))

decided('30', settle(main, 1, cloudBox))
// More than a hundred jobs in each store make the line lists long enough for several pages.
settle(main, 1, service, 104)
