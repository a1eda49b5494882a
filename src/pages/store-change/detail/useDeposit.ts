import { computed, watch, type Ref } from 'vue'
import { depositParams } from '../records/deposit'
import { filled, texts, type Draft } from '../records/draft'
import { calculateDecorationDeposit } from '@/api/beforesaleStoreDeposit'
import { RequestError } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import { useAfterPause } from '@/utils/useAfterPause'
import { usePending } from '@/utils/usePending'

const amounts = texts('decorationDeposit', 'refundAmount', 'deductionRequired', 'makeUpDeposit')

/** Keeps the deposit in step with what it is worked out from. Whatever the page sends waits for that. */
export function useDeposit(draft: Ref<Draft>, applies: () => boolean) {
  // as a text, so that "5000.00" in the place of 5000 is no change
  const question = computed(() => (applies() ? JSON.stringify(depositParams(draft.value)) : undefined))
  let running: Promise<void> | undefined

  async function calculate() {
    const [asked, params] = [question.value, depositParams(draft.value)]
    if (!asked || !params) return
    try {
      const answer = dataOf(await calculateDecorationDeposit(params))
      if (answer && asked === question.value) Object.assign(draft.value.deposit, filled(amounts, answer))
    } catch (error) {
      if (!(error instanceof RequestError)) throw error
      error.tellHere()
    }
  }

  const pause = useAfterPause(
    () => (running = calculate()),
    () => 500,
  )
  watch(question, pause.restart, { flush: 'sync' })
  usePending(() => running)
}
