// Helpers for the rows, tabs and sheets of large forms.
import type { Locator, Page } from 'playwright-core'
import { top } from './phone'

export const press = (within: Locator, name: string) =>
  within.getByRole('button', { name, exact: true }).first().click()
export const sheet = (phone: Page, name: string) => phone.getByRole('dialog', { name })
/** The row with this label, with or without a star. */
export const row = (within: Locator, label: string) =>
  within.locator('.form-row:visible').filter({
    has: within.page().locator('> .secondary:first-child', { hasText: new RegExp(`^${label}( \\*)?$`) }),
  })
export const type = (within: Locator, label: string, text: string) =>
  row(within, label).locator('textarea').fill(text)

export async function choose(within: Locator, label: string, ...options: string[]) {
  await row(within, label).getByRole('button').first().click()
  // if the number of choices is limited, the title also contains the count
  const picker = within.page().getByRole('dialog', { name: new RegExp(`^${label}(（|$)`) })
  for (const option of options) await picker.getByText(option, { exact: true }).click()
  return picker
}

export async function tab(phone: Page, name: string) {
  await top(phone).getByRole('tab', { name, exact: true }).first().click()
  return top(phone).getByRole('region', { name, exact: true })
}

export async function save(form: Locator, button: string) {
  await press(form, button)
  await form.waitFor({ state: 'hidden' })
}

const pixel = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg==',
  'base64',
)
export async function upload(field: Locator, button: string, ...names: string[]) {
  const chooser = field.page().waitForEvent('filechooser')
  await press(field, button)
  await (await chooser).setFiles(names.map(name => ({ name, mimeType: 'image/png', buffer: pixel })))
}
