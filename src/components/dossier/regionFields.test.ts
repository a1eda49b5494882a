/*
 * Checks a multiple-choice region row whose stored text holds a code missing from the offered
 * places.
 */
import { expect, it, vi } from 'vitest'
import { regionFields } from './regionFields'
import { patchOf } from '@/components/form/field'

vi.mock('@/utils/useRegionCascade', () => ({
  // Without a late marker the list counts as loaded, so 999999 is filtered from the value shown.
  placesIn: () => ({ rows: [{ value: '330106', label: '西湖区' }] }),
}))

it('does not show the number of an unknown district, and drops it when the user chooses others', () => {
  const record = { city: '330100', districts: '999999,330106' }
  const field = () =>
    regionFields(record, [
      { name: 'city', label: '城市' },
      { name: 'districts', label: '区县', multiple: true },
    ])[1]!
  const shown = field()
  expect(shown.value).toEqual(['330106'])
  Object.assign(record, patchOf(shown, []))
  shown.changed!('')
  expect(record.districts).toBe('')
})
