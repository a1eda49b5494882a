/*
 * Describes the editable head of a return order and keeps dependent values in step while the user
 * changes it. The draft belongs to the order state that is passed in, so input lands directly in
 * what that state later saves. Changing the category, the store or the return way runs a handler
 * that adjusts other parts of the draft. Dictionary entries and the store list supply the options,
 * and the returned form does the validation.
 */
import { toRef } from 'vue'
import type { ReturnOrderState } from './useReturnOrder'
import { fetchAllStoreList } from '@/api/system'
import { useForm } from '@/components/form/useForm'
import { optionsIn, withRows } from '@/utils/late'
import { sameCode } from '@/utils/sameCode'
import { useDict } from '@/utils/useDict'
import { useLatest } from '@/utils/useLatest'

/** The form with the kind of return, its owner and the shipping. */
export function useOrderForm(order: ReturnOrderState) {
  const draft = toRef(order, 'draft')
  const dict = useDict(['returm_category', 'return_type', 'return_way', 'old_parts_return_type'])
  const optionsOf = (code: string) =>
    withRows(dict.options(code), rows => rows.map(({ value, label }) => ({ value: Number(value), label })))

  // stores are optional, so the form also works if they cannot be loaded
  const stores = useLatest(fetchAllStoreList)
  void stores.load()

  function categoryChanged() {
    const { types, firstType = '' } = order.category
    // The current type survives if the new category's dictionary has the same code. With types 1
    // and 2 on offer, a 2 stays, while a 3 becomes `firstType`, or '' if the category has none.
    if (!optionsOf(types).rows.some(({ value }) => sameCode(value, draft.value.returnType)))
      draft.value.returnType = firstType
    draft.value.detailList = []
    // `form` is declared further down, so this handler must not run before `useForm` has returned.
    form.forgetErrors()
  }

  function storeChanged() {
    // Without a match, for example while the list is not loaded, code and name become '', so those
    // of the previous store do not stay beside another id.
    const store = stores.data?.find(({ storeId }) => sameCode(storeId, draft.value.storeId))
    Object.assign(draft.value, { storeCode: store?.storeCode ?? '', storeName: store?.storeName ?? '' })
  }

  const isByCarrier = () => sameCode(draft.value.returnWay, 1)
  function wayChanged() {
    // Going from way 1 to another one drops the carrier and its number, which are required for way
    // 1 only.
    if (!isByCarrier()) Object.assign(draft.value, { logisticsCompanyName: '', logisticsCode: '' })
  }

  // The fields come from a function, so options, `required` and `view` follow the draft and the
  // order at the time of the call. Once the order has an id, its category can only be viewed.
  const form = useForm(
    draft,
    () => [
      {
        name: 'returnCategory',
        label: 'returnOrders.baseInfo.returnCategory',
        kind: 'select',
        options: optionsOf('returm_category'),
        placeholder: 'returnOrders.baseInfo.selectReturnCategory',
        required: 'returnOrders.baseInfo.selectReturnCategory',
        view: !!order.id,
        changed: categoryChanged,
      },
      {
        name: 'merchantName',
        label: 'returnOrders.baseInfo.merchantName',
        placeholder: 'returnOrders.baseInfo.inputMerchantName',
        view: true,
      },
      {
        name: 'storeId',
        label: 'returnOrders.baseInfo.store',
        kind: 'select',
        options: withRows(optionsIn(stores), rows =>
          rows.map(({ storeId, storeName }) => ({ value: storeId, label: storeName })),
        ),
        text: draft.value.storeName ?? undefined,
        placeholder: 'returnOrders.baseInfo.selectStore',
        changed: storeChanged,
      },
      {
        name: 'returnWay',
        label: 'returnOrders.baseInfo.returnWay',
        kind: 'select',
        options: optionsOf('return_way'),
        placeholder: 'returnOrders.baseInfo.selectReturnWay',
        changed: wayChanged,
      },
      {
        name: 'returnType',
        label: 'returnOrders.baseInfo.returnType',
        kind: 'select',
        options: optionsOf(order.category.types),
        placeholder: 'returnOrders.baseInfo.selectReturnType',
        required: 'returnOrders.baseInfo.selectReturnType',
      },
      {
        name: 'logisticsCompanyName',
        label: 'returnOrders.baseInfo.logisticsCompanyName',
        placeholder: 'returnOrders.baseInfo.inputLogisticsCompany',
        required: isByCarrier() && 'returnOrders.baseInfo.inputLogisticsCompany',
      },
      {
        name: 'logisticsCode',
        label: 'returnOrders.baseInfo.logisticsCode',
        placeholder: 'returnOrders.baseInfo.inputLogisticsCode',
        required: isByCarrier() && 'returnOrders.baseInfo.inputLogisticsCode',
      },
      {
        name: 'remark',
        label: 'returnOrders.baseInfo.remark',
        placeholder: 'returnOrders.baseInfo.inputRemark',
        multiline: true,
      },
    ],
    { toast: true },
  )
  return form
}
