import { formatAmount } from '@/utils/money'

/** "1,234.50", and "1,234" where there are no cents. */
export const listAmount = (amount: unknown, isHidden = false) =>
  isHidden ? '****' : formatAmount(amount).replace(/\.00$/, '')
