import { beforeEach, expect, test, vi } from 'vitest'
import { beginEdit, narrowedTo, useSelection } from './useSelection'
import { fetchForecastDetail, fetchModelForecastPage, type ModelForecastRow } from '@/api/saleForecast'
import { RequestError } from '@/signin/request'

const { userId, merchantDeptCode } = vi.hoisted(() => ({
  userId: { value: '' },
  merchantDeptCode: { value: '' },
}))
vi.mock('@/signin/currentUser', () => ({ useCurrentUser: () => ({ userId, merchantDeptCode }) }))
vi.mock('@/api/saleForecast')

const reply = <Data>(data: Data) => ({ code: 200, success: true, msg: '', data })
const row = (modelCode: string, globalCarStatus = '01', channelGuidePrice: string | number = 100) => ({
  modelCode,
  globalCarStatus,
  channelGuidePrice,
})
const product = (partCode: string, productCategoryCode = 'A01') => ({
  id: partCode,
  partCode,
  productCategoryCode,
})
const parts = (selection = useSelection()) => selection.demands().map(({ partCode }) => partCode)
const forecast = (forecastNo: string) => ({
  forecastNo,
  detailList: [{ id: '1', modelCode: 'L7', partCode: `of ${forecastNo}`, demandQuantity: '4', estimate: 10 }],
})

function selectionOf(...rows: ModelForecastRow[]) {
  const selection = useSelection()
  for (const one of rows) selection.set(one, product(one.modelCode), 1)
  return selection
}

beforeEach(() => {
  localStorage.clear()
  userId.value = '103'
  merchantDeptCode.value = 'D1'
})

test('quantities add up by kind, and one that went back to 0 leaves no trace', () => {
  const selection = useSelection()
  selection.set(row('L7', '01', '0.1'), product('red'), 3)
  selection.set(row('M5', '02', 0.2), product('grey', 'A02'), 2)
  selection.set(row('E1', '', 0), product('48V', 'A03'), 7)
  selection.set(row('T6'), product('blue', 'A04'), 5)
  selection.set(row('T6'), product('blue', 'A04'), 0)
  // the same product in another row of the model
  selection.set(row('L7', '02', 999), product('red'), 1)

  for (const one of [selection, useSelection()]) {
    expect(one.totals).toEqual({ vehicles: 3, accessories: 7, shortTraffic: 0 })
    expect(one.amount).toBe(0.5)
    expect(one.demands()[0]).toEqual({ modelCode: 'L7', partCode: 'red', demandQuantity: 1 })
    expect(narrowedTo(one.chosen)).toEqual({
      modelCodes: ['L7', 'M5', 'E1'],
      globalCarStatusList: ['01', '02', ''],
      partCodeList: ['red', 'grey', '48V'],
    })
  }
  userId.value = '107'
  expect(parts()).toEqual([])
  userId.value = '103'
  merchantDeptCode.value = 'D2'
  expect(parts()).toEqual([])
})

test.each(['{', 'null', '{"a":1}', '[null]', '[{"partCode":"x","demandQuantity":"many"}]'])(
  'the draft %s counts as none',
  text => {
    localStorage.setItem('agent-forecast-submission-103-D1', text)
    expect(parts()).toEqual([])
  },
)

test('a check that fails keeps the draft, also after the next quantity', async () => {
  selectionOf(row('L7'))
  const failure = new RequestError(0, 'no network')
  vi.mocked(fetchModelForecastPage).mockRejectedValue(failure)
  const selection = useSelection()
  await selection.dropWithdrawn()
  selection.set(row('M5'), product('M5'), 1)
  expect(parts()).toEqual(['L7', 'M5'])
  expect(failure.claimed).toBe(true)
})

test('a check whose reply has no list keeps the draft', async () => {
  const selection = selectionOf(row('L7'))
  vi.mocked(fetchModelForecastPage).mockResolvedValue(reply(null as never))
  await selection.dropWithdrawn()
  expect(parts()).toEqual(['L7'])
})

test('a check reads every page, and drops only what it asked about in vain', async () => {
  const selection = selectionOf(row('L7', '02'), row('M5'), row('S9'))
  const pages = [[row('L7', '01'), row('M5')], [row('S9')]]
  vi.mocked(fetchModelForecastPage).mockImplementation(async ({ current }) =>
    reply({ records: pages[current - 1]!, total: 3, size: 2 }),
  )
  const checked = selection.dropWithdrawn()
  selection.set(row('K3'), product('K3'), 1)
  await checked
  expect(parts()).toEqual(['M5', 'S9', 'K3'])
})

test('the lines of an edit count for that forecast only', async () => {
  selectionOf(row('M5'))
  beginEdit(forecast('A'))
  const own = useSelection('A')
  expect([own.isWhole, parts(own), own.amount]).toEqual([true, ['of A'], 40])

  const other = useSelection('B')
  expect([other.isWhole, parts(other)]).toEqual([false, []])
  vi.mocked(fetchForecastDetail).mockResolvedValue(reply(forecast('B')))
  await other.fetchLines()
  expect(parts(other)).toEqual(['of B'])

  other.reset()
  expect(useSelection('B')).toMatchObject({ isWhole: true, chosen: [] })
  other.discard()
  expect(useSelection('B').isWhole).toBe(false)
  expect(parts()).toEqual(['M5'])
})

test('an edit keeps what a colleague has changed in the forecast since', () => {
  const line = (partCode: string, demandQuantity: number) => ({
    id: partCode,
    modelCode: 'L7',
    partCode,
    demandQuantity,
  })
  beginEdit({ forecastNo: 'A', detailList: [line('red', 4), line('grey', 2), line('blue', 1)] })
  const own = useSelection('A')
  own.set(row('L7'), product('red'), 5)
  own.set(row('L7'), product('blue'), 0)
  const now = {
    forecastNo: 'A',
    detailList: [line('red', 4), line('grey', 9), line('blue', 1), line('white', 3)],
  }
  // also after a restart of the app
  for (const one of [own, useSelection('A')])
    expect(one.demandsOver(now).map(({ partCode, demandQuantity }) => [partCode, demandQuantity])).toEqual([
      ['red', 5],
      ['grey', 9],
      ['white', 3],
    ])
})
