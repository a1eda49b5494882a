/*
 * Pins down how a child list and its baseline become operations for the backend. The table lists
 * arguments for `buildSubRecordOperations` beside the expected pairs of operation and data, in
 * order, so a mere change of order fails too.
 */
import { expect, it } from 'vitest'
import { buildSubRecordOperations, toAttachmentOperations } from './subRecords'

type Row = { id?: string | number; name?: string }
const [a, b, c]: Row[] = [1, 2, 3].map(id => ({ id, name: `row ${id}` }))
/**
 * The string '1' matches the number 1 of `a`, because ids are compared as strings.
 */
const edited = { id: '1', name: 'edited' }

// In the first case the baseline sets the order 1, 2, 3: row 1 goes out edited, 2 as a deletion
// with its stored numeric id, and 3 untouched. `temp_1` counts as no id, so that row comes last
// and loses it.
it.each<[string, Parameters<typeof buildSubRecordOperations<Row>>, [string, Row][]]>([
  [
    'deletes what was removed, and sends what was never loaded as it is',
    [{ rows: [{ id: 'temp_1', name: 'new' }, edited], removed: ['2'] }, [a!, b!, c!]],
    [
      ['update', edited],
      ['delete', { id: 2 }],
      ['update', c!],
      ['create', { name: 'new' }],
    ],
  ],
  [
    'keeps the deletions of a wrapped baseline, and its new rows once',
    [
      { rows: [{ name: 'new' }] },
      [
        { opType: 'delete', data: a! },
        { opType: 'create', data: { name: 'new' } },
      ],
    ],
    [
      ['delete', { id: 1 }],
      ['create', { name: 'new' }],
    ],
  ],
  [
    'knows rows that came by pages only, and each id once',
    [{ rows: [edited, a!], removed: ['9'] }, null],
    [
      ['delete', { id: '9' }],
      ['update', edited],
    ],
  ],
  ['creates a row with its id for a new record', [{ rows: [a!] }, [], { allNew: true }], [['create', a!]]],
  ['but not beside a baseline', [{ rows: [a!] }, [a!], { allNew: true }], [['update', a!]]],
])('%s', (_, args, expected) =>
  expect(buildSubRecordOperations(...args).map(({ opType, data }) => [opType, data])).toEqual(expected),
)

it('wraps attachments, and leaves alone what is wrapped', () => {
  const removed = { opType: 'delete' as const, data: { id: 3 } }
  expect(toAttachmentOperations<Row>([{ name: 'x' }, { id: 8 }, removed])).toEqual([
    { opType: 'create', data: { name: 'x' } },
    { opType: 'update', data: { id: 8 } },
    removed,
  ])
})
