/*
 * Checks that replacement records are merged by everything except their model.
 */
import { expect, it } from 'vitest'
import { mergeByModelCodeAndName } from './partTables'

it('joins what differs only in the model', () => {
  const record = { id: '1', beforePartCode: 'A', afterPartCode: 'B', afterPartName: '' }
  const of = (modelCode: string, id = '1') => ({ ...record, id, modelCode, modelName: modelCode })
  const rows = mergeByModelCodeAndName([of('L7'), of('M5', '2'), of('S9')])
  // L7 and S9 join although M5 stands between them, and the rows keep the order of first
  // appearance.
  expect(rows.map(({ id, subData }) => [id, subData])).toEqual([
    ['1', ['L7', 'S9'].map(model => ({ modelCode: model, modelName: model }))],
    ['2', [{ modelCode: 'M5', modelName: 'M5' }]],
  ])
})
