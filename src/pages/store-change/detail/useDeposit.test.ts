import { expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { inComponent } from '../../../../tests/inComponent'
import { emptyDraft } from '../records/draft'
import { useDeposit } from './useDeposit'
import { calculateDecorationDeposit } from '@/api/beforesaleStoreDeposit'
import { RequestError } from '@/signin/failure'
import { flushPending } from '@/utils/usePending'

vi.mock('@/api/beforesaleStoreDeposit')

const change = () => ({
  ...emptyDraft(),
  store: { storeCode: 'MD1', cooperationYear: '2' },
  change: {
    storeDecorationLevel: '3',
    decorationVersion: '3',
    decorationMode: '1',
    declarationArea: '40',
    forceMajeure: '0',
  },
  deposit: { decorationDeposit: 4000, refundAmount: 10000, makeUpDeposit: 300, specialApproval: '0' },
})

it('calculates nothing while the terms are the stored ones, also after they were others', async () => {
  vi.mocked(calculateDecorationDeposit).mockRejectedValue(new RequestError(0, '网络错误'))
  const draft = ref(emptyDraft())
  const { result: needDeposit } = inComponent(() =>
    useDeposit(
      draft,
      change,
      () => true,
      found => Object.assign(draft.value.deposit, found),
    ),
  )
  const loaded = async () => {
    await flushPending(undefined)
    await needDeposit()
  }
  draft.value = change()
  draft.value.store.cooperationYear = 2
  await loaded()

  draft.value.change.declarationArea = '4'
  expect(draft.value.deposit.makeUpDeposit).toBe('')
  await expect(loaded()).rejects.toThrow()
  expect(calculateDecorationDeposit).toHaveBeenCalledTimes(2)
  draft.value.change.declarationArea = ''
  draft.value.change.declarationArea = '40'
  await loaded()
  expect(draft.value.deposit.makeUpDeposit).toBe(300)
  expect(calculateDecorationDeposit).toHaveBeenCalledTimes(2)
})
