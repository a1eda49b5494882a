import { shallowRef } from 'vue'
import SignSheet, { type Signing } from './SignSheet.vue'
import type { DeliveryAddress } from '@/api/beforesaleAddress'
import {
  fetchDeliveryUnitPage,
  fetchOneKeySignTip,
  getTmsShipDetail,
  oneKeySignTmsShip,
  scanCodeSignTmsShip,
  signTmsShip,
  type SignCounts,
} from '@/api/saleShipment'
import { codeOf } from '@/components/stock/collected'
import { t } from '@/locale'
import { toastSuccess } from '@/shell/message'
import { openSheet } from '@/shell/sheets'
import { dataOf } from '@/signin/reply'
import { oneOf } from '@/utils/query'
import { contentText } from '@/utils/reportEdits'
import { sameCode } from '@/utils/sameCode'
import { optional } from '@/utils/sources'
import { useLatest } from '@/utils/useLatest'
import { useWrite } from '@/utils/useWrite'

function send({ signing, warehouseCode }: { signing: Signing; warehouseCode: string }) {
  if (signing.mode === 'all') return oneKeySignTmsShip({ warehouseCode })
  if (signing.mode === 'shipment') return signTmsShip({ tmsShipNo: signing.tmsShipNo, warehouseCode })
  const details = signing.units.map(unit => ({ sn: codeOf(unit) }))
  return scanCodeSignTmsShip({ tmsShipNo: signing.tmsShipNo, warehouseCode, details })
}

function nameOf(signing: Signing) {
  if (signing.mode === 'units') return signing.units.map(codeOf).join()
  return signing.mode === 'shipment' ? signing.tmsShipNo : 'all'
}

interface Goods {
  number: string
  isSigned: boolean
  counts?: SignCounts | null
}

const quantitiesIn = (counts?: SignCounts | null) =>
  contentText([counts?.signShipTotal, counts?.signVehicleQty, counts?.signPartsQty])

/** The goods to sign for, and whether that has happened. One record tells it for all of them. */
async function read(signing: Signing): Promise<Goods[]> {
  if (signing.mode === 'all') {
    const counts = dataOf(await fetchOneKeySignTip([]))
    return [{ number: '', isSigned: !Number(counts?.signShipTotal ?? 1), counts }]
  }
  const { tmsShipNo } = signing
  const shipment = tmsShipNo ? dataOf(await getTmsShipDetail({ tmsShipNo })) : undefined
  if (signing.mode === 'shipment')
    return [{ number: signing.tmsShipNo, isSigned: sameCode(shipment?.baseInfo?.signStatus, 2) }]
  const codes = signing.units.map(codeOf)
  const units =
    shipment?.orderDeliveryItemSnList ??
    dataOf(await fetchDeliveryUnitPage({ current: 1, size: codes.length, items: [oneOf('snNumber', codes)] }))
      ?.records
  return codes.map(number => ({
    number,
    isSigned: !!units?.some(({ snNumber, signDate }) => signDate && sameCode(snNumber, number)),
  }))
}

/**
 * Asks the user to confirm, and resolves when the goods have been signed for. `renew` reloads the page's record after
 * the call, successful or not. The chosen warehouse is kept while the page is open.
 */
export function useSigning(renew: () => unknown) {
  const write = useWrite()
  const chosen = shallowRef<DeliveryAddress>()

  return (signing: Signing) =>
    openSheet(SignSheet, {
      signing,
      chosen: chosen.value,
      onChoose: address => (chosen.value = address),
      async sign(warehouseCode, seen) {
        const goods = useLatest(() => read(signing))
        // the goods are in another list than the shipments, which the backend may refuse to show
        const known = () => (goods.error?.reply ? undefined : goods.data)
        const signed = () => (known() ?? []).filter(({ isSigned }) => isSigned)
        const numbers = () => signed().map(({ number }) => number)
        await write(
          send,
          { signing, warehouseCode },
          {
            key: `sign for ${nameOf(signing)}`,
            over: optional(goods),
            arrived: () => signed().length === known()?.length,
            similar: () => !known(),
            // a colleague may have signed for them, or more may have been shipped
            open: () =>
              signing.mode === 'all'
                ? !known() || quantitiesIn(known()![0]!.counts) === quantitiesIn(seen)
                : !signed().length,
            closed: async () =>
              signing.mode === 'units'
                ? t('vehicleOrder.signedBefore', { codes: numbers().join('\n') })
                : undefined,
          },
        ).finally(() => void renew())
        toastSuccess(t('agentProviderOrder.signSuccess'))
      },
    })
}
