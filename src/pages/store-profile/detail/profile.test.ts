import { describe, expect, it } from 'vitest'
import { bankInfoOf, merchantBody, onlineRecordBody, syncProblem, type Merchant } from './citic'
import * as shape from './normalise'
import { releasePayload, validatePlatform } from './release'
import { buildSaveRequest, validateStoreArchive, validateStoreAreas, type StoreArchive } from './saveRequest'
import { platformConfigs } from '@/components/store/platforms'
import { loadTexts } from '@/locale'

await loadTexts('zh-CN')

const platform = (key: string) => platformConfigs.find(one => one.key === key)!

describe('loading', () => {
  it.each([
    ['1,2', '3'],
    [[2], '2'],
    ['["2","1"]', '3'],
    ['3;2', '2'],
    ['4', '1'],
    [null, '1'],
  ])('the range %j makes a store of kind %s', (range, kind) =>
    expect(shape.resolveStoreKind(range)).toBe(kind),
  )

  it('brings a licence into the shape that is edited, each side of the card in its slot', () => {
    const stored = {
      legalPersonName: '旧',
      storeBusinessLicenseInfo: {
        legalPersonName: '新',
        businessLicenseUrl: 'a.png, b.png,',
        idCardBackUrl: 'back.png',
        currentlyValid: '1',
        registeredCapital: '100.50000',
        businessLicenseType: 1,
        businessLicenseEndDate: '9999-12-31 23:59:59',
      },
    }
    expect(shape.normaliseLicence(stored)).toMatchObject({
      legalPersonName: '新',
      businessLicenseOcr: ['a.png', 'b.png'],
      legalPersonOcr: ['', 'back.png'],
      currentlyValid: true,
      registeredCapital: '100.5',
      businessLicenseType: '1',
      businessLicenseEndDate: '9999-12-31',
    })
  })

  it.each([
    ['100万元', '100'],
    ['50.500000万元人民币', '50.5'],
    ['1.5亿元', '15000'],
    ['1.00005万', '1.0001'],
    ['壹佰万元整', undefined],
  ])('a printed capital of %s is %s ten thousands', (capital, figure) => {
    expect(shape.mapOcrResult({ creditCode: '91', capital }).registeredCapital).toBe(figure)
  })
})

const archive = (more: Partial<StoreArchive> = {}): StoreArchive => ({
  user: { id: '1', storeName: '全称', storeAbbrev: '简称', serviceRange: ['1'] },
  sales: {},
  service: { serviceBrand: ['1', '2'] },
  store: {},
  actual: [{ statusType: '1', actualControllerIdCardImageUrls: ['a', 'b'] }],
  business: [{ currentlyValid: true, taxpayerIdentificationNumber: '91' }],
  warehouse: [{ id: '7', addrServiceRange: ['1'], warehouseCode: 'W1' }],
  bank: [],
  ...more,
})

describe('saving', () => {
  it('neither checks nor sends what the backend refuses to show', () => {
    const { user } = archive()
    expect(validateStoreArchive({ user })).toBeUndefined()
    expect(validateStoreAreas(user.serviceRange, undefined)).toBeUndefined()
    expect(Object.keys(buildSaveRequest({ user }))).toEqual([
      'isStartApprovalProcess',
      'storeUserBasicInfoDTO',
    ])
  })

  it.each<[Partial<StoreArchive>, string?]>([
    [{}],
    [{ actual: [], business: [] }, '请至少添加一条实控人信息'],
    [{ actual: [{ statusType: '2' }] }, '至少有一条实控人信息状态为在职'],
    [{ business: [] }, '请至少添加一条营业执照信息'],
    [{ business: [{}] }, '至少有一条营业执照信息当前有效'],
    [
      { business: [...archive().business!, { taxpayerIdentificationNumber: ' 91 ' }] },
      '统一社会信用代码不允许重复',
    ],
    [
      { warehouse: [{ defaultAddress: 1 }, { defaultAddress: '1' }].map(shape.normaliseWarehouse) },
      '默认地址只能设置一个',
    ],
  ])('between the tabs: %j', (more, message) =>
    expect(validateStoreArchive(archive(more))?.[1]).toBe(message),
  )

  it.each([
    ['1,2', { declarationArea: 0 }, '零售店必须填写申报面积'],
    ['1,2', { declarationArea: 9, maintenanceArea: '' }, '服务店必须填写售后维修区域面积、售后备件仓库面积'],
    ['1', { declarationArea: '9' }, undefined],
    ['', {}, undefined],
  ])('areas for the range %j: %j', (range, store, message) => {
    expect(validateStoreAreas(range, store)?.[1]).toBe(message)
  })

  it('sends an untouched archive under its own name, and without what was not edited', () => {
    const store = shape.mergePremises({}, { id: 'of the decoration', decorationDeposit: 1 })
    expect(buildSaveRequest(archive({ store }), archive().warehouse)).toStrictEqual({
      isStartApprovalProcess: false,
      storeUserBasicInfoDTO: { id: '1', storeName: '全称', storeAbbrev: '简称', serviceRange: '1' },
      storeBasicInfoDTO: {},
      storeSalesInfoDTO: {},
      storeActualControllerInfoDTOList: [{ statusType: '1', actualControllerIdCardImageUrls: 'a,b' }],
      storeBusinessLicenseInfoDTOList: [{ currentlyValid: true, taxpayerIdentificationNumber: '91' }],
      storeWarehouseAddressInfoDTOList: [{ id: '7' }],
      storeBankInfoDTOList: [],
    })
  })

  it('sends what was edited: name, range, the use of a warehouse, accounts', () => {
    const edited = archive({
      user: { storeName: '新名', storeAbbrev: '简称', serviceRange: ['2'] },
      warehouse: [{ id: '7', addrServiceRange: [] }, { addrServiceRange: ['2'] }],
      onlinePlatform: [{ serviceRange: ['1', '2'] }],
    })
    const request = buildSaveRequest(edited, archive().warehouse)
    expect(request).not.toHaveProperty('storeSalesInfoDTO')
    expect(request).toMatchObject({
      storeUserBasicInfoDTO: { storeName: '新名' },
      storeServiceInfoDTO: { serviceBrand: '1,2' },
      storeWarehouseAddressInfoDTOList: [{ id: '7', addrServiceRange: [] }, { addrServiceRange: ['2'] }],
      storeOnlinePlatformAccountInfoDTOList: [{ serviceRange: '1,2' }],
    })
  })
})

describe('the bank', () => {
  const merchant = (online: Merchant['online'] = {}, more: Partial<Merchant> = {}): Merchant => ({
    storeCode: 'MD1',
    storeName: '店',
    onboardedAccount: '',
    address: { province: '32', city: '3205', county: '320505' },
    online: {
      adminName: '沈',
      adminPhone: '13900000000',
      merchantType: '2',
      accountType: '1',
      storeBankInfoId: '5',
      bankCardBoundMobile: '138',
      onlineBusinessScope: ['1', '2'],
      ...online,
    },
    licence: {
      legalPersonName: '顾',
      legalPersonIdcard: 'card',
      legalPersonIdcardType: '2',
      legalPersonIdcardStartDate: '2019-01-01',
      legalPersonIdcardEndDate: '2039-01-01',
      businessLicenseName: '商行',
      taxpayerIdentificationNumber: 'credit',
      businessLicenseType: '1',
      businessLicenseStartDate: '2020-01-01',
      businessLicenseEndDate: '9999-12-31',
      registeredAddress: '注册地',
      actualBusinessAddress: '经营地',
    },
    ...more,
  })

  it.each([
    [merchant(), undefined],
    [merchant({ adminPhone: '123' }), '手机号格式不正确'],
    [merchant({}, { licence: undefined }), '请完善法人姓名'],
    [merchant({}, { address: { province: '32', city: '3205' } }), '请完善线上资料中的地址列表'],
    [merchant({ merchantNo: ' ', accountType: '' }), '请选择账户类型'],
    [merchant({ merchantNo: '8' }), '缺少初始进件银行信息'],
    [merchant({ merchantNo: '8', storeBankInfoId: '' }, { onboardedAccount: '5' }), '请选择进件银行'],
    [merchant({ merchantNo: '8', accountType: '' }, { onboardedAccount: '5' }), undefined],
  ])('check %#', (given, message) => expect(syncProblem(given)).toBe(message))

  it('is told of the store, and of the document that vouches for each kind of account', () => {
    expect(merchantBody(merchant())).toMatchObject({
      mchNo: '',
      address: '经营地',
      legalInfo: { certType: '01', certNo: 'card', certValidityType: '0' },
      businessLicenseInfo: {
        licenseCode: 'credit',
        licenseValidityType: '1',
        districtCode: '320505',
        address: '注册地',
      },
    })
    const [company, personal] = ['1', '2'].map(bankType =>
      bankInfoOf(merchant(), { bankType, cardNo: '62' }, '2'),
    )
    expect(company).toMatchObject({ certType: '03', certNo: 'credit', cardNo: '62', bankName: '' })
    expect(personal).toMatchObject({ certType: '01', certNo: 'card', certEndDate: '2039-01-01' })
    expect(onlineRecordBody(merchant())).toMatchObject({ onlineBusinessScope: '1,2', adminAccount: '' })
  })
})

describe('a release', () => {
  const jd = { jdStoreCode: '1', jdStoreName: '店', isPhysicalBusinessLicense: false }

  it.each([
    ['jd', { jdStoreCode: ' ' }, '请输入京东门店ID'],
    ['jd', jd, '请先维护营业执照信息（需存在当前有效执照）'],
    ['mt', { meituanStoreCode: '1' }, '请输入美团门店名称'],
    [
      'dyLocal',
      { dyLocalStoreCode: '1', dyLocalStoreName: '店', dyVisitorLoginMobile: '1' },
      '抖音本地生活-访客登录手机号格式不正确',
    ],
    ['gaode', {}, undefined],
  ])('of %s %j', (key, record, message) =>
    expect(validatePlatform(platform(key), record, [{}])).toBe(message),
  )

  it("gives JD the valid licence and the account under JD's name, and nothing of an earlier release", () => {
    const valid = { id: '2', currentlyValid: true }
    const sent = (record: object) =>
      releasePayload('MD1', platform('jd'), { ...jd, ...record }, [{ id: '1' }, valid]).storeJDInfoDTO
    expect(sent({ verificationAccount: '7' })).toEqual({
      ...jd,
      isListed: true,
      jdWalletVerificationAccount: '7',
      storeBusinessLicenseInfo: valid,
    })
    expect(
      sent({
        isPhysicalBusinessLicense: true,
        jdWalletVerificationAccount: '7',
        storeBusinessLicenseInfo: valid,
      }),
    ).toEqual({ ...jd, isPhysicalBusinessLicense: true, isListed: true })
  })
})
