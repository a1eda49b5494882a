import { computed, ref } from 'vue'
import { retailOutSave, type RetailOutboundRecord } from '@/api/stockRetail'
import { goodsToSell } from '@/components/retail/collectings'
import { addToSale, linesOfSale, saleBody, type EntryLine } from '@/components/retail/goods'
import { loadRecord } from '@/components/retail/records'
import { countOf } from '@/components/stock/collected'
import { useLeave } from '@/components/vehicles/useLeave'
import { t } from '@/locale'
import { toastError, toastSuccess } from '@/shell/message'
import { usePage } from '@/shell/page'
import { amendQuery } from '@/shell/pages'
import { sameCode } from '@/utils/sameCode'
import { useLatest } from '@/utils/useLatest'
import { useSubmit } from '@/utils/useSubmit'
import { useWrite } from '@/utils/useWrite'

/** The order that the address names, or a new one of the goods that were handed over. It is filled once. */
export function useSale() {
  const page = usePage()!
  const number = page.query.outInBoundCode
  const handedOver = goodsToSell.take() ?? []

  const record = ref<RetailOutboundRecord>({})
  const lines = ref<EntryLine[]>([])
  const loaded = useLatest(
    async (): Promise<RetailOutboundRecord> => (number ? loadRecord(number) : { stockAdjustStatus: '1' }),
    order => {
      record.value = { ...order }
      lines.value = number ? linesOfSale(order) : addToSale([], handedOver)
    },
  )
  void loaded.load()
  const isEditable = computed(() => sameCode(record.value.stockAdjustStatus, 1))

  const write = useWrite()
  const leave = useLeave()

  const save = useSubmit(async (saveType: 1 | 2) => {
    if (!lines.value.length) return toastError(t('retailOutbound.detail.noData'))
    if (!lines.value.every(countOf))
      return toastError(t('agentProviderInventory.noCode.productQuantityCannotBe0'))

    const unanswered = t('retail.saleUnanswered')
    // with its number, a second save only overwrites the draft, and is refused once the order is completed
    const how = record.value.outInBoundCode ? { repeatable: true as const } : { key: 'new retail sale' }
    const saved = await write(retailOutSave, saleBody(record.value, lines.value, saveType), {
      ...how,
      unanswered,
    })
    if (saveType === 2) {
      toastSuccess(t('retailOutbound.detail.submitSuccess'))
      return void (await leave())
    }
    toastSuccess(t('retailOutbound.detail.saveSuccess'))
    if (!saved?.outInBoundCode) return
    record.value.outInBoundCode = saved.outInBoundCode
    amendQuery(page, { outInBoundCode: saved.outInBoundCode })
  })

  return { loaded, record, lines, isEditable, save }
}
