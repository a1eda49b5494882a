import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { inComponent } from '../../tests/inComponent'
import { usePending } from './usePending'
import { useSubmit } from './useSubmit'
import { confirm, notice, question, toastSuccess } from '@/shell/message'
import { RequestError } from '@/signin/request'

const topPage = vi.hoisted(() => ({ value: undefined as unknown }))
vi.mock('@/shell/pages', async original => ({
  ...(await original<typeof import('@/shell/pages')>()),
  topPage,
}))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.runOnlyPendingTimers()
  vi.useRealTimers()
})

it('does one thing at a time, after the fields of its page have reported', async () => {
  const steps: string[] = []
  const flush = async () => void steps.push('flushed')
  const send = vi.fn(async (id: number) => steps.push(`sent ${id}`))
  const page = (topPage.value = { id: 1, layers: [] })
  const { result: save } = inComponent(() => (usePending(flush), useSubmit(send)), page)
  inComponent(() => usePending(() => steps.push('another page')), { id: 2 })

  const first = save(1)
  expect(save.busy).toBe(true)
  await save(2)
  await first
  expect([steps, save.busy]).toEqual([['flushed', 'sent 1'], false])

  // a field may take minutes, so the user may go back before anything is sent
  const leaving = save(4)
  topPage.value = undefined
  await leaving
  expect(send).toHaveBeenCalledOnce()
  topPage.value = page

  // if a field could not save its value, nothing may be sent
  send.mockClear()
  inComponent(() => usePending(() => Promise.reject(new Error('quantity refused'))), page)
  await expect(save(3)).rejects.toThrow('quantity refused')
  expect(send).not.toHaveBeenCalled()
})

it('shows progress, but not over its own question, and ends quietly when that is declined', async () => {
  const { result: remove, close } = inComponent(() =>
    useSubmit(async () => {
      await confirm('Delete?')
      await new Promise(resolve => setTimeout(resolve, 1000))
    }),
  )
  void remove()
  await vi.advanceTimersByTimeAsync(500)
  expect(notice.value).toBeUndefined()
  question.value!.answer(-1)
  await vi.advanceTimersByTimeAsync(500)
  expect([notice.value, remove.busy]).toEqual([undefined, false])

  void remove()
  await vi.advanceTimersByTimeAsync(0)
  question.value!.answer(0)
  await vi.advanceTimersByTimeAsync(500)
  expect(notice.value?.kind).toBe('loading')
  // the page may close before the action ends
  close()
  expect(notice.value).toBeUndefined()
})

it('tells on the spot that there is no network, and leaves every other failure to whoever tells it', async () => {
  const fail = (code: number) => {
    const error = new RequestError(code, `failed ${code}`)
    const { result: save } = inComponent(() => useSubmit(() => Promise.reject(error)))
    return expect(save())
      .rejects.toBe(error)
      .then(() => error.claimed)
  }
  expect(await fail(500)).toBe(false)
  expect(notice.value).toBeUndefined()
  expect(await fail(0)).toBe(true)
  expect(notice.value?.text).toBe('failed 0')
})

it('leaves its success standing while the next page loads, but not the success of the action before', async () => {
  const wait = (ms = 1000) => new Promise(resolve => setTimeout(resolve, ms))
  const { result: save } = inComponent(() =>
    useSubmit(async (answered: Promise<unknown>) => {
      await answered
      toastSuccess('Saved')
      await wait()
    }),
  )
  void save(wait(100))
  await vi.advanceTimersByTimeAsync(1500)
  expect(notice.value?.text).toBe('Saved')

  void save(wait())
  await vi.advanceTimersByTimeAsync(500)
  expect(notice.value?.kind).toBe('loading')
})

it('takes a tap on the same right after a quick success for the second of a double tap', async () => {
  const done: string[] = []
  const { result: add } = inComponent(() =>
    useSubmit(async (part: string, _event?: Event) => {
      done.push(part)
      toastSuccess('Added')
    }),
  )
  await add('lamp', new Event('click'))
  await add('lamp', new Event('click'))
  await add('mirror')
  await vi.advanceTimersByTimeAsync(600)
  await add('mirror')
  expect(done).toEqual(['lamp', 'mirror', 'mirror'])
})

it('counts each tap on an action without a message, also while the success of another one is still shown', async () => {
  let count = 0
  const { result: more } = inComponent(() => useSubmit(async () => ++count))
  toastSuccess('Added')
  await more()
  await more()
  expect(count).toBe(2)
})
