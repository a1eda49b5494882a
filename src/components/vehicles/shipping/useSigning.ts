import { shallowRef } from 'vue'
import SignSheet, { type Signing } from './SignSheet.vue'
import type { DeliveryAddress } from '@/api/beforesaleAddress'
import {
  getTmsShipDetail,
  getTmsShipSnDetail,
  oneKeySignTmsShip,
  scanCodeSignTmsShip,
  signTmsShip,
} from '@/api/saleShipment'
import { codeOf } from '@/components/stock/collected'
import { t } from '@/locale'
import { toastSuccess } from '@/shell/message'
import { openSheet } from '@/shell/sheets'
import { dataOf } from '@/signin/reply'
import { sameCode } from '@/utils/sameCode'
import { useLatest } from '@/utils/useLatest'
import { noneIfRefused, useWrite } from '@/utils/useWrite'

function send({ signing, warehouseCode }: { signing: Signing; warehouseCode: string }) {
  if (signing.mode === 'all') return oneKeySignTmsShip({ warehouseCode })
  if (signing.mode === 'shipment') return signTmsShip({ tmsShipNo: signing.tmsShipNo, warehouseCode })
  const details = signing.units.map(unit => ({ sn: codeOf(unit) }))
  return scanCodeSignTmsShip({ tmsShipNo: signing.tmsShipNo, warehouseCode, details })
}

/** Whether the goods have not been signed for yet. */
async function isWaiting(signing: Signing) {
  // signs for whatever is left, in all shipments
  if (signing.mode === 'all') return true
  if (signing.mode === 'shipment') {
    const { tmsShipNo } = signing
    return !sameCode(dataOf(await getTmsShipDetail({ tmsShipNo }))?.baseInfo?.signStatus, 2)
  }
  const units = signing.units.map(unit => getTmsShipSnDetail({ vinOrSn: codeOf(unit) }).then(dataOf))
  return (await Promise.all(units.map(unit => unit.catch(noneIfRefused)))).every(Boolean)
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
      async sign(warehouseCode) {
        const waiting = useLatest(() => isWaiting(signing))
        await write(
          send,
          { signing, warehouseCode },
          {
            key: 'sign for vehicles',
            over: waiting,
            open: () => waiting.data,
            step: 'sign',
            unanswered: t('vehicleOrder.signUnanswered'),
          },
        ).finally(() => void renew())
        toastSuccess(t('agentProviderOrder.signSuccess'))
      },
    })
}
