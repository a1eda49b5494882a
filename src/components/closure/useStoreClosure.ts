/*
 * Ties the draft of a store closure to its form, to the figures looked up for the store, and to
 * the record that is submitted. The form and `useStoreFigures` write into the same draft, so a
 * store or scope has to be in the draft before the costs that depend on it are loaded. Callers
 * should await `validate` before `getSubmitData`, which checks nothing itself and only leaves out
 * costs that are loading or have failed.
 */
import { reactive, watch } from 'vue'
import { withoutCosts } from './renovation'
import { settlementDefault, toArrayValue } from './scopes'
import { storeClosureFields } from './storeFields'
import { key, toForm, toRecord } from './storeRecord'
import { useStoreFigures } from './useStoreFigures'
import type { StoreClosureApply } from '@/api/beforesaleStoreClosure'
import { useDraft } from '@/utils/useDraft'
import { useForm } from '@/components/form/useForm'
import { pickMany } from '@/components/picker/pick'
import { pickStore } from '@/components/store/pickStore'
import { useChoices } from '@/components/store/useChoices'
import { t } from '@/locale'
import { sameCode } from '@/utils/sameCode'
import { needAnswer } from '@/utils/sources'
import { useDict } from '@/utils/useDict'

const ranges = 'store_service_range'

/**
 * The state of a store closure. Changes in one section update the others. `StoreClosureSections` draws it. `takes` is
 * passed on to `useDraft`.
 */
export function useStoreClosure(loaded: () => StoreClosureApply | null | undefined, takes?: () => boolean) {
  const draft = useDraft(loaded, record => toForm(record ?? {}), takes)
  const { controller, belonging, assets, costs } = useStoreFigures(draft, loaded)
  const choices = useChoices([ranges, 'store_closure_reason', 'equipment_disposal_plan'])
  const dict = useDict([ranges])
  // Apart from `assets` and `costs`, these keys must match the `part` names of the fields, because
  // `validate` uses a field's part to open its section.
  const open = reactive({ store: true, details: true, assets: true, costs: true, files: true })

  // a saved closure keeps its costs, but shows the store's current assets and companies
  watch(
    () => loaded()?.storeCode,
    storeCode => storeCode && [assets, belonging].map(one => one.load(storeCode)),
  )

  /** Clears everything that belongs to the previous store. */
  function leaveStore() {
    // The store's own code, name, id, scopes and year are not listed, because `chooseStore`
    // overwrites them right afterwards.
    Object.assign(draft.value, {
      actualController: '',
      actualControllerPhone: '',
      closeBusinessScope: [],
      acceptStoreCode: '',
      acceptStoreName: '',
      equipmentAcceptStoreCode: '',
      equipmentAcceptStoreName: '',
      overviewList: [],
      detailList: [],
      renovationOverview: {},
    })
  }

  async function chooseStore() {
    // Kept because the draft's code is overwritten below, while the asset check still needs the
    // former one.
    const before = draft.value.storeCode
    const store = await pickStore(before)
    const storeCode = store.storeCode ?? ''
    // On a first pick `before` is '' and there is nothing to clear. Picking the same store again
    // keeps the scopes, the accepting stores and the materials.
    if (before && before !== storeCode) leaveStore()
    Object.assign(draft.value, {
      storeCode,
      storeName: store.storeName ?? '',
      storeId: store.storeId ?? '',
      businessScopeList: toArrayValue(store.serviceRangeList),
      cooperationYear: store.cooperationYear ?? '',
    })
    // Not awaited, so the pick does not wait for the assets; `validate` asks for them later.
    if (before !== storeCode) void assets.load(storeCode)
    // `costs.load` takes no store, because its loader reads the draft. It therefore has to come
    // after the assignment above.
    await Promise.all([controller.load(storeCode), belonging.load(storeCode), costs.load()])
  }

  async function chooseScopes() {
    const { businessScopeList, closeBusinessScope } = draft.value
    const chosen = await pickMany<{ value: string; label: string }>({
      title: t(key('selectClosureBusinessScope')),
      code: 'value',
      label: 'label',
      chosen: closeBusinessScope,
      // A getter, so the options are read from the dictionary at each access and can still appear
      // if they arrive after the picker has opened.
      get rows() {
        return dict.options(ranges)
      },
      disabled: ({ value }) => !businessScopeList.includes(String(value)),
    })
    const closing = chosen.map(({ value }) => String(value))
    draft.value.closeBusinessScope = closing
    // Replaces the user's earlier answer at each choice of scopes. For a store with ['1', '2'],
    // closing ['2'] gives '0' and closing both gives '1'.
    draft.value.decorationSettlement = settlementDefault(businessScopeList, closing)
    await costs.load()
  }

  // A code without a name in the dictionary becomes an empty list, which `flatMap` drops, so no
  // stray comma is left.
  const scopeNames = (scopes: string[]) =>
    scopes.flatMap(scope => dict.nameOf(ranges, scope) ?? []).join(', ')
  const form = useForm(
    draft,
    () => storeClosureFields(draft.value, { choices, scopeNames, chooseStore, chooseScopes }),
    { toast: true, maxlength: 140 },
  )

  /** Shows what is missing and ends the action, or waits for the loading data. */
  async function validate() {
    await form.validate(({ part }) => (open[part as keyof typeof open] = true))
    const without = (missing: string) => t('app.write.without', { name: t(key(missing)) })
    await needAnswer(controller, without('actualController'))
    await needAnswer(assets, without('assetLiquidation'))
    // With the settlement '0', a closure can pass without its costs, and `getSubmitData` then
    // leaves them out if they are unknown.
    if (sameCode(draft.value.decorationSettlement, 1))
      await needAnswer(costs, without('renovationLiquidation'))
  }

  /** Unknown costs are left out, because those in the draft are for the former store or scope. */
  function getSubmitData(): StoreClosureApply {
    const { renovationOverview, ...rest } = draft.value
    const isKnown = !['loading', 'failed'].includes(costs.state)
    // The draft keeps its `overviewList`, because the empty one is put into a new object. The
    // materials in `detailList` are part of `rest` and are sent in either case.
    const unknown = { ...rest, overviewList: [], renovationOverview: withoutCosts(renovationOverview) }
    // Comes after the spread so that the assets loaded now replace the list from the stored
    // record.
    return { ...toRecord(isKnown ? draft.value : unknown, loaded()), assetLiquidationList: assets.data ?? [] }
  }

  return reactive({
    draft,
    form,
    open,
    assets,
    costs,
    validate,
    getSubmitData,
  })
}

export type StoreClosure = ReturnType<typeof useStoreClosure>
