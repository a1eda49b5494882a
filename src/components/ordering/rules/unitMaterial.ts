import type { MaterialFlags, ProductLine, SnInfo } from '@/api/aftersaleLine'
import { t } from '@/locale'
import { lineQty } from './ordering'

/** Traced parts: the items required for each unit, in the order of the form. */
const items: { flag: keyof MaterialFlags; field: keyof SnInfo; missing: string }[] = [
  { flag: 'isVin', field: 'vin', missing: 'vinRequired' },
  { flag: 'isVin', field: 'vinPic', missing: 'vinPhotoRequired' },
  { flag: 'isElectricalMachinery', field: 'motorCode', missing: 'motorCodeRequired' },
  { flag: 'isElectricalMachinery', field: 'motorPic', missing: 'motorPhotoRequired' },
  { flag: 'isCertificate', field: 'confCertPic', missing: 'certificatePhotoRequired' },
]

export const emptyUnit: SnInfo = { vin: '', motorCode: '', vinPic: '', motorPic: '', confCertPic: '' }
export const unitFields = Object.keys(emptyUnit) as (keyof SnInfo)[]

export function requiredItems(line: ProductLine = {}): (keyof SnInfo)[] {
  const flags = line.partPictureMaterial ?? line.productDto?.partPictureMaterial
  return items.filter(({ flag }) => flags?.[flag] === '1').map(({ field }) => field)
}

/** The items that are missing for a unit. `index` starts at 0. */
export function missingOfUnit(
  line: ProductLine | undefined,
  index: number,
  unit?: Partial<SnInfo>,
): string[] {
  const required = requiredItems(line)
  return items
    .filter(({ field }) => required.includes(field) && !unit?.[field])
    .map(
      ({ missing }) =>
        `${t('quorinAttachment.validation.material')} ${index + 1} ${t(`quorinAttachment.validation.${missing}`)}`,
    )
}

/** The number of units that need an identification. */
export const unitsOf = (line: ProductLine) =>
  requiredItems(line).length ? Math.max(0, Math.ceil(lineQty(line))) : 0

/** These records without those of units that the line does not have any more: its quantity may have been reduced. */
export const ofUnits = (line: ProductLine, records: SnInfo[] | null | undefined) =>
  requiredItems(line).length ? records?.slice(0, unitsOf(line)) : records

/** The items that are missing for all units of the line, on the screen or not. */
export const missingMaterials = (line: ProductLine) =>
  Array.from({ length: unitsOf(line) }, (_, index) =>
    missingOfUnit(line, index, line.snInfoList?.[index]),
  ).flat()

/** Traced parts can only be ordered with all required items of all units. */
export function materialProblem(lines: readonly ProductLine[]): string | undefined {
  const line = lines.find(one => missingMaterials(one).length)
  return line && `${t('derivativesOrdering.pleaseCompletePartsInfo')}\n${line.pctName ?? line.pctCode}`
}
