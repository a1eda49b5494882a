import { get } from '@/signin/request'

/** Where a store is, as region codes. */
export const fetchClientStoreInfo = (params: { storeCode: string }) =>
  get<Partial<Record<'province' | 'city' | 'county', string | null>> | null>(
    '/zentrik-beforesale/client/store/info',
    params,
  )
