/*
 * Tests the rules behind the prospect form without drawing it: the mode that a query opens, what
 * follows from type and scopes, the way from a stored record to a form and on to a submission, and
 * the messages for incomplete feedback and teams. Most tests are tables that pair an input with
 * its expected result.
 */
import { beforeAll, expect, test } from 'vitest'
import { placeDocument } from './documents'
import { entryOf, feedbackProblem, sanitizeFeedbackForSubmit } from './feedback'
import { blankProspect, buildSubmitData, formOf } from './record'
import { isStep3Disabled, modeOf, postQuery, shownBusinessFields } from './rules'
import { teamProblem } from './team'
import type { Prospect } from '@/api/beforesaleProspect'
import { loadTexts } from '@/locale'

// feedbackProblem and teamProblem return translated sentences, which the tables compare word for
// word. The promise is returned so that vitest waits for the texts.
beforeAll(() => loadTexts('zh-CN'))

/**
 * formOf returns no brands, team or feedback, so these stay the empty arrays of the blank prospect
 * beneath it.
 */
const formWith = (stored: object) => ({ ...blankProspect(), ...formOf(stored as Prospect) })

// The rows show what takes precedence: a missing token beats an id, the mode `guest` beats an id
// too, and a query with neither id nor mode means `new`.
test.each([
  [{ id: '6001' }, false, 'guest'],
  [{ mode: 'create' }, false, 'guest'],
  [{ mode: 'guest', id: '6001' }, true, 'guest'],
  [{ mode: 'create' }, true, 'create'],
  [{ bossName: '王芳' }, true, 'new'],
  [{ id: '6001' }, true, 'edit'],
])('the query %o, with a token %s, opens the mode %s', (query, hasToken, mode) => {
  expect(modeOf(query, hasToken)).toBe(mode)
})

const premises = 'storeLocationLevel storeArea isOwnStore leaseExpirationDate'
const service = `${premises} nearbySalesStoresCount isRoadAssistance isZentrikAfterSalesExperience`
// Scopes "2,1" keep their order in the service range, "1,3" shrinks to "1" because both map to the
// same range, and no scopes at all become "1,2". The row with the number 2 and the array [2, 3]
// checks that formOf turns codes into strings.
test.each([
  ['1', '1', 'accountBalance agentWarehouseArea', false, '2,3', '1'],
  ['1', '2,1', 'accountBalance agentWarehouseArea sparePartsArea', false, '2,3', '2,1'],
  ['1', '2', 'accountBalance agentWarehouseArea sparePartsArea', false, '2,3', '2'],
  ['2', '1,3', `startupFunds ${premises}`, false, '3', '1'],
  [2, [2, 3], `sparePartsArea ${service}`, true, '3', '2,1'],
  ['2', '1,2', `startupFunds ${service}`, false, '3', '1,2'],
  ['2', '', `startupFunds ${service}`, false, '3', '1,2'],
  [null, '2', `accountBalance agentWarehouseArea startupFunds sparePartsArea ${service}`, false, '', ''],
])(
  'what follows from the type %s with the scopes %s',
  (resourceType, businessScopeList, fields, skips, categories, serviceRange) => {
    const form = formWith({ resourceType, businessScopeList })
    // Joined, so that the order of the fields is compared as well.
    expect(shownBusinessFields(form).join(' ')).toBe(fields)
    expect(isStep3Disabled(form)).toBe(skips)
    // Empty categories in the table mean that there must be no query at all, as for the missing
    // type in the last row.
    expect(postQuery(form)).toEqual(categories ? { categories, serviceRange } : undefined)
  },
)

const entry = (attachType: string, attachLink: string) => ({ attachType, attachLink })

test('a stored prospect goes back with all its attachments, and without what only the form needs', () => {
  // The first character is the type and the text after the space is the link. Two entries of type
  // 1 and three of type 2 are more than the form shows, yet all must come back in the same order.
  const resourcePoolAttachList = ['1 old', '2 front', '9 lease', '2 back', '2 third', '1 licence'].map(one =>
    entry(one[0]!, one.slice(2)),
  )
  // The 0 must survive the defaults, whereas the null must become an empty text.
  const stored = { resourcePoolAttachList, accountBalance: 0, address: null, cityName: '杭州市' }
  const form = formWith({ ...stored, resourceType: '2', businessScopeList: '2' })
  expect(form).toMatchObject({
    businessLicense: 'licence',
    idCardFront: 'front',
    idCardBack: 'back',
    creditReport: '',
  })

  // A store with scope 2 but not 1 skips the brands, so the brand added here must be missing from
  // the body.
  const body = buildSubmitData({ ...form, operatingBrandsList: [{ brandName: '2' }] }, '6001', 4)
  expect(body).toMatchObject({ resourcePoolAttachList, accountBalance: 0, address: '', isOwnStore: null })
  expect(body).toMatchObject({
    businessScopeList: ['2'],
    operatingBrandsList: [],
    maxReachedStep: 4,
    id: '6001',
  })
  // The links to single documents and the city's name live only in the form.
  expect(Object.keys(body).filter(name => /idCard|License|credit|cityName/.test(name))).toEqual([])
})

// Order decides which photograph is which side, since formOf takes the first two of type 2. A new
// front must therefore land ahead of "back", and a new back between "front" and "third".
test.each([
  ['idCardFront', 'lease new back third'],
  ['idCardBack', 'front lease new third'],
] as const)('a new %s keeps its place among the sides', (side, expected) => {
  const form = formWith({
    resourcePoolAttachList: [
      entry('2', 'front'),
      entry('9', 'lease'),
      entry('2', 'back'),
      entry('2', 'third'),
    ],
  })
  // The field is changed before each call, so the old link has to be saved here to tell
  // placeDocument which one went.
  const before = form[side]
  form[side] = ''
  placeDocument(form, '2', undefined, before)
  form[side] = 'new'
  placeDocument(form, '2', { url: 'new', name: 'card.png' }, '')
  expect(form.resourcePoolAttachList.map(one => one.attachLink).join(' ')).toBe(expected)
})

/**
 * Complete as it stands: scope 3 needs no score, and the customer's name stands in for
 * participants.
 */
const interview = { interviewType: '1', businessScope: '3', interviewOpinion: '1', customerName: '杭州众行' }
// Only the first problem is reported, as the row without type and opinion shows. A
// businessScopeValue wins over businessScope, so ["1", "2"] asks for the agent score; a score of 0
// counts as given, which leaves the service score missing.
test.each([
  [{}, undefined],
  [{ interviewType: ' ', interviewOpinion: '' }, '请选择第2条反馈的面试类型'],
  [{ businessScope: '' }, '请选择第2条反馈的经营范围'],
  [{ customerName: undefined }, '请选择第2条反馈的参与人'],
  [{ interviewOpinion: '' }, '请选择第2条反馈的面试意见'],
  [{ businessScopeValue: ['1', '2'] }, '请输入代理准入评分'],
  [{ businessScope: '1, 2', agentInterviewScore: 0 }, '请输入服务准入评分'],
])('feedback with %o lacks: %s', (change, problem) => {
  expect(feedbackProblem(entryOf({ ...interview, ...change }), 2)).toBe(problem)
})

test('feedback is sent without its id and meeting, and its photographs without ids of the phone', () => {
  const stored = {
    ...interview,
    id: '7',
    meetingId: '8',
    interviewAttendeeList: [{ id: 4001, staffName: '许文涛' }] as never,
    resourcePoolAttachList: [
      { id: 123, attachLink: 'a' },
      { id: 'local-1', attachLink: 'b' },
    ],
  }
  // toStrictEqual also rejects keys that hold undefined, so "local-1" must be removed as a key and
  // not just blanked. The id 123 consists of digits and stays.
  expect(sanitizeFeedbackForSubmit(entryOf(stored))).toStrictEqual({
    interviewAttendeeList: [{ staffCode: '4001', staffName: '许文涛' }],
    interviewType: '1',
    businessScope: '3',
    interviewOpinion: '1',
    agentInterviewScore: '',
    serviceInterviewScore: '',
    remark: '',
    resourcePoolAttachList: [{ id: 123, attachLink: 'a' }, { attachLink: 'b' }],
  })
})

// "P1 2" is a post and a headcount, and " 0" has no post. If both are wrong the post is reported,
// the first faulty member counts, the same post may occur twice, and P9 fails because it is not on
// offer.
test.each([
  [[], '请至少添加一个团队成员'],
  [['P1 2', ' 0'], '请选择第2个岗位类型'],
  [['P1 -1', ' 1'], '请填写第1个岗位的人员数量'],
  [['P1 2', 'P1 1'], ''],
  [['P1 2', 'P9 1'], '请选择第2个岗位类型'],
])('the team %j: %s', (rows, problem) => {
  const team = rows
    .map(row => row.split(' '))
    .map(([memberType = '', memberCount = '']) => ({ memberType, memberCount }))
  expect(teamProblem(team, [{ postCode: 'P1', postName: '店长' }])).toBe(problem)
})
