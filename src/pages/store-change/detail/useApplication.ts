import { computed, watch } from 'vue'
import { buildChange, readChange, startChange, storeOf } from '../records/application'
import { classOf, type Block } from '../records/classes'
import { rowsOf } from '../records/draft'
import { isComplete, movesOf } from '../records/transfer'
import { readArchive, type Loaded } from './load'
import { key } from './rows'
import { useDeposit } from './useDeposit'
import { fetchStoresByHead, type HeadTransfer, type StoreChange } from '@/api/beforesaleStoreChange'
import type { Words } from '@/components/picker/question'
import { pickStore } from '@/components/store/pickStore'
import type { Values } from '@/components/store/section'
import { readSoftwareFees } from '@/components/store/softwareFees'
import { useGeocoding } from '@/components/store/useGeocoding'
import { t } from '@/locale'
import { toast } from '@/shell/message'
import { failsAloud, failsWith } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import { needAnswer, needLoaded } from '@/utils/sources'
import { useDraft } from '@/utils/useDraft'
import { useLatest, type Latest } from '@/utils/useLatest'
import { withRegionCodes } from '@/utils/useRegionCascade'

/** The state of an application, with all loaded and calculated data. `fresh` contains the class of a new one. */
export function useApplication(record: Latest<Loaded, never[]>, fresh: StoreChange, view: boolean) {
  const draft = useDraft(
    () => record.data,
    loaded => loaded?.draft ?? startChange(fresh.changeClass, {}, {}),
  )
  const stored = computed(() => record.data?.stored ?? fresh)
  const kind = computed(() => classOf(stored.value.changeClass))
  const has = (block: Block) => Object.values(kind.value?.panels ?? {}).some(blocks => blocks.includes(block))

  const keywords: Record<string, Words> = {}
  const kept = (picker: string) => (keywords[picker] ??= {})

  /** Apart from the other data of the store, since nobody edits them: a change can do without. */
  const fees = useLatest(
    (storeCode: string) =>
      readSoftwareFees(storeCode)
        .catch(failsWith(t(key('getStoreInfoFailed'))))
        // the table is at the end of a long card
        .catch(failsAloud),
    rows => (draft.value.fees = rowsOf(rows)),
  )

  /** The current data of the chosen store. */
  const present = useLatest(
    async (store: Values) => {
      const storeCode = String(store.storeCode ?? '')
      const [archive] = await Promise.all([
        readArchive(kind.value?.sections?.(store) ?? [], storeCode),
        has('fees') && fees.load(storeCode),
      ])
      const found = { ...archive, fees: rowsOf(fees.data) }
      const started = startChange(stored.value.changeClass, store, found, draft.value)
      return { ...started, change: await withRegionCodes<Values>(started.change) }
    },
    started => (draft.value = started),
  )

  async function chooseStore() {
    const store = storeOf({ ...(await pickStore(draft.value.store.storeCode as string, kept('store'))) })
    const refusal = kind.value?.refusal?.(store)
    const said = refusal || kind.value?.hint?.(store)
    if (said) toast(t(key(`storeInfoForm.${said}`)), { duration: 3000 })
    if (refusal) return
    draft.value = startChange(stored.value.changeClass, store, {}, draft.value)
    void present.load(store)
  }

  /** The stores that a head change would move. */
  const moving = useLatest(
    async (heads: HeadTransfer) => {
      if (!isComplete(heads)) return []
      const asked = { serviceRange: heads.serviceRange, headCode: heads.fromCustomerCode }
      return movesOf(dataOf(await fetchStoresByHead(asked)), heads)
    },
    moves => (draft.value.moves = moves),
  )

  function headsChosen() {
    draft.value.moves = []
    void moving.load({ ...draft.value.change })
  }

  const depositLoaded = useDeposit(
    draft,
    () => readChange(stored.value),
    () => !view && (has('deposit') || has('relocationDeposit')),
    deposit => draft.fillIn({ deposit }),
  )

  const geocoding = useGeocoding(
    500,
    // the answer may come after another store was chosen
    (licence, found) => licence === draft.value.licence && draft.fillIn({ licence: { ...found } }),
  )
  watch(
    () => draft.value.licence,
    licence => !view && licence.actualBusinessAddress && geocoding.follow(licence, 0),
  )

  /** The data that the blocks between the store and the files need. */
  const source = computed(() => (has('moves') ? moving : present))
  async function loaded() {
    await needLoaded(source.value)
    await needAnswer(fees, t('app.write.without', { name: t(key('softwareFeePaymentStatusForm.title')) }))
    return depositLoaded()
  }
  const body = () => buildChange(draft.value, stored.value)
  return { draft, stored, kind, has, source, fees, loaded, geocoding, kept, chooseStore, headsChosen, body }
}

export type Application = ReturnType<typeof useApplication>
