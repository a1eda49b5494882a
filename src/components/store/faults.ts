import { isEmpty } from '@/components/form/field'

export const fits = (pattern: RegExp, message: string) => ({
  check: (value: string) => !pattern.test(value) && message,
})

/** What is wrong with a stored entry: for each field what to say without a value, and of one that does not fit. */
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
