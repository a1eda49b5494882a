import { t } from '@/locale'
import { sameCode } from '@/utils/sameCode'

interface Line {
  productDto?: { snControl?: number | string } | null
  snInfoList?: string[] | null
}

export const hasSerials = ({ productDto }: Line) => sameCode(productDto?.snControl, 1)

/** The number of serial numbers, without blank ones. */
export const enteredIn = ({ snInfoList }: Line) => snInfoList?.filter(serial => serial?.trim()).length ?? 0

/** Finds a serial number that was entered for two units. The backend would record the wrong units. */
export function repeatedSerial(lines: readonly Line[]): string | undefined {
  const serials = lines.flatMap(({ snInfoList }) => snInfoList?.flatMap(serial => serial?.trim() || []) ?? [])
  const sn = serials.find((serial, i) => serials.indexOf(serial) < i)
  return sn && t('inventoryTransfer.snRepeated', { sn })
}
