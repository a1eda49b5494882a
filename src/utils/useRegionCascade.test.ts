import { effectScope, nextTick, ref } from 'vue'
import { afterEach, expect, it, vi } from 'vitest'
import { useRegionCascade, regionNames, type Region } from './useRegionCascade'
import { RequestError } from '@/signin/request'

const children: Record<string, { code: string; name: string }[]> = {
  CN: [
    { code: '44', name: '广东省' },
    { code: '33', name: '浙江省' },
  ],
  44: [{ code: '4403', name: '深圳市' }],
  33: [{ code: '3301', name: '杭州市' }],
  4403: [{ code: '440305', name: '南山区' }],
}
const fetchRegionChildren = vi.hoisted(() => vi.fn())
vi.mock('@/api/system', () => ({ fetchRegionChildren }))
fetchRegionChildren.mockImplementation(async (code: string) => ({ data: children[code] }))

let scope = effectScope()
afterEach(() => scope.stop())
async function open(record: Region) {
  scope = effectScope()
  const region = ref(record)
  const cascade = scope.run(() => useRegionCascade(region))!
  await settled()
  return { region, ...cascade }
}
const settled = async () => {
  for (let i = 0; i < 5; i++) await nextTick()
}

it('offers what is below each stored level, and names codes that came without a name', async () => {
  const { region, levels } = await open({
    province: '44',
    city: '4403',
    county: '440305',
    countyName: '南山',
  })
  expect([levels.province, levels.city, levels.county].map(level => level.options.length)).toEqual([2, 1, 1])
  expect(region.value).toMatchObject({ provinceName: '广东省', cityName: '深圳市', countyName: '南山' })
})

it('clears the levels below a choice and offers the new ones', async () => {
  const { region, levels, choose } = await open({ province: '44', city: '4403', county: '440305' })
  choose('province', '33')
  await settled()
  expect(region.value).toEqual({
    province: '33',
    provinceName: '浙江省',
    city: '',
    cityName: '',
    county: '',
    countyName: '',
  })
  expect(levels.city.options).toEqual([{ value: '3301', label: '杭州市' }])
  expect(levels.county.options).toEqual([])
})

it('shows the cities of the province chosen last, whichever reply comes last', async () => {
  let answerFirst = (_reply: unknown) => {}
  fetchRegionChildren.mockImplementationOnce(() => new Promise(resolve => (answerFirst = resolve)))
  const { levels, choose } = await open({ province: '51' })
  choose('province', '33')
  await settled()
  answerFirst({ data: [{ code: '5101', name: '成都市' }] })
  await settled()
  expect(levels.city.options).toEqual([{ value: '3301', label: '杭州市' }])
})

it('says that a level could not be loaded, and tries again', async () => {
  fetchRegionChildren.mockRejectedValueOnce(new RequestError(0, 'offline'))
  const { levels, retry } = await open({ province: '35' })
  expect(levels.city.state).toBe('failed')
  children[35] = [{ code: '3501', name: '福州市' }]
  await retry('city')
  expect(levels.city).toMatchObject({ state: 'ready', options: [{ value: '3501' }] })
})

it('takes null for a failure, except below a city, which may have no counties', async () => {
  fetchRegionChildren.mockResolvedValue({ data: null })
  const { levels } = await open({ province: '46', city: '4604' })
  fetchRegionChildren.mockImplementation(async (code: string) => ({ data: children[code] }))
  expect([levels.city.state, levels.county.state]).toEqual(['failed', 'ready'])
})

it('names what a record has only codes of, and asks for all levels at once', async () => {
  const region = { province: '44', provinceName: '广东', city: '4403', county: '440399' }
  expect(regionNames(region).late?.state).toBe('loading')
  expect(regionNames({ province: '33' }).late?.state).toBe('loading')
  await settled()
  expect(regionNames(region).rows).toEqual(['广东', '深圳市', '440399'])
  expect(regionNames({ province: '33' }).rows).toEqual(['浙江省'])
})
