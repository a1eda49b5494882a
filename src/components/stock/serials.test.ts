/*
 * Checks that `repeatedSerial` compares trimmed numbers per part code and skips blank ones, so "1"
 * and " 1 " of BT clash.
 */
import { expect, test } from 'vitest'
import { repeatedSerial } from './serials'

const line = (pctCode: string, ...snInfoList: string[]) => ({ pctCode, snInfoList })

test.each([
  ['on one line', [line('BT', '1', ' 1 ')], true],
  ['on two lines of a part', [line('BT', '1'), line('BT', '1')], true],
  ['of a battery and a motor', [line('BT', '1'), line('MT', '1')], false],
  ['that is missing', [line('BT', '', ' ')], false],
])('a serial number %s', (_where, lines, isRepeated) => {
  expect(!!repeatedSerial(lines)).toBe(isRepeated)
})
