import type { PageQuery } from './query'
import { post } from '@/signin/request'

/** A product that is replaced instead of repaired, and what that costs within the warranty and after it. */
export interface NonRepairProduct {
  applyType?: number | string
  flowNo?: string
  classifyName?: string
  itemName?: string
  serviceType?: string
  processMethod?: string
  warrantyMonths?: number | string
  inWarrantyAmount?: number | string
  outWarrantyAmount?: number | string
}

/** Those of a price approval; the query travels in the address. */
export const fetchNonRepairProductsByApprovalNo = ({ items, ...page }: PageQuery) =>
  post<NonRepairProduct[]>(
    '/zentrik-aftersale/zentrik/workOrder/nonrepairproduct/getListByApprovalNo',
    undefined,
    { params: { ...page, items: JSON.stringify(items) } },
  )
