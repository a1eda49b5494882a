import { computed, watch, type Ref } from 'vue'
import { depositParams } from '../records/deposit'
import { filled, texts, type Draft } from '../records/draft'
import { calculateDecorationDeposit } from '@/api/beforesaleStoreDeposit'
import { failsHere } from '@/signin/failure'
import { needLoaded } from '@/utils/sources'
import { useAfterPause } from '@/utils/useAfterPause'
import { useLatest } from '@/utils/useLatest'

/** `makeUpDeposit` has to be last: a change of the others clears it. */
const amounts = texts('decorationDeposit', 'refundAmount', 'deductionRequired', 'makeUpDeposit')

/** Calculates the deposit again whenever its terms change. An action that sends the deposit waits for it. */
export function useDeposit(draft: Ref<Draft>, applies: () => boolean) {
  // compared as text, with numbers normalised: "5000.00" is not a change of 5000
  const question = computed(() => (applies() ? JSON.stringify(depositParams(draft.value)) : undefined))
  let asked: string | undefined

  const deposit = useLatest(
    async () => {
      asked = question.value
      const params = depositParams(draft.value)
      return asked && params ? calculateDecorationDeposit(params).catch(failsHere) : undefined
    },
    answer => {
      if (answer && asked === question.value) Object.assign(draft.value.deposit, filled(amounts, answer))
    },
  )

  const pause = useAfterPause(
    () => deposit.load(),
    () => 500,
  )
  watch(
    question,
    (_, before) => {
      // the amount to pay belongs to the former terms
      if (before) draft.value.deposit.makeUpDeposit = ''
      pause.restart()
    },
    { flush: 'sync' },
  )

  return async () => {
    await pause.flush()
    await needLoaded(deposit)
  }
}
