import { beforeEach, expect, it, vi } from 'vitest'
import { inComponent } from '../../tests/inComponent'
import { withRows } from './late'
import { getDictionaries, localizeDictionary, ownName, useDict } from './useDict'
import type { DictionaryItem } from '@/api/system'
import { locale } from '@/locale'
import { RequestError } from '@/signin/failure'

const fetchBizDictionaries = vi.hoisted(() => vi.fn())
vi.mock('@/api/system', () => ({ fetchBizDictionaries }))

const status: DictionaryItem[] = [
  { dictKey: '1', dictValue: '待审核', dictLanguageList: [{ languageType: 'en', languageValue: 'Pending' }] },
  { dictKey: '2', dictValue: '已通过', dictLanguageList: [{ languageType: 'zh-CN', languageValue: '通过' }] },
  { dictKey: '3', dictValue: '已驳回' },
]

beforeEach(() => {
  fetchBizDictionaries.mockReset()
  fetchBizDictionaries.mockResolvedValue({ data: { status, type: status } })
})
const asked = () => fetchBizDictionaries.mock.calls.map(([{ codes }]) => codes)

it('asks for each code once in a run, also when several screens ask at the same time', async () => {
  const [both] = await Promise.all([
    getDictionaries(' status ,, unknown'),
    getDictionaries(['unknown', 'status']),
  ])
  expect(both).toEqual({ status, unknown: [] })
  expect(await getDictionaries(['other', 'status'])).toEqual({ other: [], status })
  expect(asked()).toEqual(['status,unknown', 'other'])
})

it('asks for nothing when no code is wanted', async () => {
  for (const none of [undefined, '', ' , ', []]) expect(await getDictionaries(none)).toEqual({})
  expect(asked()).toEqual([])
})

it('is empty after a failure, and asks again the next time', async () => {
  fetchBizDictionaries.mockRejectedValueOnce(new RequestError(0, 'offline'))
  expect(await getDictionaries('type')).toEqual({ type: [] })
  expect(await getDictionaries('type')).toEqual({ type: status })
})

it.each([
  ['blank', null],
  ['void', { void: null }],
])('asks again for "%s" after the data %j', async (code, data) => {
  fetchBizDictionaries.mockResolvedValueOnce({ data })
  expect(await getDictionaries(code)).toEqual({ [code]: [] })
  fetchBizDictionaries.mockResolvedValue({ data: { [code]: status } })
  expect(await getDictionaries(code)).toEqual({ [code]: status })
})

it.each([
  ['a list', 1, '待审核'],
  ['a form, which is not to be pulled', 0, '1'],
])('asks again for lost labels at a pull on %s', async (_page, pulls, label) => {
  fetchBizDictionaries.mockRejectedValue(new RequestError(0, 'offline'))
  const refreshers = new Set<() => unknown>(pulls ? [() => undefined] : [])
  const code = `lost${pulls}`
  const { result: dict } = inComponent(() => useDict([code]), { refreshers })
  await dict.load()

  fetchBizDictionaries.mockResolvedValue({ data: { [code]: status } })
  await Promise.all([...refreshers].map(run => run()))
  expect(dict.label(code, 1)).toBe(label)
})

it('calls the options late that a screen has made of late ones', () => {
  const { result } = inComponent(() => useDict(['never asked']))
  const all = withRows(result.options('never asked'), rows => [{ value: 'all' }, ...rows])
  expect(all).toMatchObject({ rows: [{ value: 'all' }], late: { state: 'loading' } })
})

it('shows no bare code and no unknown value while the labels are on their way, only where there is none', async () => {
  fetchBizDictionaries.mockResolvedValue({ data: { late: status } })
  const { result: dict } = inComponent(() => useDict(['late']), {})
  const shown = (value: unknown) => [dict.label('late', value), dict.nameOr('late', value, 'unknown')]
  expect(shown(9)).toEqual(['', undefined])
  await dict.load()
  expect([shown(1), shown(9)]).toEqual([
    ['待审核', '待审核'],
    ['9', 'unknown'],
  ])
  expect(dict.label('late', '1,9')).toBe('待审核、9')
})

it('names every value in the current language, else as the dictionary itself does', () => {
  expect(localizeDictionary(status)).toEqual({ 1: '待审核', 2: '通过', 3: '已驳回' })
  locale.value = 'en-US'
  expect(localizeDictionary(status)).toEqual({ 1: 'Pending', 2: '已通过', 3: '已驳回' })
  expect(localizeDictionary(undefined)).toEqual({})
})

it("gives a value's own name, whatever the language, and none for a value that is unknown", async () => {
  locale.value = 'en-US'
  expect([await ownName('status', 1), await ownName('status', 9)]).toEqual(['待审核', ''])
})

it('gives no empty name to send while the dictionary may still come', async () => {
  fetchBizDictionaries.mockRejectedValue(new RequestError(0, 'offline'))
  await expect(ownName('unloaded', 1)).rejects.toThrow('offline')
  expect(await ownName('unloaded', '')).toBe('')
  fetchBizDictionaries.mockRejectedValue(new RequestError(500, 'refused', {}))
  expect(await ownName('unloaded', 1)).toBe('')
})

it('puts a label that the backend sent into English, and leaves it alone in Chinese', async () => {
  const { result: dict } = inComponent(() => useDict(['status']), {})
  await dict.load()
  const shown = () => [
    dict.translate('status', '等待审核', 1),
    dict.translate('status', '待审核'),
    dict.translate('status', '已撤回', 9),
    dict.translate('status', null),
  ]
  locale.value = 'zh-CN'
  expect(shown()).toEqual(['等待审核', '待审核', '已撤回', ''])
  locale.value = 'en-US'
  expect(shown()).toEqual(['Pending', 'Pending', '已撤回', ''])
})
