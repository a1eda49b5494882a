import { expect, test, vi } from 'vitest'
import { groupSearch } from './customerPickers'
import {
  adjusted,
  belongingOf,
  buildCostRows,
  projectTypeOf,
  recalculateSummary,
  withoutCosts,
  withTotalRow,
} from './renovation'
import { keptToHeaders, needsSuccessor, otherScopesOf, settlementDefault, toArrayValue } from './scopes'
import { toForm, toRecord } from './storeRecord'
import { fetchCustomerBasicInfoList } from '@/api/beforesaleCustomerClosure'

vi.mock('@/api/beforesaleCustomerClosure')

test('codes become a list of texts', () => {
  expect([12, ' 1,, 2 ', [1, null, '2'], '', null].map(toArrayValue)).toEqual([
    ['12'],
    ['1', '2'],
    ['1', '2'],
    [],
    [],
  ])
})

test('a header holds the scopes to its own, unless it has none', () => {
  expect(keptToHeaders(['3', 1], [{ customerCategory: '1,2' }])).toEqual(['1'])
  expect(keptToHeaders(['3', '1'], [{ customerCategoryList: [] }])).toEqual(['3', '1'])
  expect(keptToHeaders(['3'], null)).toEqual(['3'])
})

test('the second method needs a successor, whatever its key', () => {
  const methods = [{ value: '2' }, { value: '7' }, { value: '1' }]
  expect([7, '2', '1', undefined].map(one => needsSuccessor(one, methods))).toEqual([
    true,
    false,
    false,
    false,
  ])
  expect(needsSuccessor(undefined, [])).toBe(false)
})

test('a narrower search is served from the last answer, a wider one is not', async () => {
  const groups = ['Delta Bikes', 'Delta Cars', 'Metro Bikes'].map(merchantName => ({ merchantName }))
  const fetch = vi.mocked(fetchCustomerBasicInfoList).mockImplementation(async ({ search }) => ({
    code: 200,
    success: true,
    msg: '',
    data: groups.filter(({ merchantName }) => merchantName.toLowerCase().includes(search.toLowerCase())),
  }))
  const find = groupSearch()
  const counts = []
  for (const text of ['', 'delta', 'Delta B', '', 'bikes']) counts.push((await find(text)).length)
  expect(counts).toEqual([0, 2, 1, 2, 2])
  expect(fetch.mock.calls.map(([{ search }]) => search)).toEqual(['delta', 'bikes'])
})

test.each([
  [['1', '2'], ['2'], '0', '2'],
  [['1', '2'], ['1'], '1', '1'],
  [['1', '2'], ['2', '1'], '1', '3'],
  [['2'], ['2'], '1', '2'],
  [['3'], ['3'], '1', ''],
])('a store of %j that closes %j: settlement %s, project type "%s"', (has, closes, settlement, type) => {
  expect([settlementDefault(has, closes), projectTypeOf(closes)]).toEqual([settlement, type])
})

test('only the store’s own remaining scopes can close too, and never rental or used vehicles', () => {
  expect(otherScopesOf({ businessScopeList: '1,2,3,4', closureBusinessScopeList: ' 1' })).toEqual(['2'])
})

test('cost rows follow fee, share and special approval, and the summary follows them', () => {
  const [renovation, equipment] = buildCostRows(10000, 30, 20)
  expect(renovation).toMatchObject({ storeNeedBearAmount: '3000.00', zentrikActualBearAmount: '7000.00' })
  expect(equipment).toMatchObject({
    storeBearRatio: '20',
    totalInvestmentAmount: '',
    storeNeedBearAmount: '',
  })
  expect(buildCostRows(12345.67, 35, null)[0]!.storeNeedBearAmount).toBe('4320.98')
  expect(buildCostRows(null, 35, null)[0]).toMatchObject({
    storeNeedBearAmount: '',
    zentrikActualBearAmount: '',
  })
  expect(adjusted({ ...renovation, storeSpecialApprovalAmount: '12000' }).zentrikActualBearAmount).toBe(
    '-2000.00',
  )

  const rowsWith = (special: string) => [
    adjusted({ ...renovation, storeSpecialApprovalAmount: special }),
    adjusted({ ...equipment, totalInvestmentAmount: '5000' }),
  ]
  expect(withTotalRow(rowsWith('')).at(-1)).toEqual({ costType: '-1', totalInvestmentAmount: '15000.00' })
  const summaries = ['', '5000', '0'].map(special => {
    const summary = recalculateSummary({ remainingDepositAmount: '5000' }, rowsWith(special))
    return [
      summary.currentDeductionAmount,
      summary.needAdditionalDeductionAmount,
      summary.refundableDepositAmount,
    ]
  })
  expect(summaries).toEqual([
    ['4000.00', '0.00', '1000.00'],
    ['6000.00', '1000.00', '0.00'],
    ['1000.00', '0.00', '4000.00'],
  ])
})

test('a closure without its costs refunds nothing, even after the backend has turned empty amounts into null', () => {
  const summary = withoutCosts({ remainingDepositAmount: '5000', belongHeaderName: '远途' })
  for (const currentDeductionAmount of ['', null])
    expect(recalculateSummary({ ...summary, currentDeductionAmount }, [])).toMatchObject({
      remainingDepositAmount: '',
      refundableDepositAmount: '',
      remainingDepositTitle: '远途',
    })
  expect(recalculateSummary({}, []).refundableDepositAmount).toBe('0.00')
})

test('an authorised service centre bears the additional deduction, unless the backend names somebody', () => {
  const infos = [
    { isAuthorizedServiceCenter: '1' },
    {},
    { isAuthorizedServiceCenter: true, additionalDeductionUndertaker: 1 },
  ]
  expect(infos.map(info => belongingOf(info).additionalDeductionUndertaker)).toEqual(['2', '1', '1'])
})

test('a closure goes back with its renamed fields, and with what no row shows', () => {
  const loaded = {
    id: '7',
    storeId: '31',
    renovationBearRatio: 40,
    inventoryDisposalPlan: '2',
    closureBusinessScopeList: '1, 2',
    equipmentAcceptStoreName: '东门店',
    attachList: [{ fileUrl: '/a.pdf', fileName: 'a.pdf' }],
    renovationSummaryList: [{ costType: 2, id: 'e' }, { costType: -1 }, { costType: 1 }, { costType: null }],
  }
  const form = toForm(loaded)
  expect(form).toMatchObject({
    closeBusinessScope: ['1', '2'],
    inventoryHandlePlan: '2',
    decorationSettlement: '1',
  })
  expect(toRecord(form, loaded)).toMatchObject({
    id: '7',
    storeId: '31',
    renovationBearRatio: 40,
    inventoryDisposalPlan: '2',
    remark: '',
    equipmentAcceptStore: '东门店',
    attachList: [{ attachLink: '/a.pdf', attachName: 'a.pdf' }],
    renovationSummaryList: [{ costType: '1' }, { costType: '2', id: 'e' }],
  })

  const changed = { ...form, storeId: '32', equipmentAcceptStoreName: '' }
  expect(toForm(toRecord(changed, loaded))).toMatchObject({ storeId: '32', equipmentAcceptStoreName: '' })
  expect(toRecord(changed)).not.toHaveProperty('storeId')
})
