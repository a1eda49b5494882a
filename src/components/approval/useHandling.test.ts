import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { useHandling } from './useHandling'

test('many tasks are read a few at a time', async () => {
  setActivePinia(createPinia())
  let [running, most] = [0, 0]
  vi.stubGlobal('fetch', async () => {
    most = Math.max(most, ++running)
    await new Promise(resolve => setTimeout(resolve))
    running--
    return Response.json({ isOk: true, data: [] })
  })
  const tasks = Array.from({ length: 45 }, (_, i) => ({ taskId: `t${i}`, instId: `i${i}` }))
  const { found } = useHandling(() => tasks)
  await found.load()
  expect(found.data?.map(({ taskId }) => taskId)).toEqual(tasks.map(({ taskId }) => taskId))
  expect(most).toBeLessThanOrEqual(20)
})
