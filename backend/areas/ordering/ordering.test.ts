/*
 * Checks through signed-in clients who may read addresses, billing headers and orders, and that
 * choosing a default header replaces the former one. The expectations rely on the seeded data,
 * such as the order number and the merchant codes.
 */
import { expect, it } from 'vitest'
import type { OrderRecord } from '@/api/aftersaleOrder'
import type { DeliveryAddress } from '@/api/beforesaleAddress'
import type { BillingHeader } from '@/api/beforesaleHeader'
import type { PageResult } from '@/signin/request'
import { signIn } from '../../testing'

it('shows merchants and stores their own addresses only', async () => {
  const path = '/zentrik-beforesale/customerdeliveryaddress/page'
  const items = (merchantCode: string) => [
    { field: 'merchantCode', fieldQueryType: 3, fieldValue: merchantCode },
    { field: 'addressLabel', fieldQueryType: '10', fieldValue: '2' },
  ]
  const provider = await signIn('provider')
  const page = async (merchantCode: string) => {
    // Asks for the second page on purpose: with 12 addresses and 10 a page, 2 records are left,
    // which the two empty objects below stand for.
    const query = { current: 2, size: 10, items: items(merchantCode) }
    return (await provider.post<PageResult<DeliveryAddress>>(path, query)).data
  }
  expect(await page('F330101')).toMatchObject({ total: 12, records: [{}, {}] })
  expect(await page('F320101')).toMatchObject({ total: 0 })

  const store = await signIn('store')
  const stores = '/zentrik-beforesale/client/store/warehouse/address/info/list'
  const { data } = await store.post<PageResult<DeliveryAddress>>(stores, { current: 1, size: 10 })
  expect(data.records.map(({ countyName }) => countyName)).toEqual(['西湖区', '西湖区', '西湖区'])
})

it('has one default header, which the merchant chooses', async () => {
  const provider = await signIn('provider')
  const list = async () =>
    (await provider.get<BillingHeader[]>('/zentrik-aftersale/order/headerList?orderType=Z003')).data
  // Takes the fifth header of the list, so the list must hold at least five for this test.
  const other = (await list())[4]!
  await provider.post(`/zentrik-aftersale/order/defaultHeaderSet?headerId=${other.id}`)
  // Comparing the whole list of default ids also proves that the former default has lost its mark.
  expect((await list()).filter(header => header.isDefaultHeader).map(({ id }) => id)).toEqual([other.id])
})

it('shows an order to who gave it and to their merchant, and its shipment to whoever has the number', async () => {
  const path = '/zentrik-aftersale/order/detail?orderNo=SO300120600'
  const [store, provider, agent] = await Promise.all(['store', 'provider', 'agent'].map(name => signIn(name)))
  const own = await store!.get<OrderRecord>(path)
  expect(own.data).toMatchObject({ orderType: 'Z001', orderStatus: '04', dispatch: ['sign'] })
  // The provider can read the order of its store, but the goods are not for it to sign, so it gets
  // an empty list of actions rather than a failure.
  expect((await provider!.get<OrderRecord>(path)).data.dispatch).toEqual([])
  expect((await agent!.get(path)).success).toBe(false)

  // The tracking number is taken from an item still to be signed, so the order must have an
  // unsigned shipment.
  const { logisticsNo } = own.data.pendSignItemList[0]!
  const track = await store!.get(`/zentrik-aftersale/order/logisticsQuery?logisticsNo=${logisticsNo}`)
  expect(track.data).toHaveLength(3)
})
