import { sameCode } from '@/utils/sameCode'

interface Line {
  productDto?: { snControl?: number | string } | null
  snInfoList?: string[] | null
}

export const hasSerials = ({ productDto }: Line) => sameCode(productDto?.snControl, 1)

/** Blank entries don't count. */
export const enteredIn = ({ snInfoList }: Line) => snInfoList?.filter(serial => serial?.trim()).length ?? 0
