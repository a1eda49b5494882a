import type { fetchBizDictionaries, getBizDictionaryByCode, getSystemDictionary } from '@/api/system'
import { get } from '../../kit/calls'
import { dictionaries } from '../../world/dictionaries'

export default [
  // an unknown code is missing from the reply
  get<typeof fetchBizDictionaries>('/vexor-system/dict-plugin/dictionary-biz')(({ query }) =>
    Object.fromEntries((query.codes ?? '').split(',').map(code => [code, dictionaries.get(code)])),
  ),
  get<typeof getBizDictionaryByCode>('/vexor-system/dict-biz/dictionary')(
    ({ query }) => dictionaries.get(query.code) ?? [],
  ),
  get<typeof getSystemDictionary>('/vexor-system/dict/dictionary')(
    ({ query }) => dictionaries.get(query.code) ?? [],
  ),
]
