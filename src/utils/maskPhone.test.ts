import { expect, test } from 'vitest'
import { maskPhone } from './maskPhone'

test.each([
  ['13800000004', '138****0004'],
  ['800123', '800123'],
  ['', ''],
])('%s is shown as %s', (phone, shown) => expect(maskPhone(phone)).toBe(shown))
