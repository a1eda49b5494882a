import {
  addressesOf,
  attachmentFeature,
  attachmentsOf,
  filled,
  joined,
  overFirst,
  rowsOf,
  texts,
  type Mapping,
} from './draft'
import { withFlags } from '@/components/store/flags'
import type { Values } from '@/components/store/section'
import { listOf } from '@/utils/listOf'

const flags = ['currentlyValid', 'isInvoiceMailed', 'isSelfIssuingInvoice', 'isServiceCenterBuilt']
const blankHead = {
  ...texts('id', 'customerCode', 'customerName', 'customerAbbrev', 'sapCode', 'customerSystemCode'),
  ...texts('customerSystemName', 'archiveType', 'serviceFreezeReason', 'agencyBusinessAuditTime'),
  ...texts('legalPersonName', 'legalPersonPhone', 'legalPersonIdCard', 'legalPersonIdCardValidType'),
  ...texts('legalPersonIdCardValidFrom', 'legalPersonIdCardValidTo', 'taxIdentificationNumber'),
  ...texts('businessLicenseName', 'registeredPhone', 'registeredAddress', 'businessAddress'),
  ...texts('businessLicenseValidityType', 'businessLicenseValidFrom', 'businessLicenseValidTo'),
  ...texts('invoiceType', 'invoiceContactPerson', 'invoiceContactPhone', 'invoiceMailingAddress'),
  ...texts('invoiceEmail', 'electronicSealContactPerson', 'electronicSealPhone', 'electronicSealIdCard'),
  ...texts('electronicSealEmail', 'serviceFunctions', 'serviceCategories', 'serviceNetwork'),
  ...texts('authorizationType', 'afterSalesGuaranteeDeposit', 'sparePartsDeposit'),
  ...Object.fromEntries(flags.map(name => [name, true])),
}

const pictures = [
  'legalPersonIdCardImageUrls',
  'legalPersonBankCardImageUrls',
  'businessLicenseUrls',
  'taxQualificationCertificateUrls',
  'bankAccountOpeningPermitUrls',
  'interviewAttachmentUrls',
  'afterSalesCommitmentLetterUrls',
]

const headWith = (form: (files: unknown) => unknown, head?: Values) => ({
  ...withFlags(filled(blankHead, head), ...flags),
  customerSystemName: joined(head?.customerSystemName),
  ...Object.fromEntries(pictures.map(name => [name, form(head?.[name])])),
})

const headOf = (head?: Values) => ({
  ...headWith(listOf, head),
  // the user can only enter it where there is none yet
  storedArchiveType: head?.archiveType,
})

export const express: Mapping = {
  read: stored => ({
    change: headOf(rowsOf(stored.storeDirectTrainHeadUpDTOList)[0]),
    banks: rowsOf(stored.storeBankInfoList),
    files: attachmentsOf(stored),
  }),
  start: ({ head, expressBank }) => ({ change: headOf(head?.[0]), banks: rowsOf(expressBank) }),
  build: (draft, stored) => ({
    features: attachmentFeature(draft),
    storeDirectTrainHeadUpDTOList: overFirst(
      stored.storeDirectTrainHeadUpDTOList,
      headWith(addressesOf, draft.change),
    ),
    storeBankInfoList: draft.banks,
  }),
}
