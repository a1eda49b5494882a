import { ref } from 'vue'
import { adjustmentBody, adjustmentOf, isCompleted, newAdjustment, text } from './adjustment'
import {
  fetchStockOutInPage,
  getStockOutInDetail,
  saveStockOutIn,
  submitStockOutIn,
  type StockOutInOrder,
} from '@/api/stockOutIn'
import { t } from '@/locale'
import { toast, toastSuccess } from '@/shell/message'
import { usePage } from '@/shell/page'
import { RequestError } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import { useUserStore } from '@/signin/user'
import { queryItem } from '@/utils/query'
import { useLatest } from '@/utils/useLatest'
import { useSubmit } from '@/utils/useSubmit'
import { useWrite } from '@/utils/useWrite'

async function fetchOrder(number: string) {
  const reply = await getStockOutInDetail(number)
  const found = dataOf(reply)
  if (!found) throw new RequestError(reply.code, t('inventoryTransfer.getOrderDetailFail'))
  return adjustmentOf(found)
}

/** The user's own orders of one direction, 1 out or 2 in, the newest first. */
export function ownOrders(direction: string | number) {
  const { merchantDeptCode, storeDeptCode } = useUserStore().userInfo.extraInfo ?? {}
  return {
    items: [queryItem('outInBoundFlag', 10, direction)],
    sortField: 'createTime',
    sortOrder: 'desc' as const,
    merchantCode: merchantDeptCode || undefined,
    storeCode: storeDeptCode || undefined,
  }
}

/** For `useWrite`: an order whose number never came is known by its goods, and by not having been there before. */
function findSaved(sent: () => StockOutInOrder) {
  async function newest() {
    const page = dataOf(await fetchStockOutInPage({ current: 1, size: 20, ...ownOrders(1) }))
    return (page?.records ?? []).flatMap(({ outInBoundCode }) => outInBoundCode || [])
  }
  const contents = ({ wareHouseCode, details }: StockOutInOrder) =>
    [wareHouseCode, ...(details ?? []).map(line => `${line.goodsCode} ${line.totalQty}`).sort()].join()

  const before = async () => ({ known: await newest(), goods: contents(sent()) })
  async function arrived({ known, goods }: Awaited<ReturnType<typeof before>>) {
    for (const number of await newest()) {
      const order = !known.includes(number) && (await fetchOrder(number))
      if (order && !isCompleted(order) && contents(order) === goods) return order
    }
  }
  return { before, arrived }
}

/** The in/out order that the page's address names, else a new adjustment. */
export function useAdjustment() {
  const { userInfo } = useUserStore()
  const openedWith = String(usePage()?.query.orderNo ?? '')
  const order = ref(openedWith ? undefined : newAdjustment(userInfo))
  const record = useLatest(fetchOrder, loaded => (order.value = loaded))
  if (openedWith) void record.load(openedWith)

  const write = useWrite()
  const body = () => adjustmentBody(order.value!, userInfo)
  /** From now on, saving changes this order. */
  const adopt = ({ id, outInBoundCode }: StockOutInOrder) =>
    !!Object.assign(order.value!, { id, outInBoundCode })

  async function save() {
    const number = order.value!.id
      ? await write(saveStockOutIn, body, { repeatable: true })
      : await write(saveStockOutIn, body, { key: 'new adjustment', ...findSaved(body), adopt })
    if (typeof number === 'string') order.value!.outInBoundCode = number
    toast(text('order.toast.saveSuccess'))
  }

  async function complete(number: string) {
    const reply = await submitStockOutIn(number)
    dataOf(reply)
    return reply.msg
  }

  const submit = useSubmit(async () => {
    if (!order.value!.details.length) return toast(text('order.toast.pleaseAddDetail'))
    // Saving answers only the number, and an earlier submit may have arrived without an answer.
    if (order.value!.outInBoundCode) {
      const stored = await fetchOrder(order.value!.outInBoundCode)
      if (isCompleted(stored)) {
        order.value = stored
        return toast(text('status.completed'))
      }
      adopt(stored)
    }
    await save()
    const message = await write(complete, order.value!.outInBoundCode ?? '', { repeatable: true })
    order.value!.stockAdjustStatus = 2
    toastSuccess(message || t('inventoryTransfer.submitSuccess'))
  })

  return { order, record, submit }
}
