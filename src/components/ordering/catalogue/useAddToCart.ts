import { ref } from 'vue'
import type { Buyer } from './useBuyer'
import type { PartToOrder } from './useCatalogue'
import type { CartType } from '@/api/aftersaleCart'
import { fetchPartTips } from '@/api/goodsPart'
import { t } from '@/locale'
import { confirm, toast, toastSuccess } from '@/shell/message'
import { onShow } from '@/shell/page'
import { RequestError } from '@/signin/request'
import { useLatest } from '@/utils/useLatest'
import { useSubmit } from '@/utils/useSubmit'
import { useWrite } from '@/utils/useWrite'

/** Puts parts into the buyer's cart, and knows how many lines that has. */
export function useAddToCart(cartType: CartType, buyer: Buyer) {
  const inCart = ref(0)
  const count = useLatest(
    () => buyer.countCart({ cartType }),
    now => (inCart.value = now),
  )
  // the cart may have been changed, or ordered, on a page above this one
  onShow(() => void count.load())

  const write = useWrite()
  /** A thumb that taps twice means to add the part once. */
  let added: { part?: PartToOrder; time: number } = { time: 0 }
  const addToCart = useSubmit(async (part: PartToOrder) => {
    const isRepeated = part === added.part && Date.now() - added.time < 500
    added.time = Date.now()
    if (isRepeated) return
    const prices = [part.discountBackPrice, part.originalPrice]
    if (!prices.every(Boolean)) return toast(t('sparePartsOrder.page.sparePartsPriceEmpty'))
    if (!prices.every(Number)) return toast(t('sparePartsOrder.page.sparePartsPriceZero'))
    const tip = await tipOf(part)
    if (tip) await confirm(tip, { title: t('sparePartsOrder.page.sparePartsTipsTitle') })
    const line = {
      sapCustomerCode: buyer.customerCode.value,
      cartType,
      pctCode: part.partCode,
      pctQty: Number(part.pctQty),
    }
    // sent twice, the quantity would be added twice, and the cart does not tell when a line was added
    await write(buyer.addToCart, line, {
      key: `add ${part.partCode}`,
      unanswered: t('app.cartUnanswered'),
    }).finally(() => void count.load())
    added = { part, time: Date.now() }
    toastSuccess(t('sparePartsOrder.page.sparePartsAddSuccess'))
  })

  return { inCart, addToCart }
}

/** What to know before ordering the part. The part can be ordered even if this cannot be loaded. */
async function tipOf({ partCode }: PartToOrder) {
  try {
    return (await fetchPartTips({ partCode })).data?.tipsDescribe
  } catch (error) {
    if (error instanceof RequestError) error.claim()
  }
}
