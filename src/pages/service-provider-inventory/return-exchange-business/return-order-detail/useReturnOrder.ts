/*
 * Holds one return order from opening to submission. The draft starts from the stored record if
 * there is one, otherwise from a blank order filled with the user's merchant and store. The
 * category is derived from the draft and decides how lines are chosen, and the actions change the
 * draft in place. `send` hands it over with fresh totals to the shared save-and-submit sequence,
 * which uses the same `id` ref.
 */
import { computed, reactive, ref } from 'vue'
import { categoryOf } from './categories'
import { billedTo, bodyOf, deliveredTo, loadedOrder, newOrder, withTotals } from './order'
import {
  fetchReturnOrder,
  fetchReturnOrderPage,
  saveReturnOrder,
  submitReturnOrder,
  type ReturnOrder,
  type ReturnOrderLine,
} from '@/api/aftersaleReturn'
import type { DeliveryAddress } from '@/api/beforesaleAddress'
import type { BillingHeader } from '@/api/beforesaleHeader'
import type { Words } from '@/components/picker/question'
import { currentBuyer } from '@/components/ordering/rules/buyers'
import { useSaveAndSubmit } from '@/components/returns/useSaveAndSubmit'
import { t } from '@/locale'
import { toast, toastError, toastSuccess } from '@/shell/message'
import { useCurrentUser } from '@/signin/currentUser'
import { dataOf } from '@/signin/reply'
import { formatMoney } from '@/utils/money'
import { oneOf } from '@/utils/query'
import { sameCode } from '@/utils/sameCode'
import { useDraft } from '@/utils/useDraft'
import { useLatest } from '@/utils/useLatest'

/**
 * Sorting makes the order of the lines irrelevant to a comparison. A line of part P7 with quantity
 * '2.0' gives "P7 2", and one without a quantity counts as 1.
 */
const piecesOf = (lines?: ReturnOrderLine[] | null) =>
  (lines ?? []).map(line => `${line.sparePartsCode ?? line.snCode} ${Number(line.sendQuantity ?? 1)}`).sort()

/** What tells an order from a colleague's version, besides its lines. */
// prettier-ignore
const content = [
  'returnCategory', 'returnWay', 'returnType', 'storeId', 'logisticsCompanyName', 'logisticsCode', 'remark',
  'warehouseCode', 'receiveAddress', 'linkMan', 'linkPhone', 'sapCustomerCode',
] as const satisfies (keyof ReturnOrder)[]

/** A new return order or the stored one with this id, and its actions. */
export function useReturnOrder(storedId?: string) {
  const user = useCurrentUser()
  const { zentrikType, isDirect, merchantDeptCode, storeDeptCode } = user
  const writer = reactive({ zentrikType, isDirect })

  // An empty id counts as none, so the order is treated as new and nothing is loaded.
  const id = ref(storedId || undefined)
  /** A new order is only read when it is submitted again, after it was saved and its submission refused. */
  const record = useLatest(() => fetchReturnOrder(id.value!))
  // `id` is left out on purpose here: an order that has just received one stays new until its
  // record has been read.
  const isNew = computed(() => !storedId && !record.data)
  const isOpen = () => sameCode(record.data?.orderStatus, 1)
  const blank: ReturnOrder = {
    ...newOrder(merchantDeptCode.value, user.merchantDeptName.value),
    ...(user.isStore.value && {
      storeId: user.storeDeptId.value,
      storeCode: storeDeptCode.value,
      storeName: user.storeDeptName.value,
    }),
  }
  const draft = useDraft(() => record.data ?? blank, loadedOrder, isOpen)
  if (storedId) void record.load()

  const editable = computed(() => isNew.value || isOpen())
  const category = computed(() => categoryOf(draft.value))

  const deliverTo = (address: DeliveryAddress) => void Object.assign(draft.value, deliveredTo(address))

  /** Changes the billing header. The lines belong to the previous header. */
  function billTo(header: BillingHeader | null) {
    if (!header) return
    const { sapCustomerCode } = draft.value
    // Choosing a first header keeps the lines, and so does choosing the same one again. Only a
    // change such as from C1 to C2 empties them.
    if (sapCustomerCode && !sameCode(sapCustomerCode, header.sapCustomerCode)) {
      draft.value.detailList = []
      toast(t('returnOrders.returnExchangeDetail.headerSwitched'), { duration: 2300 })
    }
    Object.assign(draft.value, billedTo(header))
  }

  // Search words are kept per category while this state lives. `choose` gets the same object each
  // time, so words stored in it are there at the next opening.
  const searched: Record<string, Words> = {}
  async function addLines() {
    const order = draft.value
    if (category.value.needsHeader && currentBuyer().fromMaker && !order.sapCustomerCode)
      return toastError(t('returnOrders.returnExchangeDetail.selectHeaderFirst'))
    const merged = await category.value.choose(order, (searched[order.returnCategory!] ??= {}), writer)
    if (!merged) return
    // `Object.assign` ignores a missing header, so the billing data then stays as it is.
    Object.assign(order, { detailList: merged.lines }, merged.header && billedTo(merged.header))
    toast(merged.notice.text, merged.notice)
  }

  function removeLine(line: ReturnOrderLine) {
    // Compares by identity, so of two lines with the same part only the given one goes. A copy of
    // a line would match none.
    draft.value.detailList = draft.value.detailList.filter(one => one !== line)
    toastSuccess(t('inventoryTransfer.deleteSuccess'))
  }

  const saveAndSubmit = useSaveAndSubmit<ReturnOrder>({
    name: 'return order',
    id,
    save: async (order, id) => dataOf(await saveReturnOrder(bodyOf(order, id, writer))).id,
    saved: draft.sent,
    submit: submitReturnOrder,
    stored: () => ({ over: record, open: isOpen }),
    // Looks for open orders of the same merchant and store, at most 20. A reply without data gives
    // an empty list.
    async drafts() {
      const whose = { merchantCode: merchantDeptCode.value, storeCode: storeDeptCode.value }
      const items = [oneOf('orderStatus', 1)]
      return dataOf(await fetchReturnOrderPage({ current: 1, size: 20, ...whose, items }))?.records ?? []
    },
    nameOf: ({ orderAmount }) => formatMoney(orderAmount),
    // `Number` makes '150.00' and 150 alike: both give "2 150" for category 2.
    likeness: order => `${order.returnCategory} ${Number(order.orderAmount)}`,
    // Null, undefined and '' give the same text, so a remark that was never filled in does not
    // differ from an empty one.
    contentOf: order =>
      [...content.map(field => order[field]), ...piecesOf(order.detailList)]
        .map(value => String(value ?? ''))
        .join(),
    full: async id => dataOf(await fetchReturnOrder(id)),
    canSaveOver: (draft, order) => sameCode(draft.returnCategory, order.returnCategory),
  })
  // The totals are computed when the sequence asks for the order, so they match the lines at that
  // moment.
  const send = () => saveAndSubmit(() => withTotals(draft.value))

  return reactive({
    id,
    draft,
    record,
    isNew,
    editable,
    category,
    deliverTo,
    billTo,
    addLines,
    removeLine,
    send,
  })
}

export type ReturnOrderState = ReturnType<typeof useReturnOrder>
