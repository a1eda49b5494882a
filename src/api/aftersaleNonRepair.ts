import type { PageQuery } from './query'
import { post } from '@/signin/request'

/** A product that is replaced instead of repaired, with its prices in and out of warranty. */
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

/** The products of a price approval. The query is sent in the address. */
export const fetchNonRepairProductsByApprovalNo = ({ items, ...page }: PageQuery) =>
  post<NonRepairProduct[]>(
    '/zentrik-aftersale/zentrik/workOrder/nonrepairproduct/getListByApprovalNo',
    undefined,
    { params: { ...page, items: JSON.stringify(items) } },
  )
