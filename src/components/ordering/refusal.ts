import type { SubmitVerdict } from '@/api/aftersaleOrder'
import { alert, Cancelled } from '@/shell/message'
import { dataOf } from '@/signin/reply'
import type { ApiResult } from '@/signin/request'
import { submitErrors } from './rules/ordering'

/** For calls that refuse an order or a refund with a successful reply: shows all reasons and ends the action. */
export const unlessRefused =
  <Body>(call: (body: Body) => Promise<ApiResult<SubmitVerdict | null>>) =>
  async (body: Body) => {
    const verdict = dataOf(await call(body))
    const reasons = submitErrors(verdict)
    if (!reasons.length) return verdict
    // the write has its answer, whether the user has read it or not
    void alert(reasons.join('\n'))
    throw new Cancelled()
  }
