import { get, post } from '@/signin/request'

export interface StaffProfile {
  staffName: string
  mobilePhone?: string
  account?: string
  orgInfoList?: { orgCode: string; orgName: string }[]
  postInfoList?: { postCode: string; postName: string }[]
}

export const getCurrentUserProfile = () =>
  get<StaffProfile>('/zentrik-beforesale/staffprofile/getCurrentUserProfile')

export const fetchStaffProfileList = (query: { staffType: '1'; search: string }) =>
  post<{ id: string; staffCode: string; staffName: string }[]>('/zentrik-beforesale/staffprofile/list', query)
