import { expect, it, vi } from 'vitest'
import { createApp, h, nextTick, ref, type VNode } from 'vue'
import { createPinia } from 'pinia'
import { pick, pickMany } from './pick'
import type { Question } from './question'
import type { Option } from '@/components/form/options'
import SelectControl from '@/components/form/SelectControl.vue'
import { i18n } from '@/locale'
import { notice } from '@/shell/message'
import SheetHost from '@/shell/SheetHost.vue'
import type { Late, MaybeLate } from '@/utils/late'

function draw(page: () => VNode | null = () => null) {
  const root = document.body.appendChild(document.createElement('div'))
  const app = createApp(() => [page(), h(SheetHost)])
  app.use(i18n).use(createPinia()).mount(root)
  const rows = () => [...root.querySelectorAll('.pick-row .name')].map(row => row.textContent)
  const tap = (selector: string, index = 0) => root.querySelectorAll<HTMLElement>(selector)[index]!.click()
  function search(placeholder: string, text: string) {
    const input = root.querySelector<HTMLInputElement>(`[placeholder=${placeholder}]`)!
    input.value = text
    input.dispatchEvent(new Event('input'))
    return nextTick().then(() => input.form!.dispatchEvent(new Event('submit')))
  }
  return { root, rows, tap, search, close: () => app.unmount() }
}

it('shows options that come after it was opened, and then calls the stored value by its name', async () => {
  const options = ref<Option[]>([])
  const { root, rows, close } = draw(() => h(SelectControl, { options: options.value, modelValue: '2' }))
  root.querySelector('button')!.click()
  await vi.waitFor(() => expect(root.textContent).toContain('暂无数据'))
  expect(rows()).toEqual([])

  options.value = ['直营店', '加盟店'].map((label, i) => ({ value: i + 1, label }))
  await vi.waitFor(() => expect(rows()).toEqual(['直营店', '加盟店']))
  expect(root.querySelector('[aria-checked=true]')!.textContent).toBe('加盟店')
  root.querySelector<HTMLElement>('[role=radio]')!.click()
  close()
})

it('says that options are late or have failed, and loads them again when the field is opened', async () => {
  const late = (state: Late['state']) => ({ rows: [], late: { state, load } })
  const load = vi.fn((): unknown => (options.value = late('loading')))
  const options = ref<MaybeLate<Option>>(late('failed'))
  const { root, rows, close } = draw(() => h(SelectControl, { options: options.value, modelValue: '2' }))
  const button = root.querySelector('button')!
  expect(button.textContent).toBe('加载失败，请重试')
  button.click()
  await vi.waitFor(() => expect(root.querySelector('.loading-shape')).toBeTruthy())
  expect([load.mock.calls.length, button.textContent]).toEqual([1, '加载中...'])

  options.value = late('failed')
  await vi.waitFor(() => expect(root.querySelector('[role=alert] button')).toBeTruthy())
  options.value = [{ value: 2, label: '加盟店' }]
  await vi.waitFor(() => expect([...rows(), button.textContent]).toEqual(['加盟店', '加盟店']))
  root.querySelector<HTMLElement>('[role=radio]')!.click()
  close()
})

it('hands over no quantity below one where nothing else is asked of it', async () => {
  const { root, rows, close } = draw()
  const parts = [{ code: 'BT-1', quantity: 0 }]
  const answer = pickMany({ rows: parts, code: 'code', label: 'code', quantity: { field: 'quantity' } })
  await vi.waitFor(() => expect(rows()).toEqual(['BT-1']))

  const input = root.querySelector('input')!
  input.value = '-4'
  input.dispatchEvent(new Event('input'))
  root.querySelector<HTMLElement>('footer .van-button')!.click()
  expect(await answer).toEqual([{ code: 'BT-1', quantity: 1 }])
  close()
})

interface Part {
  name: string
}
type Load = NonNullable<Question<Part>['load']>
const parts = ['brake', 'battery', 'bell'].map(name => ({ name }))
const byName = { code: 'name', label: 'name' } as const

it.each([
  [false, { name: 'bell', sn: 'SN1' }],
  [true, { sn: 'SN1' }],
])('starts the next opening from the words of the last (one box at a time: %s)', async (one, words) => {
  const { rows, tap, search, close } = draw()
  const load = vi.fn<Load>(async () => parts)
  const boxes = ['name', 'sn'].map(name => ({ name, placeholder: name }))
  const ask = { ...byName, load, size: 6, boxes, oneBoxAtATime: one, kept: {} }
  const first = pick(ask)
  await vi.waitFor(() => expect(rows()).toHaveLength(3))
  await search('name', ' bell ')
  await search('sn', 'SN1')
  const asked = [{ current: 1, size: 6 }, expect.any(String), { words, on: false }]
  expect(load).toHaveBeenLastCalledWith(...asked)
  await vi.waitFor(() => tap('[role=radio]'))
  await first

  load.mockClear()
  pick(ask).catch(() => undefined)
  await vi.waitFor(() => expect(load).toHaveBeenCalledWith(...asked))
  close()
})

it('asks once for rows that come all together, again for the switch, and stays open on a refused row', async () => {
  const { root, rows, tap, close } = draw()
  const load = vi.fn<Load>(async (_page, _keyword, { on }) => (on ? parts.slice(0, 2) : parts))
  const answer = pick<Part>({
    ...byName,
    load,
    size: 2,
    unpaged: true,
    toggle: { label: '有库存', on: true },
    refuse: ({ name }) => (name === 'brake' ? '已被占用' : undefined),
  })
  await vi.waitFor(() => expect(root.textContent).toContain('没有更多'))
  tap('[role=switch]')
  await vi.waitFor(() => expect(rows()).toEqual(['brake', 'battery', 'bell']))
  tap('[role=radio]', 0)
  expect(notice.value?.text).toBe('已被占用')
  tap('[role=radio]', 2)
  expect([await answer, load.mock.calls.length]).toEqual([{ name: 'bell' }, 2])
  close()
})

it('confirms only the chosen rows that a search found, and not before it has answered', async () => {
  const { root, rows, tap, search, close } = draw()
  let arrive = (_: Part[]) => {}
  const load: Load = async (_page, keyword) => (keyword ? new Promise(resolve => (arrive = resolve)) : parts)
  const answer = pickMany({ ...byName, load, search: 'name', chosen: ['brake', 'bell'], onlyFound: true })
  await vi.waitFor(() => expect(rows()).toHaveLength(3))
  await search('name', 'l')
  await nextTick()
  const confirm = root.querySelector<HTMLButtonElement>('footer .van-button')!
  expect(confirm.disabled).toBe(true)
  arrive(parts.slice(1))
  await vi.waitFor(() => expect(confirm.disabled).toBe(false))
  tap('footer .van-button')
  expect(await answer).toEqual([{ name: 'bell' }])
  close()
})
