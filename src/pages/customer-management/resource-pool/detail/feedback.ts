import type { Feedback, ProspectAttachment, StoredFeedback } from '@/api/beforesaleProspect'
import { attendeeOf } from '@/components/prospect/attendeesField'
import { t } from '@/locale'
import { listOf } from '@/utils/listOf'

export const feedbackKey = (name: string) => `resourcePoolList.dialogs.interviewFeedback.${name}`

const text = (value: unknown) => String(value ?? '').trim()

/** A loaded entry, with scopes and attendees in the format of the sheet. */
export const entryOf = ({ businessScopeValue, ...stored }: StoredFeedback): StoredFeedback => ({
  ...stored,
  businessScope: listOf(businessScopeValue || stored.businessScope).join(),
  interviewAttendeeList: listOf<object>(stored.interviewAttendeeList).map(attendeeOf),
})

/** The scores that the entry's scopes require, with the message if one is missing. */
export function neededScores({ businessScope }: Feedback) {
  const scopes = listOf(businessScope)
  return {
    agentInterviewScore: scopes.includes('1') && feedbackKey('enterAgentInterviewScore'),
    serviceInterviewScore: scopes.includes('2') && feedbackKey('enterServiceInterviewScore'),
  }
}

/** The error in an entry. `index` is its position. For an online meeting, the customer replaces the attendees. */
export function feedbackProblem(entry: StoredFeedback, index: number) {
  const scores = neededScores(entry)
  const lacks = (what: string) => feedbackKey(`validation.select${what}ForItem`)
  const problem = [
    !text(entry.interviewType) && lacks('InterviewType'),
    !text(entry.businessScope) && lacks('BusinessScope'),
    !entry.interviewAttendeeList?.length && !text(entry.customerName) && lacks('Participant'),
    !text(entry.interviewOpinion) && lacks('InterviewOpinion'),
    !text(entry.agentInterviewScore) && scores.agentInterviewScore,
    !text(entry.serviceInterviewScore) && scores.serviceInterviewScore,
  ].find(Boolean)
  return problem && t(problem, { index })
}

/** Removes ids made by the app. The backend's ids are digits. */
const withoutLocalId = ({ id, ...attachment }: ProspectAttachment) =>
  /^\d+$/.test(String(id)) ? { id, ...attachment } : attachment

/** The body of an entry, without its id and its meeting. */
export const sanitizeFeedbackForSubmit = (entry: StoredFeedback): Feedback => ({
  interviewAttendeeList: entry.interviewAttendeeList ?? [],
  interviewType: text(entry.interviewType),
  businessScope: text(entry.businessScope),
  interviewOpinion: text(entry.interviewOpinion),
  agentInterviewScore: text(entry.agentInterviewScore),
  serviceInterviewScore: text(entry.serviceInterviewScore),
  remark: entry.remark ?? '',
  resourcePoolAttachList: listOf<ProspectAttachment>(entry.resourcePoolAttachList).map(withoutLocalId),
})
