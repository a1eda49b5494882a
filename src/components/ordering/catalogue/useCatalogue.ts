import { ref } from 'vue'
import { buildSparePartsFilterItems, type CatalogueFilter } from './catalogueFilter'
import type { Buyer } from './useBuyer'
import type { ProductLine } from '@/api/aftersaleLine'
import { fetchActivityPartsPage, type CataloguePart } from '@/api/goodsPart'
import { contains } from '@/utils/query'
import { usePagedList } from '@/utils/usePagedList'

/** What is searched for. A word that is missing is not offered at the moment. */
export interface PartWords {
  partName: string
  /** Of a vehicle that the part has to fit. */
  vin?: string
  partCode?: string
}

/** A part with the quantity that the buyer wants of it. */
export type PartToOrder = CataloguePart & ProductLine

/** The parts that a buyer can order, and what they are looking for among them. */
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
