import { shallowRef } from 'vue'
import SignSheet, { type Signing } from './SignSheet.vue'
import type { DeliveryAddress } from '@/api/beforesaleAddress'
import { oneKeySignTmsShip, scanCodeSignTmsShip, signTmsShip } from '@/api/saleShipment'
import { codeOf } from '@/components/stock/collected'
import { t } from '@/locale'
import { toastSuccess } from '@/shell/message'
import { openSheet } from '@/shell/sheets'
import { useWrite } from '@/utils/useWrite'

function send({ signing, warehouseCode }: { signing: Signing; warehouseCode: string }) {
  if (signing.mode === 'all') return oneKeySignTmsShip({ warehouseCode })
  if (signing.mode === 'shipment') return signTmsShip({ tmsShipNo: signing.tmsShipNo, warehouseCode })
  const details = signing.units.map(unit => ({ sn: codeOf(unit) }))
  return scanCodeSignTmsShip({ tmsShipNo: signing.tmsShipNo, warehouseCode, details })
}

/**
 * Has the user confirm what they sign for, and resolves once it is signed. `renew` loads the page's own record anew,
 * however the call ended. The warehouse stays chosen while the page lives.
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
        // the backend refuses what is signed for already
        await write(
          send,
          { signing, warehouseCode },
          { repeatable: true, unanswered: t('vehicleOrder.signUnanswered') },
        ).finally(() => void renew())
        toastSuccess(t('agentProviderOrder.signSuccess'))
      },
    })
}
