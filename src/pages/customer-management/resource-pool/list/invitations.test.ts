/*
 * Checks the bodies of the two invitations and the refusals read from replies. Both bodies are
 * built from one prospect and must contain the same part about it.
 */
import { expect, test } from 'vitest'
import { accepted, dataInvitation, meetingInvitation, scopesOf } from './invitations'

/**
 * The scopes have stray spaces and a trailing comma, from which scopesOf must still give "1" and
 * "2".
 */
const prospect = { id: '6001', companyName: '杭州众行', phoneNumber: '13905712001', businessScope: ' 1, 2,' }
const addressed = {
  customerResourcePoolId: '6001',
  customerName: '杭州众行',
  phoneNumber: '13905712001',
  businessScopeList: ['1', '2'],
}

test('a meeting starts at a whole minute and lasts a number of them', () => {
  const meeting = { meetingName: '洽谈', description: '', interviewAttendeeList: [] }
  const when = { startDate: '2027-01-05', startTime: '09:30', duration: '90' }
  // toEqual fails on an extra key with a value, so this also shows that startDate is not sent by
  // itself.
  expect(meetingInvitation(prospect, { ...meeting, ...when, businessScopeList: scopesOf(prospect) })).toEqual(
    {
      ...addressed,
      ...meeting,
      startTime: '2027-01-05 09:30:00',
      duration: 90,
    },
  )
})

test('the invitation to fill in data keeps a score of 0, and is in favour of every scope', () => {
  const review = { reviewResult: '2', qualificationEvaluationList: [{ metricScore: 0, metricStatus: '1' }] }
  expect(dataInvitation(prospect, review, ' 破例 ')).toEqual({
    ...addressed,
    resourceType: '',
    reviewResult: '2',
    qualificationEvaluationList: [{ metricName: '', metricScore: '0', metricStatus: '1' }],
    interviewFeedbackList: ['1', '2'].map(businessScope => ({ businessScope, interviewOpinion: '1' })),
    remark: '破例',
  })
})

// The first reply has no code, the second has 200 but denies success, and the third hides a 500
// inside a 200.
test.each([
  [{ data: '88' }, 'wordless'],
  [{ code: 200, success: false, msg: '已邀请' }, '已邀请'],
  [{ code: 200, data: { code: 500, message: '黑名单' } }, '黑名单'],
])('the reply %j is a refusal', (reply, reason) => {
  expect(() => accepted(reply, 'wordless')).toThrow(reason)
})
