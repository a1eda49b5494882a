/*
 * Answers the calls that list, show, create, change and delete sub-accounts, reset their
 * passwords, set their roles and offer the department and role trees. Handlers reach existing
 * accounts through `accountsOf` or `accountOf` with the calling user, so that user's reach decides
 * what is found. Creating and updating share `entered`, which checks the form and returns the
 * fields to store. Checks run before anything is written, so a refused call leaves the accounts as
 * they were.
 */
import type {
  deleteSubAccounts,
  fetchDeptTree,
  fetchRoleTree,
  fetchSubAccountDetail,
  fetchSubAccountPage,
  grantUserRoles,
  resetUserPassword,
  SubAccount,
  SubAccountBody,
  submitSubAccount,
  TitledNode,
  updateSubAccount,
} from '@/api/systemUser'
import { fail, get, post } from '../../kit/calls'
import { avatar } from '../../kit/pictures'
import { pageOf } from '../../kit/query'
import { now } from '../../kit/sample'
import {
  accountOf,
  accounts,
  accountsOf,
  checkPhoneIsFree,
  managedBy,
  nextAccountCode,
  type Account,
} from '../../world/accounts'
import { posts } from '../../world/fieldStaff'
import { setPassword, type Department, type User } from '../../world/people'
import { roleOfPost, roles } from './roles'

/**
 * Lists become comma-separated strings, the form in which `split` reads them back. A post without
 * a role adds nothing to `postRoleCode`; `P2001` adds `stock`.
 */
const recordOf = (one: Account): SubAccount => ({
  id: one.id,
  account: one.account,
  realName: one.name,
  phone: one.phone,
  userCustomType: one.userCustomType,
  userStatus: one.userStatus,
  createTime: one.createTime,
  deptIds: one.departments.map(({ id }) => id).join(),
  postCode: one.posts.join(),
  roleCode: one.roles.join(),
  postRoleCode: one.posts.flatMap(code => roleOfPost[code] ?? []).join(),
})

/**
 * Drops blanks and duplicates: `2001,,2001` gives one code, and null or a missing value gives an
 * empty list.
 */
const split = (codes?: string | null) => [...new Set(codes?.split(',').filter(Boolean))]
/**
 * Covers posts and their direct children, so a code nested any deeper would be refused as unknown.
 */
const postCodes = posts.flatMap(one => [one, ...(one.children ?? [])]).map(({ postCode }) => postCode)
const roleCodes = roles.flatMap(one => [one, ...(one.children ?? [])]).map(({ value }) => value)

/** The fields of an account, from the form for a new or existing one. */
function entered(user: User, body: SubAccountBody, ownId?: string) {
  const name = body.realName?.trim() || fail(400, '请输入姓名')
  const phone = /^1[3-9]\d{9}$/.test(body.phone ?? '') ? body.phone! : fail(400, '手机号码格式不正确')
  // Turns ids into the department objects themselves. One id outside the user's departments
  // refuses the whole form.
  const departments = split(body.deptIds).map(
    id => managedBy(user).find(one => one.id === id) ?? fail(400, '无权管理所选组织'),
  )
  const posts = split(body.postCode)
  // An account must have a department: the grant calls read `departments[0]` without checking.
  if (!departments.length || !posts.length) fail(400, '请选择所属组织和岗位')
  if (posts.some(code => !postCodes.includes(code))) fail(400, '所选岗位不存在')
  // An update passes the account's own id, so that it can keep its number.
  checkPhoneIsFree(phone, ownId)
  return {
    name,
    phone,
    departments,
    posts,
    userCustomType: body.userCustomType || fail(400, '请选择账号类型'),
  }
}

/**
 * Asks for an upper-case letter, a lower-case letter, a digit and an ASCII punctuation mark. A
 * missing password becomes an empty one and fails too.
 */
const strong = (password = '') =>
  /^(?=.*[A-Z])(?=.*[a-z])(?=.*\d)(?=.*[!-/:-@[-`{-~])/.test(password) ? password : fail(400, '密码强度不足')

export default [
  get<typeof fetchSubAccountPage>('/vexor-system/user/page')(({ user, query }) => {
    // Empty filters let everything through; a missing end date is replaced by the account's own
    // time, which always matches. Times are compared as text, which works while they share one
    // sortable format.
    const found = accountsOf(user).rows.filter(
      one =>
        one.name.includes(query.realName ?? '') &&
        (['userCustomType', 'userStatus'] as const).every(
          field => !query[field] || one[field] === query[field],
        ) &&
        one.createTime >= (query.createTimeStart || '') &&
        one.createTime <= (query.createTimeEnd || one.createTime),
    )
    // The order is fixed to newest first, whatever the query asks for.
    return pageOf(found.map(recordOf), { ...query, sortField: 'createTime', sortOrder: 'desc' })
  }),
  get<typeof fetchSubAccountDetail>('/vexor-system/user/detail')(({ user, query }) =>
    recordOf(accountsOf(user).get(query.id)),
  ),
  post<typeof submitSubAccount>('/vexor-system/user/submit')(({ user, body }) => {
    const fields = entered(user, body)
    // Checked before the insert, so a weak password leaves no account behind.
    const password = strong(body.password)
    const account = accounts.insert({
      ...fields,
      account: nextAccountCode(),
      avatar: avatar(fields.name),
      userStatus: '1',
      createTime: now(),
      roles: [],
      headers: [],
      stores: [],
    })
    setPassword(account, password)
  }),
  post<typeof updateSubAccount>('/vexor-system/user/update')(({ user, body }) => {
    // Both arguments are worked out before anything is assigned, so a refused form changes
    // nothing. A password in the body is ignored, as `entered` does not return one.
    Object.assign(accountsOf(user).get(body.id), entered(user, body, body.id))
  }),
  post<typeof deleteSubAccounts, object>('/vexor-system/zentrik/user/delete')(({ user, query }) =>
    accounts.remove([accountOf(user, query.codes).id]),
  ),
  post<typeof resetUserPassword>('/vexor-system/zentrik/user/resetPassword')(({ user, body }) => {
    setPassword(accountOf(user, body.codes), strong(body.password))
  }),
  post<typeof grantUserRoles>('/vexor-system/zentrik/user/userRole')(({ user, body }) => {
    const account = accountOf(user, body.account)
    const codes = split(body.roleCodes)
    // Replaces the whole list of roles, so an empty one takes them all away.
    account.roles = codes.every(code => roleCodes.includes(code)) ? codes : fail(400, '所选角色不存在')
  }),

  get<typeof fetchDeptTree>('/vexor-system/dept/tree')(({ user }) => {
    const managed = managedBy(user)
    // Children are found by comparing department objects, not ids, so `merchant` must refer to the
    // same object that `managedBy` returns.
    const nodeOf = (one: Department): TitledNode => ({
      id: one.id,
      title: one.name,
      children: managed.filter(({ merchant }) => merchant === one).map(nodeOf),
    })
    // The tree starts at the user's own department and is empty if that is not among the managed
    // ones.
    return managed.filter(one => one === user.department).map(nodeOf)
  }),
  get<typeof fetchRoleTree>('/vexor-system/role/tree')(() => roles),
]
