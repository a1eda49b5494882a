/*
 * Lists and adds the notes on a work order. Both ways of saving share note, which appends to the
 * order's own array, so the table is returned in the order of writing.
 */
import type * as api from '@/api/aftersaleFeedback'
import { get, post } from '../../kit/calls'
import { now } from '../../kit/sample'
import type { User } from '../../world/people'
import { needRight, readOrder, stored } from './orders'

const path = '/zentrik-aftersale/zentrik/workOrder/serviceprocessfeedback'

/**
 * Uses readOrder and not changeOrder, so a department that can only read the order may add a note,
 * whatever the status. Without a receiver the name stays empty.
 */
function note(user: User, { richOrderNo, content, attachmentDtoList }: api.NewFeedback, receiverName = '') {
  needRight(user, 'serviceFeedback:add')
  readOrder(user, richOrderNo).notes.push({
    createUserName: user.name,
    positionName: user.department.name,
    createTime: now(),
    receiverName,
    content,
    attachmentVoList: attachmentDtoList.map(stored),
  })
}

export default [
  get<typeof api.fetchServiceFeedbackTable>(`${path}/tableList`)(
    ({ user, query }) => readOrder(user, query.richOrderCode).notes,
  ),
  post<typeof api.saveServiceFeedback>(`${path}/save`)(({ user, body }) =>
    note(user, body, body.receiverName),
  ),
  post<typeof api.saveServiceCompleteFeedback>(`${path}/saveSvcComplate`)(({ user, body }) =>
    note(user, body),
  ),
]
