import type { StoreApplication } from '@/api/beforesaleStoreApply'
import { picture } from '../kit/pictures'
import { hoursAgo } from '../kit/sample'
import { banks } from './banks'
import { headers } from './buyers'
import type { Department } from './people'
import { place } from './places'

const persons = ['沈立新', '顾美华', '陆俊杰', '蒋文静', '韩志刚', '唐晓敏', '曹建军']
const roads = ['人民路', '解放路', '中山路', '金山路', '学府路', '迎宾路', '建设路', '长江路', '青年路']
const photos = (...names: string[]) => names.map(name => picture('document', name)).join()
const daysAgo = (days: number, time: string) => `${hoursAgo(days * 24).slice(0, 10)} ${time}`

/** Invented coordinates. They are always the same for an address. */
export function coordinatesOf(address: string) {
  const sum = [...address].reduce((total, sign) => (total * 31 + sign.codePointAt(0)!) % 1_000_003, 7)
  return { lng: (119.5 + sum / 1e6).toFixed(6), lat: (30.2 + ((sum * 7) % 1e6) / 1e6).toFixed(6) }
}

const sampleStoreName = (merchant: Department, county: string, i: number) =>
  `${merchant.name.slice(2, 4)}${place(county).countyName?.replace(/[区市县]$/, '')}${roads[i % roads.length]}店`

/** A complete application for a new store. `range`: "1" sales, "2" service, or both. */
export function sampleStore(
  i: number,
  merchant: Department,
  county: string,
  range: string,
): StoreApplication {
  const region = place(county)
  const name = sampleStoreName(merchant, county, i)
  const [person, phone] = [persons[i % persons.length], `1395120${3000 + i * 13}`]
  const idCard = `${county}19${70 + (i % 25)}0612${1000 + i}`
  const street = `${roads[i % roads.length]}${21 + i * 6}号`
  const address = `${region.provinceName}${region.cityName}${region.countyName}${street}`
  const company = `${region.cityName?.slice(0, 2)}${name.slice(2, -1)}电动车商行`
  const { lng, lat } = coordinatesOf(address)
  const [agent, service] = ['1', '2'].map(side =>
    headers.rows.find(
      one =>
        range.includes(side) &&
        one.merchantCode === merchant.code &&
        one.customerCategoryList?.includes(side),
    ),
  )
  const isOwn = i % 3 === 1
  const { bankName, bankCode } = banks[i % 30]!

  return {
    storeName: name,
    storeAbbrev: name,
    storeType: range === '1,2' ? '3' : range,
    applicationType: '1',
    applyReason: service ? '周边三公里内没有服务网点，保有量约两千台。' : '',
    businessRange: range,
    belongCustomerGroupCode: merchant.code,
    belongCustomerGroupName: merchant.name,
    country: 'CN',
    ...region,
    agentCustomerName: agent?.customerName,
    agentSapCode: agent?.sapCustomerCode,
    serviceCustomerName: service?.customerName,
    serviceSapCode: service?.sapCustomerCode,
    ...(service && { serviceRange: '1,2', vehiclesServiceType: '1', serviceBrand: '1' }),

    ownStore: isOwn,
    contractStartDate: isOwn ? null : daysAgo(60, '00:00:00'),
    contractEndDate: isOwn ? null : daysAgo(-1035, '23:59:59'),
    storeRent: isOwn ? null : 8.5 + (i % 7),
    transferFee: i % 4,
    warehouseRent: 2.4,
    annualPropertyFee: 0.6,
    declarationArea: 80 + (i % 9) * 10,
    warehouseArea: 60,
    ...(service && { maintenanceArea: 30, sparePartWarehouseArea: 15 }),
    storeDecorationLevel: String(1 + (i % 4)),
    decorationVersion: '2',
    decorationMode: String(1 + (i % 2)),

    actualControllerName: person,
    actualControllerIdcard: idCard,
    controllerPhone: phone,
    relationshipWithLegalPerson: '1',
    statusType: '1',
    actualControllerIdCardImageUrls: photos('身份证正面', '身份证反面'),

    taxIdentificationNumber: `92${county}MA${2000 + i}7K3X`,
    businessLicenseName: company,
    businessLicenseValidityType: '1',
    businessLicenseValidFrom: daysAgo(900 + i, '00:00:00'),
    businessLicenseValidTo: '9999-12-31 23:59:59',
    businessLicenseUrls: photos('营业执照'),
    registeredAddress: address,
    registeredCapital: 50,
    registeredPhone: phone,
    registeredEqualsActualBusinessAddress: true,
    actualBusinessAddress: address,
    longitude: lng,
    latitude: lat,
    legalPersonName: person,
    legalPersonPhone: phone,
    legalPersonIdCard: idCard,
    legalPersonIdCardValidType: '2',
    legalPersonIdCardValidFrom: '2019-04-18 00:00:00',
    legalPersonIdCardValidTo: '2039-04-18 23:59:59',
    legalPersonIdCardImageUrls: photos('身份证正面', '身份证反面'),
    electronicSealContactPerson: person,
    electronicSealPhone: phone,
    electronicSealIdCard: idCard,
    electronicSealEmail: `store${100 + i}@example.com`,
    currentlyValid: true,

    warehouseAddrList: [
      {
        addressType: '1',
        addrServiceRange: range.split(','),
        area: '60',
        country: 'CN',
        ...region,
        detailedAddress: `${street}后院仓库`,
        contactName: person,
        contactPhone: phone,
        isDefaultDeliveryAddress: true,
      },
    ],
    bankInfoList: [
      {
        bankType: '1',
        bankName,
        unionPayNumber: bankCode,
        paymentBankAccount: `622202110200${String(4101 + i * 17)}318`,
        cardholderName: company,
        bankAccountOpeningPermitUrls: photos('银行卡正面', '银行卡反面'),
      },
    ],
    storeSceneFrontImageUrls: picture('vehicle', name),
    storeSceneInteriorPanoramaImageUrls: picture('wheel', name),
  }
}
