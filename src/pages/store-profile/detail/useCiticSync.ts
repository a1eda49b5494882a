import {
  bankInfoOf,
  isBankChanged,
  isOnboarded,
  merchantBody,
  onlineRecordBody,
  syncProblem,
  type Account,
  type Merchant,
} from './citic'
import { ownAccounts } from './loadStoreArchive'
import type { Profile } from './useProfile'
import { key } from './wording'
import {
  fetchStoreBankPage,
  processCiticBankInfo,
  syncCiticStore,
  type Onboarding,
} from '@/api/beforesaleStore'
import { updateStoreArchiveSection } from '@/api/beforesaleStoreProfile'
import { t } from '@/locale'
import { alert, Cancelled, toast, toastSuccess } from '@/shell/message'
import { failsAloud, failsWith, quietly, RequestError } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import { copyOf } from '@/utils/copyOf'
import { queryItem } from '@/utils/query'
import { sameCode } from '@/utils/sameCode'
import { needLoaded, readAgain } from '@/utils/sources'
import { useSubmit } from '@/utils/useSubmit'
import { gotNoAnswer, useWrite } from '@/utils/useWrite'

function refuse(message: string): never {
  toast(message)
  throw new Cancelled()
}

/**
 * The bank has accepted the store, but the archive could not be saved. A dialog, because the user has to note the
 * merchant number.
 */
async function endUnsaved(reason = ''): Promise<never> {
  await alert(`${t(key('sync.notSaved'))}\n${reason}`.trim(), { icon: 'warning' })
  throw new Cancelled()
}

/** Stores that may be without an account at the bank, because a change of it has stopped halfway. */
const unsettled = new Set<string>()

const numberIn = (answer?: Onboarding | null) => answer?.mchNo || answer?.data?.mchNo

/** Registers the store with the bank or updates it there, then saves the online record. */
export function useCiticSync(profile: Profile) {
  const { loaded, online } = profile
  const write = useWrite()
  /**
   * Sends data to the bank. It is stored under the store's merchant number and replaces the old data, so it can be
   * repeated.
   */
  const send = <Body, Reply>(call: (body: Body, quiet: boolean) => Promise<Reply>, body: Body) =>
    write((sent: Body) => call(sent, true), body, { repeatable: true })

  /** The account that the bank has accepted. The stored record may not have it yet. */
  let accepted: string | undefined

  async function findAccount(id: unknown) {
    const isIt = (account: { id?: string }) => sameCode(account.id, id)
    const known = loaded.accounts.data?.find(isIt)
    if (known?.unionPayNumber || known?.bankName || known?.paymentBankAccount) return known
    const items = [queryItem('id', 3, String(id)), ownAccounts]
    const page = dataOf(
      await fetchStoreBankPage({ current: 1, size: 200, sortField: '', sortOrder: '', items }, true),
    )
    return page?.records?.find(isIt)
  }
  const getBankDetail = async (id: unknown) => (await findAccount(id)) ?? refuse(t(key('sync.accountGone')))

  async function onboard(merchant: Merchant) {
    const bankInfo = bankInfoOf(merchant, await getBankDetail(merchant.online.storeBankInfoId), '1')
    let msg = ''
    const answer = await write(
      async (body: object) => {
        const reply = await syncCiticStore(body, true)
        msg = reply.msg
        return reply
      },
      { ...merchantBody(merchant), bankInfo },
      {
        key: `onboard store ${merchant.storeCode}`,
        name: merchant.storeName ?? merchant.storeCode,
        unanswered: t(key('sync.unanswered')),
      },
    )
    const message = answer?.onboardingMessage || answer?.data?.onboardingMessage || msg
    if (message) online.draft.value.onboardingMessage = message
    return numberIn(answer)
  }

  async function update(merchant: Merchant) {
    const { storeCode, onboardedAccount, online } = merchant
    const body = merchantBody(merchant)
    const isChanged = isBankChanged(merchant)
    const chosen =
      isChanged || unsettled.has(storeCode) ? await getBankDetail(online.storeBankInfoId) : undefined
    // may have been deleted from the archive: then the bank is only told of the new one
    const old = isChanged ? await findAccount(onboardedAccount) : undefined
    await send(syncCiticStore, body)
    return chosen && changeAccount(merchant, chosen, old)
  }

  async function changeAccount(merchant: Merchant, chosen: Account, old?: Account) {
    const { storeCode } = merchant
    const { mchNo } = merchantBody(merchant)
    const tellBank = (account: Account, type: '1' | '2') =>
      send(processCiticBankInfo, {
        mchNo,
        bankInfo: bankInfoOf(merchant, account, type),
      })
    if (old) {
      await tellBank(old, '2').catch((error: unknown) => {
        const isUnknown = gotNoAnswer(error)
        if (isUnknown) unsettled.add(storeCode)
        // refused after an earlier attempt: the bank has removed it then
        if (isUnknown || !unsettled.has(storeCode)) throw error
        quietly(error)
      })
      unsettled.add(storeCode)
    }
    try {
      const answer = await tellBank(chosen, '1')
      unsettled.delete(storeCode)
      return numberIn(answer)
    } catch (error) {
      if (old && !gotNoAnswer(error))
        await tellBank(old, '1').then(() => unsettled.delete(storeCode), quietly)
      throw error
    }
  }

  async function persistOnlineInfo(merchant: Merchant) {
    if (!merchant.online.id) await endUnsaved()
    const withAddresses = online.hasUnsentAddresses()
    const record = {
      ...onlineRecordBody(merchant),
      ...(withAddresses && { onlineStoreDetailAddressList: online.list.rows }),
    }
    try {
      await write(body => updateStoreArchiveSection('online/info', body as typeof record), record, {
        repeatable: true,
        unanswered: t(key('sync.notSaved')),
      })
    } catch (error) {
      if (!(error instanceof RequestError) || error.claimed) throw error
      await endUnsaved(error.claim().message)
    }
    loaded.online.data = copyOf(merchant.online)
    await Promise.all([withAddresses && loaded.addresses.retry(), loaded.accounts.retry()])
  }

  return useSubmit(async () => {
    await needLoaded(loaded.business)
    // a colleague may have registered the store, and an earlier attempt may have saved the addresses
    await readAgain(loaded.online, loaded.addresses)
    const merchant: Merchant = {
      storeCode: loaded.storeCode,
      storeName: profile.drafts.user.value.storeName,
      online: online.draft.value,
      licence: profile.lists.business.rows[0],
      address: online.list.rows[0],
      onboardedAccount: accepted ?? String(loaded.online.data?.storeBankInfoId ?? ''),
    }
    const problem = syncProblem(merchant)
    if (problem) refuse(problem)

    const number = await (isOnboarded(merchant) ? update : onboard)(merchant)
      .catch(failsWith(t(key('sync.failed'))))
      .catch(failsAloud)
    if (number) merchant.online.merchantNo = number
    accepted = String(merchant.online.storeBankInfoId ?? '')

    await persistOnlineInfo(merchant)
    toastSuccess(t(key('sync.done')))
  })
}
