import { get } from '../calls'
import { tables } from '../dictionaries'

const entriesOf = (code: string) =>
  tables[code]?.map(([dictKey, dictValue, english], i) => ({
    dictKey,
    dictValue,
    sort: i + 1,
    dictLanguageList: [
      { languageType: 'zh-CN', languageValue: dictValue },
      { languageType: 'en', languageValue: english },
    ],
  }))

export const dictionaries = [
  get('/vexor-system/dict-plugin/dictionary-biz', ({ query }) =>
    Object.fromEntries((query.codes ?? '').split(',').map(code => [code, entriesOf(code)])),
  ),
  get('/vexor-system/dict-biz/dictionary', ({ query }) => entriesOf(query.code) ?? []),
  get('/vexor-system/dict/dictionary', ({ query }) => entriesOf(query.code) ?? []),
]
