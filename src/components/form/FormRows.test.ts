import { expect, it, vi } from 'vitest'
import { createApp, h, ref } from 'vue'
import FormRows from './FormRows.vue'
import { useForm, type Form } from './useForm'
import { i18n } from '@/locale'

function drawLongForm() {
  const fields = Array.from({ length: 40 }, (_, at) => ({ name: `f${at}`, label: 'x', required: at === 39 }))
  const root = document.createElement('div')
  let form!: Form
  function setup() {
    form = useForm(ref<Record<string, string>>({}), () => fields)
    return () => h(FormRows, { form, topFirst: true })
  }
  createApp({ setup }).use(i18n).mount(root)
  return { form, root, rows: () => root.querySelectorAll('.form-row').length }
}

it('draws the top of a long form first, and then the rest', async () => {
  const { rows } = drawLongForm()
  expect(rows()).toBeLessThan(20)
  await vi.waitFor(() => expect(rows()).toBe(40))
})

it('shows a failed check at once, also in a row that was still to come', async () => {
  const { form, root } = drawLongForm()
  await expect(form.validate()).rejects.toThrow()
  expect(root.querySelector('.form-row:last-child [role=alert]')).not.toBeNull()
})
