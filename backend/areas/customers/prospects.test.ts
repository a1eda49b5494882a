/*
 * Checks who may do what with prospects: guests, merchants and the maker. `asGuest` sends bare
 * calls without a session, whereas the other tests sign in first. Besides the replies, the tests
 * look into the stored prospects and at `checkOf`, because a submission can succeed while parts of
 * it are ignored.
 */
import { expect, test } from 'vitest'
import { call, signIn } from '../../testing'
import { checkOf, prospects } from '../../world/prospects'
import type { ApiResult } from '@/signin/request'

const path = '/zentrik-beforesale/customerresourcepool'
const upload = '/vexor-resource/oss/endpoint/put-file'
const recognition = '/zentrik-external/adapter/verify/ocrRequest'

/**
 * Without `sent` this is a plain GET. A form is passed on unchanged and anything else becomes
 * JSON. Leaving out the token is what makes the caller a guest.
 */
async function asGuest(address: string, sent?: object, token?: string) {
  const body = sent instanceof FormData ? sent : JSON.stringify(sent)
  const reply = await call(address, sent && { method: 'POST', body }, token)
  return (await reply.json()) as ApiResult<{ link: string } | null>
}
/**
 * The name is front.png for every type, so a refusal can only come from the type or the size.
 */
function file(type: string, size = 10) {
  const form = new FormData()
  form.append('file', new File([new Uint8Array(size)], 'front.png', { type }))
  return form
}
const of = (id: string) => ({
  items: [{ field: 'customerResourcePoolId', fieldQueryType: '10', fieldValue: id }],
})
/**
 * A valid new application with a scored interview. Tests spread it and override single fields, for
 * example the id to turn it into an update.
 */
const application = (phoneNumber: string) => ({
  id: null,
  companyName: '湖州新风',
  phoneNumber,
  businessScopeList: ['2'],
  interviewFeedbackList: [{ businessScope: '2', interviewOpinion: '1', serviceInterviewScore: '60' }],
})

// Each row has an address and, for a POST, its body; a row without one is sent as a GET.
test.each<[string, object?]>([
  [`${path}/detail?id=6001`],
  [`${path}/page`, {}],
  [`${path}/remove`, ['6001']],
  [`${path}/feedbackPage`, of('6005')],
  [`${path}/submit`, { ...application('1'), id: '6001' }],
  [`${path}/submitInterviewInvitation`, {}],
  [`${path}/submitInvitationRecord`, {}],
  [`${path}/queryKeyIndicatorsAndInterviewResult`, {}],
  ['/zentrik-beforesale/operatingbrands/page', of('6001')],
  ['/zentrik-beforesale/teammembers/page', of('6001')],
  ['/zentrik-beforesale/staffprofile/list', {}],
  ['/vexor-system/dict-plugin/dictionary-biz?codes=education,interview_type'],
  [recognition, { cardType: 'id-card-front', taskItem: [{ url: 'https://example.com/card.png' }] }],
])('a guest may not call %s', async (address, body) => {
  // The code is read from the reply's body, not from the HTTP status.
  expect((await asGuest(address, body)).code).toBe(401)
})

test('a token that no longer counts does not make a guest', async () => {
  // An expired token is refused outright and does not fall back to what guests may do.
  expect((await asGuest('/vexor-system/region/select', undefined, 'expired')).code).toBe(401)
})

test('a guest stores photographs only, and has only licences and identity cards read', async () => {
  expect((await asGuest(upload, file('image/svg+xml'))).code).toBe(400)
  // 11 * 2 ** 20 bytes are 11 MiB, which is more than a guest may store, although the type is
  // accepted.
  expect((await asGuest(upload, file('image/png', 11 * 2 ** 20))).code).toBe(400)
  // Recognition gets the link of a real upload, so the two calls below differ in the card type
  // alone.
  const taskItem = [{ url: (await asGuest(upload, file('image/png'))).data!.link }]
  expect((await asGuest(recognition, { taskItem, cardType: 'id-card-front' })).code).toBe(200)
  expect((await asGuest(recognition, { taskItem, cardType: 'bank-card' })).code).toBe(401)
})

test('a guest cannot judge their own application', async () => {
  // Claims a status and a review result in addition to the interview that `application` already
  // contains.
  const body = { ...application('13700000001'), status: '3', reviewResult: '1' }
  expect(await asGuest(`${path}/submit`, body)).toMatchObject({ code: 200, data: null })
  const stored = prospects.rows.filter(one => one.phoneNumber === '13700000001')
  // The guest's request succeeds, but the status is '1' and the interview is dropped.
  expect(stored).toMatchObject([{ status: '1', feedback: [] }])
  expect(checkOf(stored[0]!).reviewResult).toBeUndefined()
})

test('a merchant enters a prospect with its interview, and reads no other', async () => {
  const [agent, provider] = [await signIn('agent'), await signIn('provider')]
  await agent.post(`${path}/submit`, application('13700000002'))
  const { id } = prospects.rows[0]!
  // The same interview that is ignored from a guest is kept from an agent, and it leads to the
  // result '1'.
  expect(checkOf(prospects.get(id)).reviewResult).toBe('1')
  expect((await agent.get(`${path}/detail?id=${id}`)).code).toBe(200)

  // The first two ask for a prospect outside the user's own and get 500. The other three are
  // reserved for the maker and get 403.
  const refused = [
    provider.get(`${path}/detail?id=${id}`),
    agent.post(`${path}/feedbackPage`, of('6005')),
    agent.post(`${path}/page`),
    agent.post(`${path}/remove`, [id]),
    agent.post(`${path}/submit`, { ...application('1'), id: '6001' }),
  ]
  // `Promise.all` keeps the order of the calls, so each code lines up with its request.
  expect((await Promise.all(refused)).map(({ code }) => code)).toEqual([500, 500, 403, 403, 403])
})

test('a meeting starts the cooperation, but is no interview yet', async () => {
  const maker = await signIn('maker')
  const invite = (customerResourcePoolId: string, startTime: string) =>
    maker.post(`${path}/submitInterviewInvitation`, {
      customerResourcePoolId,
      startTime,
      businessScopeList: ['2'],
    })
  expect((await invite('6002', '2020-01-01 09:00:00')).msg).toContain('早于')
  // The time is valid here, so the refusal comes from the prospect's status.
  expect((await invite('6008', '2999-01-01 09:00:00')).msg).toContain('退出合作')
  expect((await invite('6002', '2999-01-01 09:00:00')).data).toMatch(/^\d{9}$/)
  // The refused attempt with the past date left nothing behind: there is one feedback entry, from
  // the accepted invitation.
  expect(prospects.get('6002')).toMatchObject({ status: '2', feedback: [{ businessScope: '2' }] })
  // The meeting is stored among the feedback but has no opinion or score, so it does not show up
  // as an interview.
  expect(checkOf(prospects.get('6002')).interviewFeedbackList).toBeUndefined()
})
