/*
 * Checks the text that the select shows for its value: labels in the order of choice, a count, a
 * filled format or the placeholder.
 */
import { expect, it } from 'vitest'
import { createApp, h } from 'vue'
import DataSelectMultiple from './DataSelectMultiple.vue'
import { i18n } from '@/locale'

const localdata = ['城市', '越野', '货运', '老年代步'].map((dictValue, i) => ({
  dictKey: String(i + 1),
  dictValue,
}))

// The number 2 finds the key '2', and the unknown key 'gone' is shown as it is. Three choices
// become a count unless `showNameNumber` is 3, and a format field that the entry lacks leaves no
// text.
it.each([
  [{ modelValue: [2, '1'] }, '越野、城市'],
  [{ modelValue: ['1', 'gone'] }, '城市、gone'],
  [{ modelValue: ['1', '2', '3'] }, '已选 3 项'],
  [{ modelValue: ['1', '2', '3'], showNameNumber: 3 }, '城市、越野、货运'],
  [{ modelValue: 4, multiple: false, format: '{dictKey} {dictValue}{missing}' }, '4 老年代步'],
  [{ modelValue: '', multiple: false, placeholder: '请选择系列' }, '请选择系列'],
])('shows %o as "%s"', (props, text) => {
  const root = document.createElement('div')
  const valueType = { label: 'dictValue', value: 'dictKey' }
  createApp(() => h(DataSelectMultiple, { localdata, valueType, ...props }))
    .use(i18n)
    .mount(root)
  expect(root.textContent).toBe(text)
})
