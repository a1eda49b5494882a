/*
 * Runs the real workflow calls against a stubbed `fetch` to check which replies `ask` returns and
 * which it throws as `BpmRefusal`. `answer` sets the reply; the outcome shows in the promise, the
 * shared `notice` or the recorded request.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { BpmRefusal, doBatchTaskAction, fetchCustDialogListData, fetchMyTodoTasks } from './workflow'
import { notice } from '@/shell/message'

vi.mock('@/shell/pages', () => ({
  openPage: vi.fn(),
  relaunch: vi.fn(),
  topPage: {},
}))

const fetch = vi.fn<typeof globalThis.fetch>()
vi.stubGlobal('fetch', fetch)
/**
 * Builds a new response for each call, because a body can be read only once.
 */
const answer = (body: object) => fetch.mockImplementation(async () => Response.json(body))
const nextTask = () => new Promise(resolve => setTimeout(resolve))
const approve = () => doBatchTaskAction({ bizKeys: ['SO1'], action: '1', opinion: '同意审批' })

beforeEach(() => {
  vi.clearAllMocks()
  notice.value = undefined
})

// `ask` compares `code` with the number 200, so the text must have become a number by then.
test.each([{ isOk: true }, { code: '200' }])('%j is a success', async reply => {
  answer(reply)
  await expect(approve()).resolves.toBeDefined()
})

// `isOk` decides before `code`: the second reply is refused despite its 200.
test.each([
  { isOk: false, msg: '任务已处理' },
  { isOk: false, code: 200, msg: '任务已处理' },
  { msg: '任务已处理' },
])('%j is a refusal, and the user is told', async reply => {
  answer(reply)
  await expect(approve()).rejects.toBeInstanceOf(BpmRefusal)
  await nextTask()
  expect(notice.value?.text).toBe('任务已处理')
})

// Without `isOk` and `code`, the key `rows` is enough, even if its value is null.
test.each([[{ total: 1, rows: [{ id: '7' }] }], [{ total: 0, rows: null }]])(
  'a list may come as %j',
  async reply => {
    answer(reply)
    expect(await fetchMyTodoTasks({ offset: 0, limit: 20 })).toEqual(reply)
  },
)

test('nobody is told of a refusal that nobody asked for', async () => {
  answer({ isOk: false, msg: '繁忙' })
  await expect(fetchMyTodoTasks({ offset: 0, limit: 1 }, { background: true })).rejects.toThrow('繁忙')
  await nextTask()
  expect(notice.value).toBeUndefined()
})

test('a list inside a query travels as JSON text', async () => {
  answer({ isOk: true, rows: [], total: 0 })
  await fetchCustDialogListData('userSelector', { post$VEQ: ['1', '2'], offset: 0, limit: 20 })
  // The calls were cleared before this test, so the first one is its own.
  const [address, { body }] = fetch.mock.calls[0] as [string, RequestInit]
  expect(decodeURIComponent(address)).toContain('listData_userSelector?post$VEQ=["1","2"]&offset=0&limit=20')
  expect(body).toBeUndefined()
})
