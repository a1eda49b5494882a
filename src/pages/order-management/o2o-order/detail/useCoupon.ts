import { computed, ref, watch } from 'vue'
import { isOpen, verificationOf } from './coupon'
import { couponListPath } from '../paths'
import { fetchO2oVerifyDetail, verifyO2oCoupon, type CouponVehicle } from '@/api/coupons'
import { readAccounts } from '@/components/daily/accounts'
import { recordOf } from '@/components/daily/storedRecord'
import { t } from '@/locale'
import { confirm, decide, toastError, toastSuccess } from '@/shell/message'
import { usePage, useReturnTo } from '@/shell/page'
import { goBack, topPage } from '@/shell/pages'
import { dataOf } from '@/signin/reply'
import { useLatest } from '@/utils/useLatest'
import { useSubmit } from '@/utils/useSubmit'
import { gotNoAnswer, noneIfRefused, useWrite } from '@/utils/useWrite'

const noVehicle: CouponVehicle = { vehicleSn: '', color: '', productName: '', skuId: '', model: '' }

/** An order, opened by its number to be read, or by a scanned code to verify that coupon. */
export function useCoupon() {
  const page = usePage()
  const { couponCode = '', orderNo = '', tabFrom = '' } = page?.query ?? {}
  const write = useWrite()
  const returnTo = useReturnTo()

  /** The order's number, once its coupon is used: the code finds it no longer. */
  const verifiedIn = ref<string>()
  const order = useLatest(() => {
    const number = verifiedIn.value || orderNo
    const key = number ? { orderNo: number, couponCode: '', tabFrom } : { couponCode, orderNo: '' }
    return recordOf(fetchO2oVerifyDetail(key))
  })
  if (couponCode || orderNo) void order.load()
  else order.state = 'ready'

  // Asking again would not change a refusal, so the page closes once the user could read it. A lost network can be
  // tried again.
  watch(
    () => order.state === 'failed' && order.error?.code && !gotNoAnswer(order.error),
    (refused, _before, onCleanup) => {
      if (!refused) return
      const timer = setTimeout(() => topPage.value === page && void goBack(), 2000)
      onCleanup(() => clearTimeout(timer))
    },
  )

  const verification = computed(() =>
    orderNo || verifiedIn.value !== undefined ? undefined : verificationOf(order.data, couponCode),
  )
  // a coupon that is still to be verified is not among what the verified tab counts
  const countedFor = computed(() => (verification.value ? '' : tabFrom))
  const namingVehicle = ref(false)
  const accountsAtStart = orderNo ? undefined : readAccounts()

  /** Somebody with several accounts may be signed in for another store than they stand in. */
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
    namingVehicle.value = false
    await returnTo(couponListPath)
    return false
  }

  /** Only the order's number still finds a used coupon. Until then the order may belong to another store. */
  async function isUsed(couponCode: string) {
    const query = { orderNo: order.data?.orderNo ?? '', couponCode: '', tabFrom }
    const stored = await fetchO2oVerifyDetail(query).then(dataOf).catch(noneIfRefused)
    return stored?.orderDetailVoList?.some(item => item.couponCode === couponCode && !isOpen(item))
  }

  const verify = useSubmit(async (vehicle?: CouponVehicle) => {
    const couponCode = verification.value?.couponCode
    if (!couponCode || !(await isRightStore(vehicle))) return
    const left = await write(
      verifyO2oCoupon,
      { couponCode, ...(vehicle ?? noVehicle) },
      { key: `verify ${couponCode}`, arrived: () => isUsed(couponCode) },
    )
    namingVehicle.value = false
    verifiedIn.value = order.data?.orderNo ?? ''
    void order.retry()
    const count = Number(left !== true && left?.toBeVerifyCount)
    if (!(count > 0)) return toastSuccess(t('orderDetail.verifySuccess'))
    await confirm(t('orderDetail.verifyCompleteModal.message', { count }), {
      icon: 'success',
      title: t('orderDetail.verifyCompleteModal.title'),
      confirmText: t('orderDetail.verifyCompleteModal.continueVerify'),
    })
    await returnTo(couponListPath)
  })

  return { order, countedFor, verification, namingVehicle, verify }
}
