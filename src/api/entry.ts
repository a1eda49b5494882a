import { config } from '@/config'
import { get, post } from '@/signin/request'

/** Calls that need no sign-in, and the check for a new version of the app. */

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

/** Fails if the piece is in the wrong place. Each puzzle can be tried only once. */
export const checkPuzzle = (answer: { token: string; left: number }) =>
  post<null>(config.paths.captchaCheck, answer)

/** The purpose of an SMS code: "01" sign-in, "02" new password. */
export type SmsPurpose = '01' | '02'

export const sendSmsCode = (phone: string, purpose: SmsPurpose) =>
  post<null>(config.paths.smsCode, { phone, purpose })

export const resetPasswordByMobile = (mobile: string, code: string, password: string) =>
  post<null>('/vexor-auth/oauth/reset-password-by-mobile', { mobile, code, password })

/** The address of the app's package for a platform, "SCENE_IOS" or "SCENE_ANDROID". */
export const fetchAppDownloadUrl = (scene = 'SCENE_IOS') =>
  get<string>('/vexor-system/system/application/publish/getDownloadUrl', { scene })

export interface VersionInfo {
  needUpdate: number
  currentVersion: string
  /** "1" for a patch of the installed app; otherwise a full package. */
  updateMode: string
  downLoadUrl: string
  /** The release notes, as HTML. */
  upgradeComment: string
}

export const fetchVersionInfo = (params: { clientVersion: string; clientType: 0 | 1 | 2 }) =>
  get<VersionInfo>('/vexor-system/system/application/publish/versionInfo', params, { background: true })
