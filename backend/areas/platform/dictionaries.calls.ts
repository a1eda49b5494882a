import { get } from '../../kit/calls'
import { dictionaries } from '../../world/dictionaries'

export const dictionaryCalls = [
  // an unknown code is missing from the reply
  get('/vexor-system/dict-plugin/dictionary-biz', ({ query }) =>
    Object.fromEntries((query.codes ?? '').split(',').map(code => [code, dictionaries.get(code)])),
  ),
  get('/vexor-system/dict-biz/dictionary', ({ query }) => dictionaries.get(query.code) ?? []),
  get('/vexor-system/dict/dictionary', ({ query }) => dictionaries.get(query.code) ?? []),
]
