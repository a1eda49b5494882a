/*
 * Checks how often two clicks on the confirm button call `onConfirm`: once by default behaviour of
 * a closable dialog, twice if the dialog stays open.
 */
import { expect, it, vi } from 'vitest'
import { createApp, h, ref } from 'vue'
import CommonDialog from './CommonDialog.vue'
import { i18n } from '@/locale'

it.each([
  { closable: true, runs: 1 },
  { closable: false, runs: 2 },
])('answers once, unless it stays open: $closable', async ({ closable, runs }) => {
  const dialog = ref<InstanceType<typeof CommonDialog>>()
  const root = document.createElement('div')
  createApp(() => h(CommonDialog, { ref: dialog }))
    .use(i18n)
    .mount(root)
  const onConfirm = vi.fn()
  dialog.value!.open({ content: 'Delete?', onConfirm, closable })
  await vi.waitFor(() => expect(root.textContent).toContain('Delete?'))
  const button = root.querySelector('.van-button--primary')!
  // Both clicks come before Vue can redraw, so the single call does not depend on the button
  // having gone.
  button.dispatchEvent(new Event('click'))
  button.dispatchEvent(new Event('click'))
  expect(onConfirm).toHaveBeenCalledTimes(runs)
})
