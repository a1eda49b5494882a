import {
  fetchDerivativeList,
  fetchProductModelList,
  fetchProductSeriesList,
  type PartCategory,
} from '@/api/goodsPart'
import { fetchActivityList } from '@/api/promotion'
import type { QueryItem } from '@/api/query'
import type { Option } from '@/components/form/options'
import type { FilterSection } from '@/components/list/filter'
import { t } from '@/locale'
import type { ApiResult } from '@/signin/request'
import { oneOf } from '@/utils/query'
import { sortLettersFirst } from '@/utils/sortLettersFirst'
import { failsWith, quietly } from '@/signin/failure'
import { dataOf } from '@/signin/reply'

/** The filter of the catalogue. The backend identifies categories by their names. */
export interface CatalogueFilter {
  productSeries?: string[]
  productModel?: string[]
  activityType?: string[]
  derivativeNames?: string[]
  primaryCategory?: string
  secondaryCategory?: string
}

export const buildSparePartsFilterItems = (filter: CatalogueFilter): (QueryItem | undefined)[] => [
  oneOf('seriesCode', filter.productSeries),
  oneOf('modelCode', filter.productModel),
  oneOf('activityCode', filter.activityType),
  oneOf('derivativeCodeList', filter.derivativeNames),
  oneOf('partOneCode', filter.primaryCategory),
  oneOf('partTwoCode', filter.secondaryCategory),
]

// ---- the options: loaded once in five minutes, for all catalogues

const known = new Map<string, { rows: Promise<unknown[]>; since: number }>()

function keep<Row>(
  name: string,
  fetch: () => Promise<ApiResult<Row[]>>,
  failure = 'spareFilterPopup.loadFailed',
): Promise<Row[]> {
  const found = known.get(name)
  if (found && Date.now() - found.since < 300_000) return found.rows as Promise<Row[]>
  const rows = fetch()
    .then(reply => dataOf(reply) ?? [])
    .catch(failsWith(t(failure)))
  known.set(name, { rows, since: Date.now() })
  rows.catch(() => known.delete(name))
  return rows
}

const inOrder = (options: Option[]) => sortLettersFirst(options, ({ label }) => label)

const series = async () =>
  inOrder(
    (await keep('series', fetchProductSeriesList)).map(({ seriesCode, seriesName }) => ({
      value: seriesCode,
      label: seriesName,
    })),
  )

/** The models of the chosen series, or all models if those cannot be loaded. */
async function models(seriesCodeList: string) {
  const ofSeries = () =>
    keep(`models ${seriesCodeList}`, () => fetchProductModelList({ seriesCodeList })).catch(quietly)
  const found =
    (seriesCodeList && (await ofSeries())) || (await keep('models', () => fetchProductModelList()))
  return inOrder(
    found.map(({ modelCode, modelName }) => ({
      value: modelCode,
      label: modelName || t('app.unnamed', { code: modelCode }),
    })),
  )
}

const activities = async () =>
  inOrder(
    (await keep('activities', fetchActivityList)).map(({ id, activityName }) => ({
      value: id,
      label: activityName,
    })),
  )

const categories = (type: 1 | 2, parentId?: string) =>
  keep(
    `categories ${type} ${parentId}`,
    () => fetchDerivativeList({ type, parentId }),
    parentId && 'spareFilterPopup.secondaryFailed',
  )
const byName = ({ derivativeName }: PartCategory) => ({ value: derivativeName, label: derivativeName })

async function partsOf(primary?: string) {
  const parent = primary && (await categories(2)).find(({ derivativeName }) => derivativeName === primary)
  return parent ? inOrder((await categories(2, parent.id)).map(byName)) : []
}

// ---- the sections of the filter

/** `narrowed`: offers only the models of the chosen series. */
export const ofVehicles = (texts = 'spareFilterPopup', narrowed = true): FilterSection<CatalogueFilter>[] => [
  {
    key: 'productSeries',
    title: t(`${texts}.productSeries`),
    placeholder: `${texts}.selectSeries`,
    type: 'select',
    multiple: true,
    options: series,
  },
  {
    key: 'productModel',
    title: t(`${texts}.productModel`),
    placeholder: `${texts}.selectModel`,
    type: 'select',
    multiple: true,
    options: ({ productSeries = [] }) => models(narrowed ? productSeries.join() : ''),
  },
]

/** `texts` is the start of the labels' keys. */
export const sparePartsSections = (
  texts = 'spareFilterPopup',
  narrowed = true,
): FilterSection<CatalogueFilter>[] => [
  ...ofVehicles(texts, narrowed),
  {
    key: 'primaryCategory',
    title: t(`${texts}.primaryCategory`),
    placeholder: `${texts}.selectPrimary`,
    type: 'select',
    options: async () => inOrder((await categories(2)).map(byName)),
  },
  {
    key: 'secondaryCategory',
    title: t(`${texts}.secondaryCategory`),
    placeholder: `${texts}.selectSecondary`,
    type: 'select',
    options: ({ primaryCategory }) => partsOf(primaryCategory),
  },
]

export const derivativesSections = (): FilterSection<CatalogueFilter>[] => [
  ...ofVehicles(),
  {
    key: 'activityType',
    title: t('filterPopup.activityType'),
    placeholder: 'spareFilterPopup.selectActivity',
    type: 'select',
    multiple: true,
    options: activities,
  },
  {
    key: 'derivativeNames',
    title: t('filterPopup.derivativeCategory'),
    multiple: true,
    options: async () => (await categories(1)).map(byName),
  },
]
