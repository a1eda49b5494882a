/*
 * Checks translatedChips in English: 经销商 has a translation and becomes "Dealer", while 门店 has none
 * and keeps its Chinese label.
 */
import { expect, test } from 'vitest'
import { translatedChips } from './chips'
import { setLocale } from '@/locale'

test('a known Chinese label follows the language, and any other stands as the backend sent it', async () => {
  await setLocale('en-US')
  const rows = [
    { value: '1', label: '经销商' },
    { value: '2', label: '门店' },
  ]
  expect(translatedChips('resourceType', { rows }).rows).toEqual([{ value: '1', label: 'Dealer' }, rows[1]])
})
