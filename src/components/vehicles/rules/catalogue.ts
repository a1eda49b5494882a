import { isAccessory } from '@/utils/goodsKinds'
import type { ProductCategory, ProductCollection, ProductPicture, ProductSeries } from '@/api/goodsPrice'
import { sameCode } from '@/utils/sameCode'
import { sortLettersFirst } from '@/utils/sortLettersFirst'

/** The series with the same name in one category. */
export interface SeriesEntry {
  name: string
  codes: string[]
}

export interface CategoryEntry {
  name: string
  code: string
  series: SeriesEntry[]
  collections: ProductCollection[]
}

/** The categories with their series and collections. Accessories have neither. */
export function navigationOf(
  categories: ProductCategory[],
  allSeries: ProductSeries[],
  collections: ProductCollection[],
): CategoryEntry[] {
  const sorted = sortLettersFirst(allSeries, one => one.productSeriesAbbr)
  return categories.map(({ categoryCode: code, categoryName: name }) => {
    const own = isAccessory(code) ? [] : sorted.filter(one => one.productCategoryCode === code)
    return {
      code,
      name,
      series: [...new Set(own.map(one => one.productSeriesAbbr))].map(name => ({
        name,
        codes: own.filter(one => one.productSeriesAbbr === name).map(({ seriesCode }) => seriesCode),
      })),
      collections: sortLettersFirst(
        collections.filter(one => one.productCollection && one.categoryCode === code),
        one => one.productCollectionName,
      ),
    }
  })
}

/** The picture of this type, or else the first one. */
export const pictureOf = (pictures: ProductPicture[] | null | undefined, type?: string) =>
  (pictures?.find(({ pictureType }) => sameCode(pictureType, type)) ?? pictures?.[0])?.pictureUrl
