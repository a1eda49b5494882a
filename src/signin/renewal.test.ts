import { createPinia, setActivePinia } from 'pinia'
import { afterEach, expect, test, vi } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'
import { useTokenRenewal } from './renewal'
import { useUserStore } from './user'

const shown = ref(true)
vi.mock('@/shell/page', () => ({ usePageShown: () => shown }))

const minutes = (count: number) => count * 60_000
afterEach(() => void vi.useRealTimers())

test.each([
  [59, 0],
  [10, 48],
])('a token stored %i minutes ago is renewed in %i minutes', async (age, wait) => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  const user = useUserStore()
  const renewals: number[] = []
  vi.spyOn(user, 'RefreshToken').mockImplementation(async () => void renewals.push(Date.now()))
  user.SET_TOKEN('token')
  vi.setSystemTime(Date.now() + minutes(age))

  const scope = effectScope()
  scope.run(useTokenRenewal)
  shown.value = false
  await nextTick()
  expect(vi.getTimerCount()).toBe(0)

  // the renewal continues when the user returns to the page
  shown.value = true
  await nextTick()
  const now = Date.now()
  vi.runOnlyPendingTimers()
  expect(renewals).toEqual([now + minutes(wait)])
  scope.stop()
})
