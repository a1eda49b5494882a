import { expect, test } from 'vitest'
import { inOrder, toNotice } from './notices'

test('pinned notices come first, then the newest; undated ones last, and each once', () => {
  const records = [
    { id: 'undated', send_date: '昨天' },
    { id: 'old', send_date: '2025-01-02 08:00:00' },
    { id: 'new', send_date: '2025-03-04 08:00:00' },
    { id: 'pinned', send_date: '2024-01-02 08:00:00', is_sticky: 1 },
    { id: 'new', send_date: '2025-03-04 08:00:00', is_read: '1' },
  ]
  const notices = inOrder(records.map(toNotice))
  expect(notices.map(({ id }) => id)).toEqual(['pinned', 'new', 'old', 'undated'])
  expect(notices.map(({ isRead }) => isRead)).toEqual([false, true, false, false])
})
