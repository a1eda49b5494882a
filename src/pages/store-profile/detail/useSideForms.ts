import { watchEffect, type Ref } from 'vue'
import { useGroupOffer } from './useGroupOffer'
import { automatic, choose, FormValidator, label } from './wording'
import type { StoreSales, StoreService } from '@/api/beforesaleStore'
import { useForm, type Field, type Fields } from '@/components/form/useForm'
import { yesOrNo, type Values } from '@/components/store/section'
import type { Choices } from '@/components/store/useChoices'
import { withRows } from '@/utils/late'
import { sameCode } from '@/utils/sameCode'
import { useDict } from '@/utils/useDict'

interface Side<Record> {
  draft: Ref<Record>
  group: () => string | undefined
}

const asked = (name: string) => ({
  label: label(name),
  placeholder: choose(label(name)),
  ...FormValidator.required(label(name)),
})

/** The forms for the sales side and the service side of a store. */
export function useSideForms(
  sales: Side<StoreSales>,
  service: Side<StoreService>,
  choices: Choices,
  view: boolean,
) {
  const dict = useDict(() => (view ? [] : ['sales_company', 'sales_organization']))
  const entryOf = (dictionary: string, code: unknown) =>
    dict.items(dictionary).find(({ dictKey }) => sameCode(dictKey, code))

  /** A choice that is stored as `…Code` and `…Name`. The stored value stays in the list. */
  function codeAndName<Row>(
    draft: Ref<Row>,
    stem: string,
    dictionary: string,
    asks: 'Code' | 'Name' = 'Name',
  ) {
    const record = draft.value as Values
    const [code, name] = [record[`${stem}Code`] as string, record[`${stem}Name`] as string]
    const control = choices(dictionary)
    const isGone = code && name && !control.options.rows.some(({ value }) => sameCode(value, code))
    const { required, ...texts } = asked(`${stem}Name`)
    return {
      name: `${stem}Code` as keyof Row & string,
      ...texts,
      ...control,
      options: withRows(control.options, rows => [
        ...(isGone ? [{ value: code, label: name }] : []),
        ...rows,
      ]),
      text: code && !isGone ? undefined : name,
      star: true,
      rule: () => !record[stem + asks] && required,
      changed: () => (record[`${stem}Name`] = entryOf(dictionary, record[`${stem}Code`])?.dictValue ?? name),
    } satisfies Field
  }

  /** Adds the missing code or name of the company, since older records have only one of them. */
  function completeCompany(record: Values, stem: string) {
    const { [`${stem}Code`]: code, [`${stem}Name`]: name } = record
    const entry = code
      ? !name && entryOf('sales_company', code)
      : dict.items('sales_company').find(({ dictValue }) => dictValue === name)
    if (entry) Object.assign(record, { [`${stem}Code`]: entry.dictKey, [`${stem}Name`]: entry.dictValue })
  }
  watchEffect(() => {
    completeCompany(sales.draft.value as Values, 'belongSalesCompany')
    completeCompany(service.draft.value as Values, 'serviceBelongSalesCompany')
  })

  const salesOffer = useGroupOffer('sales', sales.draft, sales.group, view)
  const serviceOffer = useGroupOffer('service', service.draft, service.group, view)
  const graded = (name: string) => ({ label: label(name), placeholder: automatic })

  const salesFields = (): Fields<StoreSales> => [
    codeAndName(sales.draft, 'belongSalesCompany', 'sales_company'),
    ...salesOffer(),
    { name: 'storeGrade', ...graded('storeGrade'), ...choices('store_service_grade') },
    { name: 'serviceStarLevel', ...graded('serviceStarLevel'), ...choices('store_service_level') },
    { name: 'tydAllScore', ...graded('tydAllScore'), type: 'number' },
  ]

  const several = (name: keyof StoreService, dictionary: string) => ({
    name,
    ...asked(name),
    ...choices(dictionary),
    multiple: true,
  })
  const serviceFields = (): Fields<StoreService> => [
    codeAndName(service.draft, 'serviceBelongSalesCompany', 'sales_company'),
    codeAndName(service.draft, 'serviceBelongSalesOrganization', 'sales_organization', 'Code'),
    ...serviceOffer(),
    several('serviceRange', 'store_bike_service_range'),
    several('vehiclesServiceType', 'store_vehicles_service_type'),
    several('serviceBrand', 'store_service_brand'),
    { name: 'layerRating', ...graded('layerRating') },
    { name: 'gradeServices', ...graded('serviceStarLevel'), ...choices('store_service_level') },
    { name: 'storeServiceGrade', ...graded('storeServiceGrade'), ...choices('store_service_grade') },
    {
      name: 'isExpressStore',
      label: label('isExpressStore'),
      placeholder: choose(label('isExpressStore')),
      ...yesOrNo(),
    },
  ]

  return { sales: useForm(sales.draft, salesFields), service: useForm(service.draft, serviceFields) }
}
