/*
 * Lets users read and change their own details. Calls work on a copy of the person, so phone and
 * avatar are written to the original, where the next sign-in finds them. The other edited fields
 * are kept in memory by user id and laid over default values when the profile is read. The phone
 * is put on top of both, so the account's number wins over the one in the saved edit.
 */
import type { getCurrentUserProfile, StaffProfile } from '@/api/beforesaleStaff'
import type {
  fetchUserProfile,
  updatePassword,
  updateUserBasicInfo,
  updateUserProfile,
  uploadAvatar,
  UserProfile,
} from '@/api/profile'
import { fail, get, ok, post, put } from '../../kit/calls'
import { checkPhoneIsFree, personWith } from '../../world/accounts'
import { posts } from '../../world/fieldStaff'
import { digest, hasPassword, setPassword, type Kind, type Person, type User } from '../../world/people'
import { storeFile } from '../platform/files.calls'

/**
 * Has a post code for every kind of department, as the type demands. The codes have to occur among
 * the posts, or the user's list of posts comes out empty.
 */
const postOf: Record<Kind, string> = {
  maker: 'P1001',
  provider: 'P2001',
  agent: 'P2002',
  store: 'P3001',
  directStore: 'P3001',
  agentStore: 'P3002',
}

/** The profiles that users have edited. */
const told = new Map<string, UserProfile & { remark?: string }>()

/** The original person. Calls get a copy, so a permanent change has to be made here. */
const personOf = (user: User): Person => personWith('id', user.id)!

export default [
  get<typeof getCurrentUserProfile>('/zentrik-beforesale/staffprofile/getCurrentUserProfile')(
    ({ user }): StaffProfile => ({
      staffName: user.name,
      mobilePhone: user.phone,
      account: user.account,
      orgInfoList: [{ orgCode: user.department.code, orgName: user.department.name }],
      postInfoList: posts.filter(({ postCode }) => postCode === postOf[user.kind]),
    }),
  ),
  post<typeof updateUserBasicInfo>('/vexor-system/zentrik/user/updateUserBasicInfo')(({ user, body }) => {
    // An empty avatar fails before the assignment, so the old picture stays.
    personOf(user).avatar = body.avatar || fail(400, '请选择头像')
  }),
  get<typeof fetchUserProfile>('/system/user/profile')(({ user }): UserProfile => ({
    nickName: user.name,
    email: `${user.account}@zentrik.example`,
    sex: '0',
    ...told.get(user.id),
    phonenumber: user.phone,
  })),
  put<typeof updateUserProfile>('/system/user/profile')(({ user, body }) => {
    const { phonenumber } = body
    if (!phonenumber) fail(400, '手机号码不能为空')
    // Has to come before the two writes below, so that a refused number leaves both the person and
    // the saved profile unchanged.
    checkPhoneIsFree(phonenumber, user.id)
    personOf(user).phone = phonenumber!
    // Replaces the earlier edit as a whole. A field missing from this body falls back to its
    // default, not to the value saved before.
    told.set(user.id, body)
  }),
  put<typeof updatePassword>('/system/user/profile/updatePwd')(({ user, body }) => {
    // The old password is checked first, so a wrong one is reported as wrong even if the new one
    // equals it.
    if (!hasPassword(user, digest(body.oldPassword))) fail(400, '旧密码不正确')
    if (body.oldPassword === body.newPassword) fail(400, '新密码不能与旧密码相同')
    setPassword(user, body.newPassword)
    return ok(null, '修改成功')
  }),
  post<typeof uploadAvatar, { avatarfile?: File }>('/system/user/profile/avatar')(async ({ user, body }) => {
    // The link is set after the file has been stored. If storing fails, the old avatar remains.
    personOf(user).avatar = (await storeFile(body.avatarfile)).link
  }),
]
