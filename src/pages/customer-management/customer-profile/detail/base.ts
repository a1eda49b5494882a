import { readBase, type Base } from './baseRecord'
import { freezing } from './freezing'
import type { Profile } from './profile'
import { useComparison } from './useComparison'
import {
  about,
  country,
  labelKey,
  missingLevels,
  placeRows,
  select,
  text,
} from '@/components/customer/profileRows'
import { changeFields, type Write } from '@/components/dossier/overlay'
import { regionFields } from '@/components/dossier/regionFields'
import { useDraft } from '@/utils/useDraft'
import type { Fields } from '@/components/form/useForm'
import { regionLevels } from '@/utils/useRegionCascade'

/** Fields that a change shows even if they are the same. */
const baseProp = ['merchantCode', 'merchantName', 'customerCategoryList', 'country', ...regionLevels]

export function useBase(profile: Profile) {
  const { isChange, mode, dict } = profile
  const draft = useDraft(
    profile.loaded,
    loaded => loaded?.base ?? { before: readBase(), after: readBase(), marked: [] },
  )
  const freeze = freezing<Base>('customerStatus', 'freezeReasonList')
  const needed = (name: string) => ({ required: about('blank', name) })
  // in a change, the approver can also correct these fields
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
