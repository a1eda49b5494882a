/*
 * Defines the columns of the tables for settlements, work orders, cost lines, bills and invoices.
 * `table` turns an object of fields and looks into a list of columns and derives each label's key
 * from the field's name; a look can replace that key. Labels stay keys here and are not
 * translated. Sets that differ between provider and store are functions of the side, the others
 * are constants. Codes become texts through the lists in `codes`, passed as `options` or used
 * within a `value` function.
 */
import { capitalize } from 'vue'
import * as codes from './codes'
import type { RewardPunishmentBill } from '@/api/financeBill'
import type { SettlementInvoice } from '@/api/financeExpense'
import type {
  CostLine,
  OwnStoreSettlement,
  ProviderSettlement,
  StoreSettlement,
  WorkOrderLine,
} from '@/api/financeSettlement'
import type { Column } from '@/components/record/DataTable.vue'
import { formatAmount } from '@/utils/money'

/** The owner of the settlement. */
type Side = 'provider' | 'store'

/**
 * The columns, in the order of the fields. `false` leaves a column out. Each label's key is built from the field's
 * name.
 */
function table<Row>(
  keyOf: (name: string) => string,
  looks: { [Field in keyof Row]?: Partial<Column<Row>> | false },
): Column<Row>[] {
  // `capitalize` changes only the first letter, so `invoiceAmount` gives `columnInvoiceAmount` in
  // the provider's set. The look is spread last, which lets its own `label` win over the derived
  // one. A look of `false` yields an empty array, which `flatMap` drops.
  return Object.entries(looks).flatMap(([field, look]) =>
    look ? { field: field as keyof Row & string, label: keyOf(capitalize(field)), ...look } : [],
  )
}

/**
 * An empty look is still truthy, so the column is kept with nothing but its field and label.
 */
const text = {}
/**
 * `as const` keeps the literal type. As a plain string, `as` would not fit the type of a column
 * once the constant is used in a look.
 */
const code = { as: 'code' } as const
const day = { as: 'date' } as const
const fee = { as: 'amount' } as const
/** Shows 0 as "0", not as "-". */
const amount = { as: 'amount', dashZero: false } as const

/**
 * The order here is the order on screen, and `appliedColumns` is derived from this set, so a
 * column added here appears within an expense application too. A new field also needs a text under
 * its derived key, or a `label` of its own.
 */
export const providerColumns = table<ProviderSettlement>(name => `afterSales.settlementList.column${name}`, {
  providerSettlementNumber: code,
  expensePaymentCode: code,
  year: code,
  month: code,
  expenseType: { options: codes.expenseTypes },
  customerName: text,
  customerSapCode: code,
  companyId: text,
  rewardAmount: fee,
  warrantyServiceFee: fee,
  onSiteFee: fee,
  equityOnSiteFee: fee,
  equityServiceFee: fee,
  invoiceAmount: {
    ...amount,
    // grouped here, because the list draws the text as a link
    value: ({ invoiceAmount }) => invoiceAmount && formatAmount(invoiceAmount),
  },
  hasAttachment: { options: codes.yesNo },
  signedWaiver: { options: codes.yesNo },
  remarks: text,
  settlementStatus: { options: codes.providerStatuses },
  createUserName: text,
  createTime: day,
})

/** The columns within an expense application. There, an unknown yes-or-no code is shown as an answer too. */
export const appliedColumns = providerColumns.map((column): Column<ProviderSettlement> => {
  const { field, label } = column
  // Compares the list itself, not its content. A copy or a filtered version of `yesNo` would not
  // match, and the column would pass through unchanged.
  if (column.options !== codes.yesNo) return column
  // Only the field and the label are taken over. The `options` are left out, since `value` now
  // does the lookup.
  return {
    field,
    label,
    // The lookup comes first because 1 means no but is truthy. For example, 1 gives the text of
    // `app.no`, while 7 is not in the list and falls through to `hasOrNot`, which gives "has".
    value: row => codes.labelIn(codes.yesNo, row[field!]) ?? codes.hasOrNot(row[field!]),
  }
})

/**
 * Its fields differ from those of `storeColumns`: the number is `storeSettlementNumber` here and
 * `settlementCode` there, and the labels come from another group of keys. The two sets can't be
 * swapped.
 */
export const ownStoreColumns = table<OwnStoreSettlement>(
  name => `afterSales.storeSettlementList.column${name}`,
  {
    storeSettlementNumber: code,
    year: code,
    month: code,
    expenseType: { options: codes.expenseTypes },
    storeName: text,
    customerName: text,
    rewardAmount: fee,
    warrantyServiceFee: fee,
    onSiteFee: fee,
    equityOnSiteFee: fee,
    equityServiceFee: fee,
    providerSettlementId: code,
    settlementStatus: { options: codes.storeStatuses },
    settlementAmount: amount,
    expensePaymentId: code,
    paymentStatus: { options: codes.paymentStatuses },
    paymentDate: code,
    createUserName: text,
    createTime: day,
  },
)

/**
 * The explicit labels replace the derived keys, such as `storeColumnRewardAmount`, with texts of
 * the provider's list. Without such a label, a column needs a text under `storeColumn` and its
 * field's name.
 */
export const storeColumns = table<StoreSettlement>(name => `afterSales.expenseApply.storeColumn${name}`, {
  settlementCode: code,
  year: code,
  month: code,
  expenseType: { options: codes.expenseTypes, label: 'afterSales.settlementList.expenseType' },
  storeCode: code,
  storeName: text,
  customerName: text,
  customerCode: code,
  rewardAmount: { ...amount, label: 'afterSales.settlementList.columnRewardAmount' },
  warrantyServiceFee: { ...amount, label: 'afterSales.settlementList.columnWarrantyServiceFee' },
  onSiteFee: { ...amount, label: 'afterSales.settlementList.columnOnSiteFee' },
  equityOnSiteFee: { ...amount, label: 'afterSales.settlementList.columnEquityOnSiteFee' },
  equityServiceFee: { ...amount, label: 'afterSales.settlementList.columnEquityServiceFee' },
  providerSettlementNumber: code,
  settlementStatus: { options: codes.storeStatuses, label: 'afterSales.settlementList.settlementStatus' },
  settlementAmount: amount,
  afterSaleExpenseOrder: code,
  paymentStatus: { options: codes.paymentStatuses },
  paymentDate: code,
})

/**
 * For a provider, `side === 'store' && amount` is `false`, so `table` leaves out the logistics
 * fee. The other columns are the same for both sides.
 */
export const workOrderColumns = (side: Side) =>
  table<WorkOrderLine>(name => `afterSales.storeSettlementDetail.workOrderColumn${name}`, {
    detailId: code,
    businessCategory: { options: codes.businessCategories },
    expenseType: { options: codes.expenseTypes },
    settlementCode: code,
    settlementDate: code,
    settlementStatus: { options: codes.storeStatuses },
    workOrderId: code,
    onSiteFee: amount,
    warrantyServiceFee: amount,
    equityOnSiteFee: amount,
    equityServiceFee: amount,
    engineer: text,
    remarks: text,
    logisticsFee: side === 'store' && amount,
    importNotes: text,
    settlementAmount: amount,
    createUser: text,
    createTime: code,
  })

/** The numbers of a cost line, with the labels for each side. */
const costNumbers = {
  provider: {
    detailCode: { ...code, label: 'afterSales.expenseApply.sparePartColumnDetailCode' },
    storeSettlementDetailId: {
      ...code,
      label: 'afterSales.expenseApply.sparePartColumnStoreSettlementDetailId',
    },
  },
  store: { id: code, detailCode: code },
}

/**
 * The spread of `costNumbers` puts the side's numbers right after the document type: `detailCode`
 * and `storeSettlementDetailId` for a provider, `id` and `detailCode` for a store. The service
 * type is looked up in a list only for a provider; a store's is shown as text. `benefitType` keeps
 * just the entries for true and false, so 1 and 2 get no label there. Filtering copies the list
 * but not its entries, so their labels still follow the language.
 */
export const costColumns = (side: Side) =>
  table<CostLine>(name => `afterSales.storeSettlementDetail.settlementDetailColumn${name}`, {
    storeName: text,
    storeType: text,
    documentType: { options: codes.costDocuments },
    ...costNumbers[side],
    relatedPartReplacementId: code,
    relatedNonRepairServiceId: code,
    relatedTowingServiceId: code,
    workOrderId:
      side === 'store' ? code : { ...code, label: 'afterSales.expenseApply.sparePartColumnWorkOrderId' },
    warrantyStatus: text,
    serviceType: side === 'store' ? text : { options: codes.serviceTypes },
    settlementAmountType: { options: codes.amountTypes },
    benefitType: { options: codes.yesNo.filter(({ value }) => value === 'true' || value === 'false') },
    treatmentMethod: text,
    storeSettlementWithoutFactor: amount,
    storeMonthlyAssessmentFactor: code,
    storeActualSettlementFactor: code,
    storeActualSettlementAmount: amount,
    createUser: text,
    createTime: code,
  })

/** The columns of bills. The list of bills always has the provider's columns. */
export const billColumns = (side: Side = 'provider') =>
  table<RewardPunishmentBill>(name => `afterSales.storeSettlementDetail.rewardPenaltyColumn${name}`, {
    billId: code,
    billType: text,
    direction: side === 'store' && { options: codes.directions },
    storeCode: code,
    storeName: text,
    customerCode: code,
    customerName: text,
    batchBillId: code,
    evaluationId: code,
    taskId: code,
    workOrderId: code,
    businessCategory: { options: codes.businessCategories },
    rewardType: { options: codes.rewardTypes },
    reason: text,
    reasonLevel3: text,
    reasonLevel2: text,
    reasonLevel1: text,
    amount,
    description: text,
    storeSettlementId: code,
    providerSettlementId: code,
    settlementYear: code,
    settlementMonth: code,
    settlementStatus: { options: side === 'store' ? codes.storeBillStatuses : codes.billStatuses },
    approvalDate: code,
    approvalStatus: { options: codes.approvalStatuses },
    applyUser: text,
    applyUserName: text,
    applyCode: code,
  })

/**
 * A look doesn't know the field it belongs to, so the name is given twice, as the key and as the
 * argument. The two must agree, or the column shows the answer of another field under its own
 * label.
 */
const flag = (field: keyof SettlementInvoice) => ({
  value: (invoice: SettlementInvoice) => codes.hasOrNot(invoice[field]),
})

/**
 * The yes-or-no fields go through `flag`, which looks at truthiness and not at `yesNo`.
 * `verificationStatus` is a code with a list of its own, separate from the flag
 * `isVerificationPassed`.
 */
export const invoiceColumns = table<SettlementInvoice>(
  name => `afterSales.expenseApplication.invoiceColumn${name}`,
  {
    invoiceDetailNumber: code,
    fileType: text,
    afterSaleExpenseNumber: code,
    invoiceType: text,
    invoiceNumber: code,
    invoiceCode: code,
    buyerUnifiedSocialCode: code,
    totalTaxAmount: fee,
    isDeductible: flag('isDeductible'),
    nationalImageKey: code,
    sellerInfo: text,
    invoiceDate: code,
    invoiceOwner: text,
    recognitionTime: code,
    isUsed: flag('isUsed'),
    taxRate: code,
    marketingExpenseNumber: code,
    buyerInfo: text,
    fileName: text,
    fileSize: code,
    documentType: { options: codes.invoiceDocuments },
    totalAmountWithoutTax: fee,
    sellerUnifiedSocialCode: code,
    verificationDate: code,
    isVerificationPassed: flag('isVerificationPassed'),
    verificationStatus: { options: codes.verifications },
    isCertifiedDeductible: flag('isCertifiedDeductible'),
    totalTax: fee,
    createUser: text,
    createTime: code,
  },
)
