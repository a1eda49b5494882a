/*
 * Drives a quantity box with fake timers: typed text waits before it becomes the quantity, is then
 * checked and, if needed, corrected with a message. The parent in `draw` writes each update back
 * to its ref, so the box receives its new value as it would on a page. The tests advance the clock
 * to end the wait, then await Vue's next tick before they read a redrawn input.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { createApp, h, nextTick, ref } from 'vue'
import QuantityBox from './QuantityBox.vue'
import { atLeast, atMost, isWhole } from './quantityChecks'
import { i18n, t } from '@/locale'
import { Cancelled, hideMessage, notice } from '@/shell/message'
import { flushPending } from '@/utils/usePending'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function draw(start: number, checks = [atLeast(2, 'too few'), atMost(9, 'too many'), isWhole('rounded')]) {
  const quantity = ref(start)
  const change = vi.fn()
  const root = document.createElement('div')
  const box = () =>
    h(QuantityBox, {
      modelValue: quantity.value,
      'onUpdate:modelValue': (value: number) => (quantity.value = value),
      onChange: change,
      checks,
    })
  const app = createApp(box).use(i18n)
  app.mount(root)
  onTestFinished(() => app.unmount())
  const [minus, plus] = root.querySelectorAll('button')
  const input = root.querySelector('input')!
  // Setting `value` from a script fires no event, so the input event is dispatched by hand.
  const type = (text: string) => {
    input.value = text
    input.dispatchEvent(new Event('input'))
  }
  return { quantity, change, input, type, minus: minus!, plus: plus! }
}

test.each([
  ['5', 5, undefined],
  ['0', 2, 'too few'],
  ['', 2, 'too few'],
  ['12', 9, 'too many'],
  ['4.7', 4, 'rounded'],
  ['0 7', 7, undefined],
  ['0,007', 7, undefined],
])('typing "%s" gives %i', async (text, result, message) => {
  const { quantity, type, input } = draw(3)
  // The notice is shared by all boxes, so one left by an earlier case would spoil the rows that
  // expect none.
  hideMessage()
  type(text)
  // The model keeps the old quantity until the wait is over.
  expect(quantity.value).toBe(3)
  vi.advanceTimersByTime(600)
  await nextTick()
  expect([quantity.value, input.value, notice.value?.text]).toEqual([result, String(result), message])
})

test('a limit may be a text', () => {
  // For 12 > '9' the text is compared as a number, but `instead` returns the text '9'. The strict
  // `toBe(9)` demands that the box turns it into a number before it updates the model.
  const { quantity, type } = draw(3, [atMost('9' as never, 'too many')])
  type('12')
  vi.advanceTimersByTime(600)
  expect(quantity.value).toBe(9)
})

// '1..2' and '三' are not numbers, and 1e999 overflows to Infinity, which passes `atLeast(1)`. The
// box has to refuse them itself and go back to 3.
test.each([
  ['1..2', []],
  ['三', [isWhole()]],
  ['1e999', [atLeast(1)]],
])('"%s" is no quantity, also where no check objects', async (text, checks) => {
  const { change, type, input } = draw(3, checks)
  type(text)
  vi.advanceTimersByTime(600)
  await nextTick()
  expect(input.value).toBe('3')
  expect(change).not.toHaveBeenCalled()
})

// The correction of 0 is 2, which the model already holds. No change of the model redraws the
// input, so the box must replace the typed text itself.
test('a corrected quantity is shown even when it is the one from before', async () => {
  const { change, type, input } = draw(2)
  type('0')
  vi.advanceTimersByTime(600)
  await nextTick()
  expect(input.value).toBe('2')
  expect(change).not.toHaveBeenCalled()
})

test('the digits of a number may come slowly, though it begins below the least', async () => {
  const { quantity, type, input } = draw(20, [atLeast(20, 'too few'), isWhole()])
  hideMessage()
  // With a least of 20, both 1 and 15 are too small but may be the start of 150, so even 1500 ms
  // after each key nothing is corrected or reported.
  for (const text of ['1', '15', '150']) {
    type(text)
    vi.advanceTimersByTime(1500)
    await nextTick()
    expect([input.value, notice.value]).toEqual([text, undefined])
  }
  expect(quantity.value).toBe(150)
  type('15')
  // The longer wait does end: 15 is left as it is, and within 2400 ms it becomes 20.
  vi.advanceTimersByTime(2400)
  await nextTick()
  expect([quantity.value, notice.value?.text]).toEqual([20, 'too few'])
})

test('a corrected number is selected for the next digit to replace it', async () => {
  const { type, input } = draw(3)
  // An element must be in the document to take the focus, and `draw` mounts into a detached one.
  document.body.append(input)
  input.focus()
  type('12')
  input.setSelectionRange(2, 2)
  vi.advanceTimersByTime(600)
  await nextTick()
  expect([input.value, input.selectionStart, input.selectionEnd]).toEqual(['9', 0, 1])
  input.remove()
})

test('a button never leads out of the limits, but always back into them', () => {
  const { quantity, minus, plus } = draw(2)
  minus.click()
  expect(quantity.value).toBe(2)
  // From 0, one step up gives 1, which is still below the least of 2 but nearer to it, so the step
  // is allowed.
  const outside = draw(0)
  outside.plus.click()
  expect(outside.quantity.value).toBe(1)
  plus.click()
  expect(quantity.value).toBe(3)
})

test('what is sent from the page waits for the typed quantity, and a button counts from it', async () => {
  const { quantity, change, type, plus } = draw(3)
  type('7')
  // No timer is advanced here: flushing itself ends the wait and commits the 7. `onChange` gets
  // the new quantity, the previous one and whether it was typed.
  await flushPending(undefined)
  expect(quantity.value).toBe(7)
  expect(change).toHaveBeenLastCalledWith(7, 3, true)
  await nextTick()
  type('5')
  // The click commits the waiting 5 first and then adds one, hence 6 with 5 as the previous
  // quantity.
  plus.click()
  expect(change).toHaveBeenLastCalledWith(6, 5, false)
})

test.each([
  [[atMost(9, 'too many')], 'too many'],
  [[atMost(9)], 'app.quantityCorrected'],
])('nothing is sent with a corrected quantity that the user has not seen', async (checks, message) => {
  const { quantity, type, input } = draw(3, checks)
  type('12')
  // Leaving the input corrects 12 to 9 at once. Hiding the message then leaves the user unaware of
  // it, so the first flush is cancelled and shows the message again; after 1500 ms a second one
  // goes through.
  input.dispatchEvent(new Event('blur'))
  hideMessage()
  await expect(flushPending(undefined)).rejects.toBeInstanceOf(Cancelled)
  expect([quantity.value, notice.value?.text]).toEqual([9, t(message)])
  vi.advanceTimersByTime(1500)
  await flushPending(undefined)
})
