import { expect, test } from 'vitest'
import { takeRows, type Row } from './takeRows'

const [lin, chen] = [
  { id: '1', name: '林嘉怡' },
  { id: '2', name: '陈志强' },
]

test.each<[string, Row[] | Row, object, Row[] | Row]>([
  ['one takes the place of the other', [lin], {}, [lin, chen]],
  ['nobody is there twice', [lin], { multiple: true }, [lin, chen]],
  [
    'entries of another shape',
    [],
    { multiple: true, columns: { id: 'user.id', name: 'user.name' } },
    [{ user: lin }, { user: chen }],
  ],
  [
    'fields of a record',
    { note: 'x' },
    { multiple: true, columns: { name: 'names' } },
    { note: 'x', names: '林嘉怡,陈志强' },
  ],
  ['a field for one', {}, { columns: { name: 'name' } }, { name: '林嘉怡' }],
])('%s', (_, model, how, expected) => {
  expect(takeRows(model, [lin, chen], how)).toEqual(expected)
})
