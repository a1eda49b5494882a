import { ref } from 'vue'
import type { Buyer } from './useBuyer'
import type { PartToOrder } from './useCatalogue'
import type { CartType } from '@/api/aftersaleCart'
import { fetchPartTips } from '@/api/goodsPart'
import { t } from '@/locale'
import { confirm, toast, toastSuccess } from '@/shell/message'
import { onShow, usePage } from '@/shell/page'
import { topPage } from '@/shell/pages'
import { quietly } from '@/signin/failure'
import { useLatest } from '@/utils/useLatest'
import { goodsText } from '@/utils/goodsText'
import { useWrite } from '@/utils/useWrite'

/** Adds parts to the buyer's cart, within a `useSubmit`, and counts the lines in it. */
export function useAddToCart(cartType: CartType, buyer: Buyer) {
  const inCart = ref(0)
  const count = useLatest(
    () => buyer.countCart({ cartType }),
    now => (inCart.value = now),
  )
  // the cart may have changed on a page above this one
  onShow(() => void count.load())

  const page = usePage()
  const write = useWrite()
  async function addToCart(part: PartToOrder) {
    const prices = [part.discountBackPrice, part.originalPrice]
    if (!prices.every(Boolean)) return void toast(t('sparePartsOrder.page.sparePartsPriceEmpty'))
    if (!prices.every(Number)) return void toast(t('sparePartsOrder.page.sparePartsPriceZero'))
    const name = goodsText([[part.partName ?? part.partCode, part.pctQty]])
    const tip = await tipOf(part)
    // the user may have gone to the cart meanwhile
    const about = page === topPage.value ? '' : `${name}\n`
    if (tip) await confirm(about + tip, { title: t('sparePartsOrder.page.sparePartsTipsTitle') })
    const line = {
      sapCustomerCode: buyer.customerCode.value,
      cartType,
      pctCode: part.partCode,
      pctQty: Number(part.pctQty),
    }
    // a repeated call would add the quantity twice, and the cart does not show when a line was added
    await write(buyer.addToCart, line, {
      key: `add ${part.partCode}`,
      name,
      unanswered: t('app.cartUnanswered'),
    }).finally(() => void count.load())
    toastSuccess(t('sparePartsOrder.page.sparePartsAddSuccess'))
  }

  return { inCart, addToCart }
}

/** The note to read before ordering the part. If it cannot be loaded, the part can still be ordered. */
async function tipOf({ partCode }: PartToOrder) {
  try {
    return (await fetchPartTips({ partCode })).data?.tipsDescribe
  } catch (error) {
    return quietly(error)
  }
}
