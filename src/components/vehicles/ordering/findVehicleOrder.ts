import type { SettleParams } from '@/api/saleCart'
import { fetchAgentOrderPage, fetchAgentOrderPageDetail } from '@/api/saleOrder'
import { dataOf } from '@/signin/reply'

async function newestNumbers() {
  const page = dataOf(await fetchAgentOrderPage({ current: 1, size: 20, items: [] }))
  return (page?.records ?? []).map(({ orderNo }) => orderNo)
}

const productsIn = ({ baseDtoList }: SettleParams) =>
  baseDtoList
    .flatMap(base => base.dateRangeDtoList.flatMap(window => window.itemModelDtoList))
    .flatMap(model => [
      ...model.pctModelColorDtoList,
      ...model.pctModelPackageList.flatMap(bundle => bundle.modelQueryPackageDetailDtoList),
    ])
    .map(({ pctCode }) => pctCode)

/** For `useWrite`: a submitted order is known by not having been there before, and by holding only what was sent. */
export const findVehicleOrder = (order: SettleParams) => ({
  before: async () => ({ known: await newestNumbers(), products: productsIn(order) }),

  async arrived({ known, products }: { known: string[]; products: string[] }) {
    for (const orderNo of await newestNumbers()) {
      if (known.includes(orderNo)) continue
      const lines = dataOf(await fetchAgentOrderPageDetail({ orderNo }))?.orderItemDetailQueryVOList ?? []
      if (lines.length && lines.every(({ pctCode }) => products.includes(pctCode))) return true
    }
    return false
  },
})
