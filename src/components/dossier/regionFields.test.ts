import { expect, it, vi } from 'vitest'
import { regionFields } from './regionFields'

vi.mock('@/utils/useRegionCascade', () => ({
  placesIn: () => ({ rows: [{ value: '330106', label: '西湖区' }] }),
}))

it('does not show the number of an unknown district, and keeps it when the user chooses others', () => {
  const record = { city: '330100', districts: '999999,330106' }
  const field = () =>
    regionFields(record, [
      { name: 'city', label: '城市' },
      { name: 'districts', label: '区县', multiple: true },
    ])[1]!
  const shown = field()
  expect(shown.value).toEqual(['330106'])
  record.districts = ''
  shown.changed!('')
  expect(record.districts).toBe('999999')
})
