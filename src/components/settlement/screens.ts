import { t } from '@/locale'
import { toast } from '@/shell/message'

export const paths = {
  providerList: '/pages/after-sales-settlement-management/fee-settlement/settlement-list/index',
  providerDetail: '/pages/after-sales-settlement-management/fee-settlement/expense-apply/index',
  application: '/pages/after-sales-settlement-management/fee-settlement/expense-application/index',
  billList: '/pages/after-sales-settlement-management/settlement-management/list/index',
  billDetail: '/pages/after-sales-settlement-management/settlement-management/detail/index',
  storeList: '/pages/after-sales-settlement-management/store-settlement/list/index',
  storeDetail: '/pages/after-sales-settlement-management/store-settlement/detail/index',
}

/** The filter button in the page's header. It only shows that filtering is not available yet. */
export const comingFilter = {
  type: 'filter' as const,
  onClickRight: () => toast(t('afterSales.expenseApply.filterDeveloping')),
}
