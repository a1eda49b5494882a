import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { goOn, keepActing } from './acting'
import { Cancelled, confirm, notice, question, toastError, toastSuccess } from './message'
import { goBack, openPage, relaunch, startPages, topPage } from './pages'

const component = { render: () => null }
beforeAll(() =>
  startPages(
    {
      tabs: ['/home'],
      roots: [],
      load: async title => ({ component, title }),
      guard: () => undefined,
      failed() {},
    },
    '/home',
  ),
)
beforeEach(async () => {
  await relaunch('/home')
  await openPage('/form')
  notice.value = undefined
})

const shown = () => topPage.value!.path
const asked = () => vi.waitUntil(() => question.value)

function held() {
  let release!: () => void
  const promise = new Promise<void>(resolve => (release = resolve))
  return { promise, release }
}

/** What the user does next is no part of what runs now. */
async function userOpens(path: string) {
  await new Promise(resolve => setTimeout(resolve))
  await openPage(path)
}

/** An action that asks after a wait. Tests are not built, so its waits are written as the build does. */
async function act(wait: Promise<unknown>) {
  try {
    goOn(await keepActing(wait))
  } catch {
    // the code here has to know its page too
  }
  toastSuccess('Checked')
  goOn(await keepActing(confirm('Send?')))
  return goOn(await keepActing(goBack()))
}

it.each([
  ['a reply', () => Promise.resolve()],
  ['a failure', () => Promise.reject(new Error())],
])('after %s, says and asks nothing on another page, where a new action can', async (_, end) => {
  const reply = held()
  const left = act(reply.promise.then(end))
  await userOpens('/other')
  reply.release()
  await expect(left).rejects.toBeInstanceOf(Cancelled)
  expect([notice.value, question.value]).toEqual([undefined, undefined])

  const here = act(Promise.resolve())
  ;(await asked()).answer(0)
  expect(await here).toBe(true)
  expect([notice.value?.text, shown()]).toEqual(['Checked', '/form'])
})

it('goes on where it has led the user itself, and tells a failure anywhere', async () => {
  const [first, second] = [held(), held()]
  async function lead() {
    goOn(await keepActing(openPage('/result')))
    goOn(await keepActing(first.promise))
    toastSuccess('Done')
    goOn(await keepActing(second.promise))
    toastError('Failed')
    toastSuccess('Unseen')
    return goOn(await keepActing(goBack()))
  }
  const led = lead()
  await vi.waitUntil(() => shown() === '/result')
  first.release()
  await vi.waitUntil(() => notice.value?.text === 'Done')
  await userOpens('/other')
  second.release()
  expect(await led).toBe(false)
  expect([notice.value?.text, shown()]).toEqual(['Failed', '/other'])
})
