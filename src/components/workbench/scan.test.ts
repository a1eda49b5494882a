/*
 * Sends scanned texts through `handleScanned`, with the backend, the messages and the pages
 * replaced, and checks what a merchant is told. The message functions and `openPage` share one
 * spy, so a case also fails if something more is said or a page opens. `t` returns its key, which
 * is why most expected words are keys.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { fetchScanCodeResult } from '@/api/external'
import { handleScanned } from './scan'

/**
 * Hoisted, because the mock factories run before the other constants of the module exist.
 */
const said = vi.hoisted(() => vi.fn())
vi.mock('@/api/external')
vi.mock('@/locale', () => ({ t: (key: string) => key }))
vi.mock('@/shell/message', () => ({
  alert: said,
  // Resolves as if the user had agreed, so a sign-in goes on to the request.
  confirm: async () => {},
  toast: said,
  toastError: said,
  toastSuccess: said,
}))
vi.mock('@/shell/pages', () => ({ openPage: said, topPage: {} }))
vi.mock('@/signin/currentUser', () => ({ useCurrentUser: () => ({ isMerchant: { value: true } }) }))

beforeEach(() => void vi.resetAllMocks())

/**
 * `%26` stands for `&`, which would split the query if it were sent on unencoded.
 */
const signIn = 'x?scene=zentrik_app_qrcode_for_login&qrCode=a%26b'
const coupon = { scene: 3, phase: 'O2O_ORDER_PRECHECK' }

test.each([
  [signIn, { code: 200, success: true }, 'index.loginSuccessWait'],
  [signIn, { code: 500, success: true }, 'app.logIn.failed'],
  [signIn, { code: 500, message: '已过期', data: { message: '无效' } }, '已过期'],
  ['?scene=zentrik_app_qrcode_for_login', {}, 'index.qrParamMissing'],
  ['QM1', { success: true, data: coupon }, 'index.switchToStoreForVerify'],
  [
    'YD1',
    { success: true, data: { scene: '4', message: '在途' } },
    '【index.waybillindex.recogSuccess】在途',
  ],
  ['XX1', { success: false, msg: '无法识别' }, '【index.recogFail】无法识别'],
])('%s, answered with %j, tells a merchant: %s', async (text, reply, words) => {
  vi.mocked(fetchScanCodeResult).mockResolvedValue(reply as never)
  await handleScanned(text)
  // Compares first arguments only, since `alert` is also given a title.
  expect(said.mock.calls.map(([first]) => first)).toEqual([words])
})

test('the code of a sign-in reaches the backend whole', async () => {
  vi.mocked(fetchScanCodeResult).mockResolvedValue({ code: 200, success: true } as never)
  await handleScanned(signIn)
  expect(fetchScanCodeResult).toHaveBeenCalledWith(
    'qrCode=a%26b&scene=zentrik_app_qrcode_for_login&qrCodeStatus=2',
  )
})
