import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { useInvoices } from './useInvoices'
import { fetchInvoiceList, pollInvoiceStatus } from '@/api/financeExpense'
import { inFront } from '@/shell/page'
import { RequestError } from '@/signin/failure'

vi.mock('@/api/financeExpense')

const reply = <Data>(data: Data) => ({ code: 200, success: true, msg: '', data }) as never
const lost = () => new RequestError(0, 'lost')
const [poll, list] = [vi.mocked(pollInvoiceStatus), vi.mocked(fetchInvoiceList)]
const nextPoll = () => vi.advanceTimersByTimeAsync(5000)

let scope = effectScope()
async function open() {
  const { invoices } = scope.run(() =>
    useInvoices(
      () => 'FY1',
      () => true,
    ),
  )!
  await invoices.more()
  list.mockImplementation(async () => reply({ records: [{ id: 'new' }], total: 1 }))
  return invoices
}

beforeEach(() => {
  vi.useFakeTimers()
  // outside of a component, Vue warns about the page's hooks
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  scope = effectScope()
  poll.mockReset().mockResolvedValue(reply({ hasUpdate: false }))
  list.mockReset().mockResolvedValue(reply({ records: [], total: 0 }))
})
afterEach(() => {
  scope.stop()
  vi.useRealTimers()
})

test('only the value true is an update', async () => {
  const invoices = await open()
  for (const hasUpdate of ['true', 1, true]) {
    expect(invoices.rows).toEqual([])
    poll.mockResolvedValueOnce(reply({ hasUpdate }))
    await nextPoll()
  }
  expect(invoices.rows).toHaveLength(1)
})

test('an update that was reported once is not lost with the network', async () => {
  const invoices = await open()
  poll.mockResolvedValueOnce(reply({ hasUpdate: true }))
  const failure = lost()
  list.mockRejectedValueOnce(failure)
  await nextPoll()
  expect(failure.claimed).toBe(true)
  await nextPoll()
  expect(invoices.rows).toHaveLength(1)
  await nextPoll()
  expect(list).toHaveBeenCalledTimes(3)
})

test('after a poll without an answer, the invoices are read again', async () => {
  const invoices = await open()
  poll.mockRejectedValueOnce(lost())
  await nextPoll()
  await nextPoll()
  expect(invoices.rows).toHaveLength(1)
})

test('it rests while the app is away, asks at once on return, and never asks twice at a time', async () => {
  await open()
  inFront.value = false
  await nextPoll()
  expect(poll).toHaveBeenCalledTimes(1)

  poll.mockReturnValue(new Promise(() => {}))
  inFront.value = true
  await vi.advanceTimersByTimeAsync(0)
  expect(poll).toHaveBeenCalledTimes(2)
  await nextPoll()
  expect(poll).toHaveBeenCalledTimes(2)
})
