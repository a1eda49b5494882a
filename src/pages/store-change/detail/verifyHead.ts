import { key } from './rows'
import type { ExpressHead } from '@/api/beforesaleStore'
import { checkExpressHead } from '@/api/beforesaleStoreChange'
import { t } from '@/locale'
import { confirm } from '@/shell/message'
import { RequestError } from '@/signin/failure'
import { dataOf } from '@/signin/reply'

/** A check that fails counts as a warning too. */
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

/** The three-elements check of an express-train head. It asks until the check passes, or the user goes back. */
export async function verifyHead(heads: ExpressHead[]) {
  const say = (name: string) => t(key(`expressTrainVerify.${name}`))
  let warning = await warningOf(heads, false)
  while (warning !== undefined) {
    await confirm(warning, {
      title: say('title'),
      cancelText: say('cancelText'),
      confirmText: say('confirmText'),
    })
    warning = await warningOf(heads, true)
  }
}
