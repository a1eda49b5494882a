/*
 * Holds the applications for new stores in memory and takes them from submission to an opened
 * store. `submit` checks the request, `store` inserts it with status 1, and `askApproval` starts
 * the approval and sets status 2. The callbacks of the approval later apply the approver's changes
 * and set status 5 on refusal, or call `approve`, which opens the store and sets status 4. All
 * these steps change the same application object in place.
 */
import type { StoreArchiveUserRecord } from '@/api/beforesaleStore'
import type { PoolResult, StoreApplication } from '@/api/beforesaleStoreApply'
import { fail } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import { Collection } from '../../kit/collection'
import { now } from '../../kit/sample'
import { startApproval, type Step } from '../../world/approvals'
import { merchants, stores } from '../../world/buyers'
import { customersOf } from '../../world/customers'
import type { Person, User } from '../../world/people'
import { place } from '../../world/places'
import { becomePartner, checkOf, prospects } from '../../world/prospects'
import { planSetUp } from '../../world/setUpTasks'
import { openStore, sectionOf } from '../../world/storeArchive'
import { moveOn } from '../../world/taskLists'

export type Application = StoreApplication & { id: string }

export const applications = new Collection<Application>([])

/**
 * A `maker` owns every application. Others own those of their merchant's group, unless they belong
 * to a single store.
 */
export const isOwn = (user: User, { belongCustomerGroupCode }: Application) =>
  user.kind === 'maker' || (!user.store && belongCustomerGroupCode === user.merchant?.code)

/** Fields that are ignored in requests, because the backend sets them or only the form needs them. */
const notTaken = new Set([
  'id',
  'applyCode',
  'code',
  'storeCode',
  'approvalStatus',
  'instanceId',
  'nodeId',
  'createTime',
  'flowEdit',
  'taskId',
  'actualControllerList',
  'businessLicenseList',
  'warehouseList',
])

/**
 * Used for the applicant's request and for the approver's changes alike, so neither can set a
 * field from `notTaken`.
 */
function fieldsOf(sent: StoreApplication): StoreApplication {
  const taken = Object.entries(sent).filter(([name]) => !notTaken.has(name))
  // What `place` gives for the county is spread last, so it wins over fields of the same name in
  // the request.
  return { ...Object.fromEntries(taken), ...(sent.county && place(sent.county)) }
}

export function store(sent: StoreApplication, createTime = now()) {
  // The first code is JD2025300101, and with 27 rows present the next is JD2025300128. Codes stay
  // unique only as long as no rows are removed.
  const applyCode = `JD2025${300101 + applications.rows.length}`
  // The fields set here follow the request's fields, so they take precedence. Status 1 lasts until
  // `askApproval` or a seed replaces it.
  return applications.insert({ ...fieldsOf(sent), applyCode, code: applyCode, approvalStatus: 1, createTime })
}

/**
 * Opens the store first, because its code is needed for the application, the decoration rows and
 * the set-up tasks. Returns the opened store, which `askApproval` passes on to `joinNetwork`.
 */
export function approve(application: Application, applicant: Person, time = now()) {
  const opened = openStore(application)
  Object.assign(application, { approvalStatus: 4, storeCode: opened.storeCode })
  // no deposit yet, since it is paid in the first node of the store's task
  for (const decoration of sectionOf('decoration', opened.storeCode).rows) decoration.decorationDeposit = 0
  moveOn(planSetUp(opened, applicant, time))
  return opened
}

/** Adds an approved store to the network, so that the stock pickers offer it and its merchant can ship to it. */
function joinNetwork({ storeId, storeCode, storeName, belongCustomerGroupCode }: StoreArchiveUserRecord) {
  // Without a merchant for the group, the store is left out of the network, but it stays open in
  // the archive.
  const merchant = merchants.find(({ code }) => code === belongCustomerGroupCode)
  if (!merchant) return
  const kind = merchant.kind === 'agent' ? 'agentStore' : 'store'
  stores.push({ id: String(storeId), code: storeCode!, name: storeName!, kind, merchant })
}

/** Starts the approval of an application. `flags` contain what the approver can change. */
export function askApproval(application: Application, by: Person, flags: Step['values'] = { edit: '1' }) {
  const { id, step } = startApproval<StoreApplication>(
    {
      pageKey: 'storeApplyDetail',
      urlQuery: { taskId: application.applyCode },
      subject: application.storeAbbrev,
      by,
      steps: [{ nodeId: 'review', values: flags }],
      // Changes count only if the approver agrees and the form sent `flowEdit` as `1`. The flag
      // itself is in `notTaken`, so it never reaches the application.
      onAction({ result, data }) {
        if (result !== 'agree' || data?.flowEdit !== '1') return
        // the approver cannot change the result of the applicant's check
        const { customerResourcePoolId, businessScopeList, remark } = application
        // The three saved values come last and undo whatever the approver's form sent for them.
        Object.assign(application, fieldsOf(data), { customerResourcePoolId, businessScopeList, remark })
      },
      // On approval, `approve` has to run before `joinNetwork`, which needs the opened store's id
      // and code. The prospect becomes a partner last, and on refusal stays as it was.
      onEnd(approved) {
        if (!approved) return void (application.approvalStatus = 5)
        joinNetwork(approve(application, by))
        becomePartner(application.customerResourcePoolId)
      },
    },
    { createTime: application.createTime },
  )
  // The callbacks hold this same object, so their later changes show in it without another
  // look-up.
  return Object.assign(application, { approvalStatus: 2, instanceId: id, nodeId: step.nodeId })
}

/**
 * Missing or empty lists count as passed, since `every` is true for them. That is why `submit`
 * asks separately for at least one interview.
 */
const hasPassed = ({ interviewFeedbackList, qualificationEvaluationList }: PoolResult) =>
  (interviewFeedbackList ?? []).every(({ interviewOpinion }) => String(interviewOpinion) === '1') &&
  (qualificationEvaluationList ?? []).every(({ metricStatus }) => String(metricStatus) === '2')

/**
 * The checks run from the prospect to the customer group to repeated applications, and the first
 * failure decides the message. Nothing is stored before all of them have passed, so a refused
 * request leaves no row and uses up no code.
 */
export function submit(user: User, sent: StoreApplication) {
  const prospect = checkOf(
    prospects.rows.find(({ id }) => id === String(sent.customerResourcePoolId)) ??
      fail(500, '资源池中没有该实控人，请先完成资源池校验'),
  )
  if (!prospect.interviewFeedbackList?.length) fail(500, '该实控人尚未面试，不能发起建店')
  // A prospect who did not pass can still get a store, but only with a remark that is more than
  // blanks.
  if (!hasPassed(prospect) && !sent.remark?.trim()) fail(500, '评审未达标必须填写备注信息')
  const customer = customersOf(user).rows.find(one => one.merchantCode === sent.belongCustomerGroupCode)
  if (user.store || !customer) fail(500, '无权为该客户组申请建店')
  if (customer.customerStatus === '3') fail(500, '该客户组已终止合作，不能申请建店')
  // Only statuses 2 and 3 block another application with the same tax number. After an approval
  // (4) or a refusal (5) the number can be used again.
  const waiting = applications.rows.filter(({ approvalStatus }) => [2, 3].includes(Number(approvalStatus)))
  if (waiting.some(one => one.taxIdentificationNumber === sent.taxIdentificationNumber))
    failAsRepeat(500, '该统一社会信用代码已有审批中的建店申请')
  askApproval(store(sent), user)
}
