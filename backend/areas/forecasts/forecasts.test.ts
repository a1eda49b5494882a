// @vitest-environment node
import { afterEach, expect, test, vi } from 'vitest'
import type { ForecastDetail, ForecastSummary, ModelForecastRow } from '@/api/saleForecast'
import type { PageResult } from '@/signin/request'
import { signIn } from '../../testing'

const path = '/zentrik-sale/monthlyforecastinfo'
/**
 * All tests share this user, so a forecast submitted in one test can be present in the next.
 */
const agent = await signIn('agent')
const modelsFor = async (query: object) =>
  (await agent.post<PageResult<ModelForecastRow>>(`${path}/modelPredicateQueryPage`, query)).data
/**
 * Relies on the list starting with the newest forecast.
 */
const newest = async () => (await agent.post<PageResult<ForecastSummary>>(`${path}/page`)).data.records[0]!
const detail = (forecastNo: string) => agent.get<ForecastDetail>(`${path}/detail?forecastNo=${forecastNo}`)

afterEach(() => vi.useRealTimers())

test('the lists of a selection narrow the rows and their products', async () => {
  // Empty lists must mean no restriction, not an empty result.
  const { records, total } = await modelsFor({ modelCodes: [], partCodeList: [] })
  expect(total).toBeGreaterThan(40)
  // Taking the second row and its third product makes the test fail if the selection is ignored
  // and the first entries are returned.
  const { modelCode, globalCarStatus, products } = records[1]!
  const found = await modelsFor({
    modelCodes: [modelCode],
    globalCarStatusList: [globalCarStatus],
    partCodeList: [products![2]!.partCode],
  })
  expect(found.records).toEqual([{ ...records[1], products: [products![2]] }])
})

test('a month has one forecast, which the maker answers and an edit replaces', async () => {
  const { modelCode, products, channelGuidePrice } = (await modelsFor({})).records[0]!
  // The model needs four products: 4 × 10 gives the quantity of 40 below, and the edit uses the
  // fourth.
  const demands = products!.map(({ partCode }) => ({ modelCode, partCode, demandQuantity: 10 }))
  expect((await agent.post(`${path}/submit`, [])).success).toBe(false)
  expect((await (await signIn('agentstore')).post(`${path}/submit`, demands)).success).toBe(false)
  expect((await agent.post(`${path}/submit`, demands)).success).toBe(true)
  // The month is now taken, so the same call fails without a `forecastNo`.
  expect((await agent.post(`${path}/submit`, demands)).msg).toContain('已存在')

  const { forecastNo, ...made } = await newest()
  expect(made).toMatchObject({ forecastStatus: '2', forecastQuantity: 40 })
  // One price is enough, as all products of a model use its `channelGuidePrice`.
  expect(Number(made.forecastAmount)).toBe(40 * Number(channelGuidePrice))

  // Without fake timers, Vitest changes only the date, so requests still run normally. `afterEach`
  // restores it.
  vi.setSystemTime(Date.now() + 31_000)
  const answered = (await detail(forecastNo)).data
  expect(answered.forecastStatus).toBe('4')
  // A demand of 10 is granted 9, which leaves a difference of 1.
  expect(answered.detailList![0]).toMatchObject({ allocationQuantity: 9, forecastDifferenceQuantity: 1 })

  // Only the fourth demand is sent. The comparison of arrays includes their length, so the other
  // three lines must be gone.
  await agent.post(`${path}/submit?forecastNo=${forecastNo}`, demands.slice(3))
  expect((await detail(forecastNo)).data).toMatchObject({ forecastStatus: '2', detailList: [demands[3]] })
})

test('another agent’s forecast can be neither read nor changed', async () => {
  // Builds the number for January of this year with the id 2102 in place of 2101.
  const foreign = (await newest()).forecastNo.replace(/\d{6}2101$/, `${new Date().getFullYear()}012102`)
  const { modelCode, products } = (await modelsFor({})).records[0]!
  const demands = [{ modelCode, partCode: products![0]!.partCode, demandQuantity: 1 }]
  // The same number with the agent's own id must be found. This shows that the next call fails
  // because of the owner and not because of a malformed number.
  expect((await detail(foreign.replace(/2$/, '1'))).success).toBe(true)
  expect((await detail(foreign)).success).toBe(false)
  expect((await agent.post(`${path}/submit?forecastNo=${foreign}`, demands)).success).toBe(false)
})
