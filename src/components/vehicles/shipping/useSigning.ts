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
import { codeOf, type Collected } from '@/components/stock/collected'
import { t } from '@/locale'
import { toastSuccess } from '@/shell/message'
import { openSheet } from '@/shell/sheets'
import { quietly } from '@/signin/failure'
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

/**
 * Looks whether the goods have been signed for already: the number of each shipment or unit that has, and undefined for
 * one that has not. Units without an answer are left out. On a weak connection there is always one among many.
 */
async function signedBefore(signing: Signing): Promise<(string | undefined)[]> {
  // signs for whatever is left, in all shipments
  if (signing.mode === 'all') return []
  if (signing.mode === 'shipment') {
    const { tmsShipNo } = signing
    const status = dataOf(await getTmsShipDetail({ tmsShipNo }))?.baseInfo?.signStatus
    return [sameCode(status, 2) ? tmsShipNo : undefined]
  }
  let lost: unknown
  async function look(unit: Collected) {
    const vinOrSn = codeOf(unit)
    try {
      const waiting = await getTmsShipSnDetail({ vinOrSn }).catch(noneIfRefused)
      return [waiting?.data ? undefined : vinOrSn]
    } catch (error) {
      quietly(error)
      lost = error
      return []
    }
  }
  const answers = (await Promise.all(signing.units.map(look))).flat()
  if (!answers.length) throw lost
  return answers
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
        const signed = useLatest(() => signedBefore(signing))
        const codes = () => signed.data!.filter(Boolean)
        await write(
          send,
          { signing, warehouseCode },
          {
            key: 'sign for vehicles',
            over: signed,
            open: () => !codes().length,
            step: 'sign',
            // a colleague may have signed for some of the units
            async arrived() {
              await signed.renew()
              return !signed.error && codes().length > 0 && codes().length === signed.data!.length
            },
            closed:
              signing.mode === 'units'
                ? async () => t('vehicleOrder.signedBefore', { codes: codes().join('\n') })
                : undefined,
            unanswered: t('vehicleOrder.signUnanswered'),
          },
        ).finally(() => void renew())
        toastSuccess(t('agentProviderOrder.signSuccess'))
      },
    })
}
