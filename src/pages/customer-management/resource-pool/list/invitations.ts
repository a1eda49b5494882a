/*
 * Builds the bodies of two invitations to a prospect, one to a meeting and one to fill in data,
 * and reads the replies. accepted returns the data of a success and otherwise throws an error that
 * carries the reply, from which reasonOf takes the message to show.
 */
import type { Attendee, DataInvitation, MeetingInvitation, Prospect, Review } from '@/api/beforesaleProspect'
import { t } from '@/locale'
import { RequestError, type ApiResult } from '@/signin/request'
import { listOf } from '@/utils/listOf'
import { sameCode } from '@/utils/sameCode'

export interface Meeting {
  meetingName: string
  businessScopeList: string[]
  interviewAttendeeList: Attendee[]
  startDate: string
  /** As HH:mm. */
  startTime: string
  /**
   * A number of minutes as text, such as "90"; meetingInvitation converts it.
   */
  duration: string
  description: string
}

const text = (value: unknown) => String(value ?? '')

export const scopesOf = ({ businessScope }: Prospect) => listOf(businessScope).map(String)

const addressed = (prospect: Prospect) => ({
  customerResourcePoolId: text(prospect.id),
  customerName: text(prospect.companyName),
  phoneNumber: text(prospect.phoneNumber),
})

/**
 * startDate is taken out and merged: "2027-01-05" and "09:30" give "2027-01-05 09:30:00". The last
 * two keys must follow the spread, or the meeting's own values would replace them.
 */
export const meetingInvitation = (
  prospect: Prospect,
  { startDate, ...meeting }: Meeting,
): MeetingInvitation => ({
  ...addressed(prospect),
  ...meeting,
  startTime: `${startDate} ${meeting.startTime}:00`,
  duration: Number(meeting.duration),
})

/**
 * Makes one feedback entry for each scope, so "1,2" gives two and a prospect without scopes gives
 * an empty list.
 */
export const dataInvitation = (prospect: Prospect, review: Review, remark: string): DataInvitation => ({
  ...addressed(prospect),
  resourceType: text(prospect.resourceType),
  businessScopeList: scopesOf(prospect),
  reviewResult: text(review.reviewResult),
  qualificationEvaluationList: (review.qualificationEvaluationList ?? []).map(one => ({
    metricName: text(one.metricName),
    metricStatus: text(one.metricStatus),
    metricScore: text(one.metricScore),
  })),
  interviewFeedbackList: scopesOf(prospect).map(businessScope => ({ businessScope, interviewOpinion: '1' })),
  remark: remark.trim(),
})

type Reply = Partial<ApiResult> & { message?: string }

/** The data in the reply to an invitation. A second reply may be inside the first. Only the code 200 is a success. */
export function accepted(outer: Reply, wordless: string) {
  // The data can also be null or a plain value such as "88". Neither has a code, so the outer
  // reply is then the one that counts.
  const inner = outer.data as Reply | null | undefined
  const reply = inner?.code === undefined ? outer : inner
  if (sameCode(reply.code, 200) && reply.success !== false) return reply.data
  const msg = reply.msg || reply.message || t(wordless)
  // The message is also written into the copied reply, because reasonOf looks there first and
  // would otherwise miss the fallback text.
  throw new RequestError(500, msg, { ...reply, msg })
}

/** The reason for a failed invitation: the backend's message, or our own. */
export function reasonOf(error: RequestError, wordless: string) {
  // Without a reply there is nothing from the backend to quote, so the error's own message is
  // used.
  if (!error.reply) return error.message
  const { msg, message, data } = error.reply as Reply
  return msg || message || (data as Reply | null)?.msg || t(wordless)
}
