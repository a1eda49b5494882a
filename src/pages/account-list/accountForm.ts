/*
 * Converts accounts between the backend's record and the form's draft, and describes the rows of
 * the account form and the password form with their checks. A draft comes from `newAccount` or
 * `draftOf`, `accountFields` builds the rows for it, and `bodyOf` turns it into the request.
 * Departments and posts are lists in the draft but comma-separated text in the request. A check
 * gives a message or its key if something is wrong, and otherwise a false value.
 */
import type { Fields } from '@/components/form/field'
import type { Option } from '@/components/form/options'
import type { DictionaryItem } from '@/api/system'
import type { SubAccount, SubAccountBody } from '@/api/systemUser'
import { t } from '@/locale'
import type { MaybeLate } from '@/utils/late'
import { listOf } from '@/utils/listOf'
import { phonePattern } from '@/utils/patterns'
import { localizeDictionary } from '@/utils/useDict'

/**
 * The two fields are left out of the base type because they change from text to lists here.
 */
export interface AccountDraft extends Omit<SubAccountBody, 'deptIds' | 'postCode'> {
  account: string
  deptIds: string[]
  postCode: string[]
}

/**
 * A function, so that each form gets arrays of its own and no choices carry over.
 */
export const newAccount = (): AccountDraft => ({
  account: '',
  realName: '',
  userCustomType: '',
  password: '',
  password2: '',
  phone: '',
  deptIds: [],
  postCode: [],
  roleCode: '',
})

/** The full record. Fields without a row are sent back unchanged. */
export const draftOf = (record: SubAccount): AccountDraft => ({
  ...record,
  deptIds: listOf(record.deptIds),
  postCode: listOf(record.postCode),
  roleCode: record.roleCode ?? '',
})

/**
 * `['1', '2']` becomes '1,2' and an empty list becomes ''. All other fields pass through,
 * including those the form does not show.
 */
export const bodyOf = (draft: AccountDraft): SubAccountBody => ({
  ...draft,
  deptIds: draft.deptIds.join(),
  postCode: draft.postCode.join(),
})

/**
 * Keeps the order of the dictionary. A missing one gives no options.
 */
export function typeOptions(types?: DictionaryItem[] | null): Option[] {
  const labels = localizeDictionary(types)
  return (types ?? []).map(({ dictKey }) => ({ value: dictKey, label: labels[dictKey] }))
}

/** At least one capital letter, small letter, digit and ASCII punctuation mark. */
export const isStrongPassword = (password: string) =>
  [/[A-Z]/, /[a-z]/, /\d/, /[!-/:-@[-`{-~]/].every(kind => kind.test(password))

/** The sign-in page takes no more characters. */
const longest = 20
/**
 * Strength comes before length, so a long but weak password gets the `weak` message. A strong one
 * passes with 20 characters and fails with 21. The length message is already translated while
 * `weak` is a key; `t` returns unknown keys unchanged, so it takes both.
 */
const passwordProblem = (password: string, weak: string) =>
  isStrongPassword(password) ? password.length > longest && t('app.tooLong', { limit: longest }) : weak

interface Offered {
  isEdit: boolean
  types: MaybeLate<Option>
  pickDepartments: () => unknown
  pickPosts: () => unknown
}

const errorKey = (name: string) => `account.detail.form.error.${name}`
/**
 * `Name` keeps the literal type, so the compiler can compare the name with the draft's keys. Rows
 * spread this first and then override what differs.
 */
const row = <Name extends string>(name: Name) => ({
  name,
  label: `account.detail.form.label.${name}`,
  required: errorKey(name),
})

/** The number of chosen entries, grey while there are none. */
function countOf(tree: 'dept' | 'post', { length: count }: string[]) {
  // With two entries the sentence is the row's text. With none, the text is '' and the same
  // sentence, counting 0, is left as the placeholder.
  const placeholder = t(`account.detail.tree.selected.${tree}`, { count })
  return { placeholder, text: count ? placeholder : '' }
}

/**
 * When editing, both password rows are `false`, so an account without a password passes. The
 * counts are read while the rows are built, so a changed choice shows only after building them
 * again.
 */
export const accountFields = (draft: AccountDraft, offered: Offered): Fields<AccountDraft> => [
  {
    ...row('account'),
    required: false,
    star: true,
    view: true,
    placeholder: 'account.detail.form.placeholder.auto.generate',
  },
  { ...row('realName'), placeholder: 'account.detail.form.placeholder.input' },
  { ...row('userCustomType'), kind: 'select', options: offered.types },
  !offered.isEdit && {
    ...row('password'),
    kind: 'password',
    check: text => passwordProblem(text, errorKey('password_rule')),
  },
  !offered.isEdit && {
    ...row('password2'),
    kind: 'password',
    // Reads the password from the draft at the moment of the check, so it follows later typing.
    check: text => text !== draft.password && errorKey('password_mismatch'),
  },
  {
    ...row('phone'),
    type: 'tel',
    placeholder: 'account.detail.form.placeholder.input',
    // Uses the same key as an empty phone number, so both cases read alike.
    check: text => !phonePattern.test(text) && errorKey('phone'),
  },
  {
    ...row('deptIds'),
    kind: 'tap',
    ...countOf('dept', draft.deptIds),
    onOpen: offered.pickDepartments,
  },
  {
    ...row('postCode'),
    kind: 'tap',
    ...countOf('post', draft.postCode),
    onOpen: offered.pickPosts,
  },
]

interface NewPassword {
  codes: string
  password: string
  password2: string
}

/**
 * The passwords are taken out of the record when the rows are built. The checks see a later change
 * only in rows built after it.
 */
export const passwordFields = ({ password, password2 }: NewPassword): Fields<NewPassword> => [
  { name: 'codes', label: 'account.reset.form.label.account', star: true, view: true },
  {
    name: 'password',
    label: 'account.reset.form.label.password',
    kind: 'password',
    required: 'account.reset.toast.enterPassword',
    // a missing second password is reported before a weak one
    check: () => !!password2 && passwordProblem(password, 'account.reset.toast.passwordRule'),
  },
  {
    name: 'password2',
    label: 'account.reset.form.label.confirmPassword',
    kind: 'password',
    required: 'account.reset.toast.confirmPassword',
    // Gives `false` if both are equal, which counts as no problem.
    check: () => password2 !== password && 'account.reset.toast.passwordMismatch',
  },
]
