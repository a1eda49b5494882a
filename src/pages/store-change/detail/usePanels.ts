import { computed, reactive } from 'vue'
import type { Block, FormName, ListName } from '../records/classes'
import {
  licenceRows,
  newControllerFields,
  reasonFields,
  scopeFields,
  supplementFields,
} from './businessFields'
import { fileFields, relocationFileFields, storeFields } from './commonFields'
import { decorationFields, depositFields } from './decorationFields'
import { expressDictionaries, expressFields } from './expressFields'
import { headFields } from './headFields'
import { lists } from './lists'
import { relocationFields, serviceDictionaries } from './relocationFields'
import { key, type Scene } from './rows'
import type { Application } from './useApplication'
import { useChildList, type ChildList } from '@/components/dossier/useChildList'
import { useSections } from '@/components/dossier/useSections'
import { problemsOf, type Fields, type Form } from '@/components/form/useForm'
import { useStoreChangeForm } from '@/components/store/useStoreChangeForm'
import type { Values } from '@/components/store/section'
import { sectionDictionaries, useChoices } from '@/components/store/useChoices'
import type { Latest } from '@/utils/useLatest'

type Share = 'store' | 'change' | 'deposit' | 'supplement' | 'licence' | 'files'

const forms: Record<FormName, [Share, (scene: Scene) => Fields<Values>]> = {
  store: ['store', storeFields],
  decoration: ['change', decorationFields],
  deposit: ['deposit', scene => depositFields(scene)],
  relocation: ['change', relocationFields],
  relocationDeposit: ['deposit', scene => depositFields(scene, true)],
  scope: ['change', scopeFields],
  supplement: ['supplement', supplementFields],
  controller: ['change', newControllerFields],
  reason: ['change', reasonFields],
  licence: ['licence', licenceRows],
  express: ['change', expressFields],
  heads: ['change', headFields],
  files: ['files', fileFields],
  relocationFiles: ['files', relocationFileFields],
}

/** Blocks that need no loaded data. */
const independent: Block[] = ['store', 'heads', 'files', 'relocationFiles']

export interface Drawn {
  key: string
  form?: Form
  list?: ChildList<Values>
  /** If the list loads on its own, apart from the rest of the card. */
  source?: Latest<unknown>
  heading?: string
}

/** The cards for the application's class, with their forms and lists, and the check of all of them. */
export function usePanels(
  application: Application,
  { view, inApproval }: { view: boolean; inApproval: boolean },
) {
  const { draft, kind, geocoding, kept, headsChosen } = application
  const choices = useChoices([
    ...sectionDictionaries,
    ...serviceDictionaries,
    ...expressDictionaries,
    'store_service_range',
    'store_store_type',
    'mall_platform_dict',
    'store_charge_category',
  ])
  const pickStore = view || inApproval ? undefined : application.chooseStore
  const scene = (shown = draft.value): Scene => ({
    draft: shown,
    kind: kind.value,
    view,
    choices,
    geocoding,
    kept,
    pickStore,
    headsChosen,
  })

  const blocks = new Map<string, Drawn>()
  for (const [name, [share, fields]] of Object.entries(forms)) {
    const record = computed(() => draft.value[share])
    const came = () => problemsOf(fields(scene(draft.given)), draft.given[share])
    const form = useStoreChangeForm(record, () => fields(scene()), inApproval ? { came } : {})
    blocks.set(name, { key: name, form })
  }
  for (const [name, { look, heading }] of Object.entries(lists)) {
    const source = {
      rows: () => draft.value[name as ListName] as Values[],
      changed: (rows: Values[]) => Object.assign(draft.value, { [name]: rows }),
    }
    blocks.set(name, {
      key: name,
      heading,
      list: useChildList(source, () => look(scene())),
      ...(name === 'fees' && { source: application.fees }),
    })
  }

  const folded = reactive<Record<string, boolean>>({})
  const panels = computed(() =>
    Object.entries(kind.value?.panels ?? {}).map(([name, names]) => ({
      title: key(name),
      blocks: names.map(name => blocks.get(name)!),
      waits: !independent.includes(names[0]!),
    })),
  )
  const titleOf = (name: string) =>
    panels.value.find(panel => panel.blocks.some(block => block.key === name))!.title
  const sections = useSections(
    () => panels.value.flatMap(({ title, blocks }) => blocks.map(({ key, form }) => ({ key, title, form }))),
    { reveal: name => (folded[titleOf(name)] = false) },
  )

  return { panels, folded, validate: () => sections.validate() }
}
