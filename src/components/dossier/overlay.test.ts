/*
 * Checks how change entries become old and new values, which fields get marked, and which form
 * rows result. Entries are picked from grouped changes, laid over a record, compared again after a
 * row is edited, and drawn as rows. The last case corrects a draft in place, so its steps depend
 * on their order.
 */
import { expect, it } from 'vitest'
import { changeFields, compareRow, entriesOf, overlay, type Write } from './overlay'
import type { Field, Fields } from '@/components/form/useForm'

it('takes the entries under the key, else the first, and without a key all', () => {
  // Number-like keys are listed in ascending order, so the unknown key 1 falls back to the group
  // of 7. The null group adds nothing when all are joined.
  const changes = { Base: { 7: [{ field: 'a' }], 8: [{ field: 'b' }], 9: null } }
  const fields = (key?: string) => entriesOf(changes, 'Base', key).map(({ field }) => field)
  expect([fields('8'), fields('1'), fields(), entriesOf(changes, 'Bank', '7')]).toEqual([
    ['b'],
    ['a'],
    ['a', 'b'],
    [],
  ])
})

it('marks what an entry names, or only what differs', () => {
  const record = { rebate: 5, districts: '3,1', level: 'A', typeList: ['3'], note: 'x' }
  const entries = [
    { fieldName: 'rebate', oldValue: 5, newValue: '5' },
    { field: 'districts', oldValue: '1,3', value: '3,1' },
    { fieldName: 'level', oldValue: 'A', newValue: null },
    { fieldName: 'type', oldValue: '1,2', newValue: '3' },
    { fieldName: 'note', newValue: 'x' },
  ]
  const lists = { type: 'typeList', districts: 'districts' }
  // The texts 5 and 3,1 match the record, which keeps its own number and text. The note is marked
  // because its entry has no old value.
  expect(overlay(record, entries, { marks: 'different', lists })).toEqual({
    before: { ...record, districts: ['1', '3'], typeList: ['1', '2'] },
    after: { ...record, level: '' },
    marked: ['level', 'typeList', 'note'],
  })
  expect(overlay(record, entries, { marks: 'named', only: ['rebate', 'note'] }).marked).toEqual([
    'rebate',
    'note',
  ])
})

it('reads the word for a missing list as an empty one, so that it is not sent as a member', () => {
  const entries = [{ fieldName: 'scope', oldValue: 'undefined', newValue: 'null' }]
  const change = overlay({ scopes: ['1'] }, entries, { marks: 'named', lists: { scope: 'scopes' } })
  expect([change.before.scopes, change.after.scopes]).toEqual([[], []])
})

it('takes the mark from a field of a row that is edited back, and gives a new row no old values', () => {
  const stored = overlay({ phone: '2', flag: 1 }, [{ field: 'phone', oldValue: '1' }], { marks: 'named' })
  // The phone is back at its old 1, and the number 1 equals the text; with false as the last
  // argument, the stored phone mark would stay.
  expect(compareRow({ phone: '1', flag: '1' as never }, stored, true).marked).toEqual([])
  expect(compareRow({ phone: '3', name: '' }, undefined, true)).toMatchObject({
    before: {},
    marked: ['phone'],
  })
})

it('gives a field that a correction empties its row', () => {
  const change = overlay(
    { province: '44', city: '4401', street: 'x' },
    [{ field: 'province', oldValue: '33' }],
    {
      marks: 'named',
    },
  )
  type Place = typeof change.after
  const table = (_: Place, write: Write<Place>): Fields<Place> => [
    { name: 'province', label: '省份', changed: () => write({ city: '' }) },
    { name: 'city', label: '城市' },
    { name: 'street', label: '街道' },
  ]
  const rows = () =>
    changeFields(table, change, { editable: true, always: name => name !== 'street' }) as Field[]
  const drawn = () => rows().map(({ name, value, view }) => (view ? `${name} ${String(value)}` : name))
  expect(drawn()).toEqual(['province-before 33', 'province', 'city-before 4401'])
  // Index 1 is the editable province row; its callback empties and marks the city, which adds the
  // second city row on the next build.
  rows()[1]!.changed!('44')
  expect(drawn()).toEqual(['province-before 33', 'province', 'city-before 4401', 'city'])
  expect(change.after.city).toBe('')
})
