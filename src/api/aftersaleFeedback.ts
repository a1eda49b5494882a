/*
 * Lists the feedback notes of a work order and saves new ones. Both saves build on `NewFeedback`
 * but post to different addresses with different extra fields.
 */
import type { Texts } from './fields'
import type { NewAttachment, WorkOrderAttachment } from './aftersaleRescue'
import { get, patient, post } from '@/signin/request'

const path = '/zentrik-aftersale/zentrik/workOrder/serviceprocessfeedback'

export type ServiceFeedbackRecord = Texts<
  'createUserName' | 'positionName' | 'createTime' | 'receiverName' | 'content'
> & { attachmentVoList?: WorkOrderAttachment[] | null }

export const fetchServiceFeedbackTable = (params: { richOrderCode: string }) =>
  get<ServiceFeedbackRecord[] | null>(`${path}/tableList`, params)

/**
 * Field names differ between writing and reading: `richOrderNo` and `attachmentDtoList` here,
 * `richOrderCode` and `attachmentVoList` for the list.
 */
export interface NewFeedback {
  richOrderNo: string
  content: string
  attachmentDtoList: NewAttachment[]
}

export const saveServiceFeedback = (note: NewFeedback & { receiverName: string; receiverId: string }) =>
  post(`${path}/save`, note, patient)

/** Saves the photos of a monitored part. `ext` is the part's code. */
export const saveServiceCompleteFeedback = (note: NewFeedback & { feedbackType: '3'; ext: string }) =>
  post(`${path}/saveSvcComplate`, note, patient)
