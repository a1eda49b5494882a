import type { Verdict } from '@/components/approval/bpm'
import { t } from '@/locale'
import { dataOf } from '@/signin/reply'
import { RequestError, type ApiResult } from '@/signin/request'
import type { Latest } from '@/utils/useLatest'

/** A reply without its record is a failed load: an empty form would invite the user to save it. */
export async function recordOf<Data>(reply: Promise<ApiResult<Data | null>>): Promise<Data> {
  const answer = await reply
  if (!dataOf(answer)) throw new RequestError(answer.code, t('app.noData'), answer)
  return answer.data as Data
}

/** An approver decides only about a record that is on the screen. */
export const verdictOn = (stored: Pick<Latest<unknown>, 'data'>): Verdict =>
  !!stored.data || { valid: false, message: t('approval.notShown') }
