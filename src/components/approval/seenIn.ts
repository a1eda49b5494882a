import { isRecord } from '@/utils/layOver'
import { seenText } from '@/utils/reportEdits'

/** Fields that change without anybody's doing. Nobody decides by them. */
const moving = /(balance|stock)$|^(update|modify)|^(version|serverTime|requestId|traceId)$/i

/** What an approver sees of loaded data. The order of its lists does not count: the backend may send another one. */
export function seenIn(data: unknown): unknown {
  if (Array.isArray(data)) return data.map(row => seenText(seenIn(row))).sort()
  if (!isRecord(data)) return data
  const fields = Object.entries(data).filter(([name]) => !moving.test(name))
  return Object.fromEntries(fields.map(([name, value]) => [name, seenIn(value)]))
}
