import { expect, it, vi } from 'vitest'
import { needAnswer, needLoaded, ofList, readAgain, optional } from './sources'
import { useLatest } from './useLatest'
import { pagedList } from './usePagedList'
import { Cancelled, question } from '@/shell/message'
import { RequestError } from '@/signin/failure'

it('lets nothing be sent with rows that could not be read again, until they are', async () => {
  const load = vi.fn(async () => ({ records: [{ id: '1' }], total: 1 }))
  const list = pagedList(load)
  const source = ofList(() => list)
  await readAgain(source)
  expect(load).not.toHaveBeenCalled()

  await list.more()
  load.mockRejectedValueOnce(new RequestError(0, 'lost'))
  await expect(readAgain(source)).rejects.toBeInstanceOf(Cancelled)
  // this call returns the same row for every page, so the list must not ask for the next one
  expect(list.state).toBe('end')
  await needLoaded(source)
  expect([source.state, load.mock.calls.length]).toEqual(['ready', 3])
})

it('waits for a list that is loaded once more meanwhile, and does not take it for a failed one', async () => {
  const rows = [{ id: '1' }]
  const load = vi.fn(() => new Promise<typeof rows>(resolve => setTimeout(resolve, 5, [...rows])))
  const list = pagedList(load)
  await list.more()
  const reading = readAgain(ofList(() => list))
  await new Promise(resolve => setTimeout(resolve))
  void list.refresh()
  await reading
  expect([list.state, load.mock.calls.length]).toEqual(['end', 3])
})

it('claims a failure while other sources are still loading, so that the user is told once', async () => {
  const error = new RequestError(0, 'lost')
  const failed = { state: 'failed', error, retry: async () => undefined }
  const slow = { state: 'ready', data: 1, retry: () => new Promise(() => undefined) }
  void readAgain(failed, slow)
  await new Promise(resolve => setTimeout(resolve))
  expect(error.claimed).toBe(true)
})

it('waits for an amount that is calculated again because its order has been read again', async () => {
  const answer = (value: number, time: number) =>
    new Promise<number>(done => setTimeout(() => done(value), time))
  const amount = useLatest(() => answer(25, 5))
  const order = useLatest(
    () => answer(1, 10),
    () => void amount.load(),
  )
  await order.load()
  await readAgain(order, amount)
  expect(amount.data).toBe(25)
})

it('goes on without data that the backend refuses, once the user agrees, but not without an answer', async () => {
  const fetch = vi.fn(async (): Promise<number> => Promise.reject(new RequestError(500, '没有押金记录', {})))
  const deposit = useLatest(fetch)
  await needAnswer(deposit, '仍要提交吗？')
  expect(fetch).not.toHaveBeenCalled()

  await deposit.load()
  await needAnswer(deposit)
  for (const answer of [-1, 0]) {
    const asking = needAnswer(deposit, '仍要提交吗？')
    await vi.waitFor(() => expect(question.value?.text).toBe('没有押金记录\n仍要提交吗？'))
    question.value!.answer(answer)
    await (answer ? expect(asking).rejects.toBeInstanceOf(Cancelled) : asking)
  }
  await needAnswer(deposit, '仍要提交吗？')

  fetch.mockRejectedValue(new RequestError(0, '网络错误'))
  await deposit.load()
  await expect(needAnswer(deposit)).rejects.toBeInstanceOf(Cancelled)
})

it('writes without data that the backend refuses, but not without an answer', async () => {
  const fetch = vi.fn(async (): Promise<number> => Promise.reject(new RequestError(500, '无权限', {})))
  const bill = useLatest(fetch)
  await bill.load()
  // it has not been told yet
  expect([optional(bill).state, bill.error?.claimed]).toEqual(['ready', false])
  await readAgain(optional(bill))
  // read again after the write, whose own refusal the user has to see
  await optional(bill).renew!()
  expect(bill.error?.claimed).toBe(true)
  // the reply is null
  fetch.mockRejectedValue(new RequestError(200, '暂无数据'))
  await readAgain(optional(bill))
  fetch.mockRejectedValue(new RequestError(0, '网络错误'))
  await expect(readAgain(optional(bill))).rejects.toBeInstanceOf(Cancelled)
})
