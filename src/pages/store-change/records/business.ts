/** Business scope, controller and licence. A relocation also has the last two. */
import {
  attachmentFeature,
  attachmentsOf,
  codesOf,
  filled,
  joined,
  only,
  overFirst,
  rowsOf,
  texts,
  type Archive,
  type Draft,
  type Mapping,
} from './draft'
import type { ChangeMembers } from '@/api/beforesaleStoreChange'
import { licenceFlags, withFlags } from '@/components/store/flags'
import { archiveLicenceNames } from '@/components/store/licenceNames'
import type { Values } from '@/components/store/section'
import { longTermDay } from '@/utils/showTime'

const blankLicence = {
  ...texts('idCardFrontUrl', 'idCardBackUrl', 'businessLicenseUrl', 'legalPersonName', 'legalPersonPhone'),
  ...texts('businessLicenseName', 'registeredAddress', 'registeredCapital'),
  ...texts('actualBusinessAddress', 'longitude', 'latitude', ...Object.values(archiveLicenceNames)),
  legalPersonIdcardType: '1',
  businessLicenseType: '1',
  registeredEqualsActualBusinessAddress: true,
  currentlyValid: true,
}

function licenceOf(licence?: Values, premises?: Values) {
  const endless = !licence && { legalPersonIdcardEndDate: longTermDay, businessLicenseEndDate: longTermDay }
  const flagged = withFlags(filled(blankLicence, licence, premises), ...licenceFlags)
  return { ...only(licence, 'id'), ...flagged, ...endless }
}

const platformsOf = (rows: unknown) =>
  rowsOf(rows).map(row => ({ ...row, serviceRange: codesOf(row.serviceRangeList ?? row.serviceRange) }))

/** The licence and the platform accounts, which are always used together. */
export const licensed = {
  read: (stored: ChangeMembers) => ({
    licence: licenceOf(rowsOf(stored.storeBusinessLicenseInfoDTOList)[0]),
    platforms: platformsOf(stored.storeOnlinePlatformAccountInfoDTOList),
  }),
  start: (archive: Archive) => ({
    licence: licenceOf(archive.business?.[0], archive.basic?.[0]),
    platforms: platformsOf(archive['online/account']),
  }),
  build: ({ licence, platforms }: Draft, stored: ChangeMembers) => ({
    storeBusinessLicenseInfoDTOList: overFirst(stored.storeBusinessLicenseInfoDTOList, licence),
    storeOnlinePlatformAccountInfoDTOList: platforms.map(row => ({
      ...row,
      serviceRange: joined(row.serviceRange),
    })),
  }),
}

const features = (draft: Draft, changeReason: unknown) => ({
  changeReason,
  ...attachmentFeature(draft),
  ...filled(texts('actualControllerName', 'controllerPhone', 'storeType', 'storeAuthCode'), draft.store),
})

export const salesHead = texts('agentBelongingHeaderCode', 'agentBelongingHeaderName')
export const serviceHead = texts('serviceBelongHeaderCode', 'serviceBelongHeaderName')
export const services = ['serviceRange', 'vehiclesServiceType', 'serviceBrand']
export const servicesAs = (form: (several: unknown) => unknown, source?: Values) =>
  Object.fromEntries(services.map(name => [name, form(source?.[name])]))

const supplementOf = ({ storeSalesInfoDTO, storeServiceInfoDTO, features }: ChangeMembers) => ({
  ...filled(salesHead, storeSalesInfoDTO),
  ...filled({ ...serviceHead, coverSaleStoreNum: '' }, storeServiceInfoDTO),
  ...servicesAs(codesOf, storeServiceInfoDTO),
  changeReason: features?.changeReason ?? '',
})

export const businessRangeOf = (store?: Values) => codesOf(store?.serviceRangeList ?? store?.serviceRange)

export const scope: Mapping = {
  read: stored => ({
    change: { serviceRangeList: businessRangeOf(stored.storeUserBasicInfoDTO) },
    supplement: supplementOf(stored),
    files: attachmentsOf(stored),
  }),
  start: () => ({ change: { serviceRangeList: [] }, supplement: supplementOf({}) }),
  build(draft) {
    const { supplement } = draft
    const ranges = codesOf(draft.change.serviceRangeList)
    const [sells, serves] = [ranges.includes('1'), ranges.includes('2')]
    return {
      features: features(draft, sells || serves ? supplement.changeReason : undefined),
      storeUserBasicInfoDTO: {
        serviceRange: ranges.join(),
        serviceRangeList: ranges,
        ...filled(texts('storeAuthCode'), draft.store),
      },
      ...(sells && { storeSalesInfoDTO: filled(salesHead, supplement) }),
      ...(serves && {
        storeServiceInfoDTO: {
          ...filled({ ...serviceHead, coverSaleStoreNum: '' }, supplement),
          ...servicesAs(joined, supplement),
        },
      }),
    }
  },
}

export const licence: Mapping = {
  read: stored => ({
    ...licensed.read(stored),
    change: filled(texts('changeReason'), stored.features),
    files: attachmentsOf(stored),
  }),
  start: archive => ({ ...licensed.start(archive), change: texts('changeReason') }),
  build: (draft, stored) => ({
    features: features(draft, draft.change.changeReason),
    ...licensed.build(draft, stored),
  }),
}

export const controllerTexts = {
  ...texts('actualControllerName', 'actualControllerIdcard', 'controllerPhone'),
  ...texts('relationshipWithLegalPerson', 'statusType', 'idCardFrontUrl', 'idCardBackUrl'),
}
export const blankController = { ...controllerTexts, relationshipWithLegalPerson: '1', statusType: '1' }

const controllerOf = (stored: ChangeMembers) => ({
  ...filled(blankController, rowsOf(stored.storeActualControllerInfoDTOList)[0]),
  ...filled(texts('storeType'), stored.storeUserBasicInfoDTO),
  ...filled(texts('changeReason'), stored.features),
  isChangeBusinessLicense: true,
})

export const controller: Mapping = {
  read: stored => ({ ...licence.read(stored), change: controllerOf(stored) }),
  start: archive => ({ ...licensed.start(archive), change: controllerOf({}) }),
  build: (draft, stored) => ({
    ...licence.build(draft, stored),
    storeUserBasicInfoDTO: only(draft.change, 'storeType'),
    storeActualControllerInfoDTOList: overFirst(
      stored.storeActualControllerInfoDTOList,
      filled(blankController, draft.change),
    ),
  }),
}
