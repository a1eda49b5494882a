/**
 * Page paths shared by the list and the detail page of coupons.
 */
export const couponListPath = '/pages/order-management/o2o-order/list/index'
export const couponPath = '/pages/order-management/o2o-order/detail/index'
