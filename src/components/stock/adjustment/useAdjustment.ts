import { ref } from 'vue'
import { adjustmentBody, adjustmentOf, adjustmentStage, isCompleted, newAdjustment, key } from './adjustment'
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
import { copyOf } from '@/utils/copyOf'
import { goodsText } from '@/utils/goodsText'
import { traceOfNew } from '@/utils/traceOfNew'
import { queryItem } from '@/utils/query'
import { reportEdits } from '@/utils/reportEdits'
import { useLatest } from '@/utils/useLatest'
import { useSubmit } from '@/utils/useSubmit'
import { useWrite } from '@/utils/useWrite'

async function fetchOrder(number: string) {
  const reply = await getStockOutInDetail(number)
  const found = dataOf(reply)
  if (!found) throw new RequestError(reply.code, t('inventoryTransfer.getOrderDetailFail'))
  return adjustmentOf(found)
}

/** The conditions for the user's own orders, newest first. `direction`: 1 out, 2 in. */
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

async function newestOwn() {
  const page = dataOf(await fetchStockOutInPage({ current: 1, size: 20, ...ownOrders(1) }))
  return (page?.records ?? []).flatMap(({ outInBoundCode }) => outInBoundCode || [])
}

const goodsIn = ({ wareHouseCode, details }: StockOutInOrder) =>
  [wareHouseCode, ...(details ?? []).map(line => `${line.goodsCode} ${line.totalQty}`).sort()].join()

/** The in/out order from the page's address, or a new adjustment. */
export function useAdjustment() {
  const { userInfo } = useUserStore()
  const openedWith = String(usePage()?.query.orderNo ?? '')
  const order = ref(openedWith ? undefined : newAdjustment(userInfo))
  /** The goods of the stored order as this page has read or sent them. Any others are from a colleague. */
  const known = new Set<string>()
  const record = useLatest(fetchOrder, loaded => {
    order.value = copyOf(loaded)
    known.add(goodsIn(loaded))
  })
  if (openedWith) void record.load(openedWith)
  const start = newAdjustment(userInfo)
  const edits = reportEdits(
    () => order.value,
    () => (openedWith ? record.data : start),
  )

  function fillIn(stored: Partial<StockOutInOrder>) {
    Object.assign(order.value!, stored)
    edits.ignore(stored)
  }

  const write = useWrite()
  const body = () => adjustmentBody(order.value!, userInfo)
  /** Takes over the id, so that the next save changes this order. */
  function adopt({ id, outInBoundCode }: StockOutInOrder) {
    fillIn({ id, outInBoundCode })
    return true
  }

  const finding = traceOfNew({
    about: () => goodsIn(body()),
    rows: newestOwn,
    idOf: number => number,
    async match(number, sent) {
      const found = await fetchOrder(number)
      return goodsIn(found) === sent && found
    },
  })
  async function save(content: StockOutInOrder) {
    known.add(goodsIn(content))
    const number = dataOf(await saveStockOutIn(content))
    if (typeof number === 'string') fillIn({ outInBoundCode: number })
  }

  /**
   * A save returns only the number, so this loads the order. The user's input stays unless the order has been
   * completed or a colleague has changed its goods.
   */
  const stored = useLatest(
    () => fetchOrder(order.value!.outInBoundCode ?? ''),
    found => {
      if (isCompleted(found) || !known.has(goodsIn(found))) {
        order.value = found
        edits.begin()
      } else adopt(found)
      known.add(goodsIn(found))
    },
  )
  const submit = useSubmit(async () => {
    const { details, outInBoundCode } = order.value!
    if (!details.length) return toast(t(key('order.toast.pleaseAddDetail')))
    const goods = () => goodsIn(body())
    if (outInBoundCode)
      await write(save, body, {
        key: `adjustment ${outInBoundCode}`,
        over: stored,
        open: () => !isCompleted(stored.data!),
        sees: goods,
        before: goods,
        arrived: sent => goodsIn(stored.data!) === sent,
      })
    else {
      const name = goodsText(details.map(line => [line.goodsName ?? line.goodsCode, line.totalQty]))
      await write(save, body, { key: 'new adjustment', name, ...finding, adopt })
    }
    toast(t(key('order.toast.saveSuccess')))
    edits.begin()
    const number = order.value!.outInBoundCode ?? ''
    const reply = await write(
      async () => {
        const answer = await submitStockOutIn(number)
        dataOf(answer)
        return answer.msg
      },
      undefined,
      { key: `adjustment ${number}`, arrived: async () => isCompleted(await fetchOrder(number)) },
    )
    fillIn({ stockAdjustStatus: adjustmentStage.completed })
    edits.begin()
    toastSuccess(reply || t('inventoryTransfer.submitSuccess'))
  })

  return { order, record, submit }
}
