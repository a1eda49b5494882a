import { dataOf } from '@/signin/reply'
import type { ApiResult } from '@/signin/request'
import { sameCode } from '@/utils/sameCode'

/** The resource pool's service may have a second reply inside `data`. */
export function payloadOf<Data>(reply: ApiResult<Data>): Data {
  const data = dataOf(reply) as Data
  const inner = data as Partial<ApiResult<Data>> | null
  return (sameCode(inner?.code, 200) && inner?.data) || data
}
