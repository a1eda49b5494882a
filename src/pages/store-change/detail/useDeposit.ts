import { computed, watch, type Ref } from 'vue'
import { depositParams } from '../records/deposit'
import { filled, texts, type Draft } from '../records/draft'
import { calculateDecorationDeposit } from '@/api/beforesaleStoreDeposit'
import { failsHere } from '@/signin/failure'
import { needLoaded } from '@/utils/sources'
import { useAfterPause } from '@/utils/useAfterPause'
import { useLatest } from '@/utils/useLatest'

const amounts = texts('decorationDeposit', 'refundAmount', 'deductionRequired', 'makeUpDeposit')

/** Keeps the deposit in step with what it is worked out from, and gives what an action waits for that sends it. */
export function useDeposit(draft: Ref<Draft>, applies: () => boolean) {
  // as a text, so that "5000.00" in the place of 5000 is no change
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
  watch(question, pause.restart, { flush: 'sync' })

  return async () => {
    await pause.flush()
    await needLoaded(deposit)
  }
}
