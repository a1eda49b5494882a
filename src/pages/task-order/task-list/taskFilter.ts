import type { TaskStatusQuery, TaskWorkStatus } from '@/api/aftersaleTaskOrder'
import type { FilterSection } from '@/components/list/filter'
import type { ListTab, Tab } from '@/components/list/listRecord'
import { t } from '@/locale'
import { withRows } from '@/utils/late'
import { contains, equals, oneOf, queryItem, queryItems, type Period } from '@/utils/query'
import { sumBy } from '@/utils/decimal'
import { sameCode } from '@/utils/sameCode'
import type { useDict } from '@/utils/useDict'

export const lastThirtyDays = '-1'
const anyStatus = '-2'

export interface TaskFilter {
  quickFilter?: string
  taskType?: string[]
  isComplaint?: string
  approveStatus?: string[]
  createTimeStr?: Period
}

export const filterSections = (
  { taskWorkTypeList }: TaskWorkStatus,
  dict: ReturnType<typeof useDict>,
): FilterSection<TaskFilter>[] => [
  {
    key: 'quickFilter',
    title: t('workOrder.list.quick'),
    options: [{ value: lastThirtyDays, label: t('reviews.task.thirtyDays') }],
    columns: 2,
  },
  {
    key: 'taskType',
    title: t('reviews.task.type'),
    options: (taskWorkTypeList ?? []).map(({ status, lable }) => ({
      value: status,
      label: dict.translate('task_work_type', lable ?? status, status),
    })),
    multiple: true,
  },
  {
    key: 'isComplaint',
    title: t('taskOrder.isResponsibilityRequired'),
    options: dict.options('work_order_yes_no'),
  },
  {
    key: 'approveStatus',
    title: t('taskOrder.appealReviewStatus'),
    options: withRows(dict.options('approve_status'), rows => [
      { value: anyStatus, label: t('reviews.task.anyStatus') },
      ...rows,
    ]),
    multiple: true,
    alone: anyStatus,
  },
  {
    key: 'createTimeStr',
    title: t('reviews.task.created'),
    type: 'period',
    months: [],
    oneDay: 'dropped',
    excludes: ['taskType'],
    endExcludes: ['quickFilter'],
  },
]

/**
 * The tabs of the list. Status "1" means that a task has not been issued. "全部" includes these tasks, but no other tab
 * does.
 */
export function tabsOf(status?: TaskWorkStatus): ListTab[] {
  const statuses = status?.taskWorkStatusList ?? []
  const hasCounts = statuses.some(({ count }) => count !== undefined)
  const counted = statuses.map(one => ({
    value: one.status,
    label: one.lable ?? '',
    count: hasCounts ? Number(one.count ?? 0) : undefined,
  }))
  return [
    {
      value: 'all',
      label: 'taskOrder.all',
      count: hasCounts ? sumBy(counted, 'count') : undefined,
    },
    ...counted.filter(({ value }) => !sameCode(value, 1)),
  ]
}

const rangeOf = ({ from, to }: Period = {}) => (from && to ? `${from} 00:00:00,${to} 23:59:59` : undefined)
const thirtyDaysOf = (filter: TaskFilter) => (filter.quickFilter === lastThirtyDays ? '1' : '0')

export const statusQuery = (filter: TaskFilter, taskHandleType: string | null): TaskStatusQuery => ({
  type: '1',
  taskIsEnable: '1',
  createTime: rangeOf(filter.createTimeStr),
  isThirtyDays: thirtyDaysOf(filter),
  taskHandleType,
})

interface Asked {
  keyWord?: string
  tab?: Tab
  filter: TaskFilter
  handleType: string | null
  status: TaskWorkStatus
  /** All possible statuses of an appeal. */
  appealStatuses: string[]
}

export function conditions({ keyWord, tab, filter, handleType, status, appealStatuses }: Asked) {
  const [, ...listed] = tabsOf(status).map(({ value }) => value)
  return queryItems(
    [
      oneOf('taskType', filter.taskType),
      oneOf('taskStatus', tab === 'all' ? listed : [tab]),
      oneOf('isComplaint', filter.isComplaint),
      oneOf('approveStatus', filter.approveStatus?.[0] === anyStatus ? appealStatuses : filter.approveStatus),
      equals('createTimeStr', rangeOf(filter.createTimeStr)),
      contains('isThirtyDays', thirtyDaysOf(filter)),
      contains('keyWord', keyWord),
      equals('taskIsEnable', '1'),
      queryItem('taskHandleType', 1, handleType),
    ],
    'text',
  )
}
