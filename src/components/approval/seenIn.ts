import { isRecord } from '@/utils/layOver'
import { contentText } from '@/utils/reportEdits'

/** Fields that change without anybody's doing. Nobody decides by them. */
const moving = /(balance|stock)$|^(update|modify)|^(version|serverTime|requestId|traceId)$/i

/** The address of a file without its signature, which is another one in each reply. */
const unsigned = (text: string) => (/^(https?:\/)?\//.test(text) ? text.replace(/\?[^,]*/g, '') : text)

/** What an approver sees of loaded data. The order of its lists does not count: the backend may send another one. */
export function seenIn(data: unknown): unknown {
  if (Array.isArray(data)) return data.map(row => contentText(seenIn(row))).sort()
  if (typeof data === 'string') return unsigned(data)
  if (!isRecord(data)) return data
  const fields = Object.entries(data).filter(([name]) => !moving.test(name))
  return Object.fromEntries(fields.map(([name, value]) => [name, seenIn(value)]))
}
