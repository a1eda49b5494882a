/*
 * Keeps the monthly forecasts of the agents and imitates the maker's answers to them. A submission
 * is checked and priced by `contentOf` and `lineOf`, then stored in status '2' with the time at
 * which its answer is due. No timer runs: `forecastsOf` applies the answers that are due whenever
 * a list, a detail or a submission needs the forecasts. Handlers must therefore read through it,
 * not from the collection. Each agent starts with 24 months of samples.
 */
import dayjs from 'dayjs'
import type {
  Demand,
  fetchForecastDetail,
  fetchForecastPage,
  fetchModelForecastPage,
  ForecastDetail,
  ForecastLine,
  submitForecast,
} from '@/api/saleForecast'
import { fail, get, post } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import { Collection } from '../../kit/collection'
import { pageOf } from '../../kit/query'
import { now, rows } from '../../kit/sample'
import { departments, type Department, type User } from '../../world/people'
import { models, modelsFor } from './models'

const path = '/zentrik-sale/monthlyforecastinfo'
/**
 * In milliseconds. The tests move the clock by 31 seconds to get past it.
 */
const answerTime = 30_000

interface Line extends ForecastLine {
  estimate: number
  demandQuantity: number
}

interface Forecast extends ForecastDetail {
  id: string
  merchantCode: string
  detailList: Line[]
  /** The time of the maker's answer, in milliseconds. Undefined after that. */
  answerAt?: number
}

/**
 * One entry for each pair of model and product, because `lineOf` looks for both codes.
 */
const offered = models.flatMap(model => model.products.map(product => ({ model, product })))

/**
 * Only the codes and the quantity come from the demand. Names, price and suggestion are taken from
 * the offered product.
 */
function lineOf({ modelCode, partCode, demandQuantity }: Demand): Line {
  const { model, product } =
    offered.find(one => one.model.modelCode === modelCode && one.product.partCode === partCode) ??
    fail(500, `产品 ${partCode} 不存在或已下架`)
  // 0 and 99999 are both accepted. `isInteger` also refuses fractions, `NaN` and numbers sent as
  // text.
  if (!Number.isInteger(demandQuantity) || demandQuantity < 0 || demandQuantity > 99999)
    fail(500, `产品 ${partCode} 的需求数量不正确`)
  return {
    id: product.id,
    partCode,
    partName: product.partName,
    modelCode,
    modelName: model.modelName,
    productCategoryCode: model.categoryCode,
    globalCarStatus: model.globalCarStatus,
    estimate: model.channelGuidePrice,
    suggestQuantity: product.suggestQuantity,
    demandQuantity,
  }
}

/**
 * One invalid demand fails the whole call before anything is stored. A product that occurs twice
 * gives two lines, and both count in the totals.
 */
function contentOf(demands: Demand[]) {
  const detailList = demands.map(lineOf)
  const total = (of: (line: Line) => number) => detailList.reduce((sum, line) => sum + of(line), 0)
  return {
    detailList,
    forecastQuantity: total(line => line.demandQuantity),
    forecastAmount: total(line => line.demandQuantity * line.estimate).toFixed(2),
  }
}

/** The maker grants nine tenths of the demand. `share`: the part of that which has been ordered. */
function answered(line: Line, share = 0): Line {
  // Rounded up, so a demand of 10 is granted 9, but a demand of 5 is granted all 5.
  const allocationQuantity = Math.ceil(line.demandQuantity * 0.9)
  // Rounded down: with a grant of 9 and a `share` of 0.6, 5 are ordered, 3 are signed for and 4
  // remain.
  const orderQuantity = Math.floor(allocationQuantity * share)
  return {
    ...line,
    allocationQuantity,
    orderQuantity,
    shipmentsQuantity: orderQuantity,
    signQuantity: Math.floor(orderQuantity * share),
    forecastDifferenceQuantity: line.demandQuantity - allocationQuantity,
    allocationDifferenceQuantity: allocationQuantity - orderQuantity,
  }
}

/**
 * The number consists of the month and the agent's id, so it is unique only while an agent has one
 * forecast a month.
 */
const headOf = (agent: Department, month: dayjs.Dayjs) => ({
  forecastNo: `YC${month.format('YYYYMM')}${agent.id}`,
  merchantCode: agent.code,
  merchantName: agent.name,
  annual: month.format('YYYY-MM'),
})

function sampleForecast(agent: Department, back: number): Omit<Forecast, 'id'> {
  const month = dayjs().subtract(back, 'month')
  // The index is the number of months back, and older months are '4'. The sample in status '2' has
  // no `answerAt`, so it stays unanswered.
  const forecastStatus = ['4', '3', '4', '2', '4', '1'][back] ?? '4'
  const content = contentOf(
    // the third forecast contains every product
    rows(back === 2 ? offered.length : 3 + (back % 5), i => {
      const { model, product } = offered[(back === 2 ? i : back * 11 + i * 33) % offered.length]!
      // The third line of the current month has no demand. Other quantities run from 5 to 44, for
      // example 5 + (7 + 26) % 40 = 38 for the third line of last month.
      const demandQuantity = back === 0 && i === 2 ? 0 : 5 + ((back * 7 + i * 13) % 40)
      return { modelCode: model.modelCode, partCode: product.partCode, demandQuantity }
    }),
  )
  // Past months are ordered in full, the current one only in part.
  if (forecastStatus === '4')
    content.detailList = content.detailList.map(line => answered(line, back ? 1 : 0.6))
  return {
    ...headOf(agent, month),
    ...content,
    forecastStatus,
    createTime: month.subtract(1, 'month').format(`YYYY-MM-26 10:${10 + back}:08`),
  }
}

const forecasts = new Collection<Forecast>(
  departments.flatMap(agent => (agent.kind === 'agent' ? rows(24, i => sampleForecast(agent, i)) : [])),
)

function forecastsOf(user: User) {
  for (const { id, answerAt, detailList } of forecasts.rows) {
    // Skips forecasts that wait for no answer and those whose answer is not due yet.
    if (!answerAt || Date.now() < answerAt) continue
    // Without a `share`, nothing of the new grant has been ordered.
    const lines = detailList.map(line => answered(line))
    forecasts.update(id, { forecastStatus: '4', detailList: lines, answerAt: undefined })
  }
  return forecasts.where(forecast => forecast.merchantCode === user.department.code)
}

/**
 * Searches the user's own forecasts only, so the number of another agent's forecast gives the same
 * error as an unknown one.
 */
const forecastOf = (user: User, forecastNo?: string) =>
  forecastsOf(user).rows.find(forecast => forecast.forecastNo === forecastNo) ?? fail(500, '预测单不存在')

export default [
  post<typeof fetchModelForecastPage>(`${path}/modelPredicateQueryPage`)(({ user, body }) =>
    pageOf(user.kind === 'agent' ? modelsFor(body) : [], body),
  ),

  post<typeof fetchForecastPage>(`${path}/page`)(({ user, body }) => {
    const page = forecastsOf(user).page(body)
    // The lines are removed from copies, so the stored forecasts keep them for the detail.
    return { ...page, records: page.records.map(forecast => ({ ...forecast, detailList: undefined })) }
  }),

  get<typeof fetchForecastDetail>(`${path}/detail`)(({ user, query }) => forecastOf(user, query.forecastNo)),

  post<typeof submitForecast>(`${path}/submit`)(({ user, query, body }) => {
    if (user.kind !== 'agent') fail(500, '只有代理商可以提报月度预测')
    if (!Array.isArray(body) || !body.length) fail(500, '请至少填写一个产品的需求数量')
    // An edit replaces all lines, so products left out of the body disappear. It also returns an
    // answered forecast to '2' and starts the wait again.
    const submitted = { ...contentOf(body), forecastStatus: '2', answerAt: Date.now() + answerTime }
    if (query.forecastNo) return void forecasts.update(forecastOf(user, query.forecastNo).id, submitted)

    // A new forecast is for the month after the current one. An edit has returned above and keeps
    // its month.
    const head = headOf(user.department, dayjs().add(1, 'month'))
    if (forecastsOf(user).rows.some(({ annual }) => annual === head.annual))
      failAsRepeat(500, `${head.annual} 的预测单已存在，请在预测单详情中编辑`)
    forecasts.insert({ ...head, ...submitted, createTime: now() })
  }),
]
