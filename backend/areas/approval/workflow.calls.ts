/*
 * Plays the workflow service on top of the shared approvals world: task lists, single forms,
 * actions and the person selector. Most endpoints go through the local wrapper, which fills in the
 * sample approvals before the first handler runs and turns a refusal into a reply with `isOk:
 * false`. Handlers narrow tasks, copies and approvals to the signed-in user, then read them or
 * pass the change to the world's functions. Rows and forms are derived afresh from the world's
 * records, so an action shows up in the next list.
 */
import type {
  BpmEnumEntry,
  BpmFlowData,
  BpmPage,
  BpmResult,
  BpmTaskRow,
  CustDialogDefinition,
  doBatchTaskAction,
  doCarbonCopyAction,
  doInstanceAction,
  doTaskAction,
  fetchAppliedTasks,
  fetchApprovedTasks,
  fetchBpmInstanceData,
  fetchBpmTaskData,
  fetchCarbonCopies,
  fetchCustDialogDefinition,
  fetchCustDialogListData,
  fetchFlowImage,
  fetchInstanceOpinions,
  fetchMyTodoTasks,
  fetchTodoTaskList,
  FlowButton,
  FlowParam,
  NodeFreeSelectResult,
  selectNodeFreeUsers,
} from '@/api/workflow'
import {
  approvalsOf,
  checkAction,
  copies,
  copyTo,
  handle,
  instances,
  nameOf,
  processes,
  startApproval,
  tasks,
  wayOn,
  type Copy,
  type Instance,
  type Step,
  type Task,
} from '../../world/approvals'
import { bare, fail, get, post, Refusal, type Handler } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import type { BodyOf, DataOf } from '../../kit/contract'
import { flowPicture } from './flowPicture'
import { people, type User } from '../../world/people'
import { hoursAgo, rows } from '../../kit/sample'

// ---- data from before the first sign-in

const names = [
  '顾文斌',
  '许春梅',
  '沈建国',
  '韩晓燕',
  '冯志远',
  '曹雪琴',
  '彭立新',
  '邓佳宁',
  '蒋永康',
  '余思敏',
]

/** The people that a task can be passed to; more than two pages. */
const colleagues = [
  ...people.map(({ id, name, account }) => ({ id, name, account })),
  ...rows(40, i => ({
    id: String(900 + i),
    name: names[i % 10]! + ['', '（华东）', '（华南）', '（售后）'][Math.floor(i / 10)],
    account: `ZT${2001 + i * 7}`,
  })),
]

/**
 * The position in this array is also the number in a flow key: `MTP3` stands for `keys[3]`, both
 * when a form is opened and when it is submitted. Reordering the processes changes what such a key
 * refers to.
 */
const keys = Object.keys(processes)
/**
 * Raised before use, so the first sample number ends in 001201. Samples that users submit later
 * draw from the same counter, which keeps the numbers apart.
 */
let lastNumber = 1200

/** A task order has to be judged before it can be approved. Its form only allows that at a certain node. */
const sampleSteps: Record<string, Step[]> = { taskOrderDetail: [{ nodeId: 'review', values: { node: '4' } }] }

/** An approval without its own record. Its form shows the record of the first approval of the same kind. */
function sample(pageKey: string, by: (typeof people)[number], more: Parameters<typeof startApproval>[1]) {
  // A key that has no entry in `processes`, such as supplierAuditDetail, falls back to the prefix
  // QT and has no usual subject.
  const [, prefix = 'QT', usualSubject] = processes[pageKey] ?? []
  const urlQuery = { taskId: `${prefix}2025${String(++lastNumber).padStart(6, '0')}` }
  const standIn = instances.rows.filter(one => one.urlQuery.pageKey === pageKey).at(-1)
  const subject = standIn?.subject || usualSubject
  return startApproval({ pageKey, urlQuery, subject, by, steps: sampleSteps[pageKey] }, { standIn, ...more })
}

/** The first tasks of the maker's staff: one of each kind of process, and one of each possible failure. */
function waiting() {
  const [maker, ...others] = people
  const [finance, director] = [{ nodeId: 'finance' }, { nodeId: 'director' }]
  // the areas start approvals with real records; all other kinds of process get a sample here
  const missing = keys.filter(key => !instances.rows.some(({ urlQuery }) => urlQuery.pageKey === key))
  // The remainder by 3 varies the rest of the chain: one finance node, nothing, or finance and
  // director side by side. Start times spread out as well: 1.5, 5.7, 9.9 hours ago and so on.
  missing.forEach((key, i) =>
    sample(key, others[i % others.length]!, {
      to: maker,
      createTime: hoursAgo(1.5 + i * 4.2),
      ahead: [[finance], [], [[finance, director]]][i % 3],
    }),
  )
  // The cases that go wrong: a page key without a process, a task whose form refuses to open, and
  // one that opens but refuses the action. They start 110 hours ago or earlier.
  const odd: [string, Partial<Instance>][] = [
    ['supplierAuditDetail', {}],
    [
      'creditLimit',
      { refusal: { open: '当前节点配置了全局表单，移动端不支持' }, subject: '只能在电脑上审批' },
    ],
    ['rebateDetails', { refusal: { action: '流程已挂起，请联系管理员' }, subject: '已挂起的返利申请' }],
  ]
  odd.forEach(([key, more], i) =>
    sample(key, others[i]!, { to: maker, createTime: hoursAgo(110 + i * 9), ...more }),
  )
  // The starter stands two places after the recipient in `people`, wrapping round at the end. The
  // factors 5 and 7 shift the kinds of process, so that neighbours don't get the same five.
  others.forEach((person, p) =>
    rows(5, i =>
      sample(keys[(p * 5 + i * 7) % keys.length]!, people[(p + 3) % people.length]!, {
        to: person,
        createTime: hoursAgo(3 + p + i * 13),
      }),
    ),
  )
}

/** Everybody's applications, handled tasks and carbon copies of the last weeks. */
function past() {
  const actions = ['agree', 'agree', 'signAgree', 'reject', 'agree', 'turn']
  const endings = ['manualend', 'revoke', 'recall'] as const
  // not a divisor of their number, so that everybody gets nearly every kind of process
  const stride = [5, 7, 11].find(prime => keys.length % prime)!
  people.forEach((person, p) =>
    rows(keys.length - 1, i => {
      const to = people[(p + 1) % people.length]!
      const hours = 30 + i * 17 + p
      const instance = sample(keys[(p + i * stride) % keys.length]!, person, {
        to,
        createTime: hoursAgo(hours),
      })
      // Relies on new tasks standing first in `tasks.rows`, so this has to follow `sample`
      // directly. Anything that opens a task in between would get handled instead.
      const [task] = tasks.rows
      const action = actions[i % actions.length]!
      const nodeUsers = { [task!.step.nodeId]: [{ ...colleagues[10 + i]!, type: 'user' as const }] }
      // The times keep their order: started at `hours`, copied one hour later, handled two hours
      // later.
      handle(task!, { action, nodeUsers, opinion: '已核对，情况属实' }, to, hoursAgo(hours - 2))
      // Overwrites the status after the task has been handled, for rounds 7, 15, 23 and so on.
      // Done earlier, the handling could still change it.
      if (i % 8 === 7) instance.status = endings[p % 3]!
      // Odd rounds send a copy to the person two places on. Rounds 1, 3 and 5 are the most recent,
      // so those copies stay unread.
      if (i % 2)
        copyTo(instance, people[(p + 2) % people.length]!.id, hoursAgo(hours - 1)).status =
          i > 5 ? 'read' : 'unread'
    }),
  )
}

let isPrepared = false

/** Creates the sample approvals at the first call, when all areas have started theirs. */
function prepare() {
  // The flag is raised before the work starts. The order below matters too: `past` starts nearly
  // every kind of process for each person, so if it ran first, `waiting` would find few or no
  // kinds missing.
  if (isPrepared) return
  isPrepared = true
  waiting()
  past()
}

// ---- task lists

/** The data in a handler's reply, without the fields that only report success. */
type Said<Endpoint> =
  DataOf<Endpoint> extends BpmResult<infer Data>
    ? unknown extends Data
      ? object
      : { data: Data }
    : DataOf<Endpoint>

/**
 * A call of the workflow service. It reads its parameters from the query, and its replies have no `code` and their own
 * error format.
 */
const call =
  <Endpoint = never>(path: string) =>
  <Reply extends Said<Endpoint>>(handler: Handler<BodyOf<Endpoint>, Reply, Said<Endpoint>>) =>
    post<Response, BodyOf<Endpoint>>(`/vexor-vexorbpm${path}`)(call => {
      // Done per request rather than at import, because `waiting` looks at which kinds the areas
      // have already started.
      prepare()
      try {
        // Fields of the handler's result are spread over the success fields, so `{}` means plain
        // success. The handler has to be synchronous: a promise would spread to nothing, and its
        // rejection would bypass this catch.
        return Response.json({ isOk: true, msg: '操作成功', ...(handler(call) as object) })
      } catch (error) {
        // What `fail` throws arrives here as a normal response whose `isOk` is false. Other errors
        // are passed on, so that a programming mistake doesn't look like a business refusal.
        if (error instanceof Refusal) return Response.json({ isOk: false, msg: error.message })
        throw error
      }
    })

/**
 * The base of all list rows. It describes the approval as it stands now, and the other row
 * builders override what differs for a task or a copy.
 */
const rowOf = (instance: Instance): BpmTaskRow => ({
  id: instance.id,
  instId: instance.id,
  nodeId: instance.step.nodeId,
  nodeName: instance.status === 'running' ? nameOf(instance.step) : '结束',
  defName: instance.defName,
  subject: instance.subject,
  bizKey: instance.bizKey,
  creator: instance.creator.name,
  createTime: instance.createTime,
  status: instance.status,
})

/**
 * Here `id` and `createTime` belong to the task, while `instId` still points to the approval.
 * Actions need the task's id, opinions and pictures the approval's.
 */
const taskRow = ({ id, instance, createTime }: Task): BpmTaskRow => ({
  ...rowOf(instance),
  id,
  taskId: id,
  name: instance.defName,
  createTime,
})

/**
 * `status` becomes that of the copy, read or unread, instead of the approval's.
 */
const copyRow = ({ id, instance, receiveTime, status }: Copy): BpmTaskRow => ({
  ...rowOf(instance),
  id,
  receiveTime,
  status,
})

/**
 * A task counts as open as long as it has no `approveStatus`; handling one therefore removes it
 * from these lists.
 */
const waitingFor = (user: User) => tasks.where(task => task.person === user.id && !task.approveStatus)

/** The rows that match the search, newest first, from `offset` on. */
function pageOf(all: BpmTaskRow[], query: Record<string, string>, offset = Number(query.offset)) {
  const limit = Number(query.limit)
  // Copies sort by when they were received, other rows by creation. The times are compared as
  // text, and a row with neither goes last.
  const time = (row: BpmTaskRow) => row.receiveTime ?? row.createTime ?? ''
  // An empty search matches any row that has a `bizKey`; a row without one is dropped even then.
  // The filter yields a new array, so sorting leaves the caller's rows alone.
  const found = all
    .filter(row => row.bizKey?.toLowerCase().includes((query.bizKey ?? '').trim().toLowerCase()))
    .sort((a, b) => time(b).localeCompare(time(a)))
  // `page` is the number of pages, not the current one: 41 matches with a limit of 20 give 3.
  return {
    rows: found.slice(offset, offset + limit),
    total: found.length,
    page: Math.ceil(found.length / limit),
  }
}

const lists = [
  call<typeof fetchMyTodoTasks>('/qxr/bpm/my/todoTaskList')(({ user, query }) =>
    pageOf(waitingFor(user).rows.map(taskRow), query),
  ),
  call<typeof fetchTodoTaskList>('/bpm/my/todoTaskList')(({ user, query }) =>
    pageOf(waitingFor(user).rows.map(taskRow), query),
  ),
  // in this list, `offset` is a page number
  call<BpmPage<BpmTaskRow>>('/bpm/my/todoTaskListV2')(({ user, query }) =>
    pageOf(waitingFor(user).rows.map(taskRow), query, (Number(query.offset) - 1) * Number(query.limit)),
  ),
  call<typeof fetchApprovedTasks>('/qxr/bpm/my/approveList')(({ user, query }) => {
    const handled = tasks.rows.filter(task => task.person === user.id && task.approveStatus)
    // The node is the one this user decided on, whereas name and status from `rowOf` tell where
    // the approval is now.
    return pageOf(
      handled.map(({ instance, step, approveStatus }) => ({
        ...rowOf(instance),
        nodeId: step.nodeId,
        approveStatus,
      })),
      query,
    )
  }),
  call<typeof fetchCarbonCopies>('/bpm/instance/carbonCopy/receiveList')(({ user, query }) =>
    pageOf(copies.rows.filter(copy => copy.person === user.id).map(copyRow), query),
  ),
  call<typeof fetchAppliedTasks>('/bpm/my/applyTaskListV2')(({ user, query }) =>
    pageOf(instances.rows.filter(({ creator }) => creator.id === user.id).map(rowOf), query),
  ),
]

// ---- a single process

const button = (alias: string, name: string, configPage = true): FlowButton => ({ alias, name, configPage })
const opinions = button('taskOpinion', '审批历史')
const copy = button('carbonCopy', '抄送')
const decide = [button('agree', '同意'), button('reject', '退回')]
/** All buttons of a task, including those that the app does not show. */
const all = [
  ...decide,
  button('turn', '转办'),
  button('print', '打印', false),
  copy,
  button('flowImage', '流程图'),
  opinions,
]

/** The form value. Without a `step` for users who only view the process or a copy of it. */
const formOf = ({ urlQuery, id }: Instance, step?: Step) => ({
  formValue: JSON.stringify({ ...urlQuery, ...step?.values, instanceId: id, instId: id }),
})

function taskData({ id, instance, step }: Task): BpmFlowData {
  // With exactly one possible next node, the task gets the short button list and an optional
  // opinion. With none or several, it gets all buttons and the opinion is required.
  const simple = wayOn(instance.ahead).next.length === 1
  return {
    form: formOf(instance, step),
    defName: instance.defName,
    buttonList: simple ? [...decide, opinions] : all,
    configSpecified: { requiredOpinion: !simple },
    task: { id, instId: instance.id, nodeId: step.nodeId },
  }
}

/**
 * Serves two cases. Without an `instanceId` it returns a blank form for starting a process;
 * otherwise the view of an existing approval, which offers no decision buttons.
 */
function instanceData({ instanceId, flowKey, carbonId }: Record<string, string>, user: User): BpmFlowData {
  if (!instanceId) {
    // `MTP3` becomes 3 and picks `keys[3]`. A missing key turns into NaN, finds nothing and is
    // refused.
    const pageKey = keys[Number(flowKey?.replace('MTP', ''))] ?? fail(500, '流程定义不存在')
    return {
      form: { formValue: JSON.stringify({ pageKey }) },
      defId: flowKey,
      defName: processes[pageKey]![0],
      buttonList: [button('start', '提交')],
    }
  }
  // Opening a copy marks it as read. The copies are narrowed to the user's own first, so nobody
  // changes another person's copy.
  if (carbonId) copies.where(({ person }) => person === user.id).update(carbonId, { status: 'read' })
  const instance = approvalsOf(user).get(instanceId)
  return {
    form: formOf(instance),
    defName: instance.defName,
    buttonList: [opinions, copy],
    instance: { id: instance.id, defId: String(instance.urlQuery.pageKey), actDefId: `${instance.id}:1` },
  }
}

/**
 * Finds open tasks of this user alone. A handled task, another person's task and a missing id all
 * end in the same refusal.
 */
const taskOf = (user: User, id?: string) =>
  waitingFor(user).rows.find(task => task.id === id) ?? fail(500, '任务不存在或已处理')

/** The possible next nodes of an action. */
function choices({ action }: FlowParam, { instance }: Task): NodeFreeSelectResult {
  const named = (steps: Step[]) => Object.fromEntries(steps.map(step => [step.nodeId, nameOf(step)]))
  if (action === 'reject') {
    // Steps are compared as objects, not by node id. Tasks at the current step are left out, since
    // going back there would change nothing.
    const passed = tasks.rows.filter(task => task.instance === instance && task.step !== instance.step)
    // The tasks come newest first, so reversing puts the oldest right after the start. A node that
    // was passed twice yields a single entry, as the node id is the key.
    return { canBackHistoryNodes: named([{ nodeId: 'start' }, ...passed.reverse().map(({ step }) => step)]) }
  }
  // No next node gives type `no`, and no candidate is needed. With finance and director both
  // possible, the user has to choose, so `freeSelectNode` is true.
  const { next } = wayOn(instance.ahead)
  return {
    type: next.length ? 'free' : 'no',
    nodeNameMap: named(next),
    freeSelectNode: next.length > 1,
    ensureCandidate: next.length > 0,
    nodeInfoList: next.map(step => ({ nodeId: step.nodeId, nodeName: nameOf(step) })),
  }
}

const actions = [
  call<typeof doTaskAction>('/bpm/task/doActionV2')(({ user, body }) => {
    // Looks among all tasks of the user, handled ones included, and leaves it to `handle` to
    // refuse a second decision.
    handle(tasks.where(({ person }) => person === user.id).get(body.taskId), body, user)
    return {}
  }),
  call<typeof doInstanceAction>('/bpm/instance/doActionV2')(({ user, body }) => {
    const pageKey = keys[Number(body.defId?.replace('MTP', ''))]
    // A page key is needed as well as the start action: an unknown `defId` leaves it undefined,
    // and `sample` could not build a number or subject from that.
    if (body.action !== 'start' || !pageKey) fail(500, '当前流程不支持该操作')
    sample(pageKey, user, {})
    return {}
  }),
  call<typeof doCarbonCopyAction>('/bpm/instance/doCarbonCopyAction')(({ user, body }) => {
    for (const { id } of body.extendConf?.users ?? []) copyTo(approvalsOf(user).get(body.instanceId), id)
    return {}
  }),
  call<typeof selectNodeFreeUsers>('/bpm/task/handleNodeFreeSelectUser')(({ user, body }) => ({
    data: body.taskId ? choices(body, taskOf(user, body.taskId)) : { type: 'no' },
  })),
  call<typeof doBatchTaskAction>('/bpm/task/doBatchAction')(({ user, body }) => {
    // Matches by business key, and among open tasks only, so a key whose task has been decided
    // meanwhile finds nothing.
    const chosen = waitingFor(user).rows.filter(({ instance }) => body.bizKeys.includes(instance.bizKey))
    // Fewer tasks than keys means that some are gone: four keys with three open tasks refuse the
    // whole batch.
    if (chosen.length < body.bizKeys.length) failAsRepeat(500, '部分任务已被处理，请刷新后重试')
    const action = { action: body.action === '1' ? 'agree' : 'reject', opinion: body.opinion }
    // All tasks are checked before the first one is handled. In a single loop, a refusal at the
    // second task would leave the first already decided. The message names the task that stopped
    // the batch.
    for (const task of chosen) {
      try {
        checkAction(task, action, user)
      } catch (error) {
        if (error instanceof Refusal) fail(500, `${task.instance.bizKey}：${error.message}`)
        throw error
      }
    }
    for (const task of chosen) handle(task, action, user)
    return {}
  }),
]

/**
 * The enum reply uses the upper-case key outside and the original inside: `agree` becomes `AGREE:
 * { key: 'agree', value: '同意' }`.
 */
const statuses = {
  start: '提交',
  awaiting_check: '待审批',
  agree: '同意',
  signPass: '会签通过',
  reject: '驳回',
  turn: '转办',
  end: '结束',
}

const details = [
  call<typeof fetchBpmTaskData>('/bpm/task/getTaskData')(({ user, query }) => {
    const task = taskOf(user, query.taskId)
    // `fail` throws while the argument is evaluated, so no form data is built for a task that
    // refuses to open.
    return { data: taskData(task.instance.refusal?.open ? fail(500, task.instance.refusal.open) : task) }
  }),
  call<typeof fetchBpmInstanceData>('/bpm/instance/getInstanceData')(({ user, query }) => ({
    data: instanceData(query, user),
  })),
  call<typeof fetchInstanceOpinions>('/bpm/instance/getOpinion')(({ user, query }) => ({
    data: approvalsOf(user).get(query.instId).opinions,
  })),
  post<Record<string, BpmEnumEntry>>('/vexor-vexorbpm/sys/tools/getEnum')(() =>
    bare(
      Object.fromEntries(Object.entries(statuses).map(([key, value]) => [key.toUpperCase(), { key, value }])),
    ),
  ),
  get<typeof fetchFlowImage>('/vexor-vexorbpm/bpm/instance/flowImageV2')(({ user, query }) => {
    // This endpoint uses `get` directly because it answers with an image instead of JSON. It
    // therefore neither prepares the samples nor wraps refusals as `call` does.
    const instance = approvalsOf(user).get(query.instId)
    const reached = new Set(tasks.rows.filter(task => task.instance === instance).map(({ step }) => step))
      .size
    // plus a box each for the start and the end
    const boxes = reached + instance.ahead.length + 2
    // Box 0 is the start, so the number of reached steps is also the index of the current one. One
    // step reached and two ahead give 5 boxes with box 1 filled; once the approval has ended, box
    // 4 is filled.
    const picture = flowPicture(boxes, instance.status === 'running' ? reached : boxes - 1)
    return new Response(picture, { headers: { 'content-type': 'image/png' } })
  }),
]

// ---- choosing a person

const selectors: CustDialogDefinition[] = [
  {
    key: 'userSelector',
    name: '选择用户',
    pageSize: 10,
    multiple: true,
    displaySearch: [{ columnName: 'real_name$VLK', showName: '姓名' }],
    displayFields: [
      { columnName: 'name', showName: '姓名' },
      { columnName: 'account', showName: '工号' },
    ],
    returnFields: ['id', 'name', 'account'].map(name => ({ columnName: name, returnName: name })),
  },
]

const choosing = [
  call<typeof fetchCustDialogDefinition>('/form/formCustDialog/getObject')(({ query }) => ({
    data: selectors.find(({ key }) => key === query.key) ?? fail(500, '选择器不存在'),
  })),
  call<typeof fetchCustDialogListData>('/form/formCustDialog/listData_userSelector')(({ query }) => {
    const found = colleagues.filter(one =>
      Object.entries(query).every(([condition, wanted]) => {
        // `real_name$VLK` splits into the column `real_name` and the operator `LK`. Parameters
        // such as `offset` have no operator and don't filter.
        const [column, how] = condition.split('$V')
        const value = { ...one, real_name: one.name }[column as 'id']
        // `LK` looks for the text anywhere in the value, case included; other operators need an
        // exact match. A column that a colleague lacks gives undefined and excludes the row.
        return !how || (how === 'LK' ? value?.includes(wanted) : value === wanted)
      }),
    )
    const offset = Number(query.offset)
    return { rows: found.slice(offset, offset + Number(query.limit)), total: found.length }
  }),
]

export default [...lists, ...actions, ...details, ...choosing]
