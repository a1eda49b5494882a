/*
 * Runs `useForm` together with the real `FormRows`, to check the path from a record through the
 * field rules to the messages on screen and back into the record. `draw` mounts a form around a
 * ref that the test owns, so tests can change the record directly, through `form.set` or by
 * clicking controls. Messages show only at fields that failed the last `validate`, whereas
 * `problems` reports without marking anything; tests that read `complaints` therefore validate
 * first.
 */
import { expect, it, vi } from 'vitest'
import { createApp, h, nextTick, ref, type Ref } from 'vue'
import FormRows from './FormRows.vue'
import { Incomplete, problemsOf, useForm, type Field, type FormOptions } from './useForm'
import { i18n, t } from '@/locale'
import { notice } from '@/shell/message'

interface Account {
  holder?: string
  phone?: string
  isDefault?: boolean | null
  banks?: string[]
  province?: string
  provinceName?: string
}

function draw(account: Ref<Account>, fields: () => (Field<keyof Account> | false)[], options?: FormOptions) {
  let form!: ReturnType<typeof useForm<Account>>
  const root = document.createElement('div')
  // `validate` finds the row to scroll to with `document.getElementById`, which sees only elements
  // attached to the document.
  document.body.append(root)
  const page = {
    setup() {
      // `mount` runs `setup` synchronously, so `form` is set by the time `draw` returns it.
      form = useForm(account, fields, options)
      return () => h(FormRows, { form })
    },
  }
  createApp(page).use(i18n).mount(root)
  const complaints = () => [...root.querySelectorAll('[role=alert]')].map(({ textContent }) => textContent)
  return { form, root, complaints }
}

/**
 * Returns a function, because `useForm` evaluates the fields in a computed: the bank row comes and
 * goes as `isDefault` changes.
 */
const fieldsOf = (account: Ref<Account>) => (): (Field<keyof Account> | false)[] => [
  { name: 'isDefault', label: '默认', kind: 'choice', required: true },
  { name: 'holder', label: '户名', required: '请填写户名' },
  {
    name: 'phone',
    label: '电话',
    type: 'tel',
    // The `!` holds because `check` is not called for an empty value.
    check: () => account.value.phone!.length !== 11 && '电话不正确',
  },
  account.value.isDefault === true && {
    name: 'banks',
    label: '银行',
    kind: 'select',
    multiple: true,
    required: true,
  },
]

it('says at each field what is missing, and brings the first of it into sight', async () => {
  // `false` counts as an answer to the required choice, while blanks alone do not fill the holder.
  // So the first problem is at the second row.
  const account = ref<Account>({ isDefault: false, holder: '  ', phone: '123' })
  const { form, root, complaints } = draw(account, fieldsOf(account))
  const scrolled = vi.spyOn(Element.prototype, 'scrollIntoView')

  const failure = await form.validate().catch(error => error)
  expect(failure).toBeInstanceOf(Incomplete)
  expect(failure).toMatchObject({
    message: '请填写户名',
    errors: [
      { name: 'holder', message: '请填写户名' },
      { name: 'phone', message: '电话不正确' },
    ],
  })
  expect(complaints()).toEqual(['请填写户名', '电话不正确'])
  // The mock's contexts are the elements that the method was called on: one call, for the holder's
  // row at index 1.
  expect(scrolled.mock.contexts).toEqual([root.querySelectorAll('.form-row')[1]])
})

it('forgets a complaint once the user has answered it, and asks only for fields that are there', async () => {
  const account = ref<Account>({ holder: '王海涛', banks: [] })
  const { form, root, complaints } = draw(account, fieldsOf(account))
  await expect(form.validate()).rejects.toThrow('默认')

  // The second radio stores a value other than `true`, so no bank is asked for. The complaint
  // disappears without another `validate`, since the errors are computed from the current record.
  root.querySelectorAll<HTMLElement>('[role=radio]')[1]!.click()
  await nextTick()
  expect(complaints()).toEqual([])
  await form.validate()

  // Now `isDefault` is `true`, the bank row appears, and its empty list breaks `required`.
  root.querySelectorAll<HTMLElement>('[role=radio]')[0]!.click()
  await nextTick()
  await expect(form.validate()).rejects.toThrow('银行')
})

it('puts every level of a region into the record, and lets the page follow up', () => {
  const account = ref<Account>({ holder: '王海涛', province: '33', provinceName: '浙江省' })
  // `changed` runs after the new region is in the record, so what it writes to other fields stays.
  const changed = vi.fn(() => (account.value.holder = ''))
  const { form } = draw(account, () => [{ name: 'province', label: '地区', kind: 'region', changed }])
  form.set(form.rows[0]!, { province: '44', provinceName: '广东省' })
  // The patch also sets the city and county fields to `undefined`, which `toEqual` ignores.
  expect(account.value).toEqual({ holder: '', province: '44', provinceName: '广东省' })
})

it('reads and writes a region under the names of the record, and one file as one', () => {
  const store = ref({ provinceCode: '33', province: '浙江省', licence: '/oss/a.png' })
  const { form } = draw(store as Ref<Account>, () => [
    {
      name: 'provinceCode' as keyof Account,
      label: '地区',
      kind: 'region',
      fields: { province: 'provinceCode', provinceName: 'province' },
    },
    { name: 'licence' as keyof Account, label: '营业执照', kind: 'files', single: true },
  ])
  const [region, licence] = form.rows
  // The record's `province` holds a name here, so the mapping has to be applied both on reading
  // and on writing; mixing them up would put the code into the name's field.
  expect(form.valueOf(region!)).toMatchObject({ province: '33', provinceName: '浙江省' })
  expect(form.valueOf(licence!)).toEqual(['/oss/a.png'])
  form.set(region!, { province: '44', provinceName: '广东省' })
  // A single file is wrapped in a list for the control; an empty list is stored as an empty text.
  form.set(licence!, [])
  expect(store.value).toEqual({ provinceCode: '44', province: '广东省', licence: '' })
})

it('says first what the order of the rules puts first, also of a rule without a row', async () => {
  const account = ref<Account>({ phone: '123' })
  const { form, root, complaints } = draw(
    account,
    () => [
      { name: 'holder', label: '户名', required: '请填写户名', star: false },
      { name: 'phone', label: '电话', star: true, check: phone => phone.length !== 11 && '电话不正确' },
      { name: 'banks', label: '银行', hidden: true, rule: () => !account.value.isDefault && '请先设为默认' },
    ],
    { order: ['banks', 'phone'] },
  )
  // The hidden field comes first in `order`. It has no row to show its message, so `validate` uses
  // a toast although the `toast` option is not set.
  await expect(form.validate()).rejects.toThrow('请先设为默认')
  expect(notice.value?.text).toBe('请先设为默认')
  expect(form.problems().map(({ name }) => name)).toEqual(['banks', 'phone', 'holder'])
  // Messages on screen follow the rows, not `order`, and leave out the hidden field.
  expect(complaints()).toEqual(['请填写户名', '电话不正确'])
  expect([...root.querySelectorAll('.form-row')].map(row => !!row.querySelector('.star'))).toEqual([
    false,
    true,
  ])
})

it.each<[true | string | undefined, object]>([
  [undefined, { banks: ['2', '3'] }],
  [true, { banks: '2,3' }],
  ['holder', { banks: ['2', '3'], holder: '2,3' }],
])('edits a text with commas as a list, and writes it back with joined = %s', (joined, stored) => {
  // Reading splits the text and drops blanks and the empty last part, so `changed` gets ["1", "2"]
  // as the value before.
  const account = ref({ banks: '1, 2,' })
  const changed = vi.fn()
  const { form } = draw(account as Ref<object>, () => [
    { name: 'banks', label: '银行', kind: 'select', multiple: true, joined, changed },
  ])
  form.set(form.rows[0]!, ['2', '3'])
  // With `true`, the text overwrites the list under the same name; with a field's name, both are
  // stored.
  expect(account.value).toEqual(stored)
  expect(changed).toHaveBeenCalledWith(['1', '2'])
})

it('keeps only the codes of the levels asked for, and names the level that is missing', () => {
  const account = ref<Account>({ province: '33' })
  const missing = { province: '请选择省份', city: '请选择城市' }
  const { form } = draw(account, () => [
    { name: 'province', label: '地区', kind: 'region', codesOnly: true, until: 'city', missing },
  ])
  // The province is filled in, so the first level that is both empty and listed in `missing` is
  // the city.
  expect(form.problems()).toEqual([{ name: 'province', message: '请选择城市' }])
  // `codesOnly` drops the province's name, and `until` drops the county.
  form.set(form.rows[0]!, { province: '44', provinceName: '广东省', city: '4401', county: '' })
  expect(account.value).toEqual({ province: '44', city: '4401' })
  expect(form.problems()).toEqual([])
})

it('holds against whoever edits a record only what was not wrong before', () => {
  const account = ref<Account>({ isDefault: true, holder: '', phone: '13800000001', banks: ['1'] })
  const fields = fieldsOf(account)
  // Has to be taken before the edits: the empty holder is the one problem that came with the
  // record. Problems are matched by name and message together, so a different message for the same
  // field would count as new.
  const came = problemsOf(fields(), account.value)
  const { form } = draw(account, fields, { came: () => came })
  expect([came.length, form.problems()]).toEqual([1, []])
  Object.assign(account.value, { phone: '138', banks: [] })
  expect(form.problems().map(({ name }) => name)).toEqual(['phone', 'banks'])
})

it('refuses what is no number, unless the user could not correct it', async () => {
  const account = ref<Account>({ holder: '-', phone: '12.5', province: '未知' })
  const { form, complaints } = draw(account, () => [
    { name: 'holder', label: '租金', type: 'digit' },
    { name: 'phone', label: '面积', type: 'digit' },
    { name: 'province', label: '评分', type: 'number', view: true },
  ])
  await form.validate().catch(() => undefined)
  // Only "-" is refused. "12.5" is a number, and the read-only row is exempt although its text is
  // none.
  expect(complaints()).toEqual([t('app.invalidNumber')])
})

it('names the field that another waits for, and marks no row that cannot be filled in', () => {
  const { root } = draw(ref<Account>({ holder: '林嘉怡' }), () => [
    { name: 'holder', label: '户名', required: true, view: true },
    { name: 'phone', label: '电话', required: true, disabled: true },
    { name: 'province', label: '支行', kind: 'select', required: true, waitsFor: '银行' },
  ])
  const rows = [...root.querySelectorAll('.form-row')]
  // A row that waits for another keeps its star, although its button is disabled too.
  expect(rows.map(row => row.textContent!.includes('*'))).toEqual([false, false, true])
  expect(rows[2]!.textContent).toContain('请先填写“银行”')
  expect(rows[2]!.querySelector('button')!.disabled).toBe(true)
})
