/*
 * Plans the steps for opening a store and writes their outcome into the store archive. Each node
 * gets callbacks: `given` supplies form data, `take` turns a submission into a result, and `file`
 * copies the submitted values into the archive. Deposits and renovations carry a `callbackResult`
 * that `finishResult` later completes. The store row is shared by these callbacks and moves from
 * not open to renovating to open. `workThrough` plays the same steps for sample data.
 */
import type { CheckListRow, NodeData } from '@/api/beforesaleTask'
import { fail } from '../kit/calls'
import { picture } from '../kit/pictures'
import { now } from '../kit/sample'
import { chargeDeposit, payerOf } from './deposits'
import { people, type Person } from './people'
import { archive, sectionOf } from './storeArchive'
import { moveOn, planTask, submitNode, workOf, type NodePlan, type TaskList } from './taskLists'

/** The task list for opening a store. */

type Store = (typeof archive.user.rows)[number]

const purchases: CheckListRow[] = [
  { procurementType: '必采', purpose: '展示', category: '家具', desc: '整车展台', count: 4 },
  { procurementType: '必采', purpose: '接待', category: '电器', desc: '收银一体机', count: 1 },
  { procurementType: '必采', purpose: '安全', category: '消防', desc: '干粉灭火器', count: 6 },
]

const trialVehicles = (cityName?: string): CheckListRow[] => [
  { cityName, banMoto: '城区禁摩', type: 'M5 通勤版', count: 2 },
  { cityName, banMoto: '城区禁摩', type: 'L7 Pro', count: 1 },
]

/**
 * Deposits and renovations draw from this one counter, so a number is not repeated between them.
 * The first result gets 500101, because the counter is raised before it is read.
 */
let lastResult = 500100

function takeDeposit({ amount }: NodeData): NodeData {
  // The negated comparison also refuses a missing or non-numeric amount: `Number(undefined)` is
  // NaN, and `NaN > 0` is false.
  if (!(Number(amount) > 0)) fail(500, '请填写扣款金额')
  // `finishResult` recognises a money transfer by this `key`.
  return { callbackResult: { key: `ZK2025${++lastResult}`, status: '2' } }
}

function fileDeposit({ storeCode }: Store, { amount, callbackResult }: NodeData) {
  const paid = Number(amount)
  // Updates existing decoration rows only. A store without one is still charged, but no deposit is
  // recorded in its archive.
  for (const decoration of sectionOf('decoration', storeCode).rows) decoration.decorationDeposit = paid
  chargeDeposit(paid, { documentType: '装修押金', documentNumber: callbackResult?.key, storeCode })
}

function renovationOf(storeCode?: string): NodeData {
  // The `= {}` default covers a store without a decoration row: its fields come out undefined
  // instead of the destructuring throwing.
  const [{ storeDecorationLevel, decorationMode, decorationVersion, decorationDeposit } = {}] = sectionOf(
    'decoration',
    storeCode,
  ).rows
  const declarationArea = sectionOf('basic', storeCode).rows[0]?.declarationArea
  return { storeDecorationLevel, decorationMode, decorationVersion, decorationDeposit, declarationArea }
}

const businessStatus = { notOpen: '1', open: '2', renovating: '3' }

function fileRenovation(store: Store, work: NodeData) {
  const { storeDecorationLevel, decorationMode, decorationVersion, declarationArea } = work
  for (const decoration of sectionOf('decoration', store.storeCode).rows)
    Object.assign(decoration, { storeDecorationLevel, decorationMode, decorationVersion })
  // An empty, zero or non-numeric area leaves the archived one as it was.
  if (Number(declarationArea) > 0)
    for (const premises of sectionOf('basic', store.storeCode).rows)
      premises.declarationArea = Number(declarationArea)
  // Only a store that has not opened yet changes to renovating. Renovating a store that is already
  // open does not take it out of business here.
  if (store.businessStatus === businessStatus.notOpen) store.businessStatus = businessStatus.renovating
}

/** Opens the store, unless it has been closed meanwhile. */
function openDoors(store: Store) {
  if ([businessStatus.notOpen, businessStatus.renovating].includes(String(store.businessStatus)))
    store.businessStatus = businessStatus.open
}

/** Completes a money transfer or a renovation. This happens when the work is next read. */
export function finishResult(work?: NodeData) {
  // Because the status becomes '3' below, a second call on the same work returns here, so repeated
  // reads do no harm.
  if (work?.status !== '2' || !work.callbackResult) return
  // A deposit's result has a `key` and ends with `status`. A renovation's has an `applicationNo`
  // instead and ends with `decorationProgress`.
  const ended = work.callbackResult.key ? { status: '3' } : { decorationProgress: '3' }
  Object.assign(work, { status: '3', callbackResult: { ...work.callbackResult, ...ended } })
}

/**
 * The keeper is someone whose single department is this store, so people who also belong elsewhere
 * are passed over. The callbacks close over `store` and see its later changes, but `isLeftOut` and
 * the people are settled when the plan is made.
 */
function nodesOf(store: Store, applicant: Person): NodePlan[] {
  const { storeCode, cityName, serviceRange } = store
  // a new store has no people who can sign in
  const keeper =
    people.find(({ departments }) => departments.length === 1 && departments[0]!.code === storeCode) ??
    applicant
  const training = { given: ({ phone }: Person) => ({ phone }) }
  return [
    {
      nodeCode: 'PAYMENT_DECORATION_DEPOSIT',
      nodeName: '装修押金缴纳',
      people: [applicant],
      given() {
        const { customerName, sapCustomerCode } = payerOf(storeCode).header ?? {}
        return { customerName, sapCustomerCode }
      },
      take: takeDeposit,
      file: work => fileDeposit(store, work),
    },
    {
      nodeCode: 'STORE_RENOVATION',
      nodeName: '门店装修',
      people: [applicant],
      given: () => ({ applicationType: '1', ...renovationOf(storeCode) }),
      // Leaves out `key` on purpose of the check in `finishResult`, which would otherwise end this
      // result like a payment.
      take: () => ({ callbackResult: { applicationNo: `ZX2025${++lastResult}`, decorationProgress: '2' } }),
      file: work => fileRenovation(store, work),
    },
    {
      nodeCode: 'SELF_PICKUP_LIST',
      nodeName: '自采清单',
      people: [keeper],
      given: () => ({ config: purchases }),
    },
    {
      nodeCode: 'NEW_STORE_TRAIN',
      nodeName: '新店培训-体验',
      people: [keeper],
      // a service store does not sell vehicles
      isLeftOut: !String(serviceRange).includes('1'),
      ...training,
    },
    {
      nodeCode: 'NEW_STORE_TRAIN_SERVICE',
      nodeName: '新店培训-服务',
      people: [...new Set([applicant, keeper])],
      ...training,
    },
    {
      nodeCode: 'TEST_DRIVE_ACTIVATION',
      nodeName: '激活试驾',
      people: [keeper],
      given: () => ({ config: trialVehicles(cityName) }),
    },
    { nodeCode: 'FILE_CREATION', nodeName: '门店建档', people: [] },
    { nodeCode: 'ONLINE_MATERIAL_SUBMIT', nodeName: '线上材料提报', people: [] },
  ]
}

export const planSetUp = (store: Store, applicant: Person, createTime = now()) =>
  planTask(
    {
      taskName: `${store.storeName}建店任务`,
      taskType: '3',
      refId: store.id,
      refCode: store.storeCode,
      createTime,
      onEnd: () => openDoors(store),
    },
    nodesOf(store, applicant),
  )

/** For sample data: makes this many submissions, or all that the task needs. */
export function workThrough(task: TaskList, time: string, submissions = Infinity) {
  // The renovation form is read from the archive once, before any submission, so submitting it
  // writes back the values the store already has.
  const forms: Record<string, NodeData> = {
    PAYMENT_DECORATION_DEPOSIT: { amount: 10000, remark: '从货款账户扣除' },
    STORE_RENOVATION: renovationOf(task.refCode),
    SELF_PICKUP_LIST: { operationWrapper: [picture('vehicle', '整车展台'), picture('document', '采购发票')] },
  }
  moveOn(task, time)
  // Nodes with an empty `people` list pass through without a submission and do not use up the
  // count.
  for (const node of task.nodes.filter(({ isLeftOut }) => !isLeftOut))
    for (const person of node.people) {
      // The count is tested before it is lowered: with 2, two submissions pass and the third
      // attempt returns. `Infinity` stays `Infinity`, so the default never stops the loop.
      if (submissions-- <= 0) return
      // Copies the rows, since the purchase list is one array shared by all tasks and must not be
      // marked as completed itself.
      const config = workOf(node, person.account).config?.map(row => ({ ...row, completed: true }))
      submitNode(task, node, person, { config, ...forms[node.nodeCode] }, time)
      finishResult(node.submitted.get(person.account))
    }
}
