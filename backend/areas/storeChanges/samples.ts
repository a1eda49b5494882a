/** Sample changes, as the form would send them for a store. */
import type { ExpressHead } from '@/api/beforesaleStore'
import type { ChangeMembers, MovedStore, StoreChange } from '@/api/beforesaleStoreChange'
import { picture } from '../../kit/pictures'
import { headers } from '../../world/buyers'
import { sectionOf, softwareFees, storeRow } from '../../world/storeArchive'

const photos = (...names: string[]) => names.map(name => picture('document', name)).join()
const document = '/oss/statement/sample.pdf'
const storeBy = (code: string) => storeRow(sectionOf('user', code).rows[0]!)

export function sampleHead(code: string): ExpressHead {
  const licence = sectionOf('business', code).rows[0]!
  const { businessLicenseName, legalPersonName, legalPersonPhone, legalPersonIdcard, registeredAddress } =
    licence
  return {
    businessLicenseName,
    legalPersonName,
    legalPersonPhone,
    registeredAddress,
    customerName: businessLicenseName,
    customerAbbrev: storeBy(code).storeAbbrev,
    archiveType: '2',
    legalPersonIdCard: legalPersonIdcard,
    legalPersonIdCardValidType: '2',
    legalPersonIdCardValidFrom: '2019-04-18',
    legalPersonIdCardValidTo: '2039-04-18',
    taxIdentificationNumber: licence.taxpayerIdentificationNumber,
    registeredPhone: legalPersonPhone,
    businessAddress: registeredAddress,
    businessLicenseValidityType: '1',
    businessLicenseValidFrom: '2021-06-01',
    businessLicenseValidTo: '9999-12-31',
    invoiceType: '1',
    invoiceContactPerson: legalPersonName,
    invoiceContactPhone: legalPersonPhone,
    invoiceMailingAddress: registeredAddress,
    invoiceEmail: licence.electronicSignatureEmail,
    electronicSealContactPerson: legalPersonName,
    electronicSealPhone: legalPersonPhone,
    electronicSealIdCard: legalPersonIdcard,
    electronicSealEmail: licence.electronicSignatureEmail,
    serviceFunctions: '1,2',
    serviceCategories: '1,3',
    serviceNetwork: '1',
    authorizationType: '1',
    afterSalesGuaranteeDeposit: '1',
    sparePartsDeposit: 3000,
    legalPersonIdCardImageUrls: photos('身份证正面', '身份证反面'),
    legalPersonBankCardImageUrls: photos('银行卡正面', '银行卡反面'),
    businessLicenseUrls: photos('营业执照'),
    taxQualificationCertificateUrls: photos('纳税资质证明'),
    bankAccountOpeningPermitUrls: photos('开户许可证'),
    interviewAttachmentUrls: photos('面试记录'),
    afterSalesCommitmentLetterUrls: photos('售后承诺书'),
  }
}

const accountsOf = (code: string) => sectionOf('bank', code).rows.filter(row => row.bankCardTab === 1)

function decoration(code: string, expansion: number, renovation: number): ChangeMembers {
  const declarationArea = expansion + renovation
  return {
    storeDecorationInfoDTO: {
      storeDecorationLevel: '3',
      decorationVersion: '3',
      decorationMode: '1',
      declarationArea,
      ...(expansion > 0 && {
        proposedExpansionArea: expansion,
        proposedExpansionTotalArea: Number(storeBy(code).acreage) + expansion,
      }),
      ...(renovation > 0 && { renovationArea: renovation }),
      decorationDeposit: declarationArea * 100,
      refundAmount: 10000,
      makeUpDeposit: Math.max(0, declarationArea * 100 - 10000),
    },
  }
}

const licensed = (code: string): ChangeMembers => ({
  storeBusinessLicenseInfoDTOList: [{ ...sectionOf('business', code).rows[0], registeredCapital: 80 }],
  storeOnlinePlatformAccountInfoDTOList: sectionOf('online/account', code).rows,
})

const relocation = (code: string): ChangeMembers => ({
  ...licensed(code),
  features: { newStoreName: storeBy(code).storeName?.replace(/店$/, '新店') },
  storeUserBasicInfoDTO: { ...sectionOf('user', code).rows[0] },
  storeSalesInfoDTO: sectionOf('sales', code).rows[0] ?? {},
  storeServiceInfoDTO: { ...sectionOf('service', code).rows[0] },
  storeBasicInfoDTO: { maintenanceArea: 30, sparePartWarehouseArea: 15, ...sectionOf('basic', code).rows[0] },
  storeDecorationInfoDTO: { ...sectionOf('decoration', code).rows[0], refundAmount: 10000, makeUpDeposit: 0 },
  storeWarehouseAddressInfoDTOList: sectionOf('warehouse', code).rows,
  storeBankInfoDTOList: accountsOf(code)[0],
  storeActualControllerInfoDTOList: sectionOf('actual', code).rows,
  softwareFeePaymentStatusDTOList: softwareFees.rows.filter(({ storeCode }) => storeCode === code),
  storeAttachmentDTO: {
    storeSceneFrontImageUrls: picture('vehicle', '门店正面'),
    storeProfitModelUrls: document,
  },
})

function ranges(code: string): ChangeMembers {
  const store = storeBy(code)
  const head = headers.rows.find(
    one => one.merchantCode === store.belongCustomerGroupCode && one.customerCategoryList?.length === 2,
  )
  return {
    storeUserBasicInfoDTO: { serviceRange: '1,2' },
    storeSalesInfoDTO: {
      agentBelongingHeaderCode: head?.sapCustomerCode,
      agentBelongingHeaderName: head?.customerName,
    },
    storeServiceInfoDTO: {
      serviceBelongHeaderCode: head?.sapCustomerCode,
      serviceBelongHeaderName: head?.customerName,
      coverSaleStoreNum: 6,
      serviceRange: '1,2',
      vehiclesServiceType: '1',
      serviceBrand: '1',
    },
  }
}

const express = (code: string): ChangeMembers => ({
  storeDirectTrainHeadUpDTOList: [sampleHead(code)],
  storeBankInfoList: accountsOf(code).map(account => ({ ...account, id: undefined })),
})

const members: Record<string, (code: string) => ChangeMembers> = {
  1: code => decoration(code, 40, 0),
  2: code => decoration(code, 0, 110),
  3: code => decoration(code, 30, 90),
  4: relocation,
  5: ranges,
  6: code => ({
    ...licensed(code),
    storeUserBasicInfoDTO: { storeType: storeBy(code).storeType },
    storeActualControllerInfoDTOList: [
      {
        ...sectionOf('actual', code).rows[0],
        actualControllerName: '许文博',
        controllerPhone: '13951209876',
      },
    ],
  }),
  7: licensed,
  8: express,
  10: express,
}

export function sampleChange(changeClass: string, code: string): StoreChange {
  const { storeCode, storeName, businessStatus, storeAuthCode, storeType, acreage, ...store } = storeBy(code)
  const own = structuredClone(members[changeClass]!(code))
  const features = {
    storeAuthCode,
    storeType,
    acreage,
    forceMajeure: '0',
    specialApproval: '0',
    deductionRequired: 0,
    changeReason: '配合商圈调整，改善门店经营条件。',
    attachmentUrl: [photos('申请说明'), document].join(),
    businessLicenseName: store.headerName,
    actualBusinessAddress: store.actualBusinessAddress,
    cooperationYear: store.cooperationYear,
    actualControllerName: store.actualControllerName,
    controllerPhone: store.controllerPhone,
    ...own.features,
  }
  return { storeCode, storeName, businessStatus, changeClass, storeChangeDTO: { ...own, features } }
}

/** A row for a store in a head change. */
export const movedStore = (code: string, fromCustomerCode?: string): MovedStore => ({
  fromStoreCode: code,
  fromStoreName: storeBy(code).storeName,
  fromCustomerCode,
  fromCustomerName: headers.rows.find(one => one.sapCustomerCode === fromCustomerCode)?.customerName,
  refundAmount: sectionOf('decoration', code).rows[0]?.decorationDeposit ?? 0,
  businessStatus: storeBy(code).businessStatus,
})
