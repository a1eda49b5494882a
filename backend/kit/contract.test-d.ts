import type { ApiResult, PageResult } from '@/signin/request'
import { get, ok, post } from './calls'
import { pageOf } from './query'

// Only checked by TypeScript: it reports an error if one of the mistakes below is accepted.

interface Order {
  orderNo: string
  amount?: number
  lines?: { qty?: number; code: string }[] | null
}
type Fetch<Data> = (order: { orderNo: string }) => Promise<ApiResult<Data>>
const answer = get<Fetch<Order>>('/order')

answer(() => ({ orderNo: 'A' }))
answer(() => ({ orderNo: 'A', amount: 1, lines: null, owner: 'more than the app reads' }))
answer(async () => ok({ orderNo: 'A' }, 'with a message'))

// @ts-expect-error a field is missing
answer(() => ({ amount: 1 }))
// @ts-expect-error a field has another type
answer(() => ({ orderNo: 1 }))
// @ts-expect-error nothing, where null is not declared
answer(() => undefined)
// @ts-expect-error an optional field has another name
answer(() => ({ orderNo: 'A', total: 1 }))
// @ts-expect-error a line's optional field has another name
answer(() => ({ orderNo: 'A', lines: [{ code: 'P', quantity: 1 }] }))
// @ts-expect-error the same mistake in a reply with a message
answer(async () => ok({ orderNo: 'A', total: 1 }))
// @ts-expect-error the same mistake in a page's rows
post<Fetch<PageResult<Order>>>('/page')(() => pageOf([{ orderNo: 'A', total: 1 }]))
// @ts-expect-error the body has no such field
post<Fetch<string>>('/order')(({ body }) => body.orderCode)
// @ts-expect-error no function of the app is named
get('/order')(() => ({ orderNo: 'A' }))
