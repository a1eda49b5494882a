import { expect, it } from 'vitest'
import { generatePassword } from './generatePassword'

it('holds one sign of each kind, in any order', () => {
  const passwords = Array.from({ length: 200 }, () => generatePassword(4))
  for (const password of passwords) {
    for (const kind of [/[A-Z]/, /[a-z]/, /\d/, /[^A-Za-z\d]/]) expect(password).toMatch(kind)
  }
  expect(passwords.some(password => /^\d/.test(password))).toBe(true)
  expect(generatePassword()).toHaveLength(16)
  expect(() => generatePassword(3)).toThrow('Password length must be at least 4')
})
