import { shallowReactive } from 'vue'
import type { Write } from './overlay'
import { getPositionInfoByParam } from '@/api/beforesaleCustomer'
import {
  fetchMilitaryRegionList,
  fetchRegionOperatorList,
  getRegionOrgInfo,
  type CustomerCategory,
  type RegionOrg,
} from '@/api/system'
import type { Option } from '@/components/form/options'
import type { Field } from '@/components/form/useForm'
import { t } from '@/locale'
import { toast } from '@/shell/message'
import { quietly } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import { askOnce } from '@/utils/askOnce'
import type { Offer } from '@/utils/late'
import { sameCode } from '@/utils/sameCode'

interface Row<T> {
  /** The record's field for the id. The field `${name}Name` holds the name, shown until the lists have loaded. */
  name: keyof T & string
  label: string
}

interface Cascade<T> {
  category: CustomerCategory
  organisation: Row<T>
  leaf: Row<T>
  /** The fields for the staff, by position code. */
  staff: Record<string, Row<T>>
}

type Options = Offer<Option>

const orgOptions = (orgs?: RegionOrg[] | null): Options => ({
  rows: (orgs ?? [])
    .filter(org => org.orgId && org.orgName)
    .map(org => ({ value: org.orgId, label: org.orgName })),
})

/**
 * The rows for the people in charge of a customer: an organisation, one of its units, and the staff in each position
 * there.
 */
export function staffCascade<T extends object>({ category, organisation, leaf, staff }: Cascade<T>) {
  const organisations = askOnce(async () => dataOf(await fetchMilitaryRegionList({ categoryType: category })))
  const positions = askOnce(
    async () => dataOf(await getPositionInfoByParam({ customerCategory: category }))?.positionDetails ?? [],
    () => toast(t('dossier.staff.positionsFailed')),
  )
  /** The names of all staff seen so far: those in charge stay when another unit is chosen, which does not list them. */
  const names = shallowReactive(new Map<string, string>())
  const holders = askOnce(
    async (parentOrgId: string, leafOrgId: string, postCodes: string) => {
      const found = dataOf(await fetchRegionOperatorList({ parentOrgId, leafOrgId, postCodes }))
      for (const { operId, operName } of Object.values(found ?? {}).flatMap(staff => staff ?? []))
        names.set(String(operId), operName)
      return found
    },
    () => toast(t('dossier.staff.listFailed')),
  )

  /** The units that the record has been in. */
  const units = new Map<string, [string, string]>()

  function staffOptions(parent: string, child: string, position: string): Options {
    if (parent && child) units.set(`${parent} ${child}`, [parent, child])
    if (parent && child && positions() === undefined) return positions.late()
    const posts = positions()?.filter(post => post.positionCode in staff && post.paramValue?.trim()) ?? []
    if (!parent || !child || !posts.length) return { rows: [] }
    const codes = posts.map(post => post.paramValue).join()
    // also those of a unit that the user has replaced before its staff could load
    for (const unit of units.values()) holders(...unit, codes)
    const byPost = holders(parent, child, codes)
    if (byPost === undefined) return holders.late(parent, child, codes)
    const post = posts.find(({ positionCode }) => positionCode === position)
    const rows = (byPost?.[post?.paramValue ?? ''] ?? [])
      .filter(({ operId, operName }) => operId && operName)
      .map(({ operId, operName }) => ({ value: String(operId), label: operName }))
    return { rows }
  }

  const emptyBelow = Object.fromEntries(
    [leaf, ...Object.values(staff)].map(({ name }) => [name, '']),
  ) as Partial<T>

  /**
   * The options always follow the record's current organisation and unit, so a late reply cannot show the staff of
   * others.
   */
  function fields(record: T, write: Write<T> = patch => Object.assign(record, patch)) {
    const values = record as Record<string, string | undefined>
    const parent = String(values[organisation.name] ?? '')
    const child = String(values[leaf.name] ?? '')
    const leaves = () => organisations()?.find(({ orgId }) => sameCode(orgId, parent))?.leafOrgList
    const ofOrganisation = (options: Options) =>
      organisations() === undefined ? organisations.late() : options

    function select({ name, label }: Row<T>, options: Options, known?: string) {
      const isOffered = options.rows.some(({ value }) => sameCode(value, values[name]))
      const keptName = values[name] && !isOffered ? known || values[`${name}Name`] : ''
      return {
        name,
        label,
        kind: 'select' as const,
        options,
        placeholder: t('common.pleaseSelect') + t(label),
        text: keptName,
        // a code without a name tells the user nothing
        value: isOffered || keptName || options.late ? values[name] : '',
      }
    }

    return [
      {
        ...select(organisation, ofOrganisation(orgOptions(organisations()))),
        changed: () => write(emptyBelow),
      },
      { ...select(leaf, ofOrganisation(orgOptions(leaves()))), waitsFor: !parent && organisation.label },
      ...Object.entries(staff).map(([position, row]) => ({
        ...select(row, staffOptions(parent, child, position), names.get(String(values[row.name]))),
        waitsFor: (!parent && organisation.label) || (!child && leaf.label),
        onChosen: (chosen: Option | Option[]) => (values[`${row.name}Name`] = (chosen as Option).label),
      })),
    ] satisfies Field<keyof T & string>[]
  }

  const pairOf = (record: T) => [record[organisation.name], record[leaf.name]].join()
  let latest = 0
  let filled = pairOf({} as T)
  /** Fills in the organisation and unit in charge of the county, unless the user has chosen others. */
  async function fillFrom(county: string, record: T) {
    const call = ++latest
    try {
      const pair = dataOf(await getRegionOrgInfo({ distCode: county, categoryType: category }))
      if (call !== latest || !pair || pairOf(record) !== filled) return
      const found = { [organisation.name]: pair.topOrgId ?? '', [leaf.name]: pair.leafOrgId ?? '' } as T
      if (pairOf(found) === filled) return
      filled = pairOf(found)
      Object.assign(record, emptyBelow, found)
    } catch (error) {
      // the user can still choose them by hand
      quietly(error)
    }
  }

  return { fields, fillFrom }
}
