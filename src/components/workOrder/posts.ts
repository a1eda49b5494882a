import { checkInnerEngineer } from '@/api/aftersaleWorkOrderSupport'
import { getParamDetail } from '@/api/system'
import { dataOf } from '@/signin/reply'

/** Whether the user holds the post that this parameter names: the internal engineer's, or the one for e-commerce. */
export async function holdsPost(paramKey: 'is_ame' | 'is_ba') {
  const postCode = dataOf(await getParamDetail({ paramKey }))?.paramValue
  return !!dataOf(await checkInnerEngineer({ postCode }))
}
