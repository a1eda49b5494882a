const formats: Intl.NumberFormat[] = []

/** "1,234.50": halves are rounded away from zero, and what is no number counts as nothing. */
export function formatAmount(amount: unknown, decimals = 2): string {
  const value = Number(amount) || 0
  formats[decimals] ??= new Intl.NumberFormat('zh-CN', {
    minimumFractionDigits: decimals,
    maximumFractionDigits: decimals,
  })
  // handed over as text, 1.005 is exactly that; as a number it is a little less, and would lose its half
  return formats[decimals].format(String(value) as unknown as number)
}

/** "¥1,234.50", for an amount that may be missing: what is no number reads "-". */
export function formatMoney(amount: unknown): string {
  const value = parseFloat(String(amount))
  return Number.isFinite(value) ? `¥${formatAmount(value)}` : '-'
}
