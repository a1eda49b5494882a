/** The ways to sign in. Each returns the same record with the tokens and the user. */
import { tell } from './failure'
import { exchange, RequestError, type RequestOptions } from './request'
import { config } from '@/config'
import { t } from '@/locale'

/** The merchant and store that the user works for at the moment. */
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

/** The last token record, merged with the user information. */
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

/** Hashes a password. The hash function is loaded on demand. */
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

/** Signs in with an authorisation from the enterprise messenger. */
export const exchangeWechatCode = (authorisation: { code: string; state: string }) =>
  fetchTokens({ url: config.paths.messengerLogin, isToken: false, data: authorisation }, true)

/** Signs the user in for another of their departments. `token`: it was just issued and is not stored yet. */
export const tokensOfDepartment = (deptId: string, account: string, token = '') =>
  fetchTokens(
    {
      isToken: !token,
      headers: { 'Tenant-Id': tenantId, ...(token && { 'Vexor-Auth': `bearer ${token}` }) },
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

/** Fails if the reply has no tokens, even with a success code. */
async function fetchTokens(options: Partial<RequestOptions>, renewable = false): Promise<TokenResponse> {
  const reply = await exchange<TokenResponse & { msg?: string }>({
    url: '/vexor-auth/oauth/token',
    method: 'POST',
    ...options,
  })
  if (reply.access_token && (reply.refresh_token || !renewable)) return reply
  const error = new RequestError(500, reply.msg || t('app.logIn.failed'))
  if (!options.background) tell(error)
  throw error
}
