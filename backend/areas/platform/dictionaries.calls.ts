import type { fetchBizDictionaries, getBizDictionaryByCode, getSystemDictionary } from '@/api/system'
import { fail, get, openTo } from '../../kit/calls'
import { dictionaries } from '../../world/dictionaries'

/** The dictionaries that a guest's application to join needs. */
const forGuests = [
  'resource_type',
  'business_scope',
  'education',
  'store_location_level',
  'brand_name',
  'market_ranking',
]

export default [
  ...openTo('guests', [
    get<typeof fetchBizDictionaries>('/vexor-system/dict-plugin/dictionary-biz')(({ query, isGuest }) => {
      const codes = (query.codes ?? '').split(',')
      // refuse, instead of leaving the dictionary out: the app would keep it as empty after the sign-in
      if (isGuest && codes.some(code => !forGuests.includes(code))) fail(401, '请先登录')
      // an unknown code is missing from the reply
      return Object.fromEntries(codes.map(code => [code, dictionaries.get(code)]))
    }),
  ]),
  get<typeof getBizDictionaryByCode>('/vexor-system/dict-biz/dictionary')(
    ({ query }) => dictionaries.get(query.code) ?? [],
  ),
  get<typeof getSystemDictionary>('/vexor-system/dict/dictionary')(
    ({ query }) => dictionaries.get(query.code) ?? [],
  ),
]
