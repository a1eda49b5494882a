import dayjs from 'dayjs'

// Sample data stays fresh: its times are counted back from the backend's start.
const start = dayjs()

export const hoursAgo = (hours: number) => start.subtract(hours, 'hour').format('YYYY-MM-DD HH:mm:ss')

export const now = () => dayjs().format('YYYY-MM-DD HH:mm:ss')

/** So many rows, each made from its number. */
export const rows = <Row>(count: number, make: (i: number) => Row) =>
  Array.from({ length: count }, (_, i) => make(i))

/** An amount within a text, written as the app writes amounts. */
export const money = (amount: number) =>
  `¥${amount.toLocaleString('zh-CN', { minimumFractionDigits: 2, maximumFractionDigits: 2 })}`
