/** Applies an approved change to the store's archive and to the account that pays its deposit. */
import type { StoreArchiveUserRecord, StoreBankAccount, StoreModule } from '@/api/beforesaleStore'
import type { ChangeMembers, MovedStore, StoreChange } from '@/api/beforesaleStoreChange'
import type { Collection } from '../../kit/collection'
import { now } from '../../kit/sample'
import { chargeDeposit } from '../../world/deposits'
import { archive, sectionOf } from '../../world/storeArchive'

type Row = { id: string } & Record<string, unknown>
type Filing = (code: string, members: ChangeMembers) => void

const rowsIn = (module: StoreModule, code?: string) => sectionOf(module, code) as unknown as Collection<Row>

export const rangesOf = (store?: StoreArchiveUserRecord) =>
  String(store?.serviceRange ?? '')
    .split(',')
    .filter(Boolean)

const heads = { 1: ['sales', 'agentBelongingHeader'], 2: ['service', 'serviceBelongHeader'] } as const
const headSide = (range?: string) => (range === '1' || range === '2' ? heads[range] : undefined)

export function headCodeOf(storeCode?: string, range?: string) {
  const side = headSide(range)
  return side && rowsIn(side[0], storeCode).rows[0]?.[`${side[1]}Code`]
}

/** Updates a section that has only one record for each store. */
function put(module: StoreModule, storeCode: string, fields?: object) {
  if (!fields) return
  const section = rowsIn(module, storeCode)
  section.save({ ...fields, storeCode, id: section.rows[0]?.id })
}

/** Replaces a list: existing rows are updated, new ones added, and missing ones deleted. */
function replace(section: Collection<Row>, storeCode: string, sent: object[] = []) {
  const rows = sent as Row[]
  const known = new Set(section.rows.map(({ id }) => id))
  section.remove([...known].filter(id => !rows.some(row => row.id === id)))
  for (const row of [...rows].reverse())
    section.save({ ...row, storeCode, id: known.has(row.id) ? row.id : undefined })
}

function fileAccounts(code: string, bankCardTab: number, accounts?: StoreBankAccount | StoreBankAccount[]) {
  function addressOf(kept: unknown) {
    const [picture] = [kept].flat() as (string | { url?: string } | undefined)[]
    return typeof picture === 'string' ? picture : picture?.url
  }
  replace(
    rowsIn('bank', code).where(row => row.bankCardTab === bankCardTab),
    code,
    [accounts ?? []]
      .flat()
      .map(row => ({ ...row, bankCardTab, paymentBankAccountOcr: addressOf(row.paymentBankAccountOcr) })),
  )
}

const fileDecoration: Filing = (code, { storeDecorationInfoDTO: plan = {} }) => {
  const { storeDecorationLevel, decorationVersion, decorationMode, decorationDeposit } = plan
  put('decoration', code, { storeDecorationLevel, decorationVersion, decorationMode, decorationDeposit })
  if (plan.proposedExpansionTotalArea)
    put('basic', code, { declarationArea: plan.proposedExpansionTotalArea })
  put('user', code, { cooperationYear: 0 })
}

const fileLicence: Filing = (code, members) => {
  const [licence] = members.storeBusinessLicenseInfoDTOList ?? []
  const licences = rowsIn('business', code)
  // a store may have further licences, which the change does not affect
  if (licence)
    licences.save({ ...licence, storeCode: code, id: licences.rows.find(({ id }) => id === licence.id)?.id })
  replace(rowsIn('online/account', code), code, members.storeOnlinePlatformAccountInfoDTOList)
}

const fileControllers: Filing = (code, { storeActualControllerInfoDTOList: controllers = [] }) =>
  replace(
    rowsIn('actual', code),
    code,
    controllers.map(row => ({
      ...row,
      actualControllerIdCardImageUrls: [row.idCardFrontUrl, row.idCardBackUrl].filter(Boolean).join(),
    })),
  )

let lastWarehouse = 50

const fileRelocation: Filing = (code, members) => {
  const { features, storeUserBasicInfoDTO: user } = members
  put('user', code, { ...user, ...(features?.newStoreName ? { storeName: features.newStoreName } : {}) })
  if (rangesOf(user).includes('1')) put('sales', code, members.storeSalesInfoDTO)
  if (rangesOf(user).includes('2')) put('service', code, members.storeServiceInfoDTO)
  put('basic', code, members.storeBasicInfoDTO)
  put('decoration', code, members.storeDecorationInfoDTO)
  fileLicence(code, members)
  fileControllers(code, members)
  fileAccounts(code, 1, members.storeBankInfoDTOList)
  const [store] = sectionOf('user', code).rows
  replace(
    rowsIn('warehouse', code),
    code,
    members.storeWarehouseAddressInfoDTOList?.map(row => ({
      ...row,
      owner: code,
      warehouseCode: row.warehouseCode || `W${store?.storeId}${++lastWarehouse}`,
      addrServiceRange: String(row.addrServiceRange ?? ''),
      defaultAddress: Number(row.defaultAddress) ? 1 : 0,
    })),
  )
}

const fileRange: Filing = (code, members) => {
  const added = rangesOf(members.storeUserBasicInfoDTO)
  const ranges = [...rangesOf(sectionOf('user', code).rows[0]), ...added]
  put('user', code, { serviceRange: [...new Set(ranges)].sort().join() })
  // a business range that the approver has removed is not added
  if (added.includes('1')) put('sales', code, members.storeSalesInfoDTO)
  if (added.includes('2')) put('service', code, members.storeServiceInfoDTO)
}

const fileExpress: Filing = (code, members) => {
  const [head] = members.storeDirectTrainHeadUpDTOList ?? []
  const number = 600101 + archive.head.rows.length
  archive.head.insert({
    ...head,
    storeCode: code,
    customerCode: head?.customerCode || `ZK${number}`,
    sapCode: head?.sapCode || `30${number}`,
    agencyBusinessAuditTime: now(),
    createTime: now(),
  })
  fileAccounts(code, 4, members.storeBankInfoList)
  put('service', code, { isExpressStore: true })
}

export function fileMove({ fromStoreCode: code, serviceRange, change, ...to }: MovedStore) {
  const side = headSide(serviceRange)
  if (!change || !code || !side) return
  put(side[0], code, { [`${side[1]}Code`]: to.toCustomerCode, [`${side[1]}Name`]: to.toCustomerName })
  put('user', code, {
    belongCustomerGroupCode: to.toMerchantCode,
    belongCustomerGroupName: to.toMerchantName,
  })
}

const filings: Record<string, Filing> = {
  1: fileDecoration,
  2: fileDecoration,
  3: fileDecoration,
  4: fileRelocation,
  5: fileRange,
  6(code, members) {
    fileLicence(code, members)
    fileControllers(code, members)
    put('user', code, { storeType: members.storeUserBasicInfoDTO?.storeType })
  },
  7: fileLicence,
  8: fileExpress,
  9: (_code, members) => members.adjustmentList?.forEach(fileMove),
  10: fileExpress,
}

export function fileChange({ storeCode = '', changeClass = '', applyCode, storeChangeDTO }: StoreChange) {
  filings[changeClass]?.(storeCode, storeChangeDTO ?? {})
  const due = Number(storeChangeDTO?.storeDecorationInfoDTO?.makeUpDeposit)
  if (due > 0) chargeDeposit(due, { documentType: '装修押金补缴', documentNumber: applyCode, storeCode })
}
