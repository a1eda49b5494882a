import type { Verdict } from '@/components/approval/bpm'
import { t } from '@/locale'
import { dataOf, needed } from '@/signin/reply'
import type { ApiResult } from '@/signin/request'
import type { Latest } from '@/utils/useLatest'

export const recordOf = async <Data>(reply: Promise<ApiResult<Data | null>>): Promise<Data> =>
  needed(dataOf(await reply))

/** A record can only be approved if it is on the screen. */
export const verdictOn = (stored: Pick<Latest<unknown>, 'data'>): Verdict =>
  !!stored.data || { valid: false, message: t('approval.notShown') }
