import { expect, it } from 'vitest'
import { conditions, statusQuery, tabsOf, type TaskFilter } from './taskFilter'

const status = {
  taskWorkStatusList: [
    { status: '1', lable: '待下发', count: 2 },
    { status: '2', lable: '待查看', count: '3' },
    { status: '5', lable: '已完成', count: null },
  ],
}
const sent = (filter: TaskFilter, more = {}) =>
  conditions({ tab: 'all', filter, handleType: null, status, appealStatuses: ['0', '1'], ...more }).map(
    Object.values,
  )

it('counts tasks that are not issued, but does not list them', () => {
  expect(tabsOf(status).map(({ value, count }) => `${value}:${count}`)).toEqual(['all:5', '2:3', '5:0'])
  expect(sent({ quickFilter: '-1' })).toEqual([
    ['taskStatus', '10', '2,5'],
    ['isThirtyDays', '3', '1'],
    ['taskIsEnable', '1', '1'],
    ['taskHandleType', '1', null],
  ])
})

it('shows no counts where none came', () => {
  const taskWorkStatusList = status.taskWorkStatusList.map(({ count: _, ...one }) => one)
  expect(tabsOf({ taskWorkStatusList }).map(({ count }) => count)).toEqual([undefined, undefined, undefined])
})

it('sends every answer in order', () => {
  const createTimeStr = { from: '2024-05-01', to: '2024-05-02' }
  const filter = { taskType: ['1', '7'], isComplaint: '0', approveStatus: ['-2'], createTimeStr }
  expect(sent(filter, { tab: '5', keyWord: 'RW', handleType: '2' })).toEqual([
    ['taskType', '10', '1,7'],
    ['taskStatus', '10', '5'],
    ['isComplaint', '10', '0'],
    ['approveStatus', '10', '0,1'],
    ['createTimeStr', '1', '2024-05-01 00:00:00,2024-05-02 23:59:59'],
    ['isThirtyDays', '3', '0'],
    ['keyWord', '3', 'RW'],
    ['taskIsEnable', '1', '1'],
    ['taskHandleType', '1', '2'],
  ])
})

it('does not send half a range', () => {
  const filter = { createTimeStr: { from: '2024-05-01', to: '' } }
  expect(sent(filter)).toEqual(sent({}))
  expect(statusQuery(filter, null).createTime).toBeUndefined()
})
