import { get, patient, post, type PageResult } from '@/signin/request'

/** The account of a colleague. Lists are sent and received as texts with commas. */
export interface SubAccount {
  id: string
  /** The name for the sign-in. The backend creates it. */
  account: string
  realName?: string | null
  phone?: string | null
  /** A code of the system dictionary `account_type`. */
  userCustomType?: string | null
  /** "1" enabled, "0" disabled. */
  userStatus?: string | null
  createTime?: string | null
  deptIds?: string | null
  postCode?: string | null
  roleCode?: string | null
  /** The roles that belong to its posts. */
  postRoleCode?: string | null
}

/** Passwords are sent as typed, not hashed as at the sign-in. */
export type SubAccountBody = Partial<SubAccount> & { password?: string; password2?: string }

export const fetchSubAccountPage = (params: {
  current: number
  size: number
  realName: string
  userCustomType?: string
  userStatus?: string
  createTimeStart: string
  createTimeEnd: string
}) => get<PageResult<SubAccount>>('/vexor-system/user/page', params)

export const fetchSubAccountDetail = (id: string) => get<SubAccount>('/vexor-system/user/detail', { id })

export const submitSubAccount = (body: SubAccountBody) => post('/vexor-system/user/submit', body, patient)

export const updateSubAccount = (body: SubAccountBody) => post('/vexor-system/user/update', body)

export const deleteSubAccounts = (codes: string) =>
  post('/vexor-system/zentrik/user/delete', undefined, { params: { codes } })

export const resetUserPassword = (body: { codes: string; password: string }) =>
  post('/vexor-system/zentrik/user/resetPassword', body)

/** A department or a menu. */
export interface TitledNode {
  id: string
  title: string
  children?: TitledNode[] | null
}

export const fetchDeptTree = (tenantId?: string) => get<TitledNode[]>('/vexor-system/dept/tree', { tenantId })

export interface RoleNode {
  /** The code of the role. */
  value: string
  title: string
  children?: RoleNode[] | null
}

export const fetchRoleTree = (tenantId?: string) => get<RoleNode[]>('/vexor-system/role/tree', { tenantId })

export const grantUserRoles = (body: { account: string; roleCodes: string }) =>
  post('/vexor-system/zentrik/user/userRole', body)

/** All menus, and the ones that the account has. */
export interface UserMenuTree {
  allMenus?: TitledNode[] | null
  grantMenuIds?: string[] | null
  grantHeaderIds?: string[] | null
  grantStoreCodes?: string[] | null
}

export const fetchUserMenuTree = (account: string) =>
  get<UserMenuTree>('/vexor-system/zentrik/user/userMenuTree', { account })

export interface UserGrant {
  account: string
  realName: string
  selectedMenuIds: string[]
  headers: string[]
  stores: string[]
  /** The names of the headers, joined by " | ". */
  $headers: string
}

export const saveUserGrant = (body: UserGrant) => post('/vexor-system/zentrik/user/saveGrant', body)
