import { key } from './rows'
import type { ExpressHead } from '@/api/beforesaleStore'
import { checkExpressHead } from '@/api/beforesaleStoreChange'
import { t } from '@/locale'
import { confirm } from '@/shell/message'
import { RequestError } from '@/signin/failure'
import { dataOf } from '@/signin/reply'

/** The warning about a head. A failed check counts as a warning too. */
async function warningOf(heads: ExpressHead[], userConfirmedVerification: boolean) {
  try {
    const answer = dataOf(
      await checkExpressHead({ storeDirectTrainHeadUpDTOList: heads, userConfirmedVerification }),
    )
    return answer || answer === '' ? String(answer) : undefined
  } catch (error) {
    if (!(error instanceof RequestError)) throw error
    return error.claim().message
  }
}

/** Verifies the identity of an express-train head. After a warning, the user can retry or go back. */
export async function verifyHead(heads: ExpressHead[]) {
  let warning = await warningOf(heads, false)
  while (warning !== undefined) {
    await confirm(warning, {
      title: t(key('expressTrainVerify.title')),
      cancelText: t(key('expressTrainVerify.cancelText')),
      confirmText: t(key('expressTrainVerify.confirmText')),
    })
    warning = await warningOf(heads, true)
  }
}
