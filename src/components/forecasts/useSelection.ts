import { computed, onScopeDispose, reactive, shallowReactive } from 'vue'
import {
  fetchForecastDetail,
  fetchModelForecastPage,
  type Demand,
  type ForecastDetail,
  type ForecastProduct,
  type ModelForecastRow,
} from '@/api/saleForecast'
import { readStorage, removeStorage, writeStorage } from '@/shell/storage'
import { useCurrentUser } from '@/signin/currentUser'
import { quietly } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import { allRows } from '@/utils/allRows'
import { layOver } from '@/utils/layOver'
import { countByKind } from '@/utils/goodsKinds'
import { sumBy } from '@/utils/decimal'

export interface ForecastSelectionEntry
  extends
    Demand,
    Pick<ModelForecastRow, 'globalCarStatus' | 'channelGuidePrice'>,
    Pick<ForecastProduct, 'productCategoryCode'> {}

/** The draft of an edited forecast. A user has only one, so it stores the forecast's number. */
interface EditDraft {
  forecastNo: string
  entries: ForecastSelectionEntry[]
  /** The forecast's lines at the start of the edit. */
  given?: ForecastSelectionEntry[]
}

export const rowKey = (row: Pick<ModelForecastRow, 'modelCode' | 'globalCarStatus'>) =>
  `${row.modelCode}_${row.globalCarStatus ?? ''}`

const entryKey = (modelCode: string, partCode: string) => `${modelCode} ${partCode}`

const isEntry = (entry: Partial<ForecastSelectionEntry> | null) =>
  !!entry?.partCode && Number.isInteger(entry.demandQuantity)

const entriesOf = (forecast: ForecastDetail): ForecastSelectionEntry[] =>
  (forecast.detailList ?? []).map(line => ({
    partCode: line.partCode,
    modelCode: line.modelCode,
    channelGuidePrice: line.estimate,
    productCategoryCode: line.productCategoryCode,
    demandQuantity: Number(line.demandQuantity) || 0,
    globalCarStatus: line.globalCarStatus,
  }))

/** The conditions that limit the list of models to these entries. */
export const narrowedTo = (entries: ForecastSelectionEntry[]) => ({
  modelCodes: entries.map(entry => entry.modelCode),
  globalCarStatusList: entries.map(entry => entry.globalCarStatus),
  partCodeList: entries.map(entry => entry.partCode),
})

const demandOf = ({ modelCode, partCode, demandQuantity }: Demand): Demand => ({
  modelCode,
  partCode,
  demandQuantity,
})
const demandsIn = (entries: Demand[]) =>
  Object.fromEntries(
    entries
      .filter(({ demandQuantity }) => demandQuantity > 0)
      .map(entry => [entryKey(entry.modelCode, entry.partCode), demandOf(entry)]),
  )

function draftOf(forecastNo?: string) {
  // a user who works for several merchants has a forecast for each
  const { userId, merchantDeptCode } = useCurrentUser()
  const owner = `${userId.value}-${merchantDeptCode.value}`
  const key = `agent-forecast-submission-${forecastNo ? 'edit-' : ''}${owner}`
  function stored(): unknown {
    if (!forecastNo) return readStorage(key)
    const draft = readStorage<EditDraft | null>(key)
    return draft?.forecastNo === forecastNo && draft.entries
  }
  return {
    read() {
      const entries = stored()
      return Array.isArray(entries) && entries.every(isEntry)
        ? (entries as ForecastSelectionEntry[])
        : undefined
    },
    given: () => (forecastNo ? readStorage<EditDraft | null>(key)?.given : undefined),
    write: (entries: ForecastSelectionEntry[], given?: ForecastSelectionEntry[]) =>
      writeStorage(key, forecastNo ? ({ forecastNo, entries, given } satisfies EditDraft) : entries),
    remove: () => removeStorage(key),
  }
}

/** The quantities of next month's forecast, or of the one with this number. Every change is stored on the phone. */
export function useSelection(forecastNo?: string) {
  const draft = draftOf(forecastNo)
  const entries = shallowReactive(new Map<string, ForecastSelectionEntry>())
  const put = (entry: ForecastSelectionEntry) => entries.set(entryKey(entry.modelCode, entry.partCode), entry)
  const chosen = computed(() => [...entries.values()].filter(entry => entry.demandQuantity > 0))
  let given = draft.given()
  const save = () => draft.write(chosen.value, given)

  // after the page has closed, a late check must not overwrite the draft of a newer page
  let isClosed = false
  onScopeDispose(() => (isClosed = true), true)

  const kept = draft.read()
  kept?.forEach(put)

  return reactive({
    /** False for an edit without a draft: call `fetchLines` first. */
    isWhole: !forecastNo || !!kept,
    chosen,
    totals: computed(() =>
      countByKind(chosen.value.map(entry => [entry.productCategoryCode, entry.demandQuantity])),
    ),
    amount: computed(() =>
      sumBy(chosen.value, entry => entry.demandQuantity * Number(entry.channelGuidePrice)),
    ),
    demands: () => chosen.value.map(demandOf),
    /** Merges the user's changes into a forecast that a colleague may have edited too. */
    demandsOver(forecast: ForecastDetail) {
      const mine = demandsIn(chosen.value)
      const now = demandsIn(entriesOf(forecast))
      return Object.values(given ? layOver(demandsIn(given), mine, now) : mine)
    },

    quantityOf: (row: ModelForecastRow, product: ForecastProduct) =>
      entries.get(entryKey(row.modelCode, product.partCode))?.demandQuantity ?? 0,

    set(row: ModelForecastRow, product: ForecastProduct, demandQuantity: number) {
      const { modelCode, globalCarStatus, channelGuidePrice } = row
      const { partCode, productCategoryCode } = product
      const known = entries.get(entryKey(modelCode, partCode))
      put({
        ...(known ?? { partCode, modelCode, globalCarStatus, channelGuidePrice, productCategoryCode }),
        demandQuantity,
      })
      save()
    },

    async fetchLines() {
      const forecast = dataOf(await fetchForecastDetail(forecastNo!))
      if (forecast) {
        given = entriesOf(forecast)
        given.forEach(put)
      }
      return forecast
    },

    /** Removes products that the maker no longer offers. If that cannot be checked, all of them stay. */
    async dropWithdrawn() {
      const asked = chosen.value
      if (!asked.length) return
      try {
        let isAnswered = true
        const rows = await allRows(async page => {
          const reply = await fetchModelForecastPage({ ...page, ...narrowedTo(asked) })
          isAnswered &&= Array.isArray(reply.data?.records)
          return reply
        })
        // a reply without a list does not mean that nothing is offered
        if (!isAnswered) return
        const offered = new Set(rows.map(rowKey))
        const gone = asked.filter(entry => !offered.has(rowKey(entry)))
        const dropped = gone.filter(entry => entries.delete(entryKey(entry.modelCode, entry.partCode)))
        if (dropped.length && !isClosed) save()
      } catch (error) {
        quietly(error)
      }
    },

    reset() {
      entries.clear()
      save()
    },

    /** Deletes the draft after the backend has the forecast. */
    discard() {
      entries.clear()
      draft.remove()
    },
  })
}

export type Selection = ReturnType<typeof useSelection>

/** Starts an edit with the lines of this forecast, and drops any earlier edit. */
export function beginEdit(forecast: ForecastDetail) {
  const lines = entriesOf(forecast)
  draftOf(forecast.forecastNo).write(lines, lines)
}
