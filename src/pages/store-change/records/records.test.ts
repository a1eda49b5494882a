import { expect, it } from 'vitest'
import { buildChange, readChange, startChange, storeOf } from './application'
import { workedOutAreas, type Area } from './decoration'
import { depositParams } from './deposit'
import type { Archive } from './draft'
import { movesOf } from './transfer'
import type { ChangeMembers } from '@/api/beforesaleStoreChange'

const store = storeOf({
  storeCode: 'MD1',
  storeName: '文三店',
  headerName: '远途',
  acreage: 80.5,
  cooperationYear: 0,
})
const archive: Archive = {
  user: [{ id: 'user', serviceRange: '1,2', province: '330000', provinceName: '浙江省' }],
  basic: [{ id: 'basic', ownStore: false, transferFee: 0 }],
  business: [{ id: 'licence', businessLicenseName: '商行', currentlyValid: false }],
  decoration: [{ storeDecorationLevel: '1', decorationVersion: '2', decorationMode: '1' }],
  'online/account': [{ id: 'a', serviceRange: '1,2' }],
  warehouse: [{ id: 'w', addrServiceRange: '1, 2', defaultAddress: 1 }],
  bank: [{ id: 'b', bankName: '工行' }],
  actual: [{ id: 'c', actualControllerName: '陈', actualControllerOcr: '/front.png,/back.png' }],
  head: [
    { id: 'h', customerSystemName: ['甲', '乙'], businessLicenseUrls: '/a.png', isInvoiceMailed: false },
  ],
}
const sent = <T>(body: T): T => JSON.parse(JSON.stringify(body))
const again = (
  changeClass: string,
  storeChangeDTO: ChangeMembers,
  edit = (_: ReturnType<typeof readChange>) => {},
) => {
  const draft = readChange({ changeClass, storeChangeDTO })
  edit(draft)
  return sent(buildChange(draft, { changeClass, storeChangeDTO }).storeChangeDTO!)
}

it.each(['1', '2', '3', '4', '5', '6', '7', '8', '9', '10'])(
  'builds class %s the same after reading it',
  changeClass => {
    const draft = startChange(changeClass, changeClass === '9' ? {} : store, archive)
    draft.files = {
      attachmentUrl: [{ url: '/a.pdf' }, '/b.png'],
      otherRelatedAttachmentUrls: [{ url: '/c.png' }],
    }
    Object.assign(draft.change, { serviceRangeList: ['1', '2'], changeReason: '原因', renovationArea: 30 })
    Object.assign(draft.deposit, { makeUpDeposit: 0, specialApproval: '1', changeReason: '原因' })
    Object.assign(draft.supplement, { serviceBrand: ['1', '2'], changeReason: '原因' })
    draft.moves = movesOf([{ fromStoreName: '文三店', fromCustomerCode: '1' }], { toCustomerCode: '2' })
    const built = sent(buildChange(draft, { changeClass }))
    expect(JSON.stringify(built.storeChangeDTO)).toMatch(/a\.pdf,\/b\.png|c\.png|文三店/)
    // without the stored record, so that only the form's values count
    expect(sent(buildChange(readChange(built), { changeClass }))).toEqual(built)
  },
)

it('sends a licence with its own id, or with none', () => {
  const licence = (from: Archive) =>
    sent(buildChange(startChange('4', store, from), { changeClass: '4' })).storeChangeDTO!
      .storeBusinessLicenseInfoDTOList![0]
  expect(licence(archive)).toMatchObject({ id: 'licence', currentlyValid: false })
  expect(licence({ ...archive, business: [] })).not.toHaveProperty('id')
})

it('starts anew with another store, but for the files and the reason', () => {
  const first = startChange('1', store, archive)
  Object.assign(first.deposit, { refundAmount: 500, changeReason: '扩大' })
  first.files.attachmentUrl = ['/a.png']
  expect(startChange('1', { storeCode: 'MD2' }, {}, first)).toMatchObject({
    change: { storeDecorationLevel: '' },
    deposit: { refundAmount: '', changeReason: '扩大' },
    files: { attachmentUrl: ['/a.png'] },
  })
})

it('lays a row only over the stored one that it came from', () => {
  const stored = [
    { id: '1', approvalStatus: 'first' },
    { id: '2', approvalStatus: 'second' },
  ]
  const rows = again('4', { storeWarehouseAddressInfoDTOList: stored }, draft => {
    draft.warehouses = [draft.warehouses[1]!, { contactName: '新' }]
  }).storeWarehouseAddressInfoDTOList!
  expect(rows[0]).toMatchObject(stored[1]!)
  expect(rows[1]).toEqual({ contactName: '新', addrServiceRange: [] })
})

it('sends a stored relocation back without foreign codes and outdated features', () => {
  const built = again('4', {
    features: { newProvince: '浙江省', newStoreName: '新店', unknown: 1 },
    storeUserBasicInfoDTO: { serviceRange: '1' },
    storeBankInfoDTOList: { id: 'b' },
  })
  expect(built).toMatchObject({
    features: { newStoreName: '新店', unknown: 1 },
    storeServiceInfoDTO: { serviceRange: '' },
    storeBankInfoDTOList: [{ id: 'b' }],
  })
  expect(built.features).not.toHaveProperty('newProvince')
})

it('gives the place that an approver chooses one name, in the store and in its warehouse', () => {
  const old = { province: '33', provinceName: '浙江省' }
  const now = { province: '32', provinceName: '江苏省' }
  const stored = { storeUserBasicInfoDTO: old, storeWarehouseAddressInfoDTOList: [{ id: '1', ...old }] }
  const built = again('4', stored, ({ change, warehouses }) => {
    Object.assign(change, now)
    Object.assign(warehouses[0]!, now)
  })
  expect(built).toMatchObject({
    storeUserBasicInfoDTO: now,
    storeWarehouseAddressInfoDTOList: [{ id: '1', ...now }],
  })
  expect(built.storeBasicInfoDTO).not.toHaveProperty('provinceName')
})

it.each(['0', 0, 'false'])('reads %j as no, in every form that asks for yes or no', no => {
  const members = {
    storeBusinessLicenseInfoDTOList: [{ currentlyValid: no, registeredEqualsActualBusinessAddress: no }],
    storeBasicInfoDTO: { ownStore: no },
    storeDirectTrainHeadUpDTOList: [{ isInvoiceMailed: no }],
  } as object
  const read = (changeClass: string) => readChange({ changeClass, storeChangeDTO: members })
  expect(read('4')).toMatchObject({
    licence: { currentlyValid: false, registeredEqualsActualBusinessAddress: false },
    change: { ownStore: false },
  })
  expect(read('10').change).toMatchObject({ isInvoiceMailed: false, currentlyValid: true })
  expect(storeOf({ isExpressStore: no }).isExpressStore).toBe(false)
})

it('takes a picked store’s services from its service record only, and a stored change’s from either', () => {
  const user = { vehicleClassification: '3', serviceBrand: '2' }
  expect(startChange('4', store, { user: [user] }).change).toMatchObject({
    vehiclesServiceType: [],
    serviceBrand: [],
  })
  expect(again('4', { storeUserBasicInfoDTO: user }).storeServiceInfoDTO).toMatchObject({
    vehiclesServiceType: '3',
    serviceBrand: '2',
  })
})

it('sends a stored head change back without a store', () => {
  const stored = {
    changeClass: '9',
    storeName: '远途',
    storeChangeDTO: { adjustmentList: [{ change: true }] },
  }
  expect(sent({ ...stored, ...buildChange(readChange(stored), stored) })).not.toHaveProperty('storeName')
})

it.each<[Area[], object]>([
  [['proposedExpansionArea'], { proposedExpansionTotalArea: 100.5, declarationArea: '20' }],
  [['renovationArea'], { declarationArea: 30 }],
  [['proposedExpansionArea', 'renovationArea'], { proposedExpansionTotalArea: 100.5, declarationArea: 50 }],
])('works out the areas from %s', (areas, expected) => {
  expect(workedOutAreas(areas, { proposedExpansionArea: '20', renovationArea: 30 }, store)).toEqual(expected)
})

it('asks for the deposit in numbers, once all that it needs is there', () => {
  const draft = startChange('2', store, archive)
  expect(depositParams(draft)).toBeUndefined()
  draft.change.declarationArea = '30'
  draft.deposit.refundAmount = '5000.00'
  expect(depositParams(draft)).toMatchObject({
    cooperationYear: 0,
    declarationArea: 30,
    forceMajeure: 0,
    specialApproval: 0,
    refundAmount: 5000,
    decorationDeposit: null,
  })
  expect(depositParams({ ...draft, store: { storeCode: 'MD1' } })).toBeUndefined()
  draft.deposit.specialApproval = '1'
  expect(depositParams(draft)).toBeUndefined()
})
