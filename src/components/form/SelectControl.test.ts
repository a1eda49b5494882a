import { expect, it, vi } from 'vitest'
import { createApp, h, nextTick, ref } from 'vue'
import type { Option, OptionValue } from './options'
import SelectControl, { type SelectProps } from './SelectControl.vue'
import type { QuestionForMany } from '@/components/picker/question'
import { i18n } from '@/locale'

const pickMany = vi.hoisted(() => vi.fn())
vi.mock('@/components/picker/pick', () => ({ pick: vi.fn(), pickMany }))

const options = ['整车', '维修', '上门'].map((label, i) => ({ value: i + 1, label }))

function draw(props: SelectProps, start: OptionValue[]) {
  const value = ref(start)
  const root = document.createElement('div')
  const control = () =>
    h(SelectControl, {
      multiple: true,
      ...props,
      modelValue: value.value,
      'onUpdate:modelValue': now => (value.value = now as OptionValue[]),
    })
  createApp(control).use(i18n).mount(root)
  return { value, button: root.querySelector('button')! }
}
const tap = async (
  button: HTMLElement,
  answer: (ask: QuestionForMany<Option>) => Option[] | Promise<Option[]>,
) => {
  pickMany.mockImplementationOnce(answer)
  button.click()
  await new Promise(resolve => setTimeout(resolve))
  await nextTick()
}

it('keeps a stored value that is no longer offered until the user takes it out', async () => {
  const { value, button } = draw({ options }, ['2', 'gone'])
  expect(button.textContent).toBe('维修、gone')
  // the user adds the first option and does not touch the others
  await tap(button, ({ chosen }) => {
    expect(chosen).toEqual([options[1], 'gone'])
    return [options[1]!, { value: 'gone' }, options[0]!]
  })
  expect(value.value).toEqual(['2', 'gone', 1])
  await tap(button, () => [options[0]!])
  expect(value.value).toEqual([1])
})

it('looks for what is typed, at first for what is chosen, and remembers its words', async () => {
  const search = vi.fn(async (keyword: string) => [{ value: 'F33', label: `${keyword}公司` }])
  const { value, button } = draw({ search }, ['杭州'])
  const others = { words: {}, on: false }
  await tap(button, async ({ load }) => {
    await load!({ current: 1, size: 10 }, ' ', others)
    expect(await load!({ current: 2, size: 10 }, '宁波', others)).toEqual([])
    return (await load!({ current: 1, size: 10 }, ' 宁波 ', others)) as Option[]
  })
  expect(search.mock.calls).toEqual([['杭州'], ['宁波']])
  expect([value.value, button.textContent]).toEqual([['F33'], '宁波公司'])
})
