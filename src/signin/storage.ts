/** The part of the sign-in state that is stored on the phone. */
import { config } from '@/config'
import type { Locale } from '@/locale'
import { readStorage, removeStorage, storedKeys, writeStorage } from '@/shell/storage'

export const stateEntry = 'storage_data'

/** The time until a browser tab sees the values that another tab has stored, in milliseconds. */
export const storageDelay = 100

/** The fields of the stored record. */
export const storageKeys = {
  roles: 'zentrik_roles',
  permission: 'zentrik_permission',
  userInfo: 'zentrik_user_info',
  token: 'zentrik_token',
  refreshToken: 'zentrik_refresh_token',
  language: 'zentrik_language',
  routes: 'zentrik_routes',
  loginType: 'zentrik_login_type',
  appCenterRoutes: 'zentrik_app_center_routes',
  homeApps: 'zentrik_home_apps',
  userProfile: 'zentrik_user_profile',
} as const

type StorageKey = (typeof storageKeys)[keyof typeof storageKeys]
type Stored = Partial<Record<StorageKey, unknown>>

const read = () => readStorage<Stored>(stateEntry) ?? {}

export const storage = {
  set: (key: StorageKey, value: unknown) => writeStorage(stateEntry, { ...read(), [key]: value }),
  /** An empty text if there is no value. */
  get: <T>(key: StorageKey) => (read()[key] || '') as T | '',
  remove(key: StorageKey) {
    const { [key]: _, ...rest } = read()
    writeStorage(stateEntry, rest)
  },
  clean: () => removeStorage(stateEntry),
}

/** Whether the entry holds what the user has not sent yet. */
export const isDraft = (entry: string) => /draft|forecast-submission/i.test(entry)
/** An emptied draft may have left an empty list. */
export const hasDrafts = () =>
  storedKeys().some(entry => isDraft(entry) && Object.keys(readStorage<object>(entry) ?? {}).length > 0)

// Not in the record above, because every call and every navigation reads the token.
export const tokenStorageKey = 'App-Token'
/** When the access token was stored, in milliseconds. */
export const tokenTimeStorageKey = 'App-TokenTime'
export const refreshTokenStorageKey = 'App-RefreshToken'

/** Empty if nobody is signed in. */
export const getAccessToken = () => readStorage<string>(tokenStorageKey) || ''

/** Tokens are renewed this many milliseconds before they expire. */
const early = 120_000

/** The time until the tokens should be renewed, in milliseconds. */
export const timeToRenewal = () =>
  (readStorage<number>(tokenTimeStorageKey) ?? 0) + config.appInfo.tokenTime * 1000 - early - Date.now()

/** The language at the start: the user's last choice, or else the phone's. */
export function detectLocale(): Locale {
  const chosen = storage.get<Locale>(storageKeys.language)
  if (chosen) return chosen
  return navigator.language?.startsWith('en') ? 'en-US' : 'zh-CN'
}
