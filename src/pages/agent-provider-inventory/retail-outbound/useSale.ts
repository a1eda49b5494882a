import { computed, watch } from 'vue'
import { retailOutPage, retailOutSave, type RetailOutboundRecord } from '@/api/stockRetail'
import { goodsToSell } from '@/components/retail/collectings'
import { addToSale, goodsOfSale, linesOfSale, saleBody } from '@/components/retail/goods'
import { loadRecord } from '@/components/retail/records'
import { adjustmentStage } from '@/components/stock/adjustment/adjustment'
import { codesIn, countOf, entriesIn } from '@/components/stock/collected'
import { t } from '@/locale'
import { toastError, toastSuccess } from '@/shell/message'
import { usePage } from '@/shell/page'
import { amendQuery, goBack } from '@/shell/pages'
import { dataOf } from '@/signin/reply'
import { useUserStore } from '@/signin/user'
import { goodsText } from '@/utils/goodsText'
import { reportEdits } from '@/utils/reportEdits'
import { hasSame, mayHaveSame } from '@/utils/sameFields'
import { traceOfNew } from '@/utils/traceOfNew'
import { sameCode } from '@/utils/sameCode'
import { useDraft } from '@/utils/useDraft'
import { useLatest } from '@/utils/useLatest'
import { useSubmit } from '@/utils/useSubmit'
import { useWrite } from '@/utils/useWrite'

const isOpen = (order?: RetailOutboundRecord) => sameCode(order?.stockAdjustStatus, adjustmentStage.draft)

async function newest() {
  const page = dataOf(await retailOutPage({ current: 1, size: 20, items: [] }))
  return (page?.records ?? []).map(({ outInBoundCode }) => outInBoundCode)
}

const contentOf = (sale: RetailOutboundRecord) => ({ goods: goodsOfSale(sale), remark: sale.remark ?? '' })
type Content = ReturnType<typeof contentOf>
const isSale = (stored: RetailOutboundRecord, { goods, remark }: Content) =>
  goodsOfSale(stored) === goods && hasSame(stored, { remark })

/** A sale has arrived if there is a new one by this seller with the same content. */
const finding = (content: () => Content, seller?: string) =>
  traceOfNew({
    about: content,
    rows: newest,
    idOf: code => code,
    async match(code, { goods }) {
      const found = await loadRecord(code!)
      return goodsOfSale(found) === goods && found
    },
    isOwn: (found, sent) => isSale(found, sent) && mayHaveSame(found, { shopAssistantName: seller }),
  })

/** The sale from the page's address, or a new one with the goods from the previous page. */
export function useSale() {
  const page = usePage()!
  const handedOver = goodsToSell.take()

  const loaded = useLatest(
    async (): Promise<RetailOutboundRecord> => {
      const number = page.query.outInBoundCode
      return number ? loadRecord(number) : { stockAdjustStatus: adjustmentStage.draft }
    },
    order => order.outInBoundCode || (lines.value = addToSale([], handedOver.value ?? [])),
  )
  const record = useDraft(
    () => loaded.data,
    order => order ?? {},
    () => isOpen(loaded.data),
  )
  const lines = useDraft(
    () => loaded.data,
    order => (order?.outInBoundCode ? linesOfSale(order) : []),
    () => isOpen(loaded.data),
  )
  // leaving this page also loses what was collected on the one before
  reportEdits(
    () => (record.value.outInBoundCode ? [] : lines.value),
    () => [],
  ).begin()
  watch(lines, now => (handedOver.value = entriesIn(now)))
  void loaded.load()
  const isEditable = computed(() => isOpen(record.value))

  function adopt(stored: RetailOutboundRecord) {
    const { outInBoundCode = '' } = stored
    amendQuery(page, { outInBoundCode })
    if (isOpen(stored)) record.fillIn({ outInBoundCode })
    else record.value = stored
    return isOpen(stored)
  }

  const write = useWrite()
  const seller = useUserStore().userInfo.user_name

  const save = useSubmit(async (saveType: 1 | 2) => {
    if (!lines.value.length) return toastError(t('retailOutbound.detail.noData'))
    if (!lines.value.every(countOf))
      return toastError(t('agentProviderInventory.noCode.productQuantityCannotBe0'))

    const body = () => saleBody(record.value, lines.value, saveType)
    const content = () => contentOf(body())
    const goods = () => goodsText(lines.value.map(line => [line.pctModelName ?? line.pctName, countOf(line)]))
    const sent = content()
    const saved = await write(retailOutSave, body, () => {
      const number = record.value.outInBoundCode
      if (!number)
        return {
          key: 'new retail sale',
          // the codes tell apart two sales of the same model
          name: [goods(), ...codesIn(lines.value).slice(0, 3)].join(t('app.listComma')),
          ...finding(content, seller),
          adopt,
        }
      const stored = { key: `sale ${number}`, over: loaded, open: () => isOpen(loaded.data) }
      return saveType === 2
        ? { ...stored, sees: content, arrived: () => !isOpen(loaded.data) && isSale(loaded.data!, sent) }
        : { ...stored, repeatable: true as const }
    })
    record.sent()
    lines.sent()
    if (saveType === 2) {
      toastSuccess(t('retailOutbound.detail.submitSuccess'))
      return void (await goBack())
    }
    toastSuccess(t('retailOutbound.detail.saveSuccess'))
    if (saved?.outInBoundCode) adopt({ ...record.value, ...saved })
  })

  return { loaded, record, lines, isEditable, save }
}
