/*
 * Checks how loading the costs ends for a store without decoration data, first with a deposit and
 * then without one. The API modules are mocked, while the draft and the figures are real. Both
 * loads share one draft, and each takes the next single deposit reply, so their order matters.
 */
import { expect, test, vi } from 'vitest'
import { toForm } from './storeRecord'
import { useStoreFigures } from './useStoreFigures'
import { fetchAmountByStoreInfo, fetchDecorationStoreInfo } from '@/api/beforesaleStoreClosure'
import { calculateDecorationDeposit } from '@/api/beforesaleStoreDeposit'
import { useDraft } from '@/utils/useDraft'

vi.mock('@/api/beforesaleStoreClosure')
vi.mock('@/api/beforesaleStoreDeposit')

const reply = <Data>(data: Data) => ({ code: 200, success: true, msg: '', data })

test('a store that was never decorated can close, but not without its deposit', async () => {
  vi.mocked(fetchDecorationStoreInfo).mockResolvedValue(reply(null))
  // `fetchCosts` looks up the closed scope's project type in this reply, so 30 ends up as the '30'
  // of the second row.
  vi.mocked(fetchAmountByStoreInfo).mockResolvedValue(reply({ 2: { undertakingRatio: 30 } }))
  vi.mocked(calculateDecorationDeposit).mockResolvedValueOnce(reply({ refundAmount: 5000 }))
  const draft = useDraft(() => toForm({ storeCode: 'MD1', closureBusinessScopeList: ['2'] }))
  const { costs } = useStoreFigures(draft, () => undefined)

  await costs.load()
  expect(costs.state).toBe('ready')
  expect(draft.value.renovationOverview.remainingDepositAmount).toBe('5000')
  expect(draft.value.overviewList.map(({ storeBearRatio }) => storeBearRatio)).toEqual(['', '30'])

  // The other two mocks keep answering as before, so the missing deposit alone makes this load
  // fail.
  vi.mocked(calculateDecorationDeposit).mockResolvedValueOnce(reply(null))
  await costs.load()
  expect(costs.state).toBe('failed')
})
