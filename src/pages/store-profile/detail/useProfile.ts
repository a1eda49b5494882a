import { computed, watch } from 'vue'
import { miniProgramFields, premisesRuleOrder, premisesTab, userFields, userRuleOrder } from './formTabs'
import { licenceTab } from './licenceTab'
import { bankTab, controllerTab, platformAccountTab, useCards, warehouseTab } from './listTabs'
import { loadStoreArchive, type Source } from './loadStoreArchive'
import { mergePremises, normalizeMultiValue, resolveStoreKind } from './normalise'
import { visitorPhoneProblem } from './release'
import { validateStoreArchive, validateStoreAreas, type StoreArchive } from './saveRequest'
import { useOnlineTab } from './useOnlineTab'
import { useSideForms } from './useSideForms'
import { key } from './wording'
import { isRefused, optional } from '@/utils/sources'
import { useDraft } from '@/utils/useDraft'
import { useSections, type Section } from '@/components/dossier/useSections'
import { useForm } from '@/components/form/useForm'
import { sectionDictionaries, useChoices } from '@/components/store/useChoices'
import { useGeocoding } from '@/components/store/useGeocoding'

const dictionaries = [
  'store_service_range',
  'store_store_type',
  'store_store_status',
  'store_business_status',
  'store_application_type',
  'sales_company',
  'sales_organization',
  'store_service_grade',
  'store_service_level',
  'store_bike_service_range',
  'store_vehicles_service_type',
  'store_service_brand',
  'store_address_approval_status',
  'store_online_platform_account',
  'store_online_platform_status',
  'store_online_business_scope',
  'store_online_address_type',
  'store_bank_card_type_citic',
  'store_subject_type',
  ...sectionDictionaries,
]

const draftOf = <Row extends object>(source: () => Row | null | undefined) =>
  useDraft(source, loaded => loaded ?? ({} as Row))

/** A store's archive with the user's edits, and its tabs. */
export function useProfile(storeCode: string, view: boolean) {
  const loaded = loadStoreArchive(storeCode)
  const { together } = loaded
  const choices = useChoices(storeCode ? dictionaries : [])
  const geocoding = useGeocoding()

  const { basic, decoration } = loaded
  const premises = computed(() => basic.data && mergePremises(basic.data, decoration.data ?? {}))
  const drafts = {
    user: draftOf(() => loaded.user.data),
    sales: draftOf(() => loaded.sales.data),
    service: draftOf(() => loaded.service.data),
    store: draftOf(() => premises.value),
    miniProgram: draftOf(() => loaded.miniProgram.data),
  }
  const lists = {
    actual: useCards(
      () => loaded.actual.data,
      () => controllerTab(choices, view),
    ),
    business: useCards(
      () => loaded.business.data,
      () => licenceTab(choices, geocoding, view),
    ),
    warehouse: useCards(
      () => loaded.warehouse.data,
      () => warehouseTab(choices),
    ),
    bank: useCards(
      () => loaded.bank.data,
      () => bankTab(choices),
    ),
    onlinePlatform: useCards(
      () => loaded.onlinePlatform.data,
      () => platformAccountTab(choices),
    ),
  }
  const online = useOnlineTab(loaded, choices)
  const panels = loaded.ecommerce.map(panel => ({ ...panel, draft: draftOf(() => panel.source.data) }))

  /** The visible tabs depend on the loaded business range, not on the edited one. */
  const storeKind = computed(() => resolveStoreKind(loaded.user.data?.serviceRange))
  const sells = () => storeKind.value !== '2'
  const services = () => storeKind.value !== '1'

  const groupFor = (hasTab: () => boolean, side: Source) => () =>
    loaded.user.data && side.data && hasTab() ? (drafts.user.value.belongCustomerGroupCode ?? '') : undefined
  const sides = useSideForms(
    { draft: drafts.sales, group: groupFor(sells, loaded.sales) },
    { draft: drafts.service, group: groupFor(services, loaded.service) },
    choices,
    view,
  )

  // errors in the platforms' stored records block saving only after the user has opened that tab
  let hasSeenPanels = false
  const panelsProblem = () =>
    (hasSeenPanels &&
      panels.map(({ platform, draft }) => visitorPhoneProblem(platform, draft.value)).find(Boolean)) ||
    ''

  const ofList = (name: keyof typeof lists) => ({ list: lists[name], source: together(loaded[name]) })
  const tabs = {
    user: {
      form: useForm(drafts.user, () => userFields(drafts.user.value, choices), { order: userRuleOrder }),
      source: together(loaded.user),
    },
    sales: { form: sides.sales, source: together(loaded.sales), shows: sells },
    service: { form: sides.service, source: together(loaded.service), shows: services },
    store: {
      form: useForm(drafts.store, () => premisesTab(drafts.store.value, choices, decoration.error?.message), {
        order: premisesRuleOrder,
      }),
      // of the decoration, only the deposit is shown
      source: together(basic, optional(decoration)),
    },
    actual: ofList('actual'),
    business: ofList('business'),
    warehouse: ofList('warehouse'),
    bank: ofList('bank'),
    softwareFee: { source: together(loaded.softwareFee) },
    onlinePlatform: ofList('onlinePlatform'),
    online: {
      form: online.form,
      list: online.list,
      source: together(loaded.online, loaded.addresses),
      shows: sells,
    },
    miniProgram: {
      form: useForm(drafts.miniProgram, () => miniProgramFields(choices)),
      source: together(loaded.miniProgram),
      shows: sells,
    },
    // each panel shows by itself whether it has loaded
    ecommerce: { list: { problem: panelsProblem }, shows: sells },
  } satisfies Record<string, Omit<Section, 'key' | 'title'> & { shows?: () => boolean }>

  const isMissing = (source: Source) => !source.data && isRefused(source)
  const unlessMissing = <Value>(source: Source, value: Value) => (isMissing(source) ? undefined : value)

  const archive = (): StoreArchive => ({
    user: drafts.user.value,
    sales: unlessMissing(loaded.sales, drafts.sales.value),
    service: unlessMissing(loaded.service, drafts.service.value),
    store: unlessMissing(basic, drafts.store.value),
    actual: unlessMissing(loaded.actual, lists.actual.rows),
    business: unlessMissing(loaded.business, lists.business.rows),
    warehouse: unlessMissing(loaded.warehouse, lists.warehouse.rows),
    bank: unlessMissing(loaded.bank, lists.bank.rows),
    onlinePlatform: lists.onlinePlatform.edited ? lists.onlinePlatform.rows : undefined,
  })

  const sections = useSections(
    () =>
      Object.entries(tabs).map(
        ([name, tab]) =>
          (!('shows' in tab) || tab.shows()) && { key: name, title: key(`tab.${name}`), ...tab },
      ),
    {
      rules: () => [
        validateStoreArchive(archive()),
        validateStoreAreas(drafts.user.value.serviceRange, archive().store),
      ],
    },
  )
  watch(
    () => sections.active,
    name => (hasSeenPanels ||= name === 'ecommerce'),
  )

  /** The data that a save depends on. */
  function saved() {
    const range = normalizeMultiValue(drafts.user.value.serviceRange)
    const { user, actual, business, warehouse, bank, onlinePlatform } = loaded
    const needed: Source[] = [
      user,
      basic,
      decoration,
      actual,
      business,
      warehouse,
      bank,
      ...(range.includes('1') ? [loaded.sales] : []),
      ...(range.includes('2') ? [loaded.service] : []),
      ...(lists.onlinePlatform.edited ? [onlinePlatform] : []),
    ]
    return needed.filter(source => !isMissing(source))
  }

  return {
    loaded,
    record: tabs.user.source,
    choices,
    drafts,
    lists,
    online,
    panels,
    sections,
    archive,
    saved,
  }
}

export type Profile = ReturnType<typeof useProfile>
