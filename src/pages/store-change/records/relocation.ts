import { businessRangeOf, controllerTexts, licensed, salesHead, serviceHead, servicesAs } from './business'
import { looks } from './decoration'
import { decorationFacts, depositFeatures, depositOf } from './deposit'
import { addressesOf, codesOf, filled, joined, only, overOwn, rowsOf, texts, type Mapping } from './draft'
import type { ChangeMembers } from '@/api/beforesaleStoreChange'
import { withFlags } from '@/components/store/flags'
import { amounts, areas, photos } from '@/components/store/premisesFields'
import { isYes, type Values } from '@/components/store/section'
import { listOf } from '@/utils/listOf'

const pictureGroups = [...photos, 'storeProfitModelUrls']
/** These two groups of files are stored in `features`. */
const otherGroups = ['specialApprovalDeductionUrls', 'otherRelatedAttachmentUrls']
export const fileGroups = [...pictureGroups, ...otherGroups]

export const lastFees = ['storeDesignFee', 'basicDecorationFee', 'decorationMaterialFee']

const identity = texts('storeAbbrev', 'belongCustomerGroupName', 'belongCustomerGroupCode', 'storeType')
const region = texts('province', 'city', 'county')
const regionNames = Object.keys(region).map(level => `${level}Name`)
const premises = { ownStore: null, ...texts('contractStartDate', 'contractEndDate', ...amounts, ...areas) }
const lastDecoration = { ...texts(...looks, ...lastFees, 'totalDecorationFee'), decorationProgress: '1' }
const reasons = { ...texts('changeReason', 'newStoreName', 'forceMajeureReason'), forceMajeure: '0' }

/** Features in older stored changes. Other parts of the record now contain them. */
const droppedFeatures = [
  'newStoreAuthCode',
  'newProvince',
  'newCity',
  'newCounty',
  'newAgentBelongingHeaderCode',
  'newAgentBelongingHeaderName',
  'newServiceBelongHeaderCode',
  'newServiceBelongHeaderName',
]

const groupsAs = (form: (files: unknown) => unknown, groups: string[], source?: Values) =>
  Object.fromEntries(groups.map(group => [group, form(source?.[group])]))

function changeOf(members: ChangeMembers): Values {
  const { storeUserBasicInfoDTO: user = {}, storeServiceInfoDTO: service } = members
  const place = Object.keys(region).flatMap(level => [
    // if there is only a name, its code is looked up after the record has loaded
    [level, user?.[level] || user?.[`${level}Name`] || ''],
    [`${level}Name`, user?.[`${level}Name`] ?? ''],
  ])
  return {
    ...filled(reasons, members.features),
    ...filled(identity, user),
    ...Object.fromEntries(place),
    businessRange: businessRangeOf(user),
    ...filled(salesHead, members.storeSalesInfoDTO),
    ...filled(serviceHead, service),
    ...servicesAs(codesOf, service),
    ...withFlags(filled(premises, members.storeBasicInfoDTO), 'ownStore'),
    ...filled({ ...lastDecoration, acreage: '' }, members.storeDecorationInfoDTO),
  }
}

/** Some stored changes have these two in the user record. */
const storedServices = ({ storeUserBasicInfoDTO: user, storeServiceInfoDTO: service }: ChangeMembers) => ({
  vehiclesServiceType: codesOf(
    service?.vehiclesServiceType || user?.vehicleClassificationList || user?.vehicleClassification,
  ),
  serviceBrand: codesOf(service?.serviceBrand || user?.serviceBrandList || user?.serviceBrand),
})

const warehousesOf = (rows: unknown) =>
  rowsOf(rows).map(row => ({
    ...row,
    addrServiceRange: codesOf(row.addrServiceRange),
    defaultAddress: isYes(row.defaultAddress),
  }))

const controllersOf = (rows: unknown) =>
  rowsOf(rows).map(row => {
    const [front = '', back = ''] = addressesOf(row.actualControllerOcr).split(',')
    return { ...row, idCardFrontUrl: row.idCardFrontUrl || front, idCardBackUrl: row.idCardBackUrl || back }
  })

/** The names that the `stored` record has beside its codes: they have to be those of the same place. */
const namesBeside = (stored: Values | undefined, place: Values) =>
  only(place, ...regionNames.filter(name => stored?.[name]))

const sentWarehouse = (row: Values, stored?: Values) => ({
  ...only(row, 'id', 'addressType', 'warehouseCode', 'area', ...Object.keys(region), 'detailedAddress'),
  ...only(row, 'contactName', 'contactPhone', 'defaultAddress'),
  ...namesBeside(stored, row),
  addrServiceRange: codesOf(row.addrServiceRange),
})

export const relocation: Mapping = {
  read: stored => ({
    ...licensed.read(stored),
    change: { ...changeOf(stored), ...storedServices(stored) },
    deposit: depositOf(stored),
    warehouses: warehousesOf(stored.storeWarehouseAddressInfoDTOList),
    banks: rowsOf(stored.storeBankInfoDTOList),
    controllers: controllersOf(stored.storeActualControllerInfoDTOList),
    fees: rowsOf(stored.softwareFeePaymentStatusDTOList ?? stored.softwareFeePaymentStatusList),
    files: {
      ...groupsAs(listOf, pictureGroups, stored.storeAttachmentDTO),
      ...groupsAs(listOf, otherGroups, stored.features),
    },
  }),

  start: (archive, store) => ({
    ...licensed.start(archive),
    change: changeOf({
      storeUserBasicInfoDTO: archive.user?.[0] ?? store,
      storeSalesInfoDTO: archive.sales?.[0],
      storeServiceInfoDTO: archive.service?.[0],
      storeBasicInfoDTO: archive.basic?.[0],
      storeDecorationInfoDTO: { ...archive.decoration?.[0], acreage: store.acreage },
    }),
    deposit: depositOf({}),
    warehouses: warehousesOf(archive.warehouse),
    banks: rowsOf(archive.bank),
    controllers: controllersOf(archive.actual),
    fees: rowsOf(archive.fees),
  }),

  build(draft, stored) {
    const { change, store, files } = draft
    return {
      ...licensed.build(draft, stored),
      features: {
        ...only({}, ...droppedFeatures),
        ...filled(reasons, change),
        ...depositFeatures(draft),
        ...only(store, 'storeCode'),
        ...groupsAs(addressesOf, otherGroups, files),
      },
      storeUserBasicInfoDTO: {
        ...filled({ ...identity, ...region }, change),
        ...namesBeside(stored.storeUserBasicInfoDTO, change),
        serviceRange: joined(change.businessRange),
        // the list has priority over the text, so a stored list has to be updated too
        ...(stored.storeUserBasicInfoDTO?.serviceRangeList && {
          serviceRangeList: codesOf(change.businessRange),
        }),
      },
      storeSalesInfoDTO: filled(salesHead, change),
      storeServiceInfoDTO: { ...filled(serviceHead, change), ...servicesAs(joined, change) },
      storeDecorationInfoDTO: {
        ...filled(lastDecoration, change),
        ...decorationFacts(draft),
        acreage: change.acreage || (store.acreage ?? ''),
      },
      storeBasicInfoDTO: {
        ...filled({ ...premises, ...region }, change),
        ...namesBeside(stored.storeBasicInfoDTO, change),
      },
      storeAttachmentDTO: groupsAs(addressesOf, pictureGroups, files),
      storeWarehouseAddressInfoDTOList: overOwn(
        stored.storeWarehouseAddressInfoDTOList,
        draft.warehouses,
        sentWarehouse,
      ),
      storeActualControllerInfoDTOList: overOwn(
        stored.storeActualControllerInfoDTOList,
        draft.controllers,
        row => ({ ...only(row, 'id'), ...filled(controllerTexts, row) }),
      ),
      storeBankInfoDTOList: draft.banks,
      softwareFeePaymentStatusDTOList: draft.fees,
    }
  },
}
