import { expect, it } from 'vitest'
import { seenIn } from './seenIn'
import { seenText } from '@/utils/reportEdits'

const order = {
  amount: 36500,
  memo: null,
  header: { code: 'N129', accounts: [{ accountBalance: 10 }] },
  lines: [{ code: 'A' }, { code: 'B', photos: '/a.png?sign=1,/b.png?sign=2' }],
}
const text = (changes: object) => seenText(seenIn({ ...order, ...changes }))

it.each<[boolean, object]>([
  [
    true,
    { header: { code: 'N129', accounts: [{ accountBalance: 7 }] }, updateTime: '2026-12-28', version: 8 },
  ],
  [true, { memo: undefined, amount: '36500' }],
  [true, { lines: [{ code: 'B', photos: '/a.png?sign=3,/b.png?sign=4' }, { code: 'A' }] }],
  [false, { amount: 996500 }],
  [false, { lines: [{ code: 'A' }, { code: 'B', photos: '/a.png?sign=1,/c.png?sign=2' }] }],
  [false, { lines: [{ code: 'A' }] }],
  [false, { memo: '加急？' }],
])('is the same: %s, with %j', (same, changes) => {
  expect(text(changes) === text({})).toBe(same)
})
