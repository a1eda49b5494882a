import { computed } from 'vue'
import { countByKind } from '@/utils/goodsKinds'
import { useSigning } from './useSigning'
import { getTmsShipDetail } from '@/api/saleShipment'
import { onPullDownRefresh, onReload, usePage } from '@/shell/page'
import { goBack } from '@/shell/pages'
import { sameCode } from '@/utils/sameCode'
import { renew } from '@/utils/sources'
import { useLatest } from '@/utils/useLatest'
import { useSubmit } from '@/utils/useSubmit'

/** The shipment from the page's address. */
export function useShipment() {
  const tmsShipNo = usePage()?.query.tmsShipNo ?? ''
  const record = useLatest(async () => (tmsShipNo ? getTmsShipDetail({ tmsShipNo }) : null))
  void record.load()
  onReload(record.retry)
  onPullDownRefresh(record.retry)

  const isSigned = computed(() => sameCode(record.data?.baseInfo?.signStatus, 2))
  const lines = computed(() => record.data?.orderDeliveryItemList ?? [])
  const counts = computed(() =>
    countByKind(
      lines.value.map(line => [line.pctCategoryCode, isSigned.value ? line.signQty : line.deliveryQty]),
    ),
  )

  const sign = useSigning(() => renew(record))
  const signWhole = useSubmit(async () => {
    await sign({ mode: 'shipment', tmsShipNo })
    await goBack()
  })

  return { tmsShipNo, record, isSigned, lines, counts, sign, signWhole }
}
