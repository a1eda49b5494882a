import { checkInnerEngineer } from '@/api/aftersaleWorkOrderSupport'
import { getParamDetail } from '@/api/system'
import { dataOf } from '@/signin/reply'

/** Whether the user has the post in this setting: internal engineer (`is_ame`) or e-commerce (`is_ba`). */
export async function holdsPost(paramKey: 'is_ame' | 'is_ba') {
  const postCode = dataOf(await getParamDetail({ paramKey }))?.paramValue
  return !!dataOf(await checkInnerEngineer({ postCode }))
}
