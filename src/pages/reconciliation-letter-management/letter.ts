/*
 * Builds the query for finance letters, the answer to one, and the rows of its balances. An answer
 * starts with `answerOf`, which normalises what the letter holds, and `saveRecord` merges it back
 * into the full letter for saving. `businessOf` strips leading zeros from the type, and
 * `balanceRows` relies on that to choose between the two kinds of letter.
 */
import type { Letter, LetterAnswer } from '@/api/financeLetter'
import type { InfoRow } from '@/components/record/InfoRows.vue'
import { monthParts } from '@/utils/month'
import { dateRange, equals, oneOf, queryItems, type Period } from '@/utils/query'

export interface LetterFilter {
  salesCompanyId?: string[]
  dateRange?: Period
}

export function letterConditions(
  key: string,
  filter: LetterFilter,
  customerCodes: string[],
  type?: string | number,
) {
  // Splits the month's key into numbers: "2025.03" gives 2025 and 3.
  const { year, month } = monthParts(key)
  const { from, to } = filter.dateRange ?? {}
  return queryItems([
    equals('year', year),
    equals('month', month),
    // the whole letter has to be within the period; one day alone is no condition
    ...(from && to ? [dateRange('startDate', from, to), dateRange('endDate', from, to)] : []),
    oneOf('salesCompanyId', filter.salesCompanyId),
    oneOf('customerCode', customerCodes),
    oneOf('statementType', type),
  ])
}

/**
 * Accepts a boolean, a number or text: true gives 1, while "0", null and undefined give 0. Text
 * has to pass through `Number`, because "0" by itself is truthy.
 */
export const answerOf = ({ hasObjection, objectionRemark }: Letter): LetterAnswer => ({
  hasObjection: Number(hasObjection) ? 1 : 0,
  objectionRemark: objectionRemark ?? '',
})

/** The full letter with the answer. The service expects null for empty values. */
export const saveRecord = (letter: Letter, answer: LetterAnswer): Letter =>
  Object.fromEntries(
    Object.entries({ ...letter, ...answer }).map(([name, value]) => [name, value === '' ? null : value]),
  )

/** The business in the dictionary: "01" in a letter is "1" there. */
export const businessOf = ({ statementType }: Letter) => statementType?.toString().replace(/^0+(?=\d)/, '')

export function balanceRows(letter: Letter): InfoRow<Letter>[] {
  // "01" and "1" both count as agent. Any other type, and a missing one, takes the after-sales
  // fields and service labels.
  const isAgent = businessOf(letter) === '1'
  const margin = isAgent ? 'salesMargin' : 'afterSales'
  // The order of these keys is the order of the rows. Each key is also the last part of a label's
  // translation key, so renaming one needs the translations to follow.
  const fields: Record<string, keyof Letter> = {
    goodsOpening: 'goodsTobOpeningBalance',
    goodsClosing: 'goodsTobClosingBalance',
    marginOpening: `${margin}TobOpening`,
    marginClosing: `${margin}TobClosing`,
    decorationOpening: 'decorationMarginTobOpening',
    decorationClosing: 'decorationMarginTobClosing',
    renovationOpening: 'renovationDepositTobOpening',
    renovationClosing: 'renovationDepositTobClosing',
  }
  // Goods, decoration and renovation read the same fields for both kinds of letter; only their
  // labels differ.
  return Object.entries(fields).map(([name, field]) => ({
    label: `reconciliationLetter.${isAgent ? 'agentBalances' : 'serviceBalances'}.${name}`,
    field,
    as: 'amount',
  }))
}
