/** The workbench's scanner, and what it does with a code. */
import { fetchScanCodeResult } from '@/api/external'
import { t } from '@/locale'
import { parseAddress } from '@/shell/address'
import { alert, Cancelled, confirm, toast, toastError, toastSuccess } from '@/shell/message'
import { openPage } from '@/shell/pages'
import { scanCodeWithHint } from '@/shell/scanner'
import { useCurrentUser } from '@/signin/currentUser'
import { sameCode } from '@/utils/sameCode'
import { platformAddress } from '@/utils/storePlatform'

/**
 * Recognises a sign-in code, and is sent back to the backend along with it.
 */
const signInScene = 'zentrik_app_qrcode_for_login'

/** For `.catch`: also says something when the user has cancelled. */
const ifCancelled = (text: string) => (error: unknown) => {
  // The error is thrown again in both cases, so the caller stops; other errors get no toast here.
  if (error instanceof Cancelled) toast(t(text))
  throw error
}

/**
 * The catch covers the scanner alone. A cancelled question inside `handleScanned` therefore does
 * not bring up 'index.scanFail' as well.
 */
export const scan = async () =>
  handleScanned(await scanCodeWithHint(t('app.couponHint')).catch(ifCancelled('index.scanFail')))

/**
 * Tries a sign-in code first, then an address of the store platform, and leaves the rest to the
 * backend. An empty text ends without a message.
 */
export async function handleScanned(text: string) {
  if (!text) return
  const { scene, qrCode = '' } = parseAddress(text).query
  // The scene counts anywhere in the text, even if it was not parsed as a parameter. `qrCode` is
  // then '' and the user is told that it is missing.
  if (text.includes(signInScene) || scene === signInScene) return authoriseSignIn(qrCode)
  const address = platformAddress(text)
  if (address) await openPage('/pages/webviewPage/index', { url: address })
  else await recognise(text)
}

/** Signs in another device, which shows this code. */
async function authoriseSignIn(qrCode: string) {
  if (!qrCode) return toast(t('index.qrParamMissing'))
  const wording = {
    title: t('common.tips'),
    cancelText: t('index.cancel'),
    confirmText: t('index.ok'),
  }
  // A cancel throws here, so no request is sent.
  await confirm(t('index.askAuthLogin'), wording).catch(ifCancelled('index.cancelLogin'))
  // Parsing has decoded the code, so it is encoded again: `a%26b` is read as `a&b` and leaves as
  // `a%26b`.
  const { code, success, msg, message, data } = await fetchScanCodeResult(
    `qrCode=${encodeURIComponent(qrCode)}&scene=${signInScene}&qrCodeStatus=2`,
  )
  // Both are needed: `success` with code 500 is still a failure.
  if (success && code === 200) toastSuccess(t('index.loginSuccessWait'))
  else toastError(msg || message || data?.message || t('app.logIn.failed'))
}

/**
 * Looked up by `String(scene)`, so 4 and '4' find the same label.
 */
const scenes: Record<string, string> = {
  2: 'index.voucher',
  3: 'index.order',
  4: 'index.waybill',
  5: 'index.box',
}

async function recognise(text: string) {
  const { success, msg, data } = await fetchScanCodeResult(text)
  // A coupon needs both the scene and the phase; other orders of scene 3 just get the message
  // below.
  const isCoupon = sameCode(data?.scene, '3') && data?.phase === 'O2O_ORDER_PRECHECK'
  if (success && isCoupon) {
    if (useCurrentUser().isMerchant.value) return alert(t('index.switchToStoreForVerify'), t('common.tips'))
    const coupon = { couponCode: text, tabFrom: 15 }
    return openPage('/pages/order-management/o2o-order/detail/index', coupon)
  }
  const label = scenes[String(data?.scene)]
  const result = t(success ? 'index.recogSuccess' : 'index.recogFail')
  // Scene '4' with the message '在途' gives 【index.waybillindex.recogSuccess】在途 when keys stand in
  // for texts. An unknown scene has no label, and without `data` the reply's own `msg` is shown.
  await alert(`【${label ? t(label) : ''}${result}】${(data ? data.message : msg) ?? ''}`, t('common.tips'))
}
