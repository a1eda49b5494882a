import { beforeEach, expect, it, vi } from 'vitest'
import { inComponent } from '../../tests/inComponent'
import { isUnanswered, useWrite } from './useWrite'
import { t } from '@/locale'
import { Cancelled, question } from '@/shell/message'
import { RequestError } from '@/signin/request'

/** A backend that ships whatever it is asked to; `answer` decides what the phone hears of it. */
let shipped: number[]
let answer: () => Promise<unknown>
const lost = () => Promise.reject(new RequestError(0, 'no network'))
const ship = (quantity: number) => (shipped.push(quantity), answer())
const once = {
  key: 'ship',
  before: () => shipped.length,
  arrived: async (before: number) => shipped.length > before,
}
/** A reloaded page is a new component of the same visit. */
const open = (visit: string) => inComponent(useWrite, { visit }).result

async function reads(text: string, button = 0) {
  await vi.waitFor(() => expect(question.value?.text).toBe(t(text)))
  question.value!.answer(button)
}
async function loseAnswer(how: Parameters<ReturnType<typeof useWrite>>[2]) {
  answer = lost
  await expect(open('first')(ship, 2, how)).rejects.toMatchObject({ claimed: true })
  await reads('app.write.unanswered')
  answer = async () => 'taken'
}

beforeEach(() => {
  localStorage.clear()
  shipped = []
})

it('finds what arrived without sending it again, also after a reload', async () => {
  await loseAnswer(once as never)
  expect(isUnanswered('ship')).toBe(true)
  const offline = { ...once, arrived: lost }
  await expect(open('first')(ship, 2, offline)).rejects.toThrow('no network')
  expect(await open('first')(ship, 2, once)).toBe(true)
  expect([shipped, isUnanswered('ship')]).toEqual([[2], false])
})

it('sends again what did not arrive', async () => {
  await loseAnswer(once as never)
  shipped = []
  expect(await open('second')(ship, 3, once)).toBe('taken')
  expect(shipped).toEqual([3])
})

it.each([
  ['another quantity', 'first', 4],
  ['the same quantity, chosen anew', 'second', 2],
])('neither sends nor reports as sent %s after a write that arrived', async (_, visit, quantity) => {
  await loseAnswer(once as never)
  const write = open(visit)
  const second = expect(write(ship, quantity, once)).rejects.toBeInstanceOf(Cancelled)
  await reads('app.write.heldBack')
  await second
  expect(shipped).toEqual([2])
  await write(ship, quantity, once)
  expect(shipped).toEqual([2, quantity])
})

it('goes on with the record that its page adopts', async () => {
  await loseAnswer(once as never)
  let quantity = 2
  await open('first')(ship, () => quantity, { ...once, adopt: () => !!(quantity = 7) })
  expect(shipped).toEqual([2, 7])
})

it('asks the user where it cannot look, and only there', async () => {
  await loseAnswer({ key: 'ship' })
  const second = expect(open('first')(ship, 2, { key: 'ship' })).rejects.toBeInstanceOf(Cancelled)
  await reads('app.write.again', -1)
  await second
  expect([shipped, isUnanswered('ship')]).toEqual([[2], true])

  await loseAnswer({ repeatable: true })
  expect(await open('first')(ship, 2, { repeatable: true })).toBe('taken')
})

it('holds back a write that was made while the first, whose page was left, was under way', async () => {
  let finish!: () => void
  answer = () => new Promise<void>(resolve => (finish = resolve))
  const first = open('first')(ship, 2, once)
  const second = expect(open('second')(ship, 2, once)).rejects.toBeInstanceOf(Cancelled)
  await vi.waitFor(() => finish())
  await first
  await reads('app.write.heldBack')
  await second
  expect(shipped).toEqual([2])
})

it.each([
  ['a refusal', () => Promise.reject(new RequestError(400, 'refused', {})), false],
  ['a reply without success', async () => ({ code: 200, success: false, msg: 'refused', data: null }), false],
  ['a gateway that gave up', () => Promise.reject(new RequestError(504, 'refused')), true],
])('fails on %s, and knows whether that is an answer', async (_, reply, unanswered) => {
  answer = reply
  await expect(open('first')(ship, 2, once)).rejects.toThrow('refused')
  expect(isUnanswered('ship')).toBe(unanswered)
  question.value?.answer(0)
})
