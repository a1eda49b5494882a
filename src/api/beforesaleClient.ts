import { get } from '@/signin/request'

/** The store's region, as codes. */
export const fetchClientStoreInfo = (params: { storeCode: string }) =>
  get<Partial<Record<'province' | 'city' | 'county', string | null>> | null>(
    '/zentrik-beforesale/client/store/info',
    params,
  )
