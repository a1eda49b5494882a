import type {
  applyStoreChange,
  checkExpressHead,
  fetchStoreChangeDetail,
  fetchStoreChangePage,
  fetchStoresByHead,
} from '@/api/beforesaleStoreChange'
import { get, openTo, post } from '../../kit/calls'
import { approvalRecord } from '../../world/approvals'
import { apply, changes, ownedBy, storesOfHead } from './changes'
import { movedStore } from './samples'
import { seedChanges } from './seeds'

seedChanges()

const path = '/zentrik-beforesale/store/archive/change'

const taxQuery = `<!doctype html><html lang="zh-CN"><meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1"><title>一般纳税人资格查询</title>
<body style="font-family: sans-serif; padding: 16px"><h1 style="font-size: 20px">一般纳税人资格查询</h1>
<p>这是示例页面。正式环境中，这里是税务机关的查询网站。</p></body></html>`

export default [
  post<typeof fetchStoreChangePage>(`${path}/page`)(({ user, body }) => {
    const page = changes.where(ownedBy(user)).page(body)
    return { ...page, records: page.records.map(change => ({ ...change, storeChangeDTO: null })) }
  }),
  post<typeof fetchStoreChangeDetail>(`${path}/detail`)(({ user, query }) =>
    approvalRecord(user, query.applyCode, { rows: changes.rows, field: 'applyCode', isOwn: ownedBy(user) }),
  ),
  post<typeof applyStoreChange>(`${path}/apply`)(({ user, body }) => apply(user, body)),
  post<typeof checkExpressHead>(`${path}/checkVerification`)(({ body }) => {
    const [head] = body.storeDirectTrainHeadUpDTOList ?? []
    const passes = body.userConfirmedVerification || head?.businessLicenseName === head?.customerName
    return passes ? null : '三要素校验未通过：营业执照名称与客户名称不一致'
  }),
  post<typeof fetchStoresByHead>(`${path}/queryStoresByHead`)(({ user, query }) =>
    storesOfHead(user, query.serviceRange, query.headCode).map(({ storeCode }) =>
      movedStore(storeCode!, query.headCode),
    ),
  ),
  ...openTo('browser', [
    get<Response>('/oss/tax-query')(
      () => new Response(taxQuery, { headers: { 'content-type': 'text/html; charset=utf-8' } }),
    ),
  ]),
]
