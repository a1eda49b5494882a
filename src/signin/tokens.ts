/** The ways to be signed in: each ends with the same record of tokens and user. */
import { tell } from './failure'
import { exchange, RequestError, type RequestOptions } from './request'
import { config } from '@/app/config'
import { t } from '@/locale'

/** The merchant and store that somebody is signed in for. */
export interface ExtraInfo {
  /** "1" maker's staff, "2" merchant (service provider or agent), "3" store. */
  zentrikType?: string
  /** "1" for a store that the maker supplies directly. */
  directTrain?: string
  deptCode?: string
  merchantDeptId?: string
  merchantDeptCode?: string
  merchantDeptName?: string
  storeDeptId?: string
  storeDeptCode?: string
  storeDeptName?: string
  phone?: string
}

/** The last token record, with the fields of the user information laid over it. */
export interface UserInfo {
  user_id?: string
  account?: string
  user_name?: string
  avatar?: string
  extraInfo?: ExtraInfo
  realName?: string
  nickname?: string
  phone?: string
  mobilePhone?: string
  user_phone?: string
  userPhone?: string
  mobile?: string
  telephone?: string
  tel?: string
}

export interface TokenResponse extends UserInfo {
  access_token: string
  refresh_token?: string
}

const tenantId = '000000'

/** Hashes a password. The digest's code is loaded only with the pages that ask for one. */
export async function hashPassword(password: string) {
  const [{ sha256 }, { bytesToHex, utf8ToBytes }] = await Promise.all([
    import('@noble/hashes/sha2.js'),
    import('@noble/hashes/utils.js'),
  ])
  return bytesToHex(sha256(utf8ToBytes(password)))
}

export interface PasswordForm {
  username: string
  password: string
  type: string
  tenantId: string
}

export const tokensByPassword = async ({ username, password, type, tenantId }: PasswordForm) =>
  fetchTokens({
    isToken: false,
    headers: { 'Tenant-Id': tenantId },
    params: {
      grant_type: 'password',
      tenantId,
      account: username.trim(),
      password: await hashPassword(password),
      scope: 'all',
      type,
    },
  })

export const tokensBySmsCode = (mobile: string, smsCode: string) =>
  fetchTokens({
    isToken: false,
    headers: { 'Tenant-Id': tenantId },
    params: { grant_type: 'mobile', tenantId, mobile, smsCode, scope: 'all', type: 'account' },
  })

/** The enterprise messenger answers for the user. */
export const exchangeWechatCode = (authorisation: { code: string; state: string }) =>
  fetchTokens({ url: config.paths.messengerLogin, isToken: false, data: authorisation }, true)

/** The signed-in person goes on in another department. */
export const tokensOfDepartment = (deptId: string, account: string) =>
  fetchTokens(
    {
      headers: { 'Tenant-Id': tenantId },
      params: { tenantId, dept_id: deptId, account, grant_type: 'switch' },
    },
    true,
  )

export const refreshAccessToken = (refreshToken: string) =>
  fetchTokens({
    isToken: false,
    background: true,
    headers: { 'Tenant-Id': tenantId, 'Content-Type': 'application/x-www-form-urlencoded' },
    data: new URLSearchParams({
      tenantId,
      refresh_token: refreshToken,
      grant_type: 'refresh_token',
      scope: 'all',
    }).toString(),
  })

/** A reply without tokens is a failure, however friendly it looks. */
async function fetchTokens(options: Partial<RequestOptions>, renewable = false): Promise<TokenResponse> {
  const reply = await exchange<TokenResponse & { msg?: string }>({
    url: '/vexor-auth/oauth/token',
    method: 'POST',
    ...options,
  })
  if (reply.access_token && (reply.refresh_token || !renewable)) return reply
  const error = new RequestError(500, reply.msg || t('index.loginFail'))
  if (!options.background) tell(error)
  throw error
}
