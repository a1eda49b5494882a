/** The tabs in their order. `current` in a link is the index. */
export const tabNames = ['progress', 'basic', 'processing', 'service', 'evaluation', 'feedback'] as const

export type TabName = (typeof tabNames)[number]

const byOrigin: Record<string, TabName> = { reviewManagement: 'evaluation', sparePart: 'service' }

export const firstTab = ({ current, from = '' }: { current?: string; from?: string }): TabName =>
  (current && tabNames[Number(current)]) || (Object.hasOwn(byOrigin, from) ? byOrigin[from]! : 'basic')
