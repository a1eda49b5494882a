import { expect, it, vi } from 'vitest'
import { createApp } from 'vue'
import { formContext, useBusinessForm, type FormRules } from './businessForm'

const page = vi.hoisted(() => ({ query: {} }))
vi.mock('@/shell/page', () => ({ usePage: () => page }))

const newApp = () => createApp({})

function inApproval(urlQuery: Record<string, unknown>, rules: FormRules) {
  const app = newApp().provide(formContext, { popupVisible: false, needed: [], shown: [] })
  return app.runWithContext(() => useBusinessForm({ urlQuery }, rules))
}

it.each<[FormRules['number'], Record<string, unknown>, string]>([
  [['bizKey', 'taskId'], { bizKey: 'KH1', taskId: 7 }, 'KH1'],
  [['bizKey', 'taskId'], { bizKey: null, taskId: 7 }, '7'],
  [['bizKey'], { taskId: 7 }, ''],
])('takes its number from %j of %j', (number, query, bizId) => {
  expect(inApproval(query, { number }).bizId).toBe(bizId)
})

it.each<[FormRules['editFlags'], Record<string, unknown>, string]>([
  [['editAll'], { editAll: 1 }, 'edit'],
  [['isEdit'], { isEdit: true }, 'edit'],
  [['isEdit'], { isEdit: '0' }, 'view'],
  [['editAll'], { edit: '1', mode: 'edit' }, 'view'],
  [undefined, { editAll: '1' }, 'view'],
  [query => !!query.editAll, { editAll: 'yes' }, 'edit'],
])('is opened only by its own flags: %j in %j', (editFlags, query, mode) => {
  expect(inApproval(query, { number: ['bizKey'], editFlags }).mode).toBe(mode)
})

it('is not opened as a page by a flag in its address', () => {
  const asPage = (query: object) => {
    page.query = query
    return newApp().runWithContext(() => useBusinessForm({}, { number: ['taskId'], editFlags: ['edit'] }))
  }
  expect(asPage({ edit: '1', taskId: '7' })).toMatchObject({ mode: 'view', bizId: undefined })
  expect(asPage({ mode: 'add' }).mode).toBe('add')
})
