import { expect, it, vi } from 'vitest'
import { createApp, h, ref, type VNode } from 'vue'
import { createPinia } from 'pinia'
import { pickMany } from './pick'
import type { Option } from '@/components/form/options'
import SelectControl from '@/components/form/SelectControl.vue'
import { i18n } from '@/locale'
import SheetHost from '@/shell/SheetHost.vue'

function draw(page: () => VNode | null = () => null) {
  const root = document.body.appendChild(document.createElement('div'))
  const app = createApp(() => [page(), h(SheetHost)])
  app.use(i18n).use(createPinia()).mount(root)
  const rows = () => [...root.querySelectorAll('.pick-row .name')].map(row => row.textContent)
  return { root, rows, close: () => app.unmount() }
}

it('shows options that come after it was opened, and then calls the stored value by its name', async () => {
  const options = ref<Option[]>([])
  const { root, rows, close } = draw(() => h(SelectControl, { options: options.value, modelValue: '2' }))
  root.querySelector('button')!.click()
  await vi.waitFor(() => expect(rows()).toEqual(['2']))

  options.value = ['直营店', '加盟店'].map((label, i) => ({ value: i + 1, label }))
  await vi.waitFor(() => expect(rows()).toEqual(['直营店', '加盟店']))
  expect(root.querySelector('[aria-checked=true]')!.textContent).toBe('加盟店')
  root.querySelector<HTMLElement>('[role=radio]')!.click()
  close()
})

it('hands over no quantity below one where nothing else is asked of it', async () => {
  const { root, rows, close } = draw()
  const parts = [{ code: 'BT-1', quantity: 3 }]
  const answer = pickMany({ rows: parts, code: 'code', label: 'code', quantity: { field: 'quantity' } })
  await vi.waitFor(() => expect(rows()).toEqual(['BT-1']))

  const input = root.querySelector('input')!
  input.value = '-4'
  input.dispatchEvent(new Event('input'))
  root.querySelector<HTMLElement>('footer .van-button')!.click()
  expect(await answer).toEqual([{ code: 'BT-1', quantity: 1 }])
  close()
})
