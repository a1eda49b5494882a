import { config } from '@/app/config'
import { get, post } from '@/signin/request'

/** What may be asked before anybody is signed in, and whether the app itself is up to date. */

export interface Puzzle {
  token: string
  /** Pictures as data addresses, and their sizes in pixels. */
  background: string
  width: number
  height: number
  piece: string
  pieceSize: number
  pieceTop: number
}

export const fetchPuzzle = () => get<Puzzle>(config.paths.captchaGet)

/** Refused when the piece is not in its place; every puzzle can be tried once. */
export const checkPuzzle = (answer: { token: string; left: number }) =>
  post<null>(config.paths.captchaCheck, answer)

/** What the code in a short message is for: "01" signing in, "02" a new password. */
export type SmsPurpose = '01' | '02'

export const sendSmsCode = (phone: string, purpose: SmsPurpose) =>
  post<null>(config.paths.smsCode, { phone, purpose })

export const resetPasswordByMobile = (mobile: string, code: string, password: string) =>
  post<null>('/vexor-auth/oauth/reset-password-by-mobile', { mobile, code, password })

/** The address of the installation package for a platform, "SCENE_IOS" or "SCENE_ANDROID". */
export const fetchAppDownloadUrl = (scene = 'SCENE_IOS') =>
  get<string>('/vexor-system/system/application/publish/getDownloadUrl', { scene })

export interface VersionInfo {
  needUpdate: number
  currentVersion: string
  /** "1": a patch of the installed app; else a whole package. */
  updateMode: string
  downLoadUrl: string
  /** Release notes, as markup. */
  upgradeComment: string
}

export const fetchVersionInfo = (params: { clientVersion: string; clientType: 0 | 1 | 2 }) =>
  get<VersionInfo>('/vexor-system/system/application/publish/versionInfo', params, { background: true })
