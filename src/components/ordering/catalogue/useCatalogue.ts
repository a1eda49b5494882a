import { ref } from 'vue'
import { buildSparePartsFilterItems, type CatalogueFilter } from './catalogueFilter'
import type { Buyer } from './useBuyer'
import type { ProductLine } from '@/api/aftersaleLine'
import { fetchActivityPartsPage, type CataloguePart } from '@/api/goodsPart'
import { contains } from '@/utils/query'
import { usePagedList } from '@/utils/usePagedList'

/** The search words. A search box is only shown if its word is defined. */
export interface PartWords {
  partName: string
  /** A vehicle that the part has to fit. */
  vin?: string
  partCode?: string
}

/** A part with the quantity to order. */
export type PartToOrder = CataloguePart & ProductLine

/** The parts that a buyer can order, with the search and the filter. */
export function useCatalogue(isDerivative: 1 | 2, buyer: Buyer) {
  const words = ref<PartWords>({ partName: '' })
  const filter = ref<CatalogueFilter>({})

  const list = usePagedList(async page => {
    const { data } = await fetchActivityPartsPage({
      ...page,
      ...(await buyer.identity()),
      isDerivative,
      isOffShelfMall: 0,
      items: [
        ...buildSparePartsFilterItems(filter.value),
        contains('partName', words.value.partName),
        contains('vin', words.value.vin),
        contains('partCode', words.value.partCode),
      ],
    })
    return { records: data?.records?.map(toOrder), total: data?.total }
  })

  function toOrder(part: CataloguePart): PartToOrder {
    const least = part.leastQuantity || 1
    return {
      ...part,
      pctCode: part.partCode,
      pctPrice: part.discountBackPrice ?? undefined,
      applicableCarList: part.applyCarVOList,
      minOrderQty: least,
      pctQty: buyer.startsAtLeast ? least : 1,
    }
  }

  function showAll() {
    words.value = { partName: '' }
    filter.value = {}
    void list.reload()
  }
  return { words, filter, list, showAll }
}
