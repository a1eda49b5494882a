/*
 * Holds the reward and fine bills of stores and fills the collection with samples when the module
 * loads. `addBill` numbers and completes a bill, and `sample` gives it a cause and a date. The
 * loops further down spread samples over several months. The last three bills also start an
 * approval, whose end writes the result back into the bill.
 */
import dayjs from 'dayjs'
import type { RewardPunishmentBill } from '@/api/financeBill'
import { Collection } from '../kit/collection'
import { money, now, rows } from '../kit/sample'
import { startApproval } from './approvals'
import { departments, type Department, type User } from './people'

/** Rewards and fines for stores. `areas/fees` adds those of past months to the settlements. */

export interface Bill extends RewardPunishmentBill {
  id: string
  billId: string
  storeCode: string
  /** Negative for a fine. */
  amount: number
  applyCode: string
  createTime: string
}

export const bills = new Collection<Bill>([])

/** Whether the user can read the bill: a store its own, a merchant those of its stores, and the maker's staff all. */
export const isBillOf = (user: User, bill: Bill) =>
  user.kind === 'maker' || [bill.storeCode, bill.customerCode].includes(user.department.code)

const author = { id: '901', name: '沈国栋' }
/**
 * Shared by all months and not reset, so the fourth bill made ends in 0004 whatever its month.
 */
let lastNumber = 0

/** Adds an approved bill to the month of its `createTime`, by default now. A negative amount is a fine. */
export function addBill(store: Department, amount: number, more: Partial<Omit<Bill, 'id'>> = {}): Bill {
  // Read before the rest because the number, the settlement month and the approval date derive
  // from them. `more` is spread last and can still replace other fields.
  const { createTime = now(), approvalStatus = '30' } = more
  const made = dayjs(createTime)
  const number = made.format('YYYYMM') + String(++lastNumber).padStart(4, '0')
  return bills.insert({
    billId: `JC${number}`,
    billType: '单笔奖惩',
    direction: amount < 0 ? '2' : '1',
    amount,
    storeCode: store.code,
    storeName: store.name,
    customerCode: store.merchant?.code,
    customerName: store.merchant?.name,
    businessCategory: '2',
    rewardType: '10',
    settlementYear: made.format('YYYY'),
    settlementMonth: made.format('MM'),
    settlementStatus: '10',
    approvalStatus,
    approvalDate: approvalStatus === '30' ? made.format('YYYY-MM-DD') : undefined,
    applyUser: 'shenguodong',
    applyUserName: author.name,
    applyCode: `JS${number}`,
    createTime,
    ...more,
  })
}

// ---- sample data

const causes: [amount: number, rewardType: string, levels: string[], description: string][] = [
  [200, '10', ['服务质量', '用户评价', '五星好评', '实名表扬'], '用户来电表扬工程师雨天上门、当场修复'],
  [80, '20', ['运营管理', '备件管理', '旧件按期返厂'], '旧件在规定期限内全部返厂'],
  [-100, '10', ['服务时效', '上门时效', '上门超时', '超时 2 小时以上'], '未按预约时间上门，且未提前告知用户'],
  [150.5, '30', ['专项激励', '月度评比', '一次修复率达标'], '当月一次修复率达到 98% 以上'],
  [60, '10', ['服务时效', '完工时效', '当日完工'], ''],
  [-50, '20', ['运营管理', '门店形象', '工装不规范'], '巡检时工程师未着工装'],
]

function sample(store: Department, monthsAgo: number, i: number, approvalStatus = '30') {
  // The six causes repeat, so `i` 7 takes the second one, a reward of 80. With only three levels,
  // `reasonLevel4` is undefined.
  const [amount, rewardType, levels, description] = causes[i % causes.length]!
  const [reasonLevel1, reasonLevel2, reasonLevel3, reasonLevel4] = levels
  const month = dayjs().subtract(monthsAgo, 'month').startOf('month')
  // Day 28 exists in every month; in the current month, today is the limit. On the 3rd, `i` 11
  // gives the offset min(4, 2), so the bill is dated the 3rd.
  const days = monthsAgo ? 28 : dayjs().date()
  return addBill(store, amount, {
    rewardType,
    reason: reasonLevel3,
    reasonLevel1,
    reasonLevel2,
    reasonLevel3,
    reasonLevel4,
    ...(rewardType === '30' && { billType: '批量奖惩', batchBillId: `PL${month.format('YYYYMM')}0001` }),
    description,
    approvalStatus,
    createTime: month.add(Math.min(Math.floor(i * 0.4), days - 1), 'day').format('YYYY-MM-DD HH:mm:ss'),
  })
}

const serviceStores = departments.filter(({ merchant }) => merchant?.kind === 'provider')
const [main, others] = [serviceStores.slice(0, 3), serviceStores.slice(3)]

// none from three months ago; more than two pages of last month's rewards
for (const monthsAgo of [10, 8, 6, 2, 1, 0]) {
  // Four bills in a row go to the same store: `i` 0 to 3 to the first, 4 to 7 to the second. After
  // the last store it starts over.
  rows(monthsAgo === 1 ? 66 : 12, i => sample(main[Math.floor(i / 4) % main.length]!, monthsAgo, i))
  if (monthsAgo < 3) for (const store of others) rows(3, i => sample(store, monthsAgo, i))
}
sample(main[1]!, 0, 1, '10')
sample(main[2]!, 0, 5, '40')

// The third argument picks the causes with 200, 150.5 and -100. Without `steps`, a single review
// decides.
for (const bill of [sample(main[1]!, 0, 0, '20'), sample(main[0]!, 0, 3, '20'), sample(main[0]!, 0, 2, '20')])
  startApproval({
    pageKey: 'rewardPunishmentBillDetail',
    urlQuery: { taskId: bill.applyCode },
    subject: `${bill.storeName}，${bill.reason}，${money(Math.abs(bill.amount))}`,
    by: author,
    // Moves the bill on from status '20'. A returned bill gets no approval date.
    onEnd: approved =>
      bills.update(
        bill.id,
        approved ? { approvalStatus: '30', approvalDate: now().slice(0, 10) } : { approvalStatus: '40' },
      ),
  })
