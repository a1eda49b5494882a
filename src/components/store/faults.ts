import { isEmpty } from '@/components/form/field'

export const fits = (pattern: RegExp, message: string) => ({
  check: (value: string) => !pattern.test(value) && message,
})

/** The first error in a record. Each field has a message for a missing value, and may have one for an invalid value. */
export function firstFault<Row extends object>(
  row: Row,
  rules: [name: keyof Row, missing: string, pattern?: RegExp, invalid?: string][],
) {
  return rules
    .map(([name, missing, pattern, invalid]) =>
      isEmpty(row[name]) ? missing : pattern && !pattern.test(String(row[name])) && invalid,
    )
    .find(Boolean)
}
