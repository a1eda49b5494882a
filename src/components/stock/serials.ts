import { t } from '@/locale'
import { sameCode } from '@/utils/sameCode'

interface Line {
  pctCode?: string
  /** The same, in returns to the factory. */
  sparePartsCode?: string
  productDto?: { snControl?: number | string } | null
  snInfoList?: string[] | null
}

export const hasSerials = ({ productDto }: Line) => sameCode(productDto?.snControl, 1)

/** The number of serial numbers, without blank ones. */
export const enteredIn = ({ snInfoList }: Line) => snInfoList?.filter(serial => serial?.trim()).length ?? 0

/**
 * Finds a serial number that was entered for two units of a part. The backend would record the wrong units. Different
 * parts are numbered independently.
 */
export function repeatedSerial(lines: readonly Line[]): string | undefined {
  const known = new Set<string>()
  for (const { pctCode, sparePartsCode, snInfoList } of lines)
    for (const entered of snInfoList ?? []) {
      const sn = entered?.trim()
      const unit = `${pctCode ?? sparePartsCode} ${sn}`
      if (sn && known.has(unit)) return t('inventoryTransfer.snRepeated', { sn })
      known.add(unit)
    }
}
