/** The six tables of a change, with the edit sheets of their rows. */
import { blankController } from '../records/business'
import type { ListName } from '../records/classes'
import { codesOf, texts } from '../records/draft'
import { controllerPhotos } from './businessFields'
import { regionRow } from './relocationFields'
import { looseIdCard, matching, pleaseSelect, searchHint, key, wording, type Scene } from './rows'
import type { ListLook } from '@/components/dossier/childList'
import type { Fields } from '@/components/form/useForm'
import { changeFormOptions, changePhotos } from '@/components/store/useStoreChangeForm'
import { bankFields } from '@/components/store/bankFields'
import { controllerFields } from '@/components/store/controllerFields'
import { platformAccountFields } from '@/components/store/platformAccountFields'
import { yesOrNo, type Values } from '@/components/store/section'
import { softwareFeeFacts } from '@/components/store/softwareFees'
import { warehouseFields } from '@/components/store/warehouseFields'
import { t } from '@/locale'
import { phonePattern } from '@/utils/patterns'
import { regionText } from '@/utils/useRegionCascade'

type Look = ListLook<Values>

/** `group` is the part of the catalogue with the list's texts. `name` is the key of a row's name there. */
function table(group: string, name: string) {
  // These keys stay untranslated, while `title` below translates at once because it has to put two
  // texts into a third.
  const { keyOf } = wording(group)
  const title = (action: string) => t(key('sheetTitle'), { action: t(keyOf(action)), name: t(keyOf(name)) })
  // Each list spreads this first, so what it states afterwards wins: the warehouses replace
  // `form`, and the fees replace `tapEdits`.
  return {
    name: keyOf(name),
    table: true,
    // the buttons are at the far end of a table that is wider than the screen
    tapEdits: true,
    append: true,
    form: changeFormOptions,
    texts: {
      add: title('add'),
      addTitle: title('add'),
      editTitle: title('edit'),
      viewTitle: title('view'),
      empty: key('listTable.noData'),
      ask: keyOf('deleteConfirm'),
      askTitle: key('hint'),
      saveNew: keyOf('confirm'),
      save: keyOf('confirm'),
      added: keyOf('addSuccess'),
      updated: keyOf('editSuccess'),
      removed: keyOf('deleteSuccess'),
    },
  }
}

/**
 * The field name is also the last part of the label's key, so a column whose text has another name
 * cannot be made here and is written out, as `toCustomerName` is in `moves`.
 */
const columns = (group: string, ...fields: string[]) =>
  fields.map(field => ({ label: key(`${group}.${field}`), field }))
/**
 * For a column that holds a code; `dict` names the dictionary with its texts. It should be the one
 * that the sheet offers for the same field, or table and sheet would show different texts.
 */
const coded = (group: string, field: string, dict: string) => ({
  label: key(`${group}.${field}`),
  field,
  dict,
})

function platforms({ choices }: Scene): Look {
  const group = 'onlinePlatformForm'
  const { keyOf, asked } = wording(group)
  return {
    ...table(group, 'platformAccount'),
    facts: [
      coded(group, 'serviceRange', 'store_service_range'),
      coded(group, 'platformName', 'mall_platform_dict'),
      ...columns(group, 'accountCode', 'accountName'),
    ],
    // The rows of the sheet are built on each call, while the look itself is built once per call
    // of `platforms`. The dictionary of the platforms is named both here and in the column above.
    fields: () =>
      platformAccountFields({
        choices,
        platforms: 'mall_platform_dict',
        rows: {
          serviceRange: {
            ...asked('serviceRange', keyOf('selectServiceRangePlaceholder')),
            title: keyOf('selectServiceRange'),
          },
          platformName: asked('platformName', keyOf('selectPlatformNamePlaceholder')),
          accountCode: asked('accountCode', keyOf('inputAccountCodePlaceholder')),
          accountName: asked('accountName', keyOf('inputAccountNamePlaceholder')),
        },
      }),
    // Derives the list of codes from the chosen range before the row is saved, so the two cannot
    // drift apart. `void` drops the value of the assignment: the warehouses return a complaint
    // from this hook, and a list must not be taken for one.
    beforeSave: row => void (row.serviceRangeList = codesOf(row.serviceRange)),
  }
}

function warehouses({ choices }: Scene): Look {
  const group = 'warehouseAddressInfoForm'
  const { keyOf, asked } = wording(group)
  return {
    ...table(group, 'warehouseAddress'),
    form: { ...changeFormOptions, toast: false },
    facts: [
      coded(group, 'addressType', 'store_warehouse_address'),
      coded(group, 'addrServiceRange', 'store_address_label'),
      ...columns(group, 'warehouseCode', 'area'),
      { label: keyOf('provinceCityCounty'), value: regionText },
      ...columns(group, 'detailedAddress', 'contactName', 'contactPhone'),
      { label: keyOf('defaultAddress'), field: 'defaultAddress', options: yesOrNo().options },
    ],
    // A new address starts as the default one. If the table already has a default, the user must
    // switch this off before `beforeSave` lets the row through.
    blank: () => ({ warehouseCode: '', defaultAddress: true }),
    // The shared rows call the default flag `isDefaultDeliveryAddress`, but this record stores it
    // as `defaultAddress`. `names` maps the one to the other, while the texts in `rows` still go
    // by the shared name.
    fields: () =>
      warehouseFields({
        choices,
        offersDirectSupply: true,
        names: { isDefaultDeliveryAddress: 'defaultAddress' },
        rows: {
          addressType: asked('addressType'),
          addrServiceRange: asked('addrServiceRange'),
          warehouseCode: { label: keyOf('warehouseCode'), placeholder: keyOf('autoGenerates') },
          area: {
            ...asked('area'),
            type: 'amount',
            // the unit is already in the label
            unit: undefined,
            maxlength: 20,
            // The negated comparison also catches text that is no number, since NaN >= 0 is false.
            // So "abc" and "-1" are refused, and "0" and "12.5" pass. An empty area counts as 0
            // here and is left to the required text.
            check: area => !(Number(area) >= 0) && keyOf('areaInvalid'),
          },
          province: regionRow(group),
          detailedAddress: asked('detailedAddress'),
          contactName: asked('contactName'),
          contactPhone: {
            ...asked('contactPhone'),
            maxlength: 20,
            check: matching(phonePattern, keyOf('contactPhoneInvalid')),
          },
          isDefaultDeliveryAddress: { label: keyOf('defaultAddress'), placeholder: pleaseSelect },
        },
      }),
    // Complains only if this row and another one are both the default. A table without any default
    // passes.
    beforeSave: (row, others) =>
      !!row.defaultAddress && others.some(other => other.defaultAddress) && keyOf('defaultAddressUnique'),
  }
}

function banks({ choices, view }: Scene): Look {
  const group = 'expressTrainBankInfoForm'
  const { keyOf, asked } = wording(group)
  return {
    ...table(group, 'bankInfo'),
    facts: [
      coded(group, 'bankType', 'store_bank_card_type'),
      ...columns(group, 'unionPayNumber', 'bankName', 'paymentBankAccount', 'cardholderName'),
    ],
    // The picture list has the name of the slot in `photos` below, and the two must stay the same
    // for a picture to reach the record.
    blank: () => ({ paymentBankAccountOcr: [], ...texts('paymentBankAccount', 'unionPayNumber') }),
    // Gets the account being edited, because recognition and the bank search can fill several of
    // its fields. The row for the photo is false while viewing, so only the typed data is left.
    fields: account =>
      bankFields(account, {
        choices,
        paged: true,
        searchTexts: {
          title: 'popup.bankPopup.title',
          search: 'popup.bankPopup.searchPlaceholder',
          failed: 'popup.bankPopup.loadFail',
        },
        photos: {
          ...changePhotos,
          entries: true,
          slots: [{ name: 'paymentBankAccountOcr', cardType: 'bank-card' }],
        },
        rows: {
          photos: !view && { label: keyOf('bankCardFront') },
          bankType: asked('bankType', keyOf('selectBankTypePlaceholder')),
          unionPayNumber: asked('unionPayNumber', keyOf('inputUnionPayNumberPlaceholder')),
          bankName: asked('bankName', searchHint),
          paymentBankAccount: asked('paymentBankAccount', keyOf('inputPaymentBankAccountPlaceholder')),
          cardholderName: asked('cardholderName', keyOf('inputCardholderNamePlaceholder')),
        },
      }),
  }
}

function controllers({ choices, view }: Scene): Look {
  const group = 'actualControllerInfoForm'
  const { keyOf, asked } = wording(group)
  // The parameter `key` hides the imported function of that name. The complaint comes from the
  // field's name with "Invalid" added, apart from the text for a missing value.
  const formed = (key: string, pattern: RegExp) => ({
    ...asked(key),
    check: matching(pattern, keyOf(`${key}Invalid`)),
  })
  return {
    ...table(group, 'actualController'),
    facts: [
      ...columns(group, 'actualControllerName', 'actualControllerIdcard', 'controllerPhone'),
      coded(group, 'relationshipWithLegalPerson', 'store_actual_controller_relationship'),
      coded(group, 'statusType', 'store_actual_controller_status'),
    ],
    // Later spreads win, so the row's own values replace the blank ones, even where they are
    // empty. The two selects are therefore set again with `||`: a row with an empty `statusType`
    // overwrites the blank value and still ends up with "1".
    prepare: row => ({
      ...blankController,
      ...row,
      relationshipWithLegalPerson: row.relationshipWithLegalPerson || '1',
      statusType: row.statusType || '1',
    }),
    // Name, number and phone are the same fields as in the columns above. The number may have 15
    // digits, or 17 followed by a digit or X in either case; the phone uses the shared pattern.
    fields: controller =>
      controllerFields(controller, {
        choices,
        photos: controllerPhotos,
        rows: {
          actualControllerIdCardImageUrls: !view && { label: keyOf('actualControllerOcr') },
          actualControllerName: asked('actualControllerName'),
          actualControllerIdcard: formed('actualControllerIdcard', looseIdCard),
          controllerPhone: formed('controllerPhone', phonePattern),
          relationshipWithLegalPerson: asked('relationshipWithLegalPerson'),
          statusType: asked('statusType'),
        },
      }),
  }
}

function fees({ choices }: Scene): Look {
  const group = 'softwareFeePaymentStatusForm'
  const { keyOf } = wording(group)
  // Has no required text, unlike `asked`, as the rows of this table are only viewed.
  const row = (name: string, placeholder: string) => ({ name, label: keyOf(name), placeholder })
  // Viewing is the only action, and a tap on the row does not edit. The columns are the shared
  // ones with labels of this group; each of them needs a `field`, since the label's key is made
  // from it.
  return {
    ...table(group, 'title'),
    actions: ['view'],
    tapEdits: false,
    facts: softwareFeeFacts.map(fact => ({ ...fact, label: keyOf(fact.field!) })),
    // The type is stated because the rows differ in shape: one has choices, one a type, and two
    // are plain.
    fields: (): Fields<Values> => [
      { ...row('chargeCategory', pleaseSelect), ...choices('store_charge_category') },
      { ...row('totalAmount', keyOf('totalAmountPlaceholder')), type: 'amount' },
      row('startDate', 'storeChange.common.pleaseSelectDate'),
      row('endDate', 'storeChange.common.pleaseSelectDate'),
    ],
  }
}

/**
 * Takes no scene, which still fits the type in `lists`, as a function may ignore its arguments.
 */
function moves(): Look {
  const { keyOf, asked } = wording('headerChange')
  // Used twice, as columns of the table and as the viewed rows of the sheet, so a fact added here
  // appears in both.
  const facts = [
    ...columns('headerChange', 'fromCustomerName', 'fromStoreName'),
    { label: keyOf('toStoreName'), field: 'toCustomerName' },
    { label: keyOf('storeDecorationDeposit'), field: 'refundAmount', as: 'amount' as const, dashZero: true },
  ]
  return {
    ...table('headerChange', 'title'),
    actions: ['edit'],
    facts: [...facts, { label: keyOf('changeStatus'), field: 'change', options: yesOrNo().options }],
    // `change` is the only row that can be edited. The others show "-" for a missing or empty
    // value, and also for a refund that is the number 0.
    fields: store => [
      ...facts.map(({ label, field }) => ({
        name: field,
        label,
        value: store[field] || '-',
        type: field === 'refundAmount' ? ('amount' as const) : undefined,
        view: true,
      })),
      { name: 'change', ...asked('changeStatus', keyOf('selectChangeStatusPlaceholder')), ...yesOrNo() },
    ],
  }
}

/** `heading` is shown above a table that shares its card with others. */
export const lists: Record<ListName, { look: (scene: Scene) => Look; heading?: string }> = {
  platforms: { look: platforms, heading: key('relocationForm.onlineOperationPlatformAccount') },
  warehouses: { look: warehouses, heading: key('warehouseAddressInfoForm.warehouseAddress') },
  banks: { look: banks, heading: key('expressTrainBankInfoForm.bankInfo') },
  controllers: { look: controllers, heading: key('actualControllerInfoForm.actualController') },
  fees: { look: fees, heading: key('softwareFeePaymentStatusForm.title') },
  moves: { look: moves },
}
