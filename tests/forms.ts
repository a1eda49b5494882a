// Filling in a form, and going through its tabs or steps.
import type { Locator, Page } from 'playwright-core'
import { answer, button, chooseFiles, partOf, sheet, tap, top, type Place } from './phone'

const plain = (text: string) => text.replace(/[()*]/g, '\\$&')

/** The row with this label, with or without a star. */
export function row(place: Place, label: string | RegExp) {
  const words = typeof label === 'string' ? new RegExp(`^${plain(label)}( \\*)?$`) : label
  const name = partOf(place).page().locator('> .secondary:first-child', { hasText: words })
  return partOf(place).locator('.form-row:visible').filter({ has: name })
}

/** The text field in the row with this label. */
export const box = (place: Place, label: string) => row(place, label).locator('input, textarea')
export const fill = (place: Place, label: string, text: string) => box(place, label).fill(text)

export const checkbox = (place: Place, name: string | RegExp) =>
  partOf(place).getByRole('checkbox', { name, exact: true })

/** A row's label, and the title of its sheet if that is different. */
type Label = string | [label: string, title: string]

/** Opens the sheet for choosing the row's value. */
export async function openPicker(place: Place, label: Label) {
  const [name, title] = typeof label === 'string' ? [label, label] : label
  const opener = row(place, name).getByRole('button').first()
  await opener.tap()
  // if the number of choices is limited, the title also contains the count
  const picker = sheet(opener.page(), new RegExp(`^(请?选择)?${plain(title)}(（|$)`))
  await picker.waitFor()
  return picker
}

/** Chooses these options one after the other. Confirms them if the sheet has a button for that. */
export async function choose(place: Place, label: Label, ...options: (string | RegExp)[]) {
  const picker = await openPicker(place, label)
  for (const option of options)
    await picker.getByText(option, { exact: true }).filter({ visible: true }).last().tap()
  if (await button(picker, '确定').isVisible()) await tap(picker, '确定')
  await picker.waitFor({ state: 'hidden' })
}

/** Searches for these words and chooses one of the results. */
export async function search(place: Place, label: Label, words: string, option: string | RegExp = words) {
  const picker = await openPicker(place, label)
  await picker.locator('input').first().fill(words)
  await picker.getByText(option).first().tap()
  await picker.waitFor({ state: 'hidden' })
}

/** Taps the button and returns the sheet that it opens. */
export async function openSheet(phone: Page, name: string, title = name) {
  await tap(phone, name)
  return sheet(phone, title)
}

/** Taps the button and waits until the sheet has closed. */
export async function save(form: Locator, name: string) {
  await tap(form, name)
  await form.waitFor({ state: 'hidden' })
}

/** Closes a sheet without what was entered in it. */
export async function giveUp(form: Locator) {
  await tap(form, '取消')
  await answer(form.page(), '放弃刚才填写的内容', '放弃')
  await form.waitFor({ state: 'hidden' })
}

/** Opens a tab and returns its content. A count may follow its name. */
export async function tab(place: Place, name: string) {
  const opener = partOf(place)
    .getByRole('tab', { name: new RegExp(`^${name}\\s*[\\d+]*$`) })
    .first()
  await opener.tap()
  return step(opener.page(), name)
}

/** The content of a wizard's step or of a tab. */
export const step = (phone: Page, name: string) => top(phone).getByRole('region', { name, exact: true })

/** Goes to the next step, which has this name, and returns its content. */
export async function next(phone: Page, name: string) {
  await tap(phone, '下一步')
  await step(phone, name).waitFor()
  return step(phone, name)
}

/** Opens a step from the wizard's step indicator. */
export async function jump(phone: Page, name: string) {
  await top(phone).getByRole('navigation').getByText(name).tap()
  return step(phone, name)
}

const pixel = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg==',
  'base64',
)
/** Taps the button and chooses pictures with these names. */
export async function upload(place: Place, name: string, ...files: string[]) {
  const target = button(place, name).first()
  const pictures = files.map(name => ({ name, mimeType: 'image/png', buffer: pixel }))
  await chooseFiles(target.page(), pictures, () => target.tap())
}
