/** The tabs with a list of cards and an edit sheet. The licence has its own file. */
import {
  chosen,
  choose,
  enter,
  entered,
  fitting,
  invalid,
  label,
  numbered,
  readingTexts,
  select,
  key,
} from './wording'
import type {
  StoreBankAccount,
  StoreController,
  StorePlatformAccount,
  StoreWarehouse,
} from '@/api/beforesaleStore'
import type { ListLook } from '@/components/dossier/childList'
import { useChildList, type ChildList } from '@/components/dossier/useChildList'
import { isEmpty } from '@/components/form/field'
import { labelOfValue } from '@/components/form/options'
import { bankFields } from '@/components/store/bankFields'
import { controllerFields } from '@/components/store/controllerFields'
import { firstFault } from '@/components/store/faults'
import { platformAccountFields } from '@/components/store/platformAccountFields'
import { isYes, yesOrNo } from '@/components/store/section'
import type { Choices } from '@/components/store/useChoices'
import { warehouseFields } from '@/components/store/warehouseFields'
import { t } from '@/locale'
import { listOf } from '@/utils/listOf'
import { idCardPattern, phonePattern } from '@/utils/patterns'
import { sameCode } from '@/utils/sameCode'
import { regionText } from '@/utils/useRegionCascade'

/** A child list with the settings that all lists in the profile share. */
export function useCards<Row extends object>(rows: () => Row[] | undefined, lookOf: () => ListLook<Row>) {
  const list: ChildList<Row> = useChildList({ rows }, () => {
    const look = lookOf()
    return {
      ...look,
      append: true,
      tapEdits: true,
      viewActions: [],
      // a getter, because the list does not exist yet
      get actions(): ListLook<Row>['actions'] {
        return list.rows.length < (look.max ?? Infinity) ? undefined : ['edit', 'remove']
      },
      askOf: number =>
        t('storeApplication.common.confirmDeleteContent', [look.title?.(list.rows[number - 1]!, number - 1)]),
      texts: {
        add: t(key('say.add'), [t(look.name)]),
        askTitle: 'storeApplication.common.confirmDelete',
        updated: key('saved'),
        ...look.texts,
      },
    }
  })
  return list
}

const fact = <Name extends string>(field: Name, dict?: string) => ({ field, label: label(field), dict })
const needs = <Name extends string>(name: Name, what: string = name): [Name, string] => [
  name,
  enter(label(what)),
]

function checkController(controller: StoreController, number: number) {
  const empty = (name: string) => t(key('say.empty'), [t(label(name))])
  const fault = firstFault(controller, [
    ['actualControllerName', empty('name')],
    [
      'actualControllerIdcard',
      empty('actualControllerIdcard'),
      idCardPattern,
      invalid(label('actualControllerIdcard')),
    ],
    ['controllerPhone', empty('contactPhone'), phonePattern, invalid(label('contactPhone'))],
    ['relationshipWithLegalPerson', empty('relationshipWithLegalPerson')],
    ['statusType', empty('statusType')],
  ])
  return fault && t(key('say.ofController'), [number, fault])
}

export const controllerTab = (choices: Choices, view: boolean): ListLook<StoreController> => ({
  name: key('tab.actual'),
  texts: {
    empty: key(view ? 'actual.emptyRead' : 'actual.empty'),
    tooMany: key('actual.tooMany'),
    added: key('actual.added'),
    updated: 'dossier.list.updated',
  },
  max: 1,
  title: (controller, index) => controller.actualControllerName || numbered(key('tab.actual'), index),
  facts: [
    fact('actualControllerIdcard'),
    { field: 'controllerPhone', label: label('contactPhone') },
    fact('relationshipWithLegalPerson', 'store_actual_controller_relationship'),
    fact('statusType', 'store_actual_controller_status'),
    { ...fact('actualControllerIdCardImageUrls'), as: 'files' },
  ],
  blank: () => ({
    relationshipWithLegalPerson: '1',
    statusType: '1',
    actualControllerIdCardImageUrls: ['', ''],
  }),
  fields: controller =>
    controllerFields(controller, {
      choices,
      photos: {
        texts: {
          reading: key('photo.reading'),
          stored: key('photo.read'),
          unread: key('photo.unread'),
          readFailed: key('photo.unread'),
          failed: key('photo.failed'),
        },
      },
      rows: {
        actualControllerIdCardImageUrls: {
          label: label('actualControllerIdCardImageUrls'),
          tip: key('photo.bothSides'),
        },
        actualControllerName: entered(label('actualControllerName')),
        actualControllerIdcard: fitting(label('actualControllerIdcard'), idCardPattern),
        controllerPhone: fitting(label('contactPhone'), phonePattern),
        relationshipWithLegalPerson: chosen(label('relationshipWithLegalPerson'), select),
        statusType: chosen(label('statusType'), select),
      },
    }),
  check(controllers) {
    if (!controllers.length) return key('actual.none')
    return !controllers.some(({ statusType }) => sameCode(statusType, '1')) && key('rule.noneInOffice')
  },
  checkRow: checkController,
})

const areaText = ({ area }: StoreWarehouse) =>
  isEmpty(area) ? '' : `${Number.isFinite(Number(area)) ? Number(area) : area} ㎡`

export const warehouseTab = (choices: Choices): ListLook<StoreWarehouse> => ({
  name: key('tab.warehouse'),
  texts: { empty: key('warehouse.empty') },
  title: ({ addressType }, index) =>
    numbered(
      labelOfValue(choices('store_warehouse_address').options, addressType) || key('tab.warehouse'),
      index,
    ),
  facts: [
    fact('addressType', 'store_warehouse_address'),
    { label: label('area'), value: areaText },
    { label: label('region'), value: regionText },
    fact('detailedAddress'),
    fact('contactName'),
    fact('contactPhone'),
    { label: label('defaultAddress'), value: row => isYes(row.defaultAddress), options: yesOrNo().options },
    { ...fact('addrServiceRange', 'store_address_label'), value: row => listOf(row.addrServiceRange).join() },
    fact('approvalStatus', 'store_address_approval_status'),
  ],
  blank: () => ({ defaultAddress: false }),
  fields: () => [
    ...warehouseFields<StoreWarehouse>({
      choices,
      names: { isDefaultDeliveryAddress: 'defaultAddress' },
      rows: {
        addressType: chosen(label('addressType')),
        area: { ...fitting(label('area'), /^(0|[1-9]\d*)(\.\d\d?)?$/), maxlength: 20 },
        province: {
          label: label('region'),
          placeholder: select,
          missing: {
            province: choose(label('province')),
            city: choose(label('city')),
            county: choose(label('county')),
          },
        },
        detailedAddress: { ...entered(label('detailedAddress')), maxlength: 200 },
        contactName: entered(label('contactName')),
        contactPhone: fitting(label('contactPhone'), phonePattern),
        isDefaultDeliveryAddress: { label: label('defaultAddress'), placeholder: select },
        addrServiceRange: { label: label('addrServiceRange'), placeholder: select },
      },
    }),
    {
      name: 'approvalStatus',
      label: label('approvalStatus'),
      placeholder: select,
      ...choices('store_address_approval_status'),
      disabled: true,
    },
  ],
  check: warehouses => !warehouses.length && key('warehouse.none'),
  checkRow: warehouse =>
    firstFault(warehouse, [
      needs('addressType'),
      needs('area', 'anyArea'),
      ...(['province', 'city', 'county', 'detailedAddress', 'contactName'] as const).map(name => needs(name)),
      ['contactPhone', '', phonePattern, invalid(label('contactPhone'))],
    ]),
})

export const bankTab = (choices: Choices): ListLook<StoreBankAccount> => ({
  name: key('tab.bank'),
  texts: { empty: key('bank.empty') },
  title: ({ unionPayNumber, bankName }, index) =>
    unionPayNumber ? t(key('bank.title'), [unionPayNumber]) : bankName || numbered(key('tab.bank'), index),
  facts: [
    fact('bankType', 'store_bank_card_type'),
    fact('unionPayNumber'),
    fact('bankName'),
    fact('paymentBankAccount'),
    fact('cardholderName'),
    { ...fact('paymentBankAccountOcr'), as: 'files' },
  ],
  blank: () => ({ paymentBankAccountOcr: '' }),
  fields: account =>
    bankFields(account, {
      choices,
      photos: {
        slots: [
          { name: 'paymentBankAccountOcr', caption: label('paymentBankAccountOcr'), cardType: 'bank-card' },
        ],
        texts: readingTexts,
      },
      rows: {
        photos: { label: label('paymentBankAccountOcr') },
        bankType: chosen(label('bankType')),
        unionPayNumber: fitting(label('unionPayNumber'), /^\d+$/),
        bankName: { ...entered(label('bankName')), placeholder: choose(label('branchName')) },
        paymentBankAccount: fitting(label('paymentBankAccount'), /^[\d -]+$/),
        cardholderName: entered(label('cardholderName')),
      },
    }),
  check: accounts => !accounts.length && key('bank.none'),
  checkRow: account =>
    firstFault(account, [
      needs('bankType'),
      needs('unionPayNumber'),
      needs('bankName', 'branch'),
      needs('paymentBankAccount', 'payingAccount'),
      needs('cardholderName', 'accountName'),
    ]),
})

const platforms = 'store_online_platform_account'

export const platformAccountTab = (choices: Choices): ListLook<StorePlatformAccount> => ({
  name: key('accounts.name'),
  texts: { empty: key('accounts.empty') },
  title: ({ platformName }, index) =>
    labelOfValue(choices(platforms).options, platformName) || numbered(key('accounts.name'), index),
  facts: [
    {
      label: label('businessRange'),
      value: row => listOf(row.serviceRange).join(),
      dict: 'store_service_range',
    },
    fact('platformName', platforms),
    fact('accountCode'),
    fact('accountName'),
  ],
  fields: () =>
    platformAccountFields({
      choices,
      platforms,
      rows: {
        serviceRange: chosen(label('businessRange')),
        platformName: chosen(label('platformName')),
        accountCode: entered(label('accountCode')),
        accountName: entered(label('accountName')),
      },
    }),
  checkRow: (account, number) =>
    listOf(account.serviceRange).length
      ? firstFault(account, [needs('platformName'), needs('accountCode'), needs('accountName')])
      : t(key('say.ofEntry'), [t(key('accounts.name')), number, choose(label('businessRange'))]),
})
