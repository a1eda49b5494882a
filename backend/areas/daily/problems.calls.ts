import type * as api from '@/api/beforesaleProblem'
import type { queryStaffProfilesByOrgCodes } from '@/api/beforesaleStaff'
import type { queryApplyCarPartList } from '@/api/goodsPart'
import type { fetchVehicleActivationPage, fetchVehicleSnList } from '@/api/productRecord'
import type { fetchVehicleSignDate } from '@/api/saleShipment'
import type { PageResult } from '@/signin/request'
import { isWithin } from './owners'
import { categories, checkSubmission, newProblem, problems, review, type Problem } from './problems'
import { findVehicle, knownVehicles, productOf } from './vehicles'
import { del, fail, get, post } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import { pageOf, type PageQuery } from '../../kit/query'
import { approvalRecord } from '../../world/approvals'
import { goodsOf, spareParts } from '../../world/goods'
import { people, type User } from '../../world/people'

const path = '/zentrik-beforesale/beforesale/problem'
const activations = '/zentrik-product-record/zentrik/vehicleActivationInfo'

const problemsOf = (user: User) => problems.where(({ owner }) => isWithin(user, owner))
const shown = ({ owner: _, ...problem }: Problem): api.PreSalesProblemReport => problem

function draftOf(user: User, reportNo?: string) {
  const found =
    problemsOf(user).rows.find(one => one.reportNo === reportNo) ?? fail(500, '单据不存在或已删除')
  return found.approvalStatus === 1 ? found : failAsRepeat(500, '该单据已提交，不能修改或删除', found)
}

export default [
  post<typeof api.fetchPreSalesProblemList>(`${path}/getList`)(({ user, body }) => {
    const page = problemsOf(user).page(body)
    return { ...page, records: page.records.map(shown) }
  }),
  post<PageResult<api.ProblemReportConfig>, PageQuery>(`${path}/config/getList`)(({ body }) =>
    pageOf(categories, body),
  ),
  get<typeof api.fetchPreSalesProblemDetail>(`${path}/detail`)(({ user, query: { reportNo } }) => {
    const isOwn = ({ owner }: Problem) => isWithin(user, owner)
    const found = approvalRecord(user, reportNo, { rows: problems.rows, field: 'reportNo', isOwn })
    const { length } = problems.rows.filter(one => one.reportNo === reportNo)
    return length > 1 ? fail(500, `selectOne: ${length} 条记录使用了同一编号`) : shown(found)
  }),
  post<typeof api.submitPreSalesProblem>(`${path}/submit`)(({ user, body }) => {
    const draft = body.reportNo ? draftOf(user, body.reportNo) : undefined
    const submits = Number(body.approvalStatus) === 2
    if (submits) checkSubmission(body)
    const report = { ...body, approvalStatus: submits ? 2 : 1 }
    const problem = draft
      ? problems.update(draft.id, { ...report, owner: draft.owner, reportDate: draft.reportDate })
      : newProblem(report, user.department)
    if (submits) review(problem, user)
    return { reportNo: problem.reportNo }
  }),
  del<typeof api.deletePreSalesProblem>(`${path}/delete`)(({ user, query }) => {
    problems.remove([draftOf(user, query.reportNo).id])
    return null
  }),

  post<typeof fetchVehicleSnList>(`${activations}/getSnList`)(({ body }) =>
    pageOf(
      knownVehicles().map(({ vin, vehicleSn }) => ({ vin, vehicleSn })),
      body,
    ),
  ),
  post<typeof fetchVehicleActivationPage>(`${activations}/pageActivationInfoVo`)(({ body }) => {
    const records = knownVehicles().map(({ vin, vehicleSn, model, activateTime, signDate }) => ({
      vin,
      vehicleSn,
      activateTime,
      modelCode: model.modelCode,
      seriesCode: model.seriesCode,
      partName: productOf(model).productName,
      inStoreTime: signDate,
      activateState: activateTime ? 1 : 0,
    }))
    return pageOf(records, body)
  }),
  get<typeof fetchVehicleSignDate>('/zentrik-sale/orderDelivery/getSignDate')(({ query }) => ({
    signDate: findVehicle(query.vin)?.signDate,
  })),
  post<typeof queryApplyCarPartList>('/zentrik-goods-price/applycar/partList/query')(({ body }) =>
    pageOf(
      spareParts.map(({ code, name, category: [partOneCode, partTwoCode] }) => ({
        partCode: code,
        partName: name,
        partOneCode,
        partTwoCode,
      })),
      body,
      { modelCode: ({ partCode }) => goodsOf(partCode)?.models },
    ),
  ),
  post<typeof queryStaffProfilesByOrgCodes>(
    '/zentrik-beforesale/client/query-staff-profile-by-org-code-list',
  )(({ user, body: { orgCodeList, staffName = '' } }) => {
    const mayAsk = (code: string) =>
      user.kind === 'maker' || [user.department.code, user.merchant?.code].includes(code)
    const codes = orgCodeList.filter(mayAsk)
    return people
      .filter(({ departments }) =>
        departments.some(one => [one, one.merchant].some(org => org && codes.includes(org.code))),
      )
      .filter(({ name }) => name.includes(staffName))
      .map(({ id, name }) => ({ staffCode: `YG${id}`, staffName: name }))
  }),
]
