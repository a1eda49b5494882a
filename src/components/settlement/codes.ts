/*
 * Turns small maps from code to text key into lists of value and label, and looks up labels in
 * them. Each list is built once, when the module loads, but a label is translated whenever it is
 * read. The values are strings, and `labelIn` turns the code it gets into a string too, so 5 and
 * "5" find the same entry. The column definitions pass these lists on as `options`, and
 * `appliedColumns` recognises `yesNo` by identity, so the lists have to stay shared constants.
 */
import { t } from '@/locale'

/** The labels are getters, so they follow the current language. */
const codes = (keys: Record<string, string>) =>
  Object.entries(keys).map(([value, key]) => ({
    value,
    // A plain property would keep the language that was set when the module loaded. Spreading an
    // entry into a new object has the same effect, because it reads the getter once and stores the
    // text.
    get label() {
      return t(key)
    },
  }))

/**
 * The order of the entries is that of `Object.entries`: whole-number codes ascending, however they
 * are written, then other keys such as "true" as written.
 */
export type Codes = ReturnType<typeof codes>

// Providers, stores and bills have the same statuses with different codes.

export const providerStatuses = codes({
  1: 'afterSales.settlementList.statusPending',
  2: 'afterSales.settlementList.statusFrozen',
  3: 'afterSales.settlementList.statusCreated',
  4: 'afterSales.settlementList.statusProcessing',
  5: 'afterSales.settlementList.statusSettled',
  6: 'afterSales.settlementList.statusAbandoned',
})

/**
 * The same number differs from the provider's: 2 is "processing" here but "frozen" there, and 5 is
 * "frozen" here but "settled" there. The list must therefore be chosen by the owner of the row.
 */
export const storeStatuses = codes({
  1: 'afterSales.settlementList.statusPending',
  2: 'afterSales.settlementList.statusProcessing',
  3: 'afterSales.expenseApply.storeStatusSettled',
  4: 'afterSales.settlementList.statusAbandoned',
  5: 'afterSales.settlementList.statusFrozen',
})

/**
 * Kept as plain keys, so that the store's list can spread them and replace the one for 30.
 */
const billStatusKeys = {
  10: 'afterSales.settlementList.statusPending',
  20: 'afterSales.settlementList.statusProcessing',
  30: 'afterSales.settlementList.statusSettled',
  40: 'afterSales.settlementList.statusAbandoned',
  50: 'afterSales.settlementList.statusFrozen',
}
export const billStatuses = codes(billStatusKeys)
/** In a store settlement, "settled" has another label. */
export const storeBillStatuses = codes({
  ...billStatusKeys,
  30: 'afterSales.expenseApply.storeStatusSettled',
})

/**
 * A missing status has no label here, although `approvalStatusOf` in the rules counts it as 10.
 */
export const approvalStatuses = codes({
  10: 'afterSales.expenseApplication.approvalStatusDraft',
  20: 'afterSales.expenseApplication.approvalStatusApproving',
  30: 'afterSales.expenseApplication.approvalStatusApproved',
  40: 'afterSales.expenseApplication.approvalStatusRejected',
})

/**
 * The code 0 is a real entry. `labelIn` finds it because it compares strings and doesn't test the
 * code for being falsy.
 */
export const paymentStatuses = codes({
  0: 'afterSales.storeSettlementList.paymentStatusPending',
  3: 'afterSales.storeSettlementList.paymentStatusSuccess',
  4: 'afterSales.storeSettlementList.paymentStatusFailed',
  10: 'afterSales.storeSettlementList.paymentStatusRepaid',
})

export const expenseTypes = codes({
  1: 'afterSales.settlementList.expenseTypeCloudBox',
  2: 'afterSales.settlementList.expenseTypeService',
})

/** In the backend, 1 means no. */
export const yesNo = codes({ 1: 'app.no', 2: 'app.yes', true: 'app.yes', false: 'app.no' })

export const businessCategories = codes({ 2: 'afterSales.storeSettlementDetail.businessCategoryElectric' })

export const directions = codes({
  1: 'afterSales.storeSettlementDetail.directionReward',
  2: 'afterSales.storeSettlementDetail.directionFine',
})

export const rewardTypes = codes({
  10: 'afterSales.storeSettlementDetail.rewardTypeWorkOrder',
  20: 'afterSales.storeSettlementDetail.rewardTypeOperation',
  30: 'afterSales.storeSettlementDetail.rewardTypeManagement',
})

export const costDocuments = codes({
  1: 'afterSales.storeSettlementDetail.documentTypeReplacement',
  2: 'afterSales.storeSettlementDetail.documentTypeNonRepair',
  3: 'afterSales.storeSettlementDetail.documentTypeTowing',
})

export const amountTypes = codes({
  10: 'afterSales.storeSettlementDetail.settlementAmountTypeWarranty',
  20: 'afterSales.storeSettlementDetail.settlementAmountTypeEquityService',
  30: 'afterSales.storeSettlementDetail.settlementAmountTypeOnsite',
  40: 'afterSales.storeSettlementDetail.settlementAmountTypeEquityOnsite',
})

/**
 * The codes have gaps: for 3 or 5, `labelIn` gives undefined.
 */
export const serviceTypes = codes({
  1: 'afterSales.expenseApply.sparePartServiceTypeRepair',
  2: 'afterSales.expenseApply.sparePartServiceTypeRoadRescue',
  4: 'afterSales.expenseApply.sparePartServiceTypePreSale',
  6: 'afterSales.expenseApply.sparePartServiceTypeBattery',
  7: 'afterSales.expenseApply.sparePartServiceTypeCloudBox',
})

export const settlementMethods = codes({
  1: 'afterSales.expenseApplication.settlementMethodCash',
  2: 'afterSales.expenseApplication.settlementMethodSpareParts',
})

export const invoiceDocuments = codes({
  1: 'afterSales.expenseApplication.documentTypeMarketing',
  2: 'afterSales.expenseApplication.documentTypeAfterSale',
})

export const verifications = codes({
  1: 'afterSales.expenseApplication.verificationStatusPassed',
  2: 'afterSales.expenseApplication.verificationStatusFailed',
  3: 'afterSales.expenseApplication.verificationStatusPending',
})

/** Undefined for an unknown code. */
export const labelIn = (table: Codes, code: unknown) =>
  table.find(({ value }) => value === String(code))?.label

/**
 * Goes by truthiness alone, so the code 1, which means no in `yesNo`, would count as present here.
 * Callers with such codes have to ask `yesNo` first, as `appliedColumns` does.
 */
export const hasOrNot = (value: unknown) =>
  value ? t('afterSales.expenseApplication.has') : t('afterSales.expenseApplication.no')
