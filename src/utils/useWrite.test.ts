import { beforeEach, expect, it, vi } from 'vitest'
import { inComponent } from '../../tests/inComponent'
import { traceOfNew } from './traceOfNew'
import { useDraft } from './useDraft'
import { useLatest } from './useLatest'
import { noneIfRefused, useWrite, type How } from './useWrite'
import { t } from '@/locale'
import { Cancelled, dropQuestions, notice, question } from '@/shell/message'
import { pace } from '@/shell/pace'
import { readStorage, writeStorage } from '@/shell/storage'
import { NotCarriedOut } from '@/signin/failure'
import { RequestError } from '@/signin/request'
import { SessionOver } from '@/signin/session'

Object.assign(pace, { answer: 60, look: 5, lastLook: 40 })
const wait = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

/** A backend that ships every order. `answer` is what the phone receives. */
let shipped: number[]
let answer: () => Promise<unknown>
const lost = () => Promise.reject(new RequestError(0, 'no network'))
const ship = (quantity: number) => (shipped.push(quantity), answer())
const neverSent = () => lost()
const refused = () => Promise.reject(new RequestError(500, 'refused', {}))
const hidden: object = { before: () => 0, arrived: refused }
const hiddenList: object = traceOfNew({ rows: refused, idOf: String, about: () => 0, match: () => true })
const looked = {
  key: 'ship',
  name: 'goods',
  before: () => shipped.length,
  arrived: (before: number) => shipped.length > before,
} as How<number>
const open = () => inComponent(useWrite).result

/** Waits for the question or sheet with this text, and answers it. */
async function reads(text: string, button = 0) {
  await vi.waitFor(() => expect(question.value?.text ?? question.value?.title).toMatch(t(text, {}).slice(-9)))
  question.value!.answer(button)
}

beforeEach(() => {
  dropQuestions()
  localStorage.clear()
  shipped = []
  answer = async () => 'taken'
})

it('takes what it finds for the answer that was lost, and leaves no doubt behind', async () => {
  answer = lost
  await open()(ship, 2, looked)
  answer = async () => 'taken'
  expect(await open()(ship, 2, looked)).toBe('taken')
  expect([shipped, question.value]).toEqual([[2, 2], undefined])
})

it('sends nothing again while the backend may still be busy with it', async () => {
  const slow = (quantity: number) => (void wait(30).then(() => shipped.push(quantity)), lost())
  await open()(slow, 2, looked)
  await wait(60)
  expect(shipped).toEqual([2])
})

it('says that a write has not arrived only when the backend must be done with it', async () => {
  const started = Date.now()
  await expect(open()(neverSent, undefined, looked)).rejects.toMatchObject({ claimed: true })
  expect(Date.now() - started).toBeGreaterThan(59)
  await reads('app.write.notArrived')
  expect(await open()(ship, 2, looked)).toBe('taken')
})

it.each([
  ['asks', looked],
  ['needs not ask, since it is a step,', { ...looked, name: undefined } as never],
])('finds a write that arrived later than ever, and %s before it sends the same again', async (asks, how) => {
  await expect(open()(neverSent, undefined, how)).rejects.toThrow('no network')
  await reads('app.write.notArrived')
  shipped.push(2)
  const second = open()(ship, 2, how)
  if (asks === 'asks') await reads('app.write.arrivedBefore')
  await second
  expect(shipped).toEqual([2])
})

it("does not ask about a write that it has said to be missing, even if there is a colleague's like it", async () => {
  const how: object = { ...looked, arrived: () => false, similar: () => shipped.length > 0 }
  await expect(open()(neverSent, undefined, how as never)).rejects.toThrow('no network')
  await reads('app.write.notArrived')
  shipped.push(2)
  expect(await open()(ship, 2, how as never)).toBe('taken')
})

it('sends the next write after a question, if nobody can look for one that it has said to be missing', async () => {
  await expect(open()(neverSent, undefined, looked)).rejects.toThrow('no network')
  await reads('app.write.notArrived')
  shipped.push(2)
  const second = open()(ship, 3, { ...looked, arrived: lost } as never)
  await reads('app.write.again')
  expect(await second).toBe('taken')
  expect(shipped).toEqual([2, 3])
})

it('knows of a missing write until the next one is sent', async () => {
  await expect(open()(neverSent, undefined, looked)).rejects.toThrow('no network')
  await reads('app.write.notArrived')
  const body = () => Promise.reject(new Cancelled())
  await expect(open()(ship, body, looked)).rejects.toBeInstanceOf(Cancelled)
  shipped.push(2)
  const third = open()(ship, 2, looked)
  await reads('app.write.arrivedBefore')
  await third
  expect(shipped).toEqual([2])
})

it.each([
  ['the same', 0, [2]],
  ['another one', 1, [2, 3]],
])('asks, after a look that failed, whether the next write is %s', async (_, choice, sent) => {
  answer = lost
  await expect(open()(ship, 2, { ...looked, arrived: lost } as never)).rejects.toThrow('no network')
  await reads('app.write.unknown')
  answer = async () => 'taken'
  const second = open()(ship, 3, looked)
  await reads('app.write.arrivedBefore', choice)
  await second
  expect(shipped).toEqual(sent)
})

it('looks on while the phone is offline, and at once when it finds its network again', async () => {
  const looks: number[] = []
  const arrived = () => (looks.push(0), navigator.onLine ? shipped.length > 0 : lost())
  const offline = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(true)
  answer = () => (offline.mockReturnValue(false), lost())
  const started = Date.now()
  Object.assign(pace, { look: 4000 })
  const sending = open()(ship, 2, { ...looked, arrived } as never)
  await vi.waitUntil(() => looks.length)
  offline.mockRestore()
  window.dispatchEvent(new Event('online'))
  await sending
  expect(Date.now() - started).toBeLessThan(3000)
  Object.assign(pace, { look: 5 })
})

it('does not take the end of the session for a record that is missing', async () => {
  answer = lost
  const how: object = { ...looked, arrived: () => Promise.reject(new SessionOver()).catch(noneIfRefused) }
  await expect(open()(ship, 2, how as never)).rejects.toBeInstanceOf(SessionOver)
  await wait(60)
  await expect(open()(ship, 2, how as never)).rejects.toBeInstanceOf(SessionOver)
  expect(shipped).toEqual([2])
})

it('goes on with the draft that its page takes over', async () => {
  answer = lost
  let quantity = 2
  const adopt = () => ((answer = async () => 'taken'), !!(quantity = 7))
  expect(await open()(ship, () => quantity, { ...looked, adopt } as never)).toBe('taken')
  expect(shipped).toEqual([2, 7])

  // also with one that was found later, which is then saved under its own number
  answer = lost
  await expect(open()(ship, 3, { ...looked, arrived: lost } as never)).rejects.toThrow('no network')
  await reads('app.write.unknown')
  answer = async () => 'taken'
  let isAdopted = false
  const how = () =>
    isAdopted ? { key: 'draft 1', repeatable: true as const } : { ...looked, adopt: () => (isAdopted = true) }
  const second = open()(ship, 4, how as never)
  await reads('app.write.arrivedBefore')
  await second
  expect(await open()(ship, 5, looked)).toBe('taken')
  expect(shipped).toEqual([2, 7, 3, 4, 5])
})

it.each([
  ['it cannot look', {}],
  ["the new record may be a colleague's", { arrived: () => false, similar: () => ({ id: 7 }) }],
  ['the backend refuses to show the result', hidden],
  ['the backend refuses to show the list', hiddenList],
])('asks where %s, with the time and the name of the first try', async (_, looks) => {
  answer = lost
  const how = { key: 'ship', name: 'two lamps', ...looks }
  await expect(open()(ship, 2, how)).rejects.toThrow('no network')
  await reads('app.write.unanswered')
  const second = expect(open()(ship, 3, { ...how, name: 'a tyre' })).rejects.toBeInstanceOf(Cancelled)
  await vi.waitFor(() => expect(question.value?.text).toMatch(/\d\d:\d\d.*two lamps/))
  question.value!.answer(-1)
  await second
  expect(shipped).toEqual([2])
})

it.each([
  ['a refusal', () => Promise.reject(new RequestError(500, 'refused', {})), true],
  ['a reply without success', async () => ({ code: 200, success: false, msg: 'refused', data: null }), true],
  ['tokens that could not be renewed', () => Promise.reject(new NotCarriedOut(0, 'refused')), true],
  ["a gateway's error page", () => Promise.reject(new RequestError(500, 'refused')), false],
])('fails on %s, and knows whether that is an answer', async (_, reply, isKnown) => {
  answer = reply
  await expect(open()(ship, 2, { key: 'ship' })).rejects.toThrow('refused')
  expect(readStorage('write ship') === undefined).toBe(isKnown)
  question.value?.answer(0)
})

/** An order that others change too. `fetch` counts how often the phone has read it. */
function storedOrder() {
  const stored = { status: 'draft', plate: '', fee: 10 }
  const fetch = vi.fn(async () => ({ ...stored }))
  async function edit() {
    const { result } = inComponent(() => {
      const order = useLatest(fetch)
      return {
        order,
        draft: useDraft(
          () => order.data,
          loaded => loaded ?? stored,
        ),
        write: useWrite(),
      }
    })
    await result.order.load()
    const status = () => result.order.data?.status
    const how = { key: 'order 1', over: result.order, open: () => status() === 'draft' }
    const put = (body: typeof stored) => (Object.assign(stored, body), answer())
    return {
      ...result,
      save: () => result.write(put, () => result.draft.value, { ...how, repeatable: true }),
      submit: (call = put) =>
        result.write(call, () => ({ ...result.draft.value, status: 'sent' }), {
          ...how,
          arrived: () => status() === 'sent',
          sees: () => [result.draft.value.plate, result.draft.value.fee],
        }),
    }
  }
  return { stored, fetch, edit }
}

it('saves what the user changed, and keeps what a colleague has changed since', async () => {
  const { stored, edit } = storedOrder()
  const [mine, theirs] = [await edit(), await edit()]
  theirs.draft.value.plate = '浙A1'
  await theirs.save()
  mine.draft.value.fee = 20
  await mine.save()
  expect(stored).toEqual({ status: 'draft', plate: '浙A1', fee: 20 })
})

it('sends nothing to a record that has moved on, nor to one that cannot be read', async () => {
  const { stored, fetch, edit } = storedOrder()
  const [mine, theirs] = [await edit(), await edit()]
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

it('knows its own step from what a colleague did to the record meanwhile', async () => {
  const { stored, edit } = storedOrder()
  const page = await edit()
  answer = lost
  await page.submit()

  stored.status = 'draft'
  const cancelled = () => ((stored.status = 'cancelled'), lost())
  const second = expect(page.submit(cancelled)).rejects.toBeInstanceOf(Cancelled)
  await reads('app.write.overtaken')
  await second
})

it('lets a save wait until the step before it is known', async () => {
  const { stored, edit } = storedOrder()
  const [mine, other] = [await edit(), await edit()]
  const slow = () => (void wait(30).then(() => (stored.status = 'sent')), lost())
  const submitting = mine.submit(slow)
  const saving = expect(other.save()).rejects.toBeInstanceOf(Cancelled)
  await submitting
  await reads('app.write.movedOn')
  await saving
  expect(stored.status).toBe('sent')
})

it('saves at once, whatever became of a step before the app was closed, and then still knows of that step', async () => {
  const { stored, edit } = storedOrder()
  const page = await edit()
  const step = { time: Date.now() }
  writeStorage('write order 1', step)
  page.draft.value.fee = 20
  await page.save()
  expect(Date.now() - step.time).toBeLessThan(pace.answer)
  expect([stored.fee, readStorage('write order 1')]).toEqual([20, step])
})

it('sends what the user has changed back since the last save', async () => {
  const { stored, edit } = storedOrder()
  const page = await edit()
  page.draft.value.plate = '浙A1'
  await page.save()
  page.draft.sent()
  page.draft.value.plate = ''
  await page.submit()
  expect(stored).toEqual({ status: 'sent', plate: '', fee: 10 })
})

it('submits nothing that a colleague has changed unseen, and then what the user sees', async () => {
  const { stored, edit } = storedOrder()
  const [mine, theirs] = [await edit(), await edit()]
  theirs.draft.value.plate = '浙A1'
  await theirs.save()
  const submitting = expect(mine.submit()).rejects.toBeInstanceOf(Cancelled)
  await reads('app.write.movedOn')
  await submitting
  expect(stored.status).toBe('draft')
  expect(mine.draft.value.plate).toBe('浙A1')
  await mine.submit()
  expect(stored).toEqual({ status: 'sent', plate: '浙A1', fee: 10 })
})

it('shows the record as it is after the write', async () => {
  const { stored, edit } = storedOrder()
  const page = await edit()
  await page.submit()
  await vi.waitUntil(() => page.order.data?.status === stored.status)
})
