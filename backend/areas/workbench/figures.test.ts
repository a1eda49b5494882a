// @vitest-environment node
// Each figure of the workbench is counted again from the list in which the user would look for it.
import dayjs from 'dayjs'
import { describe, expect, test } from 'vitest'
import type { PageResult } from '@/signin/request'
import { signInFor } from '../../testing'
import { people, type Kind } from '../../world/people'
import { articleOf } from '../vehicles/agentGoods'

/**
 * Fields are typed as text for convenience. Some may arrive as numbers, so amounts and some codes
 * go through Number before use.
 */
type Row = Record<string, string>
type Client = Awaited<ReturnType<typeof signInFor>>

/**
 * One entry for each user and department of the given kinds. The Set removes a department listed
 * twice for the same user, which would otherwise run the same tests again.
 */
const usersOf = (...kinds: Kind[]) =>
  people.flatMap(({ account, departments }) =>
    [...new Set(departments)].filter(({ kind }) => kinds.includes(kind)).map(one => ({ account, ...one })),
  )

/**
 * Fetches everything as a single page. A list of more than 999 rows would be cut off and the
 * recount would come out too low.
 */
async function rowsOf({ post }: Client, path: string, query = {}) {
  const { data } = await post<PageResult<Row>>(path, { current: 1, size: 999, items: [], ...query })
  return data.records
}
/**
 * A row without the field turns the sum into NaN, so a misspelt field name fails the test instead
 * of counting as 0.
 */
const sum = (rows: Row[], field: string) => rows.reduce((all, row) => all + Number(row[field]), 0)
const daysAgo = (days: number) => dayjs().subtract(days, 'day').format('YYYY-MM-DD')

// Runs once for each user and department, since the figures depend on the department signed in
// for.
describe.for(usersOf('provider', 'store', 'directStore'))('$account at $code', ({ account, id, kind }) => {
  const workOrders = '/zentrik-aftersale/zentrik/workOrder'

  test('work orders and bad reviews', async () => {
    const user = await signInFor(account, id)
    // Leaves out 4, 5 and 6, the statuses that complete and cancel set.
    const unfinished = async (query: object) =>
      (await rowsOf(user, `${workOrders}/app/list`, query)).filter(
        ({ orderStatus }) => !['4', '5', '6'].includes(orderStatus!),
      )
    // The review tabs are chosen by number: 2 is compared with the negative reviews and 3 with
    // those that can still be appealed.
    const reviews = (tab: string) =>
      rowsOf(user, `${workOrders}/service/evaluation/service/evaluation/search/page`, {
        items: [{ field: 'quickSearch', fieldValue: tab }],
      })
    // the list of work orders starts with the last 30 days
    expect((await user.get(`${workOrders}/list/home/statistic`)).data).toEqual({
      unCompleteCount: (await unfinished({ timeCategoryQuickSearch: '1' })).length,
      dueSevenDayCount: (await unfinished({ createEndTime: daysAgo(8) })).length,
      negativeCount: (await reviews('2')).length,
      negativeToAppealCount: (await reviews('3')).length,
    })
  })

  test('old parts that have not gone back', async () => {
    const user = await signInFor(account, id)
    const path = '/zentrik-aftersale/oldPartsReturnFactoryDetail'
    // Number makes the comparison work whether the status arrives as text or as a number.
    const waiting = (await rowsOf(user, `${path}/page`)).filter(row => Number(row.returnStatus) === 1)
    // The quantity is the number of rows. Adding prices leaves rounding errors, hence closeTo.
    expect((await user.post(`${path}/oldPartsReturnFactoryStatistics`)).data).toEqual({
      quantity: waiting.length,
      priceMerchant: expect.closeTo(sum(waiting, 'priceMerchant')),
    })
  })

  test('fees that are not settled', async () => {
    const user = await signInFor(account, id)
    // Providers and stores have separate lists with different amount fields, but both are compared
    // with the same summary call.
    const [list, amount] =
      kind === 'provider'
        ? ['provider-settlement/list', 'invoiceAmount']
        : ['store-settlement/listApp/3', 'settlementAmount']
    // The list also holds other statuses, so it is filtered here to leave the pending rows.
    const pending = (await rowsOf(user, `/zentrik-finance/${list}`)).filter(
      row => row.settlementStatus === '1',
    )
    expect((await user.get('/zentrik-finance/provider-settlement/pending-settlement-summary')).data).toEqual({
      totalInvoiceAmount: expect.closeTo(sum(pending, amount)),
    })
  })
})

describe.for(usersOf('agent', 'agentStore'))('$account at $code', ({ account, id, kind }) => {
  const stock = '/zentrik-stock/zentrik'
  // always longer than a week
  const [start, end] = [`${daysAgo(20)} 00:00:00`, `${daysAgo(0)} 23:59:59`]
  // The start is compared by day and the end to the second, both as text. A missing time becomes
  // an empty text, which sorts before the start and so falls outside.
  const isInPeriod = (time = '') => time.slice(0, 10) >= start.slice(0, 10) && time <= end
  // Drops the articles of category A03, as the figures count vehicles. The field with the article
  // code differs by list: goodsCode for stock, pctCode for order lines.
  const vehicles = (rows: Row[], code: string) =>
    rows.filter(row => articleOf(row[code]).categoryCode !== 'A03')

  test('vehicles in stock', async () => {
    const user = await signInFor(account, id)
    const listed = vehicles(await rowsOf(user, `${stock}/stock/app/page`), 'goodsCode')
    const { data } = await user.post<Record<string, number>>(`${stock}/stock/vehicleStockStatistics`)
    // The call splits the stock into several numbers, and only their total can be compared with
    // the list.
    expect(Object.values(data).reduce((all, one) => all + one)).toBe(sum(listed, 'totalQty'))
  })

  test('vehicles sold', async () => {
    const user = await signInFor(account, id)
    const sales = []
    // The status, date and vehicle count used below are taken from the detail, so every sale is
    // fetched on its own, one after another.
    for (const { outInBoundCode } of await rowsOf(user, `${stock}/stockOutIn/retailOutPage`))
      sales.push(
        (await user.post<Row>(`${stock}/stockOutIn/retailOutDetail?outInBoundCode=${outInBoundCode}`)).data,
      )
    // Sales in another status or outside the period must not count.
    const completed = sales.filter(sale => sale.stockAdjustStatus === '2' && isInPeriod(sale.outBoundDate))
    const period = { timeStart: start, timeEnd: end }
    expect((await user.post(`${stock}/stockOutIn/indexRetailStatistic`, period)).data).toEqual({
      totalRetailCount: sum(completed, 'vehicleCount'),
    })
  })

  test('vehicles ordered', async () => {
    const user = await signInFor(account, id)
    // Agents and their stores use different calls, and the order lines come under a different name
    // in each detail.
    const [list, detail, field] =
      kind === 'agent'
        ? ['merchant/page', 'orderPageDetail', 'orderItemDetailQueryVOList']
        : ['store/page', 'detail', 'orderItemList']
    const lines: Row[] = []
    for (const { orderNo, orderStatus } of await rowsOf(user, `/zentrik-sale/order/${list}`)) {
      const { data } = await user.get<Record<string, Row[]> & Row>(
        `/zentrik-sale/order/${detail}?orderNo=${orderNo}`,
      )
      // The status comes from the list row and the time from the detail. Orders in status 99 are
      // left out of the figure.
      if (orderStatus !== '99' && isInPeriod(data.createTime)) lines.push(...(data[field] as Row[]))
    }
    const period = { startDate: start, endDate: end }
    // Despite its name, monthTotal is checked against the period sent: 21 days including today.
    // toMatchObject ignores whatever else the answer contains.
    expect((await user.post('/zentrik-sale/order/indexOrderStatistic', period)).data).toMatchObject({
      summary: { monthTotal: sum(vehicles(lines, 'pctCode'), 'orderQty') },
    })
  })
})
