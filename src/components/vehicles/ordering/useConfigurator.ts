/*
 * Loads a model, holds the user's configuration of it and puts the result into the cart. The
 * request for the details starts at once; its reply fills `chosen` and only then asks for the
 * stock, and `selection` is derived from `chosen`. `add` checks the selection, writes the cart
 * lines, has the shared cart count fetched again and finally calls `added`.
 */
import { computed, reactive, ref } from 'vue'
import { cartLinesOf, configure, selectionOf, variantName, type Configuration } from '../rules/configurator'
import { useModelStock } from './useModelStock'
import { addSaleCartItem, getFinishedVehicleDetail } from '@/api/sale'
import { t } from '@/locale'
import { toast } from '@/shell/message'
import { useAgentOrderStore } from './cartCount'
import { goodsText } from '@/utils/goodsText'
import { useLatest } from '@/utils/useLatest'
import { useSubmit } from '@/utils/useSubmit'
import { useWrite } from '@/utils/useWrite'

export interface ModelChoice {
  modelCode: string
  sapCode: string
  baseCode?: string
}

/** The configuration of a model, for its page and for the quick-add sheet. */
export function useConfigurator({ modelCode, sapCode, baseCode }: ModelChoice, added: () => unknown) {
  const chosen = ref<Configuration>()
  const stock = useModelStock()
  const record = useLatest(getFinishedVehicleDetail, model => {
    if (!model) return
    // A later reply builds a new configuration, so what was chosen in the old one is gone.
    chosen.value = configure(model, baseCode)
    void stock.load({ modelCode, sapCode })
  })
  void record.load({ modelCode, sapCode })

  const selection = computed(() => chosen.value && selectionOf(chosen.value))

  const write = useWrite()
  const store = useAgentOrderStore()
  const add = useSubmit(async () => {
    if (!sapCode) return toast(t('agentProviderInventory.pleaseSelectHeader'))
    // Either a car or a pack is enough. This also stops a model that has not loaded, because
    // `selection` is undefined until then, so `chosen` is surely set below.
    if (!selection.value?.carAmount && !selection.value?.packAmount)
      return toast(t('agentProviderOrder.pleaseSelectProduct'))
    const { modelName, categoryCode } = chosen.value!.model
    const variants = selection.value.variants.map(
      one => [variantName(one, categoryCode), one.pctQty] as const,
    )
    // The count is fetched after a failure too, because a request without an answer may still have
    // reached the cart. Nothing waits for the count, and a failed write skips the message and
    // `added`.
    await write(addSaleCartItem, cartLinesOf(chosen.value!, sapCode), {
      key: `add ${modelCode} to cart ${sapCode}`,
      name: [modelName ?? modelCode, goodsText(variants)].filter(Boolean).join(' '),
      unanswered: t('app.cartUnanswered'),
    }).finally(() => void store.fetchCartCount({ sapCustomerCode: sapCode }))
    toast(t('agentProviderOrder.addToCartSuccess'), { kind: 'success', duration: 1000 })
    await added()
  })

  // `reactive` unwraps the refs, so `chosen` and `selection` are read without `.value`;
  // destructuring the result would cut them off from later changes.
  return reactive({ record, chosen, stock: stock.rows, selection, add })
}

export type Configurator = ReturnType<typeof useConfigurator>
