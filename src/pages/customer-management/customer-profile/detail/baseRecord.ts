/*
 * Turns a stored customer record into the flat base values of the page and, for a change, into a
 * comparison of old and new values. `readBase` sets the shape that `compareBase` overlays with the
 * change entries, so a field added there also enters the comparison and the submitted payload,
 * which spreads the base.
 */
import { blanks, filled, stamp } from './values'
import type { CustomerBasicInfo } from '@/api/beforesaleCustomer'
import type { ChangeData } from '@/api/changeRecord'
import { entriesOf, overlay, type Comparison } from '@/components/dossier/overlay'
import { listOf } from '@/utils/listOf'
import { withRegionCodes } from '@/utils/useRegionCascade'

const texts = blanks(
  ...(['merchantCode', 'merchantName', 'customerClass', 'province', 'city', 'county'] as const),
  ...(['detailedAddress', 'customerStatus', 'deposit', 'approvalStatus'] as const),
)

export const readBase = (record: CustomerBasicInfo = {}) => ({
  ...filled({ ...texts, country: 'CN' }, record),
  customerTypeList: listOf(record.customerTypeList),
  customerCategoryList: listOf(record.customerCategoryList),
  freezeReasonList: listOf(record.freezeReasonList),
  approvalTime: stamp(record.approvalTime ?? ''),
  createTime: stamp(record.createTime ?? ''),
  updateTime: stamp(record.updateTime ?? ''),
})
export type Base = ReturnType<typeof readBase>

/**
 * Maps the name a change entry uses to the field of `Base` that holds the list, so an entry for
 * `freezeReason` lands in `freezeReasonList`.
 */
const lists = {
  customerType: 'customerTypeList',
  customerCategory: 'customerCategoryList',
  freezeReason: 'freezeReasonList',
}

export async function compareBase(
  record: CustomerBasicInfo,
  changes?: ChangeData,
): Promise<Comparison<Base>> {
  const base = readBase(record)
  // for lists, a missing old value means that the list was empty
  const entries = entriesOf(changes, 'CustomerBasicInfo', record.id ?? '').map(entry =>
    (entry.fieldName || entry.field || '') in lists ? { ...entry, oldValue: entry.oldValue ?? '' } : entry,
  )
  const change = overlay(base, entries, { marks: 'named', lists, only: Object.keys(base) })
  // Region codes are looked up only for a real change; otherwise the overlay is returned as it is.
  if (!changes) return change
  return {
    ...change,
    before: await withRegionCodes(change.before),
    after: await withRegionCodes(change.after),
  }
}
