import { idOf, type Profile } from './profile'
import { blanks, filled } from './values'
import { useCustomerList } from './useCustomerList'
import { fetchCustomerDeliveryAddressPage } from '@/api/beforesaleAddress'
import type { CustomerAddress } from '@/api/beforesaleCustomer'
import {
  codeFact,
  country,
  fact,
  missingLevels,
  placeFacts,
  placeName,
  placeRows,
  select,
  sheetTexts,
  text,
  yesOrNo,
} from '@/components/customer/profileRows'
import type { ListLook } from '@/components/dossier/childList'
import type { Comparison } from '@/components/dossier/overlay'
import { t } from '@/locale'
import { queryItem } from '@/utils/query'
import { regionLevels } from '@/utils/useRegionCascade'

const blank = blanks(
  ...(['addressType', 'addressFullName', 'warehouseCode', 'area', 'detailedAddress'] as const),
  ...(['contactPerson', 'contactPhone', ...regionLevels] as const),
)

const spelledOut = (address: CustomerAddress) =>
  [...regionLevels.map(level => placeName(address, level)), address.detailedAddress].join('')

/** The title of an address that was changed but not renamed: its new place. */
function titleOfChange({ after, marked }: Comparison<CustomerAddress>) {
  if (!marked.length || marked.includes('addressFullName')) return undefined
  return regionLevels.some(level => marked.includes(level)) ? spelledOut(after) : after.detailedAddress
}

export function useAddresses(profile: Profile) {
  const { isChange, mode, dict } = profile
  const types = () => dict.options('address_type')

  const look = (): ListLook<CustomerAddress> => ({
    name: 'customerProfile.lists.address',
    texts: { ...sheetTexts, added: 'dossier.list.added' },
    title: address => address.addressFullName || spelledOut(address),
    facts: [
      codeFact('addressType', types(), isChange),
      fact('addressFullName'),
      fact('warehouseCode', { fallback: t('customerProfile.generated') }),
      fact('area'),
      codeFact('country', [{ value: 'CN', label: t('customerProfile.china') }], true),
      ...placeFacts(!isChange),
      fact('detailedAddress'),
      fact('contactPerson'),
      fact('contactPhone'),
      fact('isDefaultDeliveryAddress', { value: address => yesOrNo(address.isDefaultDeliveryAddress) }),
    ],
    prepare: address => ({
      ...address,
      ...filled({ ...blank, country: 'CN' }, address),
      isDefaultDeliveryAddress: String(address.isDefaultDeliveryAddress ?? 0),
      basicInfoId: idOf(profile),
    }),
    fields: address => [
      select('addressType', types(), { required: true }),
      text('addressFullName', { required: true, maxlength: 200 }),
      text('warehouseCode', { view: true, placeholder: 'customerProfile.generated' }),
      text('area', { required: true, type: 'digit' }),
      country({ star: true }),
      ...placeRows(address, mode === 'view', { missing: missingLevels('choose') }),
      text('detailedAddress', { maxlength: 200 }),
      text('contactPerson', { maxlength: 50 }),
      text('contactPhone', { type: 'tel', maxlength: 20 }),
      select('isDefaultDeliveryAddress', dict.options('is_true'), {
        placeholder: 'common.pleaseSelect',
      }),
    ],
  })

  return useCustomerList(
    profile,
    {
      name: 'customerDeliveryAddressList',
      fetch: fetchCustomerDeliveryAddressPage,
      owner: 'basicInfoId',
      items: [queryItem('addressType', '10', '1')],
      change: { type: 'CustomerDeliveryAddress', marks: 'different', title: titleOfChange },
    },
    look,
  )
}
