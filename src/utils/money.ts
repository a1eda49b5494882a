/** How an amount ends: after always so many decimals, or ... */
export type Decimals =
  | number
  /** ... as it came, unrounded, with all else that its text holds: "¥1,234.567", "100–1,999", "16.4%" */
  | 'given'
  /** ... after two decimals at most: "1,234.5", "2,000" */
  | 'short'
  /** ... after two decimals, or none if it is whole: "1,234.50", "2,000" */
  | 'cents'

const formats: Intl.NumberFormat[] = []
const zeros = { short: /\.?0+$/, cents: /\.00$/ }

/** "1,234.50": halves are rounded away from zero, and what is no number counts as nothing. */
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
  // handed over as text, 1.005 is exactly that; as a number it is a little less, and would lose its half
  return formats[decimals].format(String(Number(amount) || 0) as unknown as number)
}

/** "¥1,234.50", for an amount that may be missing: what is no number reads "-". */
export function formatMoney(amount: unknown): string {
  const value = parseFloat(String(amount))
  return Number.isFinite(value) ? `¥${formatAmount(value)}` : '-'
}
