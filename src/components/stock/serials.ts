import { t } from '@/locale'
import { sameCode } from '@/utils/sameCode'

interface Line {
  productDto?: { snControl?: number | string } | null
  snInfoList?: string[] | null
}

export const hasSerials = ({ productDto }: Line) => sameCode(productDto?.snControl, 1)

/** Blank entries don't count. */
export const enteredIn = ({ snInfoList }: Line) => snInfoList?.filter(serial => serial?.trim()).length ?? 0

/** One number typed for two units would be received twice, and the two real ones would be gone. */
export function repeatedSerial(lines: readonly Line[]): string | undefined {
  const serials = lines.flatMap(({ snInfoList }) => snInfoList?.flatMap(serial => serial?.trim() || []) ?? [])
  const sn = serials.find((serial, i) => serials.indexOf(serial) < i)
  return sn && t('inventoryTransfer.snRepeated', { sn })
}
