import { describe, expect, it } from 'vitest'
import { leaseFault } from './premisesTab'
import {
  buildApprovalRecord,
  buildSubmitRecord,
  normalizeLoadedApplication,
  type Application,
} from './record'

const stored: Application = {
  id: '7',
  storeName: '新程木渎店',
  businessRange: '1,2',
  serviceRange: '3',
  county: '320506',
  agentSapCode: '10210101',
  ownStore: false,
  contractStartDate: '2024-05-07 00:00:00',
  contractEndDate: '2027-05-06 23:59:59',
  storeRent: 12.5,
  transferFee: 0,
  actualControllerName: '沈立新',
  statusType: '1',
  actualControllerIdCardImageUrls: '/front.png,/back.png',
  businessLicenseName: '木渎电动车商行',
  businessLicenseValidTo: '9999-12-31 23:59:59',
  businessLicenseUrls: '/licence.png',
  registeredEqualsActualBusinessAddress: false,
  warehouseAddrList: [{ id: '9', country: 'CN', addrServiceRange: ['1', '2'] }],
  bankInfoList: [{ id: '4', bankAccountOpeningPermitUrls: '/card.png' }],
  storeSceneFrontImageUrls: '/a.png,/b.png',
  businessScopeList: ['2'],
}

describe('there and back', () => {
  it('unfolds the flat record for the tabs, and sends it as it came', () => {
    const form = normalizeLoadedApplication(stored)
    expect(form).toMatchObject({
      businessRange: ['1', '2'],
      contractEndDate: '2027-05-06',
      agentCustomerCode: '10210101',
      actualControllerList: [
        { controllerPhone: '', actualControllerIdCardImageUrls: ['/front.png', '/back.png'] },
      ],
      businessLicenseList: [{ businessLicenseValidTo: '9999-12-31', currentlyValid: true }],
    })
    expect(buildSubmitRecord(form, true)).toMatchObject(stored)
  })

  it('reads the other names and shapes of older records', () => {
    const old = {
      ownStore: '0',
      district: 320506,
      serviceBrandList: [1, null],
      businessLicenseImageUrls: '/l.png,',
      registeredEqualsActualBusinessAddress: '0',
      currentlyValid: 1,
    }
    expect(normalizeLoadedApplication(old as object)).toMatchObject({
      ownStore: false,
      county: '320506',
      serviceBrand: ['1'],
      actualControllerList: [],
      businessLicenseList: [
        {
          businessLicenseUrls: ['/l.png'],
          registeredEqualsActualBusinessAddress: false,
          currentlyValid: true,
        },
      ],
    })
  })

  it('sends what was typed in the shapes of the backend, and nothing that is only the form’s', () => {
    const sent = buildSubmitRecord({
      ...normalizeLoadedApplication({ ...stored, bossName: '沈立新', countyName: '吴中区' }),
      ownStore: true,
      contractStartDate: '',
      storeRent: '',
      warehouseRent: '2.50',
      warehouseArea: '.',
      warehouseList: [{ addrServiceRange: '1,2' }],
      bankInfoList: [{ bankAccountOpeningPermitUrls: ['', '/back.png'] }, {}],
      storeSceneFrontImageUrls: [],
    })
    expect(sent).toMatchObject({
      storeName: '木渎电动车商行',
      contractStartDate: null,
      storeRent: null,
      warehouseRent: 2.5,
      warehouseArea: 0,
      maintenanceArea: '',
      warehouseAddrList: [{ country: 'CN', addrServiceRange: ['1', '2'] }],
      bankInfoList: [{ bankAccountOpeningPermitUrls: '/back.png' }, { bankAccountOpeningPermitUrls: '' }],
      storeSceneFrontImageUrls: '',
    })
    for (const name of ['bossName', 'countyName', 'warehouseList', 'businessLicenseList'])
      expect(sent).not.toHaveProperty(name)
  })
})

it.each([
  [false, {}, '0', '新程木渎店'],
  [false, { approvalStatus: 4 }, '1', '新程木渎店'],
  [false, { flowEdit: '1' }, '1', '新程木渎店'],
  [true, { storeName: '' }, '1', '吴中木渎车行'],
  [true, { storeName: '木渎电动车商行' }, '1', '吴中木渎车行'],
])(
  'an approver who may edit: %o sends a record with %o as flowEdit %s, named %s',
  (mayEdit, fields, flowEdit, storeName) => {
    const form = normalizeLoadedApplication({ ...stored, ...fields })
    form.businessLicenseList![0]!.businessLicenseName = '吴中木渎车行'
    expect(buildApprovalRecord(form, mayEdit)).toMatchObject({
      flowEdit,
      storeName,
      warehouseList: form.warehouseList,
    })
  },
)

it.each([
  [false, '', '', '', 'selectLeaseStartTime'],
  [false, '2025-01-01', '', '', 'selectLeaseEndTime'],
  [false, '2025-01-01', '2025-01-01', '0', 'enterValidShopRent'],
  [false, '2025-01-01', '2025-01-01', '8', 'leaseEndTimeGreaterThanStart'],
  [false, '2025-01-01', '2025-01-02', '8', undefined],
  [true, '', '', '', undefined],
  [true, '', '2025-01-01', '', 'leaseStartEndTimeTogether'],
  [true, '2025-01-01', '2025-01-01', '0', 'leaseEndTimeGreaterThanStart'],
  [true, '', '', 0, 'enterValidShopRent'],
])(
  'own: %s, from "%s" to "%s" for "%s": %s',
  (ownStore, contractStartDate, contractEndDate, storeRent, fault) => {
    expect(leaseFault({ ownStore, contractStartDate, contractEndDate, storeRent })?.[1]).toBe(fault)
  },
)
