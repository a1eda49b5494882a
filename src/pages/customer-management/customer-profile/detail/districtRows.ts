/*
 * Builds the province, city and district rows of an agent's or service provider's area and hands
 * them to `regionFields`. The field names are composed from the area and a suffix.
 */
import type { Profile } from './profile'
import { labelKey } from '@/components/customer/profileRows'
import type { Write } from '@/components/dossier/overlay'
import { regionFields } from '@/components/dossier/regionFields'
import { t } from '@/locale'

/** The area of an agent or a service provider: a province, a city and several districts. */
export function districtRows<T extends object>(
  { isChange }: Profile,
  record: T,
  write: Write<T>,
  area: 'authorized' | 'undertake',
) {
  // The order here is the order of the rows. With `undertake`, `county` gives the field
  // `undertakeDistrictCodes`.
  const levels = Object.entries({ province: 'ProvinceCode', city: 'CityCode', county: 'DistrictCodes' })
  const joiner = isChange ? ' - ' : '-'
  return regionFields(
    record,
    levels.map(([level, field]) => {
      const label = t(labelKey(area)) + joiner + t(labelKey(level))
      const multiple = level === 'county'
      // Only the district row takes several values; an `authorized` one outside a change still
      // gets the singular sentence.
      const sentence = multiple && (isChange || area === 'undertake') ? 'chooseSeveral' : 'choose'
      const placeholder = t(`customerProfile.sentences.${sentence}`, { label })
      return { name: (area + field) as keyof T & string, label, placeholder, multiple }
    }),
    write,
  )
}
