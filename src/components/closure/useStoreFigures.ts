import dayjs from 'dayjs'
import { belongingOf, buildCostRows, projectTypeOf } from './renovation'
import { key, type ClosureDraft } from './storeRecord'
import {
  fetchAmountByStoreInfo,
  fetchDecorationStoreInfo,
  fetchStoreActualControllerPage,
  fetchStoreAssetApplyPage,
  fetchStoreBelongInfo,
  type StoreClosureApply,
} from '@/api/beforesaleStoreClosure'
import { calculateDecorationDeposit } from '@/api/beforesaleStoreDeposit'
import { t } from '@/locale'
import { failsAloud, failsQuietly, failsWith, together } from '@/signin/failure'
import { dataOf, needed } from '@/signin/reply'
import { allRows } from '@/utils/allRows'
import type { Draft } from '@/utils/useDraft'
import { useLatest } from '@/utils/useLatest'

/** These replies may have a second `data` inside `data`. */
function payloadOf<Data extends object>(reply: { data: Data | null }): Partial<Data> {
  const data = dataOf(reply) as (Data & { data?: Data }) | null
  return data?.data ?? data ?? {}
}

async function fetchCosts(
  { storeCode, cooperationYear, closeBusinessScope }: ClosureDraft,
  createTime?: string,
) {
  const projectType = projectTypeOf(closeBusinessScope)
  if (!storeCode || !projectType) return { rows: [] }
  const effectiveYear = dayjs(createTime || undefined).year()
  const [decoration, shares] = await together(
    // empty for a store that was never decorated, which can close all the same
    fetchDecorationStoreInfo(storeCode).then(payloadOf),
    fetchAmountByStoreInfo({ configCategory: 8, effectiveYear, projectType }).then(payloadOf),
  )
  const deposit = await calculateDecorationDeposit({
    declarationArea: Number(decoration.declarationArea) || 0,
    decorationMode: '1',
    decorationVersion: decoration.decorationVersion,
    storeDecorationLevel: decoration.storeDecorationLevel,
    storeCode,
    cooperationYear: Number(cooperationYear) || 0,
  })
  // without an answer, the store would seem to owe nothing
  needed(deposit.data)
  const { decorationFee, takingRatio, refundAmount } = payloadOf(deposit)
  return {
    rows: buildCostRows(decorationFee, takingRatio, shares[projectType]?.undertakingRatio),
    refundAmount,
  }
}

/**
 * Data that depends on the store and on the scopes to close. A failure also shows a toast, because the card with the
 * retry button may be off the screen.
 */
export function useStoreFigures(
  draft: Draft<ClosureDraft>,
  stored: () => StoreClosureApply | null | undefined,
) {
  const fillOverview = (figures: Partial<ClosureDraft['renovationOverview']>) =>
    draft.fillIn({ renovationOverview: figures })

  const controller = useLatest(
    (storeCode: string) => fetchStoreActualControllerPage(storeCode),
    page => {
      const [first] = page?.records ?? []
      draft.fillIn({
        actualController: first?.actualControllerName ?? '',
        actualControllerPhone: first?.controllerPhone ?? '',
      })
    },
  )

  const belonging = useLatest(
    (storeCode: string) => fetchStoreBelongInfo(storeCode).then(payloadOf).catch(failsQuietly),
    info => fillOverview(belongingOf(info)),
  )

  const assets = useLatest(
    (storeCode: string) =>
      allRows(page => fetchStoreAssetApplyPage(storeCode, page))
        .catch(failsWith(t(key('assetLoadFailed'))))
        .catch(failsAloud),
    undefined,
    // until the reply comes, and if none does, those of the stored closure count
    storeCode =>
      storeCode === stored()?.storeCode ? (stored()?.assetLiquidationList ?? undefined) : undefined,
  )

  const costs = useLatest(
    () =>
      fetchCosts(draft.value, stored()?.createTime)
        .catch(failsWith(t(key('loadFailed'))))
        .catch(failsAloud),
    ({ rows, refundAmount }) => {
      const { remainingDepositAmount } = draft.value.renovationOverview
      draft.fillIn({ overviewList: rows })
      fillOverview({ remainingDepositAmount: String(refundAmount ?? remainingDepositAmount ?? '') })
    },
  )

  return { controller, belonging, assets, costs }
}
