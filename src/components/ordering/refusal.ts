import type { SubmitVerdict } from '@/api/aftersaleOrder'
import { alert, Cancelled } from '@/shell/message'
import { dataOf } from '@/signin/reply'
import type { ApiResult } from '@/signin/request'
import { submitErrors } from './rules/ordering'

/**
 * For a call that refuses an order or a refund within a successful reply: the user reads every reason, and the action
 * ends.
 */
export const unlessRefused =
  <Body>(call: (body: Body) => Promise<ApiResult<SubmitVerdict | null>>) =>
  async (body: Body) => {
    const verdict = dataOf(await call(body))
    const reasons = submitErrors(verdict)
    if (!reasons.length) return verdict
    await alert(reasons.join('\n'))
    throw new Cancelled()
  }
