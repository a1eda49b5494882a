import dayjs from 'dayjs'

// The times in the sample data are relative to the start of the backend, so that it stays recent.
const start = dayjs()

export const hoursAgo = (hours: number) => start.subtract(hours, 'hour').format('YYYY-MM-DD HH:mm:ss')

export const now = () => dayjs().format('YYYY-MM-DD HH:mm:ss')

/** A list with this many rows. */
export const rows = <Row>(count: number, make: (i: number) => Row) =>
  Array.from({ length: count }, (_, i) => make(i))

/** An amount in the app's format, for texts. */
export const money = (amount: number) =>
  `¥${amount.toLocaleString('zh-CN', { minimumFractionDigits: 2, maximumFractionDigits: 2 })}`
