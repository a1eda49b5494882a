import { computed, ref, watch } from 'vue'
import AddItemModal from './AddItemModal.vue'
import { isOpen, verificationOf } from './coupon'
import { couponListPath } from '../paths'
import { fetchO2oVerifyDetail, verifyO2oCoupon, type CouponVehicle } from '@/api/coupons'
import { readAccounts } from '@/components/daily/accounts'
import { recordOf } from '@/components/daily/storedRecord'
import { t } from '@/locale'
import { confirm, decide, toastError, toastSuccess } from '@/shell/message'
import { usePage } from '@/shell/page'
import { goBack, returnTo, topPage } from '@/shell/pages'
import { openSheet } from '@/shell/sheets'
import { sameCode } from '@/utils/sameCode'
import { useLatest } from '@/utils/useLatest'
import { useSubmit } from '@/utils/useSubmit'
import { gotNoAnswer, noneIfRefused, useWrite } from '@/utils/useWrite'

const noVehicle: CouponVehicle = { vehicleSn: '', color: '', productName: '', skuId: '', model: '' }

/**
 * An order with coupons. Opened by its number, it is read-only. Opened by a scanned code, that coupon can be verified.
 */
export function useCoupon() {
  const page = usePage()
  const { couponCode = '', orderNo = '', tabFrom = '' } = page?.query ?? {}
  const write = useWrite()

  const byNumber = (number: string) =>
    recordOf(fetchO2oVerifyDetail({ orderNo: number, couponCode: '', tabFrom }))
  let known = orderNo
  const hasVerified = ref(false)
  /** Why the backend no longer accepts the code. */
  let refusal: string | undefined
  const order = useLatest(
    async () => {
      if (known && (orderNo || hasVerified.value)) return byNumber(known)
      const byCode = recordOf(fetchO2oVerifyDetail({ couponCode, orderNo: '' }))
      if (!known) return byCode
      refusal = undefined
      // a used coupon can only be found by its order
      const found = await byCode.catch((error: Error) => {
        refusal = error.message
        return noneIfRefused(error)
      })
      return found ?? byNumber(known)
    },
    found => (known = found.orderNo || known),
  )
  if (couponCode || orderNo) void order.load()
  else order.state = 'ready'

  // A refusal is final, so the page closes after the user has read it. After a network failure, the user can retry.
  watch(
    () => order.state === 'failed' && order.error?.code && !gotNoAnswer(order.error),
    async (refused, _before, onCleanup) => {
      onCleanup(() => (refused = false))
      await new Promise(resolve => setTimeout(resolve, 2000))
      if (refused && page === topPage.value) await goBack()
    },
  )

  const verification = computed(() =>
    orderNo || hasVerified.value ? undefined : verificationOf(order.data, couponCode),
  )
  // the verified tab does not include a coupon that still has to be verified
  const countedFor = computed(() => (verification.value ? '' : tabFrom))
  const accountsAtStart = orderNo ? undefined : readAccounts()

  /** Users with several accounts may be signed in for another store than the one they are in. */
  async function isRightStore(vehicle?: CouponVehicle) {
    const accounts = (await accountsAtStart) ?? (await readAccounts())
    if (!accounts && !vehicle) {
      toastError(t('orderDetail.messages.getStoreInfoFailed'))
      return false
    }
    if (!accounts || accounts.length < 2) return true
    const storeName = accounts.find(({ current }) => current)?.showName ?? ''
    const isRight = await decide(t('orderDetail.confirmVerifyMessage', { storeName }), {
      icon: 'warning',
      cancelText: t('orderDetail.modal.returnModify'),
    })
    if (isRight) return true
    await returnTo(couponListPath)
    return false
  }

  const verify = useSubmit(async (vehicle?: CouponVehicle) => {
    const { couponCode, detailId } = verification.value ?? {}
    if (!couponCode || !(await isRightStore(vehicle))) return
    const items = () => order.data!.orderDetailVoList ?? []
    /** The coupon's item once the coupon has been verified. */
    const verified = () => items().find(one => one.detailId === detailId && sameCode(one.verifyStatus, 10))
    const left = await write(
      verifyO2oCoupon,
      { couponCode, ...(vehicle ?? noVehicle) },
      {
        key: `verify ${couponCode}`,
        // a colleague may have scanned the same code
        over: order,
        open: () => verification.value?.couponCode === couponCode,
        closed: async () => (verified() ? t('orderDetail.messages.verifiedBefore') : refusal),
        // only the vehicle tells who has verified a coupon, and the goods must not be handed over twice
        arrived: () =>
          !!vehicle &&
          verified()?.vehicleSn === vehicle.vehicleSn && { toBeVerifyCount: items().filter(isOpen).length },
      },
    )
    hasVerified.value = true
    void order.retry()
    const count = Number(left?.toBeVerifyCount)
    if (!(count > 0)) return toastSuccess(t('orderDetail.verifySuccess'))
    await confirm(t('orderDetail.verifyCompleteModal.message', { count }), {
      icon: 'success',
      title: t('orderDetail.verifyCompleteModal.title'),
      confirmText: t('orderDetail.verifyCompleteModal.continueVerify'),
    })
    await returnTo(couponListPath)
  })

  const nameVehicle = () =>
    openSheet(AddItemModal, {
      orderModelCode: String(verification.value?.modelCode ?? ''),
      verify,
      isVerified: () => !verification.value,
    })

  return { order, countedFor, verification, nameVehicle, verify }
}
