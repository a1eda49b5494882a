import { freezing } from './freezing'
import { blanks, filled, stamp, type Profile } from './profile'
import { useComparison } from './useComparison'
import type { CustomerBasicInfo } from '@/api/beforesaleCustomer'
import type { ChangeData } from '@/api/changeRecord'
import {
  about,
  country,
  labelKey,
  missingLevels,
  placeRows,
  select,
  text,
} from '@/components/customer/profileRows'
import { changeFields, entriesOf, overlay, type Comparison, type Write } from '@/components/dossier/overlay'
import { regionFields } from '@/components/dossier/regionFields'
import { useDraft } from '@/utils/useDraft'
import type { Fields } from '@/components/form/useForm'
import { listOf } from '@/utils/listOf'
import { regionLevels, withRegionCodes } from '@/utils/useRegionCascade'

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
  // a list without an old value was empty
  const entries = entriesOf(changes, 'CustomerBasicInfo', record.id ?? '').map(entry =>
    (entry.fieldName || entry.field || '') in lists ? { ...entry, oldValue: entry.oldValue ?? '' } : entry,
  )
  const change = overlay(base, entries, { marks: 'named', lists, only: Object.keys(base) })
  if (!changes) return change
  return {
    ...change,
    before: await withRegionCodes(change.before),
    after: await withRegionCodes(change.after),
  }
}

/** A change shows these even where it leaves them alone. */
const baseProp = ['merchantCode', 'merchantName', 'customerCategoryList', 'country', ...regionLevels]

export function useBase(profile: Profile) {
  const { isChange, mode, dict } = profile
  const draft = useDraft(
    profile.loaded,
    loaded => loaded?.base ?? { before: readBase(), after: readBase(), marked: [] },
  )
  const freeze = freezing<Base>('customerStatus', 'freezeReasonList')
  const needed = (name: string) => ({ required: about('blank', name) })
  // the approver of a change may correct these too
  const locked = { view: !isChange, placeholder: undefined }
  const levels = () => regionLevels.map(name => ({ name, label: labelKey(name), ...needed(name) }))

  const table = (base: Base, write: Write<Base>): Fields<Base> => [
    text('merchantCode', { ...locked, placeholder: 'customerProfile.codeFollows' }),
    text('merchantName', { ...needed('merchantName'), maxlength: 100, placeholder: 'common.pleaseInput' }),
    select('customerClass', dict.options('zentrik_customer_class'), needed('customerClass')),
    select('customerTypeList', dict.options('zentrik_customer_type'), {
      ...needed('customerTypeList'),
      multiple: true,
    }),
    select('customerCategoryList', dict.options('customer_category'), { ...locked, multiple: true }),
    country(needed('country')),
    ...(isChange
      ? regionFields(base, levels(), write)
      : placeRows(base, mode === 'view', { codesOnly: true, missing: missingLevels('blank') })),
    text('detailedAddress', {
      ...needed('detailedAddress'),
      maxlength: 200,
      placeholder: 'common.pleaseInput',
    }),
    freeze.statusRow(profile, base, write, 'customerStatus'),
    (isChange || freeze.isFrozen(base)) && freeze.reasonsRow(profile, base, about('blank', 'freezeReason')),
    text('deposit', { ...locked, type: 'digit' }),
    select('approvalStatus', dict.options('zentrik_approval_status'), locked),
    text('approvalTime', locked),
    text('createTime', locked),
    text('updateTime', locked),
  ]

  return useComparison(profile, draft, compared =>
    isChange
      ? changeFields(table, compared, {
          editable: mode === 'edit',
          always: name => baseProp.includes(name),
        })
      : table(compared.after, patch => Object.assign(compared.after, patch)),
  )
}
