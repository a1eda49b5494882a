/*
 * Checks which code stays in the record when the chosen bank has none. The picker is mocked, so
 * opening the row chooses a bank at once.
 */
import { expect, test, vi } from 'vitest'
import { bankField } from './bankField'
import { pick } from '@/components/picker/pick'

vi.mock('@/components/picker/pick')

test.each([
  ['one without a code, from another', { name: '招商银行', code: '308' }, true, ''],
  ['the same again, after its code was typed', { name: '村镇银行', code: '402' }, true, '402'],
  ['the first, after its code was typed', { name: '', code: '402' }, true, '402'],
  ['the first, where no code can be typed', { name: '', code: '308' }, false, ''],
])('a bank keeps no code of another: %s', async (_, record, codeIsTyped, code) => {
  // The bank has only a name, so the outcome depends on the record's former name and on
  // `codeIsTyped`.
  vi.mocked(pick).mockResolvedValue({ bankName: '村镇银行' })
  const row = bankField(record, { name: 'name', label: '' }, { code: 'code', codeIsTyped })
  await (row as { onOpen: () => Promise<void> }).onOpen()
  expect(record).toEqual({ name: '村镇银行', code })
})
