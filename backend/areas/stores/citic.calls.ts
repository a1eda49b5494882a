/*
 * Simulates registering a store with the bank and updating its settlement account. The merchant
 * number is derived from the store by `merchantNumberOf` and compared with the one sent, so
 * nothing is remembered between requests.
 */
import type { processCiticBankInfo, syncCiticStore } from '@/api/beforesaleStore'
import { fail, post } from '../../kit/calls'
import { storesOf } from '../../world/storeArchive'
import { merchantNumberOf, writableStore } from './profile'

/** A stand-in for the bank. It does not change the archive; the app has to do that. */

interface Sent {
  storeCode?: string
  mchNo?: string
  bankInfo?: { cardNo?: string }
}

const path = '/zentrik-beforesale/store/citic'
const unknown = () => fail(500, '中信银行：商户号不存在')

/**
 * A card number ending in `0000` is refused on purpose, which gives a way to try out the failure.
 */
function checkAccount({ bankInfo }: Sent) {
  if (!bankInfo?.cardNo || bankInfo.cardNo.endsWith('0000')) fail(500, '中信银行：结算账户校验未通过')
}

export default [
  post<typeof syncCiticStore, Sent>(`${path}/sync`)(({ user, body }) => {
    // Without `mchNo` this is a first registration and the account is checked. With one, it must
    // equal the store's own number.
    const mchNo = merchantNumberOf(writableStore(user, body.storeCode))
    if (!body.mchNo) checkAccount(body)
    else if (body.mchNo !== mchNo) unknown()
    return { mchNo, onboardingMessage: body.mchNo ? '商户资料已更新' : '进件成功，商户已开通' }
  }),
  post<typeof processCiticBankInfo, Sent>(`${path}/processBankInfo`)(({ user, body }) => {
    // Only the number is sent, so the store is found by deriving the number of each of the user's
    // stores.
    const store = storesOf(user).rows.find(one => merchantNumberOf(one) === body.mchNo) ?? unknown()
    writableStore(user, store.storeCode)
    checkAccount(body)
    return { mchNo: body.mchNo }
  }),
]
