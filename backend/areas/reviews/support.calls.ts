import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { fetchEvaluationRewardRulePage, fetchNonResponsibleLevel2Page } from '@/api/aftersaleJudgement'
import type { checkInnerEngineer } from '@/api/aftersaleWorkOrderSupport'
import type { fetchStockQuantity } from '@/api/stock'
import type { getParamDetail } from '@/api/system'
import { fail, get, openTo, post } from '../../kit/calls'
import { pageOf } from '../../kit/query'
import { positions } from '../../world/fieldStaff'
import { departments } from '../../world/people'
import { stock } from '../../world/stock'
import { reasons, rules } from './rules'

const service = '/zentrik-aftersale/zentrik'

const parameters = [...Object.values(positions).flat(), { positionCode: 'is_ame', paramValue: 'P1308' }]
const postOf = (key?: string) => parameters.find(({ positionCode }) => positionCode === key)?.paramValue

/** The posts of the sample users, by account. */
const heldPosts: Record<string, string | undefined> = { maker: postOf('is_ame'), manager: postOf('is_ba') }

const file = (content: BodyInit, type: string) => new Response(content, { headers: { 'content-type': type } })

export default [
  post<typeof fetchEvaluationRewardRulePage>(`${service}/workOrder/evaluationrewardrule/page`)(({ body }) =>
    pageOf(rules, body),
  ),
  post<typeof fetchNonResponsibleLevel2Page>(`${service}/workorder/nonresponsibilelevel2/page`)(({ body }) =>
    pageOf(reasons, body),
  ),

  get<typeof getParamDetail>('/vexor-system/param/detail')(({ query }) => ({
    paramValue: postOf(query.paramKey),
  })),
  get<typeof checkInnerEngineer>(`${service}/workOrder/partJudgment/innerEngineer`)(
    ({ user, query }) => !!query.postCode && heldPosts[user.account] === query.postCode,
  ),

  get<typeof fetchStockQuantity>('/zentrik-stock/zentrik/stock/stockQuantity')(({ user, query }) => {
    const owner = departments.find(({ code }) => code === query.ownerCode)
    const isRelated = [owner, owner?.merchant].includes(user.department) || owner === user.merchant
    if (!owner || !(isRelated || user.kind === 'maker')) fail(500, '无权查看该库存')
    const held = stock.rows.filter(
      ({ goods, ...one }) =>
        one.owner === owner &&
        goods.isTraded &&
        goods.shape === 'vehicle' &&
        goods.models.includes(query.applicableModel ?? ''),
    )
    return { stockQuantity: held.reduce((sum, { totalQty }) => sum + totalQty, 0) }
  }),

  ...openTo('browser', [
    get<Response>('/oss/reviews/video.webm')(() =>
      file(readFileSync(join(import.meta.dirname, '../storePlatform/samples/video.webm')), 'video/webm'),
    ),
    get<Response>('/oss/reviews/notice.txt')(() =>
      file('经核实，本任务单判定门店有责。请于 7 日内完成整改并反馈。\n', 'text/plain; charset=utf-8'),
    ),
  ]),
]
