import { expect, it } from 'vitest'
import { createApp, h, nextTick, ref } from 'vue'
import MonthWheel from './MonthWheel.vue'
import { i18n } from '@/locale'

it('takes the month that a flicked wheel is turning to as soon as something beside it is touched', async () => {
  const month = ref('2026.07')
  const root = document.body.appendChild(document.createElement('div'))
  const wheel = () =>
    h(MonthWheel, { modelValue: month.value, 'onUpdate:modelValue': now => (month.value = now) })
  const app = createApp(wheel).use(i18n)
  app.mount(root)
  await nextTick()

  const column = root.querySelectorAll('.van-picker-column')[1]!
  const finger = (type: string, clientY: number) =>
    column.dispatchEvent(
      Object.assign(new Event(type, { bubbles: true }), { touches: [{ clientX: 0, clientY }] }),
    )
  finger('touchstart', 0)
  finger('touchmove', -44)
  finger('touchmove', -88)
  finger('touchend', -88)
  column.dispatchEvent(new Event('pointerdown', { bubbles: true }))
  await nextTick()
  expect(month.value).toBe('2026.07')

  document.body.dispatchEvent(new Event('pointerdown', { bubbles: true }))
  await nextTick()
  expect(month.value > '2026.07').toBe(true)
  app.unmount()
})
