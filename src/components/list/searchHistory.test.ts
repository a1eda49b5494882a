/*
 * Checks that clearing a user's data empties the search history in the store and in
 * `localStorage`.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test } from 'vitest'
import { useHistoryStore } from './searchHistory'
import { useUserStore } from '@/signin/user'

test('nobody finds what the user before them has searched for', () => {
  setActivePinia(createPinia())
  useHistoryStore().addSearchRecord({ page: 'orders', keyword: '电池' })
  useUserStore().clearAllLocalData()
  expect(useHistoryStore().records).toEqual({})
  // Nothing at all may remain, not just no history.
  expect(localStorage).toHaveLength(0)
})
