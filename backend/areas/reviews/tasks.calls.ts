import dayjs from 'dayjs'
import type * as api from '@/api/aftersaleTaskOrder'
import { fail, get, post } from '../../kit/calls'
import { pageOf } from '../../kit/query'
import { now } from '../../kit/sample'
import { approvalRecord } from '../../world/approvals'
import { dictionaries } from '../../world/dictionaries'
import type { User } from '../../world/people'
import './seeds'
import { complain, isHandledBy, isVisibleTo, rowOf, taskOrders } from './tasks'

const service = '/zentrik-aftersale/zentrik'

const read = (user: User, taskNo?: string) =>
  taskOrders.rows.find(task => task.taskNo === taskNo && isVisibleTo(user, task)) ??
  fail(500, '任务单不存在或无权查看')

function handled(user: User, taskNo: string) {
  const task = read(user, taskNo)
  return isHandledBy(user, task) ? task : fail(500, '没有该操作的权限')
}

/** The user's tasks, newest first. `range` has two times with a comma. */
function created(user: User, isThirtyDays: unknown, range?: unknown) {
  const [from = '', to = '9999'] = range ? String(range).split(',') : []
  const earliest = isThirtyDays === '1' ? dayjs().subtract(30, 'day').format('YYYY-MM-DD') : ''
  return taskOrders.rows
    .filter(task => isVisibleTo(user, task))
    .filter(({ createTime }) => createTime >= earliest && createTime >= from && createTime <= to)
    .sort((a, b) => b.createTime.localeCompare(a.createTime))
}

const labelled = (dictionary: string) =>
  dictionaries.get(dictionary)!.map(({ dictKey, dictValue }) => ({ status: dictKey, lable: dictValue }))

export default [
  post<typeof api.fetchTaskWorkPage>(`${service}/taskwork/page`)(({ user, body }) => {
    const items = body.items?.filter(item => !!item) ?? []
    const asked = (name: string) => items.find(({ field }) => field === name)?.fieldValue
    // `isThirtyDays` is a flag and `createTimeStr` a range, whatever types their conditions have
    const rows = created(user, asked('isThirtyDays'), asked('createTimeStr')).map(rowOf)
    return pageOf(
      rows,
      { ...body, items: items.filter(({ field }) => !['isThirtyDays', 'createTimeStr'].includes(field)) },
      { keyWord: row => [row.taskNo, row.orderNo, row.productVin], taskIsEnable: () => '1' },
    )
  }),
  post<typeof api.queryTaskWorkStatus>(`${service}/taskwork/queueTaskWorkStatus`)(({ user, body }) => {
    const tasks = created(user, body.isThirtyDays, body.createTime).filter(
      task => !body.taskHandleType || task.taskHandleType === body.taskHandleType,
    )
    return {
      taskWorkStatusList: labelled('task_work_status').map(one => ({
        ...one,
        count: tasks.filter(task => task.taskStatus === one.status).length,
      })),
      taskWorkTypeList: labelled('task_work_type'),
    }
  }),

  get<typeof api.fetchTaskWorkDetail>(`${service}/taskwork/detail`)(({ user, query }) => {
    const task = read(user, query.taskNo)
    if (task.taskStatus === '2' && isHandledBy(user, task))
      Object.assign(task, { taskStatus: '3', taskViewTime: now() })
    return task
  }),
  get<typeof api.fetchTaskWorkByFlowNo>(`${service}/taskwork/detailByFlowNo`)(({ user, query }) =>
    approvalRecord(user, query.flowNo, {
      rows: taskOrders.rows,
      field: 'flowNo',
      isOwn: task => isVisibleTo(user, task),
    }),
  ),

  post<typeof api.replyTaskProcessRecord>(`${service}/taskProcessRecord/reply`)(({ user, body }) => {
    const task = handled(user, body.taskNo)
    const { replyContent, attachmentDTOList: attachmentVoList } = body
    if (task.taskStatus === '5') fail(500, '任务单已完结，不能回复')
    if (!replyContent?.trim()) fail(500, '请输入回复内容')
    task.taskFeedbackTime = now()
    task.taskProcessRecordVOList.push({
      handler: user.name,
      processTime: now(),
      replyContent: replyContent.trim(),
      attachmentVoList,
    })
  }),
  post<typeof api.submitResponsibilityComplaint>(`${service}/taskresponsibilityrecord/complaint`)(
    ({ user, body }) => {
      complain(handled(user, body.taskNo), user, body.approvalComments, body.attachmentDTOList ?? [])
    },
  ),
]
