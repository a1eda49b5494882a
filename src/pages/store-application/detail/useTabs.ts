/*
 * Turns one draft application into the sections of its detail page, each backed by a form, by a
 * list of child rows, or by neither. The forms and lists share the draft, the loaded choices and
 * the geocoding, and compute their rows from the draft's current value. The user form is returned
 * beside the sections, so the caller can also reach it directly.
 */
import type { Ref } from 'vue'
import { bankTab } from './bankTab'
import { controllerTab } from './controllerTab'
import { licenceTab } from './licenceTab'
import { premisesRuleOrder, premisesTab } from './premisesTab'
import type { Application } from './record'
import { userDictionaries, userFields, userRuleOrder } from './userTab'
import { warehouseTab } from './warehouseTab'
import { key } from './wording'
import type { ListLook } from '@/components/dossier/childList'
import { useChildList } from '@/components/dossier/useChildList'
import { useSections } from '@/components/dossier/useSections'
import { useForm, type Fields } from '@/components/form/useForm'
import { photos } from '@/components/store/premisesFields'
import { sectionDictionaries, useChoices } from '@/components/store/useChoices'
import { useGeocoding } from '@/components/store/useGeocoding'
import { sameCode } from '@/utils/sameCode'

type ListName = 'actualControllerList' | 'businessLicenseList' | 'warehouseList' | 'bankInfoList'

/**
 * Needs the application because the profit model files are required only at decoration level code
 * 5; for another code `required` is false.
 */
const fileFields = ({ storeDecorationLevel }: Application): Fields<Application> => [
  ...photos.map(name => ({
    name,
    label: key(`fields.${name}`),
    tip: key('tips.supportedFormatsForImage'),
    kind: 'files' as const,
    max: 3,
    placeholder: key('upload.uploadImage'),
  })),
  {
    name: 'storeProfitModelUrls',
    label: key('fields.storeProfitModel'),
    tip: key('tips.storeProfitModelTip'),
    kind: 'files',
    accept: ['image', 'video'],
    placeholder: key('upload.uploadFile'),
    required: sameCode(storeDecorationLevel, '5') && key('validation.pleaseUploadStoreProfitModel'),
  },
]

/** The tabs of an application. All edit the same draft. */
export function useTabs(
  draft: Ref<Application>,
  shape: { view: boolean; showsName: boolean; showsCheck: boolean },
) {
  const choices = useChoices([...userDictionaries, ...sectionDictionaries])
  const geocoding = useGeocoding()

  // Reads the rows from the draft at each call, so a replaced draft is followed. An unset list
  // counts as empty, and a change puts the new array into the draft.
  function list<Row extends object>(name: ListName, lookOf: () => ListLook<Row>) {
    const rows = () => (draft.value[name] ?? []) as Row[]
    return useChildList({ rows, changed: all => (draft.value[name] = all) }, () => {
      // The settings after the spread win over those of the look. With a max of 3, two rows leave
      // `actions` undefined, while three rows narrow them to edit and remove; without a max the
      // limit is Infinity and is not reached.
      const look = lookOf()
      return {
        ...look,
        append: true,
        tapEdits: true,
        actions: rows().length < (look.max ?? Infinity) ? undefined : ['edit', 'remove'],
        viewActions: [],
        texts: shape.view ? { empty: key('common.noDataPlaceholder') } : look.texts,
      }
    })
  }

  const user = useForm(draft, () => userFields(draft.value, choices, shape.showsName), {
    order: userRuleOrder,
  })
  // The order of these entries is the order of the sections, and each name also completes a
  // `tabs.` text key. If `showsCheck` is false, the last spread adds nothing.
  const tabs = {
    userBasicInfo: { form: user },
    storeBasicInfo: {
      form: useForm(draft, () => premisesTab(draft.value, choices), { order: premisesRuleOrder }),
    },
    actualController: { list: list('actualControllerList', () => controllerTab(choices)) },
    businessLicense: { list: list('businessLicenseList', () => licenceTab(choices, geocoding)) },
    warehouseAddress: { list: list('warehouseList', () => warehouseTab(choices)) },
    bankInfo: { list: list('bankInfoList', () => bankTab(choices)) },
    filesInfo: { form: useForm(draft, () => fileFields(draft.value)) },
    ...(shape.showsCheck && { resourcePoolValidation: { step: false } }),
  }
  const sections = useSections(() =>
    Object.entries(tabs).map(([name, tab]) => ({ key: name, title: key(`tabs.${name}`), ...tab })),
  )
  return { sections, user }
}
