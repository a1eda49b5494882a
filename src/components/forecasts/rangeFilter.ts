import { shallowRef } from 'vue'
import {
  fetchAgencyProductList,
  fetchAgencyProductSeriesList,
  queryProductCollections,
  type ProductCollection,
  type ProductSeries,
} from '@/api/goodsPrice'
import type { Option } from '@/components/form/options'
import type { FilterSection } from '@/components/list/filter'
import { t } from '@/locale'
import { dataOf } from '@/signin/reply'
import type { ApiResult } from '@/signin/request'
import { sortLettersFirst } from '@/utils/sortLettersFirst'

export interface ProductRangeFilter {
  categoryList: string[]
  seriesList: string[]
  collectionList: string[]
}

export const wholeRange: ProductRangeFilter = { categoryList: [], seriesList: [], collectionList: [] }

const allows = (chosen: string[], code: string) => !chosen.length || chosen.includes(code)

const sortedChips = (options: Option[]) =>
  sortLettersFirst(
    options.filter(option => option.label),
    option => option.label,
  )

export const seriesOptions = (series: ProductSeries[], filter = wholeRange) =>
  sortedChips(
    series
      .filter(one => allows(filter.categoryList, one.productCategoryCode))
      .map(one => ({ value: one.seriesCode, label: one.productSeriesAbbr })),
  )

export const collectionOptions = (collections: ProductCollection[], filter = wholeRange) =>
  sortedChips(
    collections
      .filter(
        one => allows(filter.categoryList, one.categoryCode) && allows(filter.seriesList, one.seriesCode),
      )
      .map(one => ({ value: one.productCollection, label: one.productCollectionName })),
  )

/** A section of the filter. Its options are loaded once. After a failure, the user can retry. */
function level<Row>(
  key: keyof ProductRangeFilter,
  title: string,
  fetch: () => Promise<ApiResult<Row[] | null>>,
  optionsOf: (rows: Row[], filter?: ProductRangeFilter) => Option[],
) {
  const rows = shallowRef<Row[]>()
  const load = async () => (rows.value = dataOf(await fetch()) ?? [])
  let underWay: Promise<Row[]> | undefined

  function options(filter: ProductRangeFilter) {
    if (rows.value) return optionsOf(rows.value, filter)
    underWay ??= load().finally(() => (underWay = undefined))
    return underWay.then(found => optionsOf(found, filter))
  }
  return (): FilterSection<ProductRangeFilter> => ({
    key,
    title: t(`agentProviderForecast.forecastSubmission.${title}`),
    options,
    byLabel: optionsOf(rows.value ?? []),
    multiple: true,
    fold: true,
  })
}

/** The chosen categories filter the series, and both filter the collections. */
export function useRangeSections() {
  const levels = [
    level('categoryList', 'productCategory', fetchAgencyProductList, categories =>
      categories.map(one => ({ value: one.categoryCode, label: one.categoryName ?? one.categoryCode })),
    ),
    level('seriesList', 'productSeries', fetchAgencyProductSeriesList, seriesOptions),
    level('collectionList', 'productCollection', queryProductCollections, collectionOptions),
  ]
  return () => levels.map(section => section())
}
