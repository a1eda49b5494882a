/*
 * Serves the requests around applying for a new store: checking a prospect, inviting them to an
 * interview, and listing, reading and submitting applications. Lists and look-ups by id are
 * limited to the user's own applications through `of`, while look-ups by code go through
 * `approvalRecord`. The sample data is created when the module loads.
 */
import type {
  fetchResourcePoolResult,
  fetchStoreApplyDetail,
  fetchStoreApplyPage,
  queryResourcePoolByApplyCode,
  sendInterviewInvitation,
  submitStoreApplyFlow,
} from '@/api/beforesaleStoreApply'
import { get, post } from '../../kit/calls'
import { approvalRecord } from '../../world/approvals'
import type { User } from '../../world/people'
import { checkOf, prospects, startCooperation } from '../../world/prospects'
import { applications, isOwn, submit } from './applications'
import { seedApplications } from './applicationSeeds'

// Has to run once only, since a second call would insert all the samples again.
seedApplications()

const path = '/zentrik-beforesale/store'
const external = '/zentrik-beforesale/portal/store/archive/external'

const of = (user: User) => applications.where(application => isOwn(user, application))
/**
 * `approvalRecord` gets the unfiltered rows together with the ownership test, instead of the
 * filtered collection from `of`, so that it can decide on access itself.
 */
const byCode = (user: User, applyCode: unknown) =>
  approvalRecord(user, applyCode, {
    rows: applications.rows,
    field: 'applyCode',
    isOwn: application => isOwn(user, application),
  })

export default [
  post<typeof fetchResourcePoolResult>(`${external}/resourcePool/result`)(({ body }) => {
    // Name and phone number must both match the same prospect. Without a match the reply is
    // `null`, not an error.
    const found = prospects.rows.find(
      one => one.bossName === body.bossName && one.phoneNumber === body.phoneNumber,
    )
    return found ? checkOf(found) : null
  }),
  post<typeof sendInterviewInvitation>(`${external}/cooperation/sendMessage`)(({ body }) => {
    startCooperation(prospects.get(body.customerResourcePoolId))
  }),

  post<typeof fetchStoreApplyPage>(`${path}/apply/page`)(({ user, body }) => of(user).page(body)),
  post<typeof fetchStoreApplyDetail>(`${path}/apply/detail`)(({ user, body }) =>
    body.applyCode ? byCode(user, body.applyCode) : of(user).get(body.id),
  ),
  post<typeof submitStoreApplyFlow>(`${path}/applyflow/submit`)(({ user, body }) => submit(user, body)),
  get<typeof queryResourcePoolByApplyCode>(`${path}/applyflow/queryResourcePoolByApplyCode`)(
    ({ user, query }) => {
      const { customerResourcePoolId, businessScopeList, remark } = byCode(user, query.applyCode)
      // the prospect may have been deleted meanwhile
      const prospect = prospects.rows.find(({ id }) => id === String(customerResourcePoolId))
      // If the prospect is gone, only `customerResourcePoolVO` is missing, as scope and remark
      // come from the application. The list `['1', '2']` is sent as `1,2`.
      return {
        customerResourcePoolVO: prospect && checkOf(prospect),
        businessScope: businessScopeList?.join(),
        remark,
      }
    },
  ),
]
