import type * as api from '@/api/beforesaleAbnormal'
import type { fetchStorePage } from '@/api/beforesaleStore'
import { closures, newClosure, submitClosure } from './closures'
import { fail, get, post } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import { pageOf, type PageQuery } from '../../kit/query'
import { approvalRecord } from '../../world/approvals'
import type { User } from '../../world/people'
import { storeRow, storesOf } from '../../world/storeArchive'

const path = '/zentrik-beforesale/store/operate/abnormal/app'
const flow = '/zentrik-beforesale/storeOperateAbnormal/flow'

function isOwn(user: User) {
  const codes = new Set(storesOf(user).rows.map(({ storeCode }) => storeCode))
  return ({ storeCode }: api.AbnormalReport) => codes.has(storeCode)
}

const closuresOf = (user: User) => closures.where(isOwn(user))

function draftOf(user: User, id: unknown) {
  const found = closuresOf(user).get(id)
  return found.handleStatus === 1 ? found : failAsRepeat(500, '该单据已提交，不能修改或删除', found)
}

/** Changes the draft with this `id`, or creates a new one. The sender cannot set its number and status. */
function save(user: User, report: api.AbnormalReport, id?: string) {
  if (!isOwn(user)(report)) fail(500, '门店不存在或无权提报')
  if (id === undefined) return newClosure(report, user)
  const { abnormalNumber } = draftOf(user, id)
  return closures.update(id, { ...report, abnormalNumber, handleStatus: 1 })
}

export default [
  post<typeof fetchStorePage, PageQuery>('/zentrik-beforesale/store/archive/user/storePage')(
    ({ user, body }) => pageOf(storesOf(user).rows.map(storeRow), body),
  ),
  post<typeof api.fetchAbnormalReportPage>(`${path}/page`)(({ user, body }) => closuresOf(user).page(body)),
  get<typeof api.fetchAbnormalReport>(`${path}/details`)(({ user, query }) => closuresOf(user).get(query.id)),
  get<typeof api.fetchAbnormalReportInApproval>(`${flow}/getDetailByApplyCode`)(({ user, query }) =>
    approvalRecord(user, query.bussKey, { rows: closures.rows, field: 'abnormalNumber', isOwn: isOwn(user) }),
  ),

  post<typeof api.addAbnormalReport>(`${path}/add`)(({ user, body }) => void save(user, body)),
  post<typeof api.updateAbnormalReport>(`${path}/update`)(
    ({ user, body }) => void save(user, body, body.id ?? ''),
  ),
  post<typeof api.submitAbnormalReport>(`${flow}/submit`)(({ user, body }) =>
    submitClosure(save(user, body, body.id || undefined), user),
  ),
  get<typeof api.deleteAbnormalReport>(`${path}/delete`)(({ user, query }) =>
    closures.remove([draftOf(user, query.id).id]),
  ),
  get<typeof api.voidAbnormalReport>(`${path}/voided`)(({ user, query }) => {
    const closure = closuresOf(user).get(query.id)
    if (closure.handleStatus !== 3) fail(500, '只有审核通过的单据才能作废')
    closure.handleStatus = 5
  }),
]
