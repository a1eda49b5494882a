import type { fetchBizDictionaries, getBizDictionaryByCode, getSystemDictionary } from '@/api/system'
import { fail, get, openTo } from '../../kit/calls'
import { dictionaries } from '../../world/dictionaries'

/** The dictionaries for guests who apply to join. */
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
      // refuses the whole call: if a dictionary were just left out, the app would treat it as empty even after the
      // sign-in
      if (isGuest && codes.some(code => !forGuests.includes(code))) fail(401, '请先登录')
      // unknown codes are missing in the reply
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
