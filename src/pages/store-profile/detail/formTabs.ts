/** The tabs that consist of one form and depend only on their own record. */
import type { Premises } from './normalise'
import { automatic, choose, enter, FormValidator, label, listedKey, secondsOf, key } from './wording'
import type { StoreArchiveUserRecord, StoreMiniProgram } from '@/api/beforesaleStore'
import type { Fields } from '@/components/form/useForm'
import { pickCustomerGroup } from '@/components/store/customerGroup'
import { pickStore } from '@/components/store/pickStore'
import { premisesFields } from '@/components/store/premisesFields'
import type { Choices } from '@/components/store/useChoices'
import { t } from '@/locale'
import { sameCode } from '@/utils/sameCode'

export const userRuleOrder = [
  'storeName',
  'storeAbbrev',
  'serviceRange',
  'applicationType',
  'belongCustomerGroupName',
  'storeType',
  'storeStatus',
  'businessStatus',
  'businessStartTime',
  'businessEndTime',
  'originalStoreName',
]

const fieldKey = (name: string) => `storeApplication.fields.${name}`
const asked = (key: string, placeholder: string) => ({
  label: fieldKey(key),
  placeholder: `storeApplication.form.${placeholder}`,
  ...FormValidator.required(fieldKey(key)),
})

function secondAfter(time?: string | null) {
  const seconds = Math.min(secondsOf(time) + 1, 24 * 3600 - 1)
  return new Date(seconds * 1000).toISOString().slice(11, 19)
}

export function userFields(user: StoreArchiveUserRecord, choices: Choices): Fields<StoreArchiveUserRecord> {
  const isMove = () => sameCode(user.applicationType, '2')
  const isFrozen = () => sameCode(user.storeStatus, '2')
  const isClosed = () => sameCode(user.storeStatus, '3')
  const reason = { multiline: true, maxlength: 200 }
  const { check: closesTooEarly } = FormValidator.timeRange(
    user.businessStartTime,
    listedKey('businessStartTime'),
    listedKey('businessEndTime'),
  )

  return [
    { name: 'storeName', ...asked('storeName', 'pleaseEnterStoreName'), maxlength: 50 },
    { name: 'storeAbbrev', ...asked('storeAbbrev', 'pleaseEnterStoreAbbrev'), maxlength: 50 },
    { name: 'storeCode', label: fieldKey('storeCode'), placeholder: automatic, view: true },
    {
      name: 'serviceRange',
      ...asked('businessRange', 'pleaseSelectBusinessRange'),
      ...choices('store_service_range'),
      multiple: true,
    },
    {
      name: 'belongCustomerGroupName',
      ...asked('belongCustomerGroupName', 'pleaseSearchCustomerGroupKeyword'),
      kind: 'tap',
      async onOpen() {
        const { merchantCode = '', merchantName } = await pickCustomerGroup({
          merchantCode: user.belongCustomerGroupCode,
          merchantName: user.belongCustomerGroupName,
        })
        Object.assign(user, { belongCustomerGroupCode: merchantCode, belongCustomerGroupName: merchantName })
      },
    },
    { name: 'storeType', ...asked('storeType', 'pleaseSelectStoreType'), ...choices('store_store_type') },
    {
      name: 'storeStatus',
      ...asked('storeStatus', 'pleaseSelectStoreStatus'),
      ...choices('store_store_status'),
      changed() {
        if (!isClosed()) user.closureReason = ''
        if (!isFrozen()) user.freezeReason = ''
      },
    },
    isClosed() && { name: 'closureReason', ...asked('closureReason', 'pleaseEnterClosureReason'), ...reason },
    isFrozen() && { name: 'freezeReason', ...asked('freezeReason', 'pleaseEnterFreezeReason'), ...reason },
    { name: 'storeAuthCode', label: fieldKey('storeAuthCode'), placeholder: automatic, view: true },
    {
      name: 'businessStatus',
      ...asked('businessStatus', 'pleaseSelectBusinessStatus'),
      ...choices('store_business_status'),
    },
    {
      name: 'businessStartTime',
      ...asked('businessStartTime', 'pleaseSelectBusinessStartTime'),
      kind: 'time',
      changed: () => (user.businessEndTime = ''),
    },
    {
      name: 'businessEndTime',
      ...asked('businessEndTime', 'pleaseSelectBusinessEndTime'),
      kind: 'time',
      min: secondAfter(user.businessStartTime),
    },
    {
      name: 'applicationType',
      ...asked('applicationType', 'pleaseSelectApplicationType'),
      ...choices('store_application_type'),
      star: false,
      changed: () => isMove() || (user.originalStore = user.originalStoreName = ''),
    },
    isMove() && {
      name: 'originalStoreName',
      ...asked('originalStore', 'pleaseSelectOriginalStore'),
      star: false,
      kind: 'tap',
      async onOpen() {
        const { storeCode, storeName } = await pickStore(user.originalStore)
        Object.assign(user, { originalStore: storeCode ?? '', originalStoreName: storeName ?? '' })
      },
    },
    // a hidden row, so that the opening hours are compared after all other checks
    { name: 'id', label: '', hidden: true, value: user.businessEndTime, check: closesTooEarly },
  ]
}

export const premisesRuleOrder = ['ownStore', 'contractStartDate', 'contractEndDate', 'storeRent']

/** `refusal`: why the deposit cannot be shown. */
export function premisesTab(premises: Premises, choices: Choices, refusal?: string) {
  const isLeased = premises.ownStore === false
  const ofLease = (name: string, ask: typeof enter) => ({
    label: label(name),
    placeholder: ask(label(name)),
    ...(isLeased && FormValidator.required(label(name))),
  })
  const figure = (name: string) => ({
    label: label(name),
    placeholder: enter(label(name)),
    ...FormValidator.required(label(name)),
    ...FormValidator.min(0, label(name)),
  })
  const inOrder = FormValidator.dateRange(
    premises.contractStartDate,
    label('contractStartDate'),
    label('contractEndDate'),
  )

  return premisesFields(premises, {
    choices,
    unit: t(label('tenThousandYuan')),
    rows: {
      ownStore: {
        label: label('ownStore'),
        placeholder: choose(label('ownStore')),
        required: choose(label('ownStore')),
      },
      contractStartDate: ofLease('contractStartDate', choose),
      contractEndDate: { ...ofLease('contractEndDate', choose), ...(isLeased && inOrder) },
      transferFee: figure('transferFee'),
      storeRent: ofLease('storeRent', enter),
      warehouseRent: figure('warehouseRent'),
      declarationArea: figure('declarationArea'),
      annualPropertyFee: figure('annualPropertyFee'),
      warehouseArea: figure('warehouseArea'),
      maintenanceArea: figure('maintenanceArea'),
      sparePartWarehouseArea: figure('sparePartWarehouseArea'),
      decorationDeposit: {
        label: label('decorationDeposit'),
        placeholder: automatic,
        ...(refusal ? { value: refusal } : { unit: t(label('yuan')) }),
      },
    },
  })
}

export const miniProgramFields = (choices: Choices): Fields<StoreMiniProgram> => [
  { name: 'storeName', label: listedKey('storeName'), placeholder: automatic, maxlength: 50 },
  { name: 'storeCode', label: listedKey('storeCode'), placeholder: automatic, disabled: true },
  {
    name: 'platformStoreStatus',
    label: label('platformStoreStatus'),
    placeholder: key('hint.carried'),
    ...choices('store_online_platform_status'),
  },
  {
    name: 'miniProgramAccount',
    label: label('miniProgramAccount'),
    placeholder: enter(label('miniProgramAccount')),
    type: 'account',
    maxlength: 100,
  },
  {
    name: 'storeBankInfoDisplayName',
    label: label('storeBankInfoId'),
    placeholder: automatic,
    maxlength: 100,
  },
]
