import { get } from '@/signin/request'

export interface StaffProfile {
  staffName: string
  mobilePhone?: string
  account?: string
  orgInfoList?: { orgCode: string; orgName: string }[]
  postInfoList?: { postCode: string; postName: string }[]
}

export const getCurrentUserProfile = () =>
  get<StaffProfile>('/zentrik-beforesale/staffprofile/getCurrentUserProfile')

export interface HeaderNode {
  code: string
  name: string
  /** Set on billing headers; the other nodes group them. */
  isHeader?: boolean
  childList?: HeaderNode[]
}

export const queryCustomerHeaderByAccount = (account: string) =>
  get<HeaderNode>('/zentrik-beforesale/headerinfo/queryCustomerHeaderByAccount', { account })
