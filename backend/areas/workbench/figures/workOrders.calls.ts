/*
 * Answers the work order counts with made-up numbers per department. The fixed appeal count of 1
 * cannot exceed the negative count, which starts at 1.
 */
import type { fetchWorkOrderHomeStatistic } from '@/api/aftersaleWorkOrder'
import { get } from '../../../kit/calls'
import { numberOf } from './madeUp'

export default [
  get<typeof fetchWorkOrderHomeStatistic>('/zentrik-aftersale/zentrik/workOrder/list/home/statistic')(
    ({ user }) => ({
      unCompleteCount: numberOf(user, 'open', 6, 24),
      dueSevenDayCount: numberOf(user, 'due', 0, 4),
      negativeCount: numberOf(user, 'negative', 1, 3),
      negativeToAppealCount: 1,
    }),
  ),
]
