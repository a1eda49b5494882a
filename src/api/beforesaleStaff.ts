/*
 * Looks up staff in three independent ways: the current user's own profile, a text search, and the
 * members of given organisations. Their replies differ in shape, so rows from one call can't
 * simply replace those of another.
 */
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

/** Name and code are each in one of several fields. */
type OrgStaff = Partial<
  Record<'staffName' | 'userName' | 'name' | 'staffCode' | 'userCode' | 'code' | 'id', string>
>

/**
 * The rows may be the data itself or sit under `list` or `records`, and null is possible.
 */
export const queryStaffProfilesByOrgCodes = (query: { orgCodeList: string[]; staffName?: string }) =>
  post<OrgStaff[] | { list?: OrgStaff[]; records?: OrgStaff[] } | null>(
    '/zentrik-beforesale/client/query-staff-profile-by-org-code-list',
    query,
  )
