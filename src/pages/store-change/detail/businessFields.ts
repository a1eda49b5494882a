/*
 * Supplies the form rows for changes of a store's business range, controller and licence. The
 * functions that take a scene read its draft and choices and give back rows for one form, with
 * texts from that form's wording. The controller and licence rows are built by shared field
 * builders, which get labels, limits and checks from here. Both also start from the same photo
 * settings, with the card slots adapted for the licence. Nothing is stored here, so the rows
 * follow the draft only when they are built again.
 */
import { businessRangeOf, services } from '../records/business'
import { codesOf } from '../records/draft'
import { serviceDictionaries } from './relocationFields'
import {
  headRow,
  looseIdCard,
  matching,
  pleaseInput,
  pleaseSelect,
  searchHint,
  key,
  wording,
  type Scene,
} from './rows'
import type { Recognised } from '@/components/dossier/recognition'
import type { Fields } from '@/components/form/useForm'
import { changePhotos } from '@/components/store/useStoreChangeForm'
import { controllerFields } from '@/components/store/controllerFields'
import { licenceFields } from '@/components/store/licenceFields'
import { archiveLicenceNames } from '@/components/store/licenceNames'
import { storeChangeOcrResultMapper } from '@/components/store/recognised'
import { yesOrNo, type Values } from '@/components/store/section'
import { withRows } from '@/utils/late'
import { phonePattern } from '@/utils/patterns'
import { sameCode } from '@/utils/sameCode'

/**
 * Offers the ranges that the store can still add. With '1' held, '1' is disabled and '2' can be
 * chosen; with nothing held, all options are disabled.
 */
export function scopeFields({ draft, choices }: Scene): Fields<Values> {
  const { keyOf, asked } = wording('businessScopeForm')
  const held = businessRangeOf(draft.store)
  const ranges = choices('store_service_range')
  // Option values are turned into strings before the lookup, so a numeric 1 still matches a held
  // '1'. The rows are copied rather than changed, as the same dictionary also serves other forms.
  const options = withRows(ranges.options, rows =>
    rows.map(one => ({ ...one, disabled: !held.length || held.includes(String(one.value)) })),
  )
  // `options` must come after `...ranges`, or the list without disabled entries would replace it.
  // The value remains a list although `max` allows one choice.
  return [
    {
      name: 'serviceRangeList',
      ...asked('serviceRange', keyOf('selectServiceRangePlaceholder')),
      ...ranges,
      options,
      multiple: true,
      max: 1,
    },
  ]
}

/** The fields for an added business range. A change of both ranges has only one reason. */
export function supplementFields(scene: Scene): Fields<Values> {
  // The added ranges are read from `change`, while the header rows work on `supplement`; the two
  // drafts must not be swapped.
  const { keyOf, asked } = wording('supplementForm')
  const { change, supplement } = scene.draft
  // A `serviceRangeList` of ['2'] gives `sells` false and `serves` true, so the service rows
  // appear and the agent header does not.
  const [sells, serves] = ['1', '2'].map(range => codesOf(change.serviceRangeList).includes(range))
  // Matched by position with `services` and `serviceDictionaries`. A service added or moved in one
  // list needs the same step in the other two, because the `!` below hides a missing entry from
  // the type check.
  const serviceTexts = [
    asked('serviceScope', keyOf('selectServiceScopePlaceholder')),
    asked('vehicleServiceType', keyOf('selectVehicleServiceTypePlaceholder')),
    asked('serviceBrand', keyOf('selectServiceBrandPlaceholder')),
  ]
  // In the header row `asked` follows `headRow`, so its texts win. The coverage count has no
  // `required` message; its pattern takes whole numbers such as 0 or 12 and refuses 1.5 or -1.
  const ofService: Fields<Values> = [
    { ...headRow(scene, supplement, 'serviceBelongHeader'), ...asked('serviceProviderHeader', searchHint) },
    {
      name: 'coverSaleStoreNum',
      label: keyOf('coverageCount'),
      placeholder: keyOf('inputCoverageCountPlaceholder'),
      type: 'number',
      check: matching(/^\d+$/, keyOf('coverageCountInvalid')),
    },
    ...services.map((name, at) => ({
      name,
      ...serviceTexts[at]!,
      ...scene.choices(serviceDictionaries[at]!),
      multiple: true,
    })),
  ]
  // With both ranges the order is service rows, agent header, reason. With neither, just false
  // entries are left and no row is shown.
  return [
    ...(serves ? ofService : []),
    sells && { ...headRow(scene, supplement, 'agentBelongingHeader'), ...asked('agentHeader', searchHint) },
    (sells || serves) && {
      name: 'changeReason',
      ...asked('changeReason', keyOf('inputChangeReasonPlaceholder')),
      maxlength: 200,
    },
  ]
}

/**
 * Also closes the list of `newControllerFields`, so a new limit or text here changes that form
 * too.
 */
export const reasonFields = (): Fields<Values> => [
  { name: 'changeReason', ...wording('controllerForm').asked('changeReason'), maxlength: 200 },
]

/** Only the front of the controller's card is recognised. */
export const controllerPhotos = {
  ...changePhotos,
  list: undefined,
  slots: [
    { name: 'idCardFrontUrl', caption: key('idCardFront'), cardType: 'id-card-front' as const },
    { name: 'idCardBackUrl', caption: key('idCardBack') },
  ],
}

/**
 * `controllerFields` makes the rows for the person, and `rows` adjusts them by field name. The
 * store type, the licence question and the reason are not part of that set and are appended. For
 * the relationship, `required` follows `asked` in order to replace its message.
 */
export function newControllerFields({ draft: { change }, choices, view }: Scene): Fields<Values> {
  const { keyOf, asked } = wording('controllerForm')
  return [
    ...controllerFields(change, {
      choices,
      photos: controllerPhotos,
      rows: {
        actualControllerIdCardImageUrls: !view && { label: keyOf('idCardImages') },
        actualControllerName: { ...asked('name'), maxlength: 140 },
        actualControllerIdcard: { ...asked('idcard'), check: matching(looseIdCard, keyOf('idcardInvalid')) },
        controllerPhone: { ...asked('phone'), check: matching(phonePattern, keyOf('phoneInvalid')) },
        relationshipWithLegalPerson: {
          ...asked('relationshipWithLegalPerson', pleaseSelect),
          required: keyOf('relationshipRequired'),
        },
        statusType: asked('statusType', pleaseSelect),
      },
    }),
    { name: 'storeType', ...asked('storeType', pleaseSelect), ...choices('store_store_type') },
    { name: 'isChangeBusinessLicense', ...asked('isChangeBusinessLicense', pleaseSelect), ...yesOrNo() },
    ...reasonFields(),
  ]
}

/** If a picture shows both sides of a card, the contact for the seal does not change. */
const readLicence = (document: Recognised, licence: object) => ({
  ...storeChangeOcrResultMapper(document, licence),
  ...(document.side === 'both' && {
    electronicSealContactPerson: undefined,
    electronicSealIdCard: undefined,
  }),
})

/**
 * The keys of `rows` are field names, while the arguments are text keys, and the spelling can
 * differ: `legalPersonIdCard` takes the text `legalPersonIdcard`. Copying one over the other would
 * break the label or miss the row.
 */
export function licenceRows({ draft: { licence }, choices, geocoding }: Scene) {
  const { keyOf, asked } = wording('relocationForm')
  const typed = (key: string) => ({ ...asked(key), maxlength: 140 })
  const chosen = (key: string) => asked(key, pleaseSelect)
  // `type` names the property of the licence draft that holds the kind of validity. Code 1 removes
  // the star from the end date; another code, or none yet, keeps it. Only the star is set here, no
  // error message.
  const lastDay = (key: string, type: string) => ({
    label: keyOf(key),
    placeholder: pleaseSelect,
    star: !sameCode(licence[type], '1'),
  })
  // Unlike the rows made with `asked`, a coordinate gets no `required` message here.
  const coordinate = (key: string) => ({ label: keyOf(key), placeholder: keyOf('autoObtain') })

  // In `cardPhotos` the default `cardType` stands before `...slot`, so the front keeps
  // 'id-card-front' and the back, which has none, gets 'id-card-back'. Turning the spread round
  // would label both as backs. The licence photo keeps the other photo settings but swaps the two
  // card slots for a single one. Recognised values pass through `readLicence`.
  return licenceFields(licence, {
    choices,
    geocoding,
    names: archiveLicenceNames,
    read: readLicence,
    locksLast: true,
    cardPhotos: {
      ...controllerPhotos,
      slots: controllerPhotos.slots.map(slot => ({ cardType: 'id-card-back', ...slot })),
    },
    licencePhoto: {
      ...controllerPhotos,
      slots: [{ name: 'businessLicenseUrl', cardType: 'business-license' }],
    },
    rows: {
      legalPersonIdCardImageUrls: { label: key('ocr.legalPersonOcr'), heading: keyOf('businessLicenseInfo') },
      legalPersonName: typed('legalPersonName'),
      legalPersonPhone: typed('legalPersonPhone'),
      legalPersonIdCard: typed('legalPersonIdcard'),
      legalPersonIdCardValidFrom: chosen('legalPersonIdcardStartDate'),
      legalPersonIdCardValidTo: lastDay('legalPersonIdcardEndDate', 'legalPersonIdcardType'),
      legalPersonIdCardValidType: chosen('legalPersonIdcardType'),
      businessLicenseUrls: { label: keyOf('businessLicense') },
      taxIdentificationNumber: typed('taxpayerIdentificationNumber'),
      businessLicenseName: typed('businessLicenseName'),
      registeredAddress: typed('registeredAddress'),
      registeredEqualsActualBusinessAddress: chosen('registeredEqualsActual'),
      actualBusinessAddress: typed('actualBusinessAddress'),
      longitude: coordinate('longitude'),
      latitude: coordinate('latitude'),
      registeredCapital: {
        ...asked('registeredCapital', pleaseInput),
        type: 'amount',
        unit: keyOf('ten_thousand'),
      },
      businessLicenseValidityType: chosen('businessLicenseType'),
      businessLicenseValidFrom: chosen('businessLicenseStartDate'),
      businessLicenseValidTo: lastDay('businessLicenseEndDate', 'businessLicenseType'),
      electronicSealContactPerson: typed('electronicSignatureContact'),
      electronicSealPhone: typed('electronicSignaturePhone'),
      electronicSealIdCard: typed('electronicSignatureIdcard'),
      electronicSealEmail: typed('electronicSignatureEmail'),
      currentlyValid: chosen('currentlyValid'),
    },
  })
}
