import { beforeEach, expect, it, vi } from 'vitest'
import { inComponent } from '../../tests/inComponent'
import { useDraft } from './useDraft'
import { useLatest } from './useLatest'
import { isUnanswered, useWrite } from './useWrite'
import { t } from '@/locale'
import { Cancelled, notice, question } from '@/shell/message'
import { NotCarriedOut } from '@/signin/failure'
import { RequestError } from '@/signin/request'

/** A backend that ships every order. `answer` is what the phone receives. */
let shipped: number[]
let answer: () => Promise<unknown>
const lost = () => Promise.reject(new RequestError(0, 'no network'))
const ship = (quantity: number) => (shipped.push(quantity), answer())
const once = {
  key: 'ship',
  before: () => shipped.length,
  arrived: async (before: number) => shipped.length > before,
}
/** A reloaded page is a new component with the same `visit`. */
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

it('knows that a write did not arrive if the tokens could not be renewed', async () => {
  answer = () => Promise.reject(new NotCarriedOut(0, 'no network'))
  await expect(open('first')(ship, 2, once as never)).rejects.toMatchObject({ claimed: false })
  expect([question.value, isUnanswered('ship')]).toEqual([undefined, false])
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

it('goes on from the new record that arrived, and makes no second one of what was changed since', async () => {
  await loseAnswer(once as never)
  const second = open('first')(ship, 4, { ...once, creates: true })
  await reads('app.write.createdBefore')
  expect([await second, shipped]).toEqual([true, [2]])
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

/** An order that others change too. `fetch` counts how often the phone has read it. */
function storedOrder() {
  const stored = { status: 'draft', plate: '', fee: 10 }
  const fetch = vi.fn(async () => ({ ...stored }))
  async function edit(visit: string) {
    const { result } = inComponent(
      () => {
        const order = useLatest(fetch)
        return {
          order,
          draft: useDraft(
            () => order.data,
            loaded => loaded ?? stored,
          ),
          write: useWrite(),
        }
      },
      { visit },
    )
    await result.order.load()
    const how = { key: 'order 1', over: result.order, open: () => result.order.data?.status === 'draft' }
    const put = (body: typeof stored) => (Object.assign(stored, body), answer())
    return {
      ...result,
      save: () => result.write(put, () => result.draft.value, how),
      submit: () =>
        result.write(put, () => ({ ...result.draft.value, status: 'sent' }), { ...how, step: 'submit' }),
    }
  }
  return { stored, fetch, edit }
}

it('saves what the user changed, and keeps what a colleague has changed since', async () => {
  answer = async () => 'taken'
  const { stored, edit } = storedOrder()
  const [mine, theirs] = [await edit('mine'), await edit('theirs')]
  theirs.draft.value.plate = '浙A1'
  await theirs.save()
  mine.draft.value.fee = 20
  await mine.save()
  expect(stored).toEqual({ status: 'draft', plate: '浙A1', fee: 20 })
})

it('sends nothing to a record that has moved on, nor to one that cannot be read', async () => {
  answer = async () => 'taken'
  const { stored, fetch, edit } = storedOrder()
  const [mine, theirs] = [await edit('mine'), await edit('theirs')]
  await theirs.submit()
  mine.draft.value.fee = 20
  const saving = expect(mine.save()).rejects.toBeInstanceOf(Cancelled)
  await reads('app.write.movedOn')
  await saving
  expect(mine.draft.value.fee).toBe(20)

  stored.status = 'draft'
  fetch.mockImplementationOnce(lost)
  await expect(mine.save()).rejects.toBeInstanceOf(Cancelled)
  expect(notice.value?.text).toContain('no network')
  fetch.mockResolvedValueOnce(null as never)
  await expect(mine.save()).rejects.toBeInstanceOf(Cancelled)
  expect(mine.draft.value.fee).toBe(20)
  expect(stored.fee).toBe(10)
})

it.each([
  ['takes a repeated submit for done', 'submit', undefined],
  ['does not undo it by a save', 'save', 'app.write.heldBack'],
] as const)('after a submit whose answer was lost, %s', async (_, next, told) => {
  const { stored, edit } = storedOrder()
  const page = await edit('mine')
  answer = lost
  await expect(page.submit()).rejects.toMatchObject({ claimed: true })
  await reads('app.write.unanswered')
  stored.fee = 99
  const second = page[next]()
  if (told) {
    const heldBack = expect(second).rejects.toBeInstanceOf(Cancelled)
    await reads(told)
    await heldBack
  } else expect(await second).toBe(true)
  expect(stored).toMatchObject({ status: 'sent', fee: 99 })
})

it('looks for what a write made, where the record takes another one after it', async () => {
  const { stored, edit } = storedOrder()
  const { write, order } = await edit('mine')
  const part = { ...once, over: order, open: () => order.data?.status === 'draft' }
  answer = lost
  const first = expect(write(ship, 2, part)).rejects.toMatchObject({ claimed: true })
  await reads('app.write.unanswered')
  await first
  answer = async () => 'taken'
  expect([await write(ship, 2, part), await write(ship, 2, part)]).toEqual([true, 'taken'])

  stored.status = 'sent'
  const third = expect(write(ship, 2, part)).rejects.toBeInstanceOf(Cancelled)
  await reads('app.write.movedOn')
  await third
  expect(shipped).toEqual([2, 2])
})

it.each([{ repeatable: true }, { key: 'cart' }] as const)(
  'sends the same once, where a quick answer came between two taps: %j',
  async how => {
    vi.useFakeTimers({ toFake: ['Date'] })
    answer = async () => 'taken'
    const write = open('first')
    const save = (quantity: number) => write(ship, quantity, how)
    await save(2)
    await expect(save(2)).rejects.toThrow(Cancelled)
    await save(3)
    vi.setSystemTime(Date.now() + 600)
    await save(3)
    expect(shipped).toEqual([2, 3, 3])
    vi.useRealTimers()
  },
)
