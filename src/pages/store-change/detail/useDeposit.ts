import { computed, watch, type Ref } from 'vue'
import { depositParams } from '../records/deposit'
import { filled, texts, type Draft } from '../records/draft'
import { key } from './rows'
import { calculateDecorationDeposit } from '@/api/beforesaleStoreDeposit'
import type { Values } from '@/components/store/section'
import { t } from '@/locale'
import { useSeen } from '@/utils/readFirst'
import { needAnswer } from '@/utils/sources'
import { useAfterPause } from '@/utils/useAfterPause'
import { useLatest } from '@/utils/useLatest'

/** `makeUpDeposit` has to be last: a change of the others clears it. */
const amounts = texts('decorationDeposit', 'refundAmount', 'deductionRequired', 'makeUpDeposit')

/** The terms as text, with numbers normalised: "5000.00" is not a change of 5000. */
const termsOf = (draft: Draft) =>
  JSON.stringify(depositParams(draft), (_, value) => (typeof value === 'number' ? String(value) : value))

/**
 * Calculates the deposit again whenever its terms change. An action that sends the deposit waits for it. While the terms
 * are the `stored` ones, the stored amounts count.
 */
export function useDeposit(
  draft: Readonly<Ref<Draft>>,
  stored: () => Draft,
  applies: () => boolean,
  fill: (found: Values) => unknown,
) {
  const terms = computed(() => (applies() ? termsOf(draft.value) : undefined))
  const isStored = () => terms.value === termsOf(stored())
  let asked: string | undefined

  const deposit = useLatest(
    async () => {
      asked = terms.value
      const params = depositParams(draft.value)
      return asked && params && !isStored() ? calculateDecorationDeposit(params) : undefined
    },
    answer => {
      if (!answer || asked !== terms.value) return
      fill(filled(amounts, answer))
    },
  )

  const needSeen = useSeen(() => filled(amounts, draft.value.deposit), key('depositInfo'))
  const pause = useAfterPause(
    () => deposit.load(),
    () => 500,
  )
  watch(
    terms,
    (_, before) => {
      // the amount to pay belongs to the former terms
      if (isStored()) fill({ makeUpDeposit: stored().deposit.makeUpDeposit })
      else if (before) fill({ makeUpDeposit: '' })
      pause.restart()
    },
    { flush: 'sync' },
  )

  return async () => {
    await pause.flush()
    await needAnswer(deposit, t(key('askWithoutDeposit')))
    needSeen()
  }
}
