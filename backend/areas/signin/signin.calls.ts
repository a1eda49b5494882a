import { randomUUID } from 'node:crypto'
import type {
  checkPuzzle,
  fetchAppDownloadUrl,
  fetchPuzzle,
  fetchVersionInfo,
  resetPasswordByMobile,
  sendSmsCode,
  VersionInfo,
} from '@/api/entry'
import type { fetchDeptAccountList } from '@/api/system'
import type { TokenResponse, UserInfo } from '@/signin/tokens'
import { bare, fail, get, ok, openTo, post } from '../../kit/calls'
import { personWith } from '../../world/accounts'
import { asUser, hasPassword, setPassword, type Department, type Person, type User } from '../../world/people'
import { isSolved, newPuzzle } from './puzzle'
import { issue, read, revoke } from '../../kit/tokens'

type Params = Record<string, string>

/** The code in all SMS messages of the sample backend. */
const smsCode = '123456'

const zentrikType = { maker: '1', provider: '2', agent: '2', store: '3', agentStore: '3', directStore: '3' }

/** The record with the tokens. It is the only reply that is not an `ApiResult`. */
function tokens(person: Person, department = person.departments[0], session: string = randomUUID()) {
  const { kind, merchant, store } = asUser(person, department, session)
  const claims = { person: person.id, department: department.id, session }
  const record: TokenResponse = {
    access_token: issue({ ...claims, use: 'access' }),
    refresh_token: issue({ ...claims, use: 'refresh' }),
    account: person.account,
    user_name: person.name,
    user_id: person.id,
    avatar: person.avatar,
    extraInfo: {
      zentrikType: zentrikType[kind],
      directTrain: kind === 'directStore' ? '1' : '0',
      deptCode: department.code,
      merchantDeptId: merchant?.id,
      merchantDeptCode: merchant?.code,
      merchantDeptName: merchant?.name,
      storeDeptId: store?.id,
      storeDeptCode: store?.code,
      storeDeptName: store?.name,
      phone: person.phone,
    },
  }
  return bare(record)
}

/** The person with this phone number, if the code is correct. */
function personByCode(phone: string, code: string) {
  const person = personWith('phone', phone)
  return person && code === smsCode ? person : fail(400, '验证码错误或已过期')
}

const grants: Record<string, (params: Params, signedIn: () => User) => ReturnType<typeof tokens>> = {
  password({ account, password }) {
    const person = personWith('account', account)
    return person && hasPassword(person, password) ? tokens(person) : fail(401, '账号或密码错误')
  },
  mobile: params => tokens(personByCode(params.mobile, params.smsCode)),
  refresh_token(params) {
    const claims = read(params.refresh_token ?? '', 'refresh') ?? fail(401, '登录状态已过期，请重新登录')
    const person = personWith('id', claims.person) ?? fail(401, '登录状态已过期，请重新登录')
    return tokens(person, departmentOf(person, claims.department), claims.session)
  },
  switch({ dept_id, account }, signedIn) {
    const user = signedIn()
    if (account !== user.account) fail(400, '账号与当前登录人不符')
    return tokens(user, departmentOf(user, dept_id), user.session)
  },
}

const departmentOf = (person: Person, id: string): Department =>
  person.departments.find(one => one.id === id) ?? fail(400, '您没有该门店或客户的账号')

const packagePath = '/oss/app/zentrik.apk'

/** Calls that need no sign-in. */
const signIn = openTo('app', [
  post<TokenResponse, Params>('/vexor-auth/oauth/token')(call => {
    const params = { ...call.query, ...call.body }
    const grant = grants[params.grant_type] ?? fail(400, '不支持的登录方式')
    return grant(params, () => call.user)
  }),
  // The messenger would identify the user by the code. Here the code contains the account: "messenger-maker" signs in
  // the maker's staff.
  post<TokenResponse, Params>('/vexor-auth/oauth/messenger-login')(({ body }) =>
    tokens(personWith('account', body.code?.replace('messenger-', '')) ?? fail(400, '授权码无效或已过期')),
  ),
  post<typeof resetPasswordByMobile, Params>('/vexor-auth/oauth/reset-password-by-mobile')(({ body }) => {
    setPassword(personByCode(body.mobile, body.code), body.password || fail(400, '请输入新密码'))
    return ok(null, '密码重置成功')
  }),
  post<typeof sendSmsCode, Params>('/vexor-resource/sms/endpoint/send-code')(({ body }) =>
    personWith('phone', body.phone) ? ok(null, '验证码已发送，请注意查收') : fail(400, '该手机号未注册'),
  ),
  get<typeof fetchPuzzle>('/vexor-system/captcha/get')(() => newPuzzle()),
  post<typeof checkPuzzle>('/vexor-system/captcha/check')(({ body }) =>
    isSolved(body.token, body.left) ? ok() : fail(400, '验证失败，请重试'),
  ),
  // on other phones, the app runs in the browser
  get<typeof fetchAppDownloadUrl>('/vexor-system/system/application/publish/getDownloadUrl')(
    ({ query, origin }) => (query.scene === 'SCENE_ANDROID' ? origin + packagePath : `${origin}/`),
  ),
])

const download = openTo('browser', [
  get<Response>(packagePath)(() => {
    const headers = {
      'content-type': 'application/vnd.android.package-archive',
      'content-disposition': 'attachment; filename="zentrik.apk"',
    }
    return new Response('A sample: there is nothing to install in it.', { headers })
  }),
])

export default [
  ...signIn,
  ...download,
  get<void>('/vexor-auth/oauth/logout')(({ user }) => void revoke(user.session)),
  get<UserInfo>('/vexor-system/user/info')(({ user }): UserInfo => ({
    account: user.account,
    realName: user.name,
    phone: user.phone,
    avatar: user.avatar,
  })),
  get<typeof fetchDeptAccountList>('/vexor-system/zentrik/user/deptAccountList')(({ user }) =>
    user.departments.map(one => ({
      deptId: one.id,
      deptCode: one.code,
      deptName: one.name,
      showName: one.name,
      parentDeptName: one.merchant?.name ?? '',
      account: user.account,
      current: one.id === user.department.id,
    })),
  ),
  get<typeof fetchVersionInfo>('/vexor-system/system/application/publish/versionInfo')(
    ({ query }): VersionInfo => ({
      // only versions before 1.0 need an update
      needUpdate: query.clientVersion?.startsWith('0.') ? 1 : 0,
      currentVersion: '1.1.49',
      updateMode: '2',
      downLoadUrl: 'https://download.zentrik.example/zentrik.apk',
      upgradeComment: '<p>1. 备件下单更快</p><p>2. 修复已知问题</p>',
    }),
  ),
]
