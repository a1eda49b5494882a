import type { Feedback, ProspectAttachment, StoredFeedback } from '@/api/beforesaleProspect'
import { attendeeOf } from '@/components/prospect/attendeesField'
import { t } from '@/locale'
import { listOf } from '@/utils/listOf'

export const feedbackKey = (name: string) => `resourcePoolList.dialogs.interviewFeedback.${name}`

const text = (value: unknown) => String(value ?? '').trim()

/** A loaded entry, with its scopes and attendees in the one form that the sheet edits. */
export const entryOf = ({ businessScopeValue, ...stored }: StoredFeedback): StoredFeedback => ({
  ...stored,
  businessScope: listOf(businessScopeValue || stored.businessScope).join(),
  interviewAttendeeList: listOf<object>(stored.interviewAttendeeList).map(attendeeOf),
})

/** The scores that the entry's scopes ask for, each with what is said while it is missing. */
export function neededScores({ businessScope }: Feedback) {
  const scopes = listOf(businessScope)
  return {
    agentInterviewScore: scopes.includes('1') && feedbackKey('enterAgentInterviewScore'),
    serviceInterviewScore: scopes.includes('2') && feedbackKey('enterServiceInterviewScore'),
  }
}

/** What the entry of this number lacks. The customer of a meeting stands in for attendees. */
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

/** Only the backend's own ids, which are digits, go back to it. */
const withoutLocalId = ({ id, ...attachment }: ProspectAttachment) =>
  /^\d+$/.test(String(id)) ? { id, ...attachment } : attachment

/** Entries are sent without their id and their meeting. */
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
