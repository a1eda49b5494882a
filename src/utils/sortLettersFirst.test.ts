import { expect, it } from 'vitest'
import { sortLettersFirst } from './sortLettersFirst'

it('puts Latin names first, whatever their case, then digits and Chinese', () => {
  expect(sortLettersFirst(['b', '阿', 'A', '1', '', '波'], text => text)).toEqual([
    'A',
    'b',
    '',
    '1',
    '阿',
    '波',
  ])
})
