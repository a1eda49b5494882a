import { expect, it } from 'vitest'
import { layOver, ticksOver } from './layOver'

const shown = { plate: '', fee: 10, address: { city: '杭州', street: '一路' }, scopes: ['1'] }
const lines = [
  { id: 1, count: 1 },
  { id: 2, count: 2 },
  { id: 3, count: 3 },
]

it.each<[what: string, shown: unknown, edited: unknown, now: unknown, expected: unknown]>([
  ['what only a colleague changed', shown, shown, { ...shown, plate: '浙A1' }, { ...shown, plate: '浙A1' }],
  [
    'each field by who changed it',
    shown,
    { ...shown, fee: 20, address: { city: '杭州', street: '二路' } },
    { ...shown, plate: '浙A1', fee: 15, address: { city: '宁波', street: '一路' } },
    { ...shown, plate: '浙A1', fee: 20, address: { city: '宁波', street: '二路' } },
  ],
  ['a list of codes as one value', { at: ['1'] }, { at: ['2'] }, { at: ['1', '3'] }, { at: ['2'] }],
  [
    'rows that either took out or added, wherever they stand now',
    lines,
    [{ id: 1, count: 9 }, lines[2], { count: 4 }],
    [lines[2], { id: 5, count: 5 }, { id: 1, count: 1, name: '轮胎' }, lines[1]],
    [lines[2], { id: 5, count: 5 }, { id: 1, count: 9, name: '轮胎' }, { count: 4 }],
  ],
  ['a row that the colleague took out, though it was edited', lines, [{ id: 1, count: 9 }], [lines[1]], []],
  [
    'what the user entered in a row that a colleague has added too',
    [],
    [{ id: 5, count: 9 }],
    [{ id: 5, count: 5, name: '轮胎' }],
    [{ id: 5, count: 9, name: '轮胎' }],
  ],
  [
    'an added row whose save had arrived',
    lines,
    [...lines, { count: 4, note: null }],
    [...lines, { id: 9, count: '4', note: '' }],
    [...lines, { id: 9, count: '4', note: '' }],
  ],
  ['a record that was not there before', undefined, { name: '' }, { name: '远途' }, { name: '' }],
])('keeps %s', (_, before, edited, now, expected) => {
  expect(layOver(before, edited, now)).toEqual(expected)
})

it("keeps a colleague's ticks and the user's, and takes out what either has unticked", () => {
  expect(ticksOver(['a', 'b', 'c'], ['a', 'b', 'd'], ['e', 'c', 'a'])).toEqual(['e', 'a', 'd'])
})
