/*
 * Checks the rules of the account form and the password form by their Chinese messages, and the
 * way of a record into a draft and back.
 */
import { expect, it } from 'vitest'
import {
  accountFields,
  bodyOf,
  draftOf,
  isStrongPassword,
  newAccount,
  passwordFields,
  type AccountDraft,
} from './accountForm'
import { problemOf, type Fields } from '@/components/form/field'
import { loadTexts } from '@/locale'

// Has to finish before the tests, or the messages would be bare keys.
await loadTexts('zh-CN')

/**
 * Returns the first problem in the order of the rows. Rows that are switched off are `false` and
 * are skipped.
 */
const firstProblem = <T extends object>(fields: Fields<T>, record: T) =>
  fields.map(field => field && problemOf(field, record as Record<string, unknown>)).find(Boolean)
const problem = (draft: AccountDraft, isEdit = false) =>
  firstProblem(accountFields(draft, { isEdit, types: [], pickDepartments() {}, pickPosts() {} }), draft)

it('takes exactly the 32 signs of ASCII as special, and asks for all four kinds', () => {
  // 'Aa1' lacks only the special character, so exactly the signs that complete it pass.
  const signs = Array.from({ length: 256 }, (_, code) => String.fromCharCode(code))
  expect(signs.filter(sign => isStrongPassword(`Aa1${sign}`)).join('')).toBe(
    '!"#$%&\'()*+,-./:;<=>?@[\\]^_`{|}~',
  )
  // These lack, in turn, a capital, a small letter, a digit and an ASCII sign; the last one ends
  // in a full-width mark.
  expect(['a1_', 'A1_', 'Aa_', 'Aa1！'].filter(isStrongPassword)).toEqual([])
})

it('checks a new account from top to bottom', () => {
  const draft = newAccount()
  // Each step has the message expected first, then the change that gets past it. The first phone
  // number fills the row but does not fit the pattern, so its message comes twice.
  const steps: [string, Partial<AccountDraft>][] = [
    ['请输入姓名', { realName: '钱进' }],
    ['请选择账号类型', { userCustomType: '2' }],
    ['请输入密码', { password: 'abc' }],
    ['密码必须包含大写字母，小写字母，数字，特殊字符', { password: 'Aa1_' }],
    ['请确认密码', { password2: 'Aa1' }],
    ['两次密码不一致', { password2: 'Aa1_' }],
    ['请输入正确的手机号码', { phone: '12900000000' }],
    ['请输入正确的手机号码', { phone: '13900000000' }],
    ['请选择所属部门', { deptIds: ['1', '2'] }],
    ['请选择所属岗位', { postCode: ['P1'] }],
  ]
  for (const [message, mend] of steps) {
    expect(problem(draft)).toBe(message)
    Object.assign(draft, mend)
  }
  expect(problem(draft)).toBeUndefined()
  expect(bodyOf(draft)).toMatchObject({
    account: '',
    roleCode: '',
    password: 'Aa1_',
    deptIds: '1,2',
    postCode: 'P1',
  })
})

it('sends an edited account back whole, and without a password', () => {
  const record = { id: '1', account: 'U1', realName: '钱进', userCustomType: '2', phone: '13900000000' }
  // `tenantId` has no row in the form and must still survive the round trip.
  const loaded = { ...record, deptIds: '1,2', postCode: 'P1', roleCode: null, tenantId: '000000' }
  expect(problem(draftOf(loaded), true)).toBeUndefined()
  // The strict comparison also rejects an added key whose value is undefined, such as a password.
  expect(bodyOf(draftOf(loaded))).toStrictEqual({ ...loaded, roleCode: '' })
})

// The cases follow the order of the checks: both entries present, then strength, length and
// equality. 'Aa1_' six times is 24 characters, over the limit of 20.
it.each([
  ['', '', '请输入密码'],
  ['weak', '', '请确认密码'],
  ['weak', 'other', '密码必须包含大写字母、小写字母、数字、特殊字符'],
  ['Aa1_'.repeat(6), 'other', '最多20个字符'],
  ['Aa1_', 'weak', '两次密码不一致'],
  ['Aa1_', 'Aa1_', undefined],
])('a new password "%s", repeated as "%s": %s', (password, password2, message) => {
  const typed = { codes: 'U1', password, password2 }
  expect(firstProblem(passwordFields(typed), typed)).toBe(message)
})
