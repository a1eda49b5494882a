/** The number of decimals, or one of these formats: */
export type Decimals =
  | number
  /** unrounded, and with any other characters: "¥1,234.567", "100–1,999", "16.4%" */
  | 'given'
  /** at most two decimals: "1,234.5", "2,000" */
  | 'short'
  /** two decimals, or none for a whole number: "1,234.50", "2,000" */
  | 'cents'

const formats: Intl.NumberFormat[] = []
const zeros = { short: /\.?0+$/, cents: /\.00$/ }

/** "1,234.50". Halves are rounded away from zero; anything but a number counts as 0. */
export function formatAmount(amount: unknown, decimals: Decimals = 2): string {
  if (decimals === 'given')
    return String(amount || 0).replace(/\.\d+|\d(?=(\d{3})+(?!\d))/g, part =>
      part[0] === '.' ? part : `${part},`,
    )
  if (typeof decimals === 'string') return formatAmount(amount).replace(zeros[decimals], '')
  formats[decimals] ??= new Intl.NumberFormat('zh-CN', {
    minimumFractionDigits: decimals,
    maximumFractionDigits: decimals,
  })
  // passed as text: the number 1.005 is slightly less than that, and would be rounded down
  return formats[decimals].format(String(Number(amount) || 0) as unknown as number)
}

/** "¥1,234.50", or "-" if there is no number. */
export function formatMoney(amount: unknown): string {
  const value = parseFloat(String(amount))
  return Number.isFinite(value) ? `¥${formatAmount(value)}` : '-'
}
