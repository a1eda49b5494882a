/*
 * Checks how a text field cleans, cuts and finally normalises input. `draw` mounts the control
 * with a ref as its parent state, and `type` replaces the whole text, so it works like a paste as
 * well as like typing. Cleaning happens on the input event; the final form appears after
 * `flushPending`, which is why many tests look at the value twice.
 */
import { expect, it } from 'vitest'
import { createApp, h, nextTick, ref } from 'vue'
import TextControl, { type TextProps } from './TextControl.vue'
import { i18n } from '@/locale'
import { notice } from '@/shell/message'
import { flushPending } from '@/utils/usePending'

function draw(props: TextProps, start: string | number | null = '') {
  const value = ref<string | number | null | undefined>(start)
  const root = document.createElement('div')
  // Reading `value.value` in the render function makes each emitted value come back as the prop,
  // as with `v-model` in a page.
  const control = () =>
    h(TextControl, { ...props, modelValue: value.value, 'onUpdate:modelValue': now => (value.value = now) })
  createApp(control).use(i18n).mount(root)
  const input = root.querySelector('textarea')!
  const type = (text: string) => {
    input.value = text
    input.dispatchEvent(new Event('input'))
  }
  return { value, input, type }
}

it.each<[TextProps['type'], string, string, string]>([
  ['amount', '12.345', '12.34', '12.34'],
  ['amount', '1.2.345', '1.23', '1.23'],
  ['amount', '-5万', '5', '5.00'],
  ['amount', '.', '.', '0'],
  ['amount', '.5', '.5', '0.50'],
  ['amount', '099999999999999999', '099999999999999999', '99999999999999999.00'],
  ['amount', '', '', ''],
  ['number', '12a', '12', '12'],
  ['digit', '12..5', '12.5', '12.5'],
  ['digit', '-1-2.255', '-12.255', '-12.255'],
  ['digit', '0500', '0500', '500'],
  ['digit', '-00.50', '-00.50', '-0.50'],
  ['digit', '１２．５', '12.5', '12.5'],
  ['digit', '300㎡', '300', '300'],
  ['amount', '1,200.5m²', '1200.5', '1200.50'],
  ['email', ' chen@example.com ', 'chen@example.com', 'chen@example.com'],
  ['tel', '138 0000 0004', '13800000004', '13800000004'],
  ['tel', '\u202d+86 138-0571-0001\u202c', '13805710001', '13805710001'],
  ['tel', '8613805710001', '13805710001', '13805710001'],
  ['tel', '０５７１－8888 6666', '057188886666', '057188886666'],
  ['tel', '+852 2345 6789', '+85223456789', '+85223456789'],
  ['idcard', '330106 19900307 551x', '33010619900307551x', '33010619900307551x'],
  ['account', '8613 0110-0000 4', '86130110-00004', '86130110-00004'],
  ['text', '第一行\n第二行', '第一行 第二行', '第一行 第二行'],
  ['text', ' 王 芳 ', ' 王 芳 ', '王 芳'],
])('%s: typing "%s" gives "%s", and "%s" once it counts', async (type, typed, shown, kept) => {
  const field = draw({ type })
  field.type(typed)
  // The cleaned text reaches the textarea with the next render. For an amount, ".5" stays ".5" at
  // this point, so that typing can go on, and becomes "0.50" with the flush below.
  await nextTick()
  expect([field.input.value, field.value.value]).toEqual([shown, shown])
  await flushPending(undefined)
  expect(field.value.value).toBe(kept)
})

it('leaves what is stored alone until the user changes it', async () => {
  // The text has eight characters against a limit of five, and 12 does not become "12.00": neither
  // the limit nor the type touches a value that nobody typed.
  for (const stored of [12, null, '超过五个字的名称']) {
    const field = draw({ maxlength: 5, type: 'amount' }, stored)
    await flushPending(undefined)
    expect([field.value.value, field.input.value]).toEqual([stored, String(stored ?? '')])
  }
})

it.each([
  [undefined, 30],
  ['', 30],
  ['abc', 30],
  [-5, 30],
  ['20', 20],
])('with a limit of %s, keeps %i of 30 characters', (maxlength, kept) => {
  const field = draw({ maxlength })
  field.type('字'.repeat(30))
  expect(field.value.value).toHaveLength(kept)
})

it('takes a pasted code without its blanks, and so in full', () => {
  const field = draw({ code: true, maxlength: 17 })
  // Blanks and the invisible mark go before the limit applies. Cutting the raw text at 17 would
  // lose the end of the code.
  field.type('\u202dLZTL72AB 5RA 100123 ')
  expect(field.value.value).toBe('LZTL72AB5RA100123')
})

it('applies the limit to a pasted number without its blanks, and says when it still cuts', () => {
  const field = draw({ type: 'tel', maxlength: 11 })
  const before = notice.value
  // The raw text has 17 characters, but 11 remain after cleaning, so no notice appears. The 12
  // digits typed next are really cut.
  field.type('+86 138-0571-0001')
  expect([field.value.value, notice.value]).toEqual(['13805710001', before])
  field.type('138057100019')
  expect([field.value.value, notice.value?.text]).toEqual(['13805710001', '最多11个字符'])
})

it('leaves the end alone when a full field gets one character more in the middle', () => {
  const field = draw({ maxlength: 5 }, '12345')
  // The caret stands behind the new "x". That character is dropped instead of the final "5", and
  // the caret goes back from 3 to 2.
  field.input.value = '12x345'
  field.input.setSelectionRange(3, 3)
  field.input.dispatchEvent(new Event('input'))
  expect([field.value.value, field.input.selectionStart]).toEqual(['12345', 2])
})

it('takes digits only for a whole number, and holds a number once it counts', async () => {
  const field = draw({ type: 'integer' })
  field.type('-012.5')
  await nextTick()
  // Sign and point are dropped, but the text keeps its leading zero until the flush turns it into
  // the number 125.
  expect(field.value.value).toBe('0125')
  await flushPending(undefined)
  expect(field.value.value).toBe(125)
})

it('says so when it cuts a paste', () => {
  const field = draw({ maxlength: 5, tooLong: '最多5个字' })
  field.type('杭州远途车辆')
  expect([field.input.value, field.value.value, notice.value?.text]).toEqual([
    '杭州远途车',
    '杭州远途车',
    '最多5个字',
  ])
})

it('lets a value that came too long be corrected', () => {
  const field = draw({ maxlength: 5, tooLong: '最多5个字' }, '杭州远途车辆服务')
  // Seven characters still exceed the limit of five, but the text came with eight, so shortening
  // it step by step has to work.
  field.type('杭远途车辆服务')
  expect(field.value.value).toBe('杭远途车辆服务')
})
