import { get } from '../calls'
import { dictionary } from '../dictionaries'

export const dictionaries = [
  // an unknown code is missing from the reply
  get('/vexor-system/dict-plugin/dictionary-biz', ({ query }) =>
    Object.fromEntries((query.codes ?? '').split(',').map(code => [code, dictionary(code)])),
  ),
  get('/vexor-system/dict-biz/dictionary', ({ query }) => dictionary(query.code) ?? []),
  get('/vexor-system/dict/dictionary', ({ query }) => dictionary(query.code) ?? []),
]
