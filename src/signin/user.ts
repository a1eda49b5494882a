import { defineStore } from 'pinia'
import { UnreadableReply } from './failure'
import { appsIn, getHomeConfig, type HomeApp } from './homeApps'
import {
  appCenterOf,
  permissionsOf,
  routesOf,
  type ButtonNode,
  type MenuNode,
  type MenuRoute,
  type PermissionMap,
} from './menus'
import { withoutNulls } from './reply'
import { get, RequestError } from './request'
import {
  endSession,
  isSigningIn,
  keepSession,
  renewInTime,
  resumeSession,
  SessionOver,
  signInPage,
  startSession,
  takeInterruptedPage,
} from './session'
import {
  getAccessToken,
  isDraft,
  refreshTokenStorageKey,
  stateEntry,
  storageDelay,
  storage,
  storageKeys,
  tokenStorageKey,
  tokenTimeStorageKey,
} from './storage'
import {
  exchangeWechatCode,
  refreshAccessToken,
  tokensByPassword,
  tokensBySmsCode,
  tokensOfDepartment,
  type PasswordForm,
  type TokenResponse,
  type UserInfo,
} from './tokens'
import { locale, t, type Locale } from '@/locale'
import { emitEvent, onEvent } from '@/shell/events'
import { dropQuestions, toast } from '@/shell/message'
import { isOpen, openPage, relaunch, returnTo } from '@/shell/pages'
import { clearStorage, clearTabStorage, readStorage, writeStorage } from '@/shell/storage'

type LoginType = 'loginByUsername' | 'loginBySmsCode' | 'loginByQrWechat' | 'loginByQrWechatAppPlus'

const sapCodeEntry = 'sapCustomerCode'

const saved = () => ({
  token: getAccessToken(),
  refreshToken: storage.get<string>(storageKeys.refreshToken),
  roles: storage.get<string[]>(storageKeys.roles) || [],
  permission: storage.get<PermissionMap>(storageKeys.permission) || {},
  userInfo: storage.get<UserInfo>(storageKeys.userInfo) || {},
  language: storage.get<Locale>(storageKeys.language),
  /** Undefined until the menus have loaded. */
  routes: storage.get<MenuRoute[]>(storageKeys.routes) || undefined,
  loginType: storage.get<LoginType>(storageKeys.loginType),
  appCenterRoutes: storage.get<MenuNode[]>(storageKeys.appCenterRoutes) || [],
  /** As stored by the backend, in the user's order. Undefined until they have loaded. */
  homeApps: storage.get<HomeApp[]>(storageKeys.homeApps) || undefined,
  userProfile: storage.get<{ staffName?: string; mobilePhone?: string }>(storageKeys.userProfile) || {},
  /** The merchant's customer code, for the settlement pages. */
  sapCustomerCode: readStorage<string>(sapCodeEntry) ?? '',
})

type Keeps = (entry: string) => boolean

/** Storage entries that stay when the user switches to another store: drafts and earlier searches. */
const isPersonal: Keeps = entry => isDraft(entry) || /history|^checked$/i.test(entry)

const seat = ({ user_id, extraInfo }: UserInfo) =>
  [user_id, extraInfo?.merchantDeptCode, extraInfo?.storeDeptCode].join()

/** Registers a function that clears an area's memory of the user. Storage has already been cleared when it runs. */
export const whenUserChanges = (forget: () => void) => onEvent('user changed', forget)

/** Ends what the open pages are doing, and clears what this browser tab remembers of the user. */
function forgetUser() {
  startSession()
  clearTabStorage()
  // its answer would be sent for the next user
  dropQuestions()
  emitEvent('user changed')
}

/** For the end of a sign-in: opens the workbench, or returns to the page on which the session had ended. */
export async function startWork() {
  const page = takeInterruptedPage()
  // on a slow connection, the user may have gone back there themselves
  if (page && !isSigningIn()) return
  await (page && isOpen(page) ? returnTo(page.path, page.query) : relaunch('/pages/index'))
}

let noticeTimer: ReturnType<typeof setInterval> | undefined

/** The signed-in user, with their menus and rights. */
export const useUserStore = defineStore('user', {
  state: () => ({
    ...saved(),
    /** The number of unread notices. */
    noticeCount: 0,
    /** The tab that the to-do page opens next. */
    todoParams: null as { active: string } | null,
  }),

  getters: {
    avatar: state => state.userInfo.avatar,
    name: state => state.userInfo.user_name,
  },

  actions: {
    SET_TOKEN(token: string) {
      this.token = token
      writeStorage(tokenTimeStorageKey, Date.now())
      writeStorage(tokenStorageKey, token)
      storage.set(storageKeys.token, token)
    },
    SET_REFRESH_TOKEN(token: string) {
      this.refreshToken = token
      writeStorage(refreshTokenStorageKey, token)
      storage.set(storageKeys.refreshToken, token)
    },
    SET_USER_INFO(userInfo: UserInfo) {
      this.userInfo = userInfo
      storage.set(storageKeys.userInfo, userInfo)
    },
    /** Adds the fields of another reply. A null means that the reply does not know the field, not that it is empty. */
    ADD_USER_INFO(found?: UserInfo | null) {
      this.SET_USER_INFO({ ...this.userInfo, ...withoutNulls(found ?? {}) })
    },
    SET_ROLES(roles: string[]) {
      this.roles = roles
      storage.set(storageKeys.roles, roles)
    },
    SET_PERMISSION(buttons: ButtonNode[]) {
      this.permission = permissionsOf(buttons)
      storage.set(storageKeys.permission, this.permission)
    },
    SET_ROUTES(menus: MenuNode[]) {
      this.routes = routesOf(menus)
      this.appCenterRoutes = appCenterOf(menus)
      storage.set(storageKeys.appCenterRoutes, this.appCenterRoutes)
      storage.set(storageKeys.routes, this.routes)
    },
    /** Without a value, stores the current language. */
    SET_LANGUAGE(language: Locale = locale.value) {
      this.language = language
      storage.set(storageKeys.language, language)
    },
    SET_LOGIN_TYPE(type: LoginType | '') {
      this.loginType = type
      storage.set(storageKeys.loginType, type)
    },
    SET_HOME_APPS(apps: HomeApp[]) {
      this.homeApps = apps
      storage.set(storageKeys.homeApps, apps)
    },
    SET_SAP_CODE(code: string) {
      this.sapCustomerCode = code
      writeStorage(sapCodeEntry, code)
    },
    SET_NOTICE_COUNT(count: number) {
      this.noticeCount = count
    },
    SET_TODO_PARAMS(params: { active: string }) {
      this.todoParams = params
    },
    CLEAR_TODO_PARAMS() {
      this.todoParams = null
    },

    async Login(form: PasswordForm) {
      await this.signIn(await tokensByPassword(form), 'loginByUsername')
    },
    async LoginBySmsCode({ phone, smsCode }: { phone: string; smsCode: string }) {
      return this.signIn(await tokensBySmsCode(phone, smsCode), 'loginBySmsCode')
    },
    /** Signs in from the page that the messenger opens. */
    async loginByQrWechat(authorisation: { code: string; state: string }) {
      return this.signIn(await exchangeWechatCode(authorisation), 'loginByQrWechat')
    },
    /** Signs in through the messenger app on the phone. */
    async loginByQrWechatAppPlus(authorisation: { code: string; state: string }) {
      return this.signIn(await exchangeWechatCode(authorisation), 'loginByQrWechatAppPlus')
    },
    /**
     * Switches to another of the user's stores or merchants. Clears the data of the old one, but not drafts and
     * searches.
     */
    async switchAccount({ deptId, account }: { deptId: string; account: string }) {
      const reply = await tokensOfDepartment(deptId, account)
      const { loginType } = this
      this.clearAllLocalData(isPersonal)
      return this.enter(reply, loginType)
    },

    /** Whoever has not signed out goes on with their open pages and drafts. Others find nothing of them. */
    async signIn(issued: TokenResponse, loginType: LoginType) {
      const reply = await this.backToSeat(issued)
      const keeps: Keeps = entry => entry === 'checked'
      if (seat(reply) !== seat(this.userInfo)) this.clearAllLocalData(keeps)
      // another browser tab has stored somebody else's
      else if (this.isReplaced()) clearStorage(keeps)
      return this.enter(reply, loginType)
    },
    async enter(reply: TokenResponse, loginType: LoginType | '') {
      this.SET_TOKEN(reply.access_token)
      this.SET_REFRESH_TOKEN(reply.refresh_token ?? '')
      this.SET_USER_INFO(reply)
      this.SET_LANGUAGE()
      this.SET_LOGIN_TYPE(loginType)
      resumeSession()
      void this.FetchHomeApps().catch(() => undefined)
      // the user is signed in even without menus; the workbench can load them again
      await this.GetMenuAndButtons().catch(() => undefined)
      void this.FetchSystemUserInfo()
      return reply
    },

    /**
     * A sign-in leads to the user's first store. If their session has ended in another one, it takes them back there.
     */
    async backToSeat(reply: TokenResponse) {
      const { user_id, account = '', extraInfo } = this.userInfo
      const deptId = extraInfo?.storeDeptId || extraInfo?.merchantDeptId
      if (reply.user_id !== user_id || seat(reply) === seat(this.userInfo) || !deptId) return reply
      return tokensOfDepartment(deptId, account, reply.access_token).catch((error: RequestError) => {
        // only a refusal means that they no longer work there; otherwise they can try again
        if (!error.reply) throw error
        return reply
      })
    },

    /** Renews the tokens before they expire. Resolves at once if another renewal has just done so. */
    RefreshToken(): Promise<void> {
      return renewInTime(this.token)
    },
    async renewTokens(refusedToken: string) {
      if (this.isReplaced()) throw new SessionOver()
      const stored = getAccessToken()
      if (stored && stored !== refusedToken) return this.readStored()
      const refreshToken = readStorage<string>(refreshTokenStorageKey)
      if (!refreshToken) throw new SessionOver()
      try {
        const reply = await refreshAccessToken(refreshToken)
        this.SET_TOKEN(reply.access_token)
        this.SET_REFRESH_TOKEN(reply.refresh_token || refreshToken)
        this.ADD_USER_INFO(reply)
      } catch (error) {
        // the user has signed in again meanwhile
        if (getAccessToken() && getAccessToken() !== stored) return
        // a lost connection or a gateway does not end the session
        const { code, message, reply } = error as RequestError
        if (!code || error instanceof UnreadableReply || [502, 503, 504].includes(code)) throw error
        throw new SessionOver(reply ? message : undefined, [400, 401, 403].includes(code))
      }
      void this.GetMenuAndButtons().catch(() => undefined)
      void this.FetchSystemUserInfo()
    },
    /** Whether another browser tab has signed in somebody else, or for another store, or has signed the user out. */
    isReplaced() {
      return seat(saved().userInfo) !== seat(this.userInfo)
    },
    hasMoved() {
      return this.isReplaced() && !!getAccessToken()
    },
    readStored() {
      this.$patch(state => void Object.assign(state, saved()))
    },
    /** Called when another browser tab has renewed the tokens, or has signed a user in or out. */
    followStorage() {
      if (this.isReplaced()) return void endSession(t('common.sessionInvalid'))
      const hasNewTokens = getAccessToken() !== this.token
      this.readStored()
      if (!hasNewTokens) return
      resumeSession()
      if (isSigningIn()) void startWork()
    },
    /** Goes on as the user, or for the store, of another browser tab. */
    followOther() {
      this.readStored()
      forgetUser()
      void relaunch('/pages/index')
    },

    async GetMenuAndButtons() {
      const options = { background: true }
      const loadButtons = async () => {
        const { data } = await get<ButtonNode[]>('/vexor-system/menu/buttons', {}, options)
        this.SET_PERMISSION(data ?? [])
      }
      const loadMenus = async () => {
        const { data: tops } = await get<{ id: string }[]>('/vexor-system/menu/top-menu', {}, options)
        if (!tops?.length) return this.SET_ROUTES([])
        const query = { topMenuId: tops[0]!.id }
        const { data } = await get<MenuNode[]>('/vexor-system/menu/routes', query, options)
        this.SET_ROUTES(data ?? [])
      }
      await Promise.all([loadButtons(), loadMenus()])
    },
    async FetchHomeApps() {
      const { data } = await getHomeConfig()
      this.SET_HOME_APPS(appsIn(data?.appsJson))
    },
    async FetchSystemUserInfo() {
      type Reply = UserInfo & { data?: UserInfo }
      try {
        const { data } = await get<Reply>('/vexor-system/user/info', {}, { background: true })
        this.ADD_USER_INFO(data?.data ?? data)
      } catch {
        // the record that came with the tokens has enough data about the user
      }
    },

    async fetchMsgStatistic() {
      try {
        const reply = await get<number>('/vexor-resource/message/statistic', {}, { background: true })
        if (reply.success) this.SET_NOTICE_COUNT(reply.data ?? this.noticeCount)
      } catch {
        // the next attempt follows in a minute
      }
    },
    startNoticeCountTimer() {
      this.clearNoticeCountTimer()
      void this.fetchMsgStatistic()
      noticeTimer = setInterval(() => void this.fetchMsgStatistic(), 60_000)
    },
    clearNoticeCountTimer() {
      clearInterval(noticeTimer)
    },

    /** Always succeeds. The caller opens the next page. */
    async LogOut() {
      await get('/vexor-auth/oauth/logout', {}, { background: true }).catch(() => undefined)
      this.clearAllLocalData()
    },
    /** Signs the user out, because the server no longer accepts them, or follows another browser tab. */
    LogOut_401(message: string) {
      if (this.isReplaced()) return this.followOther()
      this.clearAllLocalData()
      void relaunch(signInPage)
      toast(message)
    },
    /** Keeps the open pages and what is stored, in case the same user signs in again. */
    async signInAgain() {
      if (this.hasMoved()) this.followOther()
      else if (!isSigningIn()) await openPage(signInPage)
    },
    clearAllLocalData(keeps?: Keeps) {
      this.clearNoticeCountTimer()
      clearStorage(keeps)
      this.$reset()
      forgetUser()
    },
  },
})

keepSession({
  renew: refusedToken => useUserStore().renewTokens(refusedToken),
  end: message => useUserStore().LogOut_401(message),
  question: () => t(useUserStore().hasMoved() ? 'app.logIn.moved' : 'common.sessionExpired'),
  signInAgain: () => useUserStore().signInAgain(),
})

// Another browser tab stores its changes one by one, so this waits for the last.
let following: ReturnType<typeof setTimeout> | undefined
addEventListener('storage', ({ key }) => {
  if (key !== stateEntry) return
  clearTimeout(following)
  following = setTimeout(() => useUserStore().followStorage(), storageDelay)
})
