/*
 * Answers the calls for the pool of prospects, from the first application to the invitation. Each
 * handler reaches the records through `managedBy` or `readableBy`, which settle what the user may
 * do before anything is read or written. Submissions pass through `takenFrom`, so that only
 * accepted fields are stored. Both kinds of invitation check the status with `invitee`, record
 * themselves on the prospect and then call `startCooperation`. Only the routes in `forGuests` work
 * without an account.
 */
import { randomInt } from 'node:crypto'
import type * as api from '@/api/beforesaleProspect'
import type { fetchPostList } from '@/api/system'
import { fail, get, openTo, post } from '../../kit/calls'
import { pageOf, type PageQuery } from '../../kit/query'
import { now } from '../../kit/sample'
import { posts } from '../../world/fieldStaff'
import type { User } from '../../world/people'
import { place } from '../../world/places'
import { prospects, reviewOf, startCooperation, type StoredProspect } from '../../world/prospects'

const path = '/zentrik-beforesale/customerresourcepool'

/** Only the maker's staff can list, change, invite and delete prospects. */
const managedBy = (user: User) => (user.kind === 'maker' ? prospects : fail(403, '无权操作资源池'))
/**
 * Other users see just the prospects entered by their own department. A guest's prospect has no
 * `createdBy`, so it is left to the maker.
 */
const readableBy = (user: User) =>
  prospects.where(({ createdBy }) => user.kind === 'maker' || createdBy === user.department.code)

/**
 * A name that is missing in the record still gets a key, with the value undefined.
 */
const pick = <T extends object, Name extends keyof T>(record: T, names: readonly Name[]) =>
  Object.fromEntries(names.map(name => [name, record[name]])) as Pick<T, Name>

/**
 * Decides both what a submission may store and what the detail shows. A new field has to be added
 * here to be kept at all.
 */
const facts = [
  ...(['resourceType', 'businessScopeList', 'companyName', 'province', 'city', 'county', 'address'] as const),
  ...(['bossName', 'phoneNumber', 'education', 'birthDate', 'electricVehicleExperience'] as const),
  ...(['accountBalance', 'startupFunds', 'agentWarehouseArea', 'sparePartsArea', 'storeArea'] as const),
  ...(['nearbySalesStoresCount', 'storeLocationLevel', 'isOwnStore', 'leaseExpirationDate'] as const),
  ...(['isRoadAssistance', 'isZentrikAfterSalesExperience', 'localRelationRemark'] as const),
  'resourcePoolAttachList',
] as const

const detailOf = (prospect: StoredProspect): api.Prospect => ({
  ...pick(prospect, ['id', ...facts, 'provinceName', 'cityName', 'countyName']),
  businessScope: prospect.businessScopeList?.join(),
})

/**
 * Spreading `false` adds nothing, so a prospect marked `listedBare` has neither form of the
 * business scope in its row.
 */
const rowOf = (prospect: StoredProspect): api.ProspectRow => ({
  ...pick(prospect, ['id', 'companyName', 'bossName', 'phoneNumber', 'cityName', 'resourceType', 'status']),
  ...(!prospect.listedBare && pick(detailOf(prospect), ['businessScope', 'businessScopeList'])),
  cooperationStatus: prospect.status,
})

/** A page of a list that belongs to a prospect. */
function childPage<Row extends object>(user: User, query: PageQuery, of: (one: StoredProspect) => Row[]) {
  // The filter names the prospect, not a property of the child rows. It is used for the lookup and
  // then emptied, otherwise it would be applied to the child rows too.
  const id = query.items?.find(({ field }) => field === 'customerResourcePoolId')?.fieldValue
  return pageOf(of(readableBy(user).get(id)), { ...query, items: [] })
}

/** The accepted fields of a submission. Others, such as a status or a review, are ignored. */
function takenFrom(body: api.ProspectSubmission) {
  // The type does not bind the request: a text such as '2' has a length as well, so the array is
  // checked first.
  if (!Array.isArray(body.businessScopeList) || !body.businessScopeList.length) fail(400, '请选择经营范围')
  if (!body.companyName?.trim()) fail(400, '请填写客户名称')
  if (!body.phoneNumber?.trim()) fail(400, '请填写手机号')
  // The names are derived from the county code and never taken from the request.
  const { provinceName, cityName, countyName } = place(body.county ?? '')
  return {
    ...pick(body, facts),
    provinceName,
    cityName,
    countyName,
    brands: body.operatingBrandsList ?? [],
    team: (body.teamMembersList ?? []).filter(({ memberType }) => memberType),
  }
}

function create(body: api.ProspectSubmission, user?: User) {
  // Feedback counts only from a signed-in user without a store. For a guest or a store the chain
  // ends in a falsy value, and the empty list takes its place.
  const taken = { ...takenFrom(body), feedback: (user && !user.store && body.interviewFeedbackList) || [] }
  // Each new prospect begins with status '1', whatever status was sent.
  prospects.insert({ ...taken, createdBy: user?.department.code, status: '1', createTime: now() })
}

/**
 * Keyed by status. A status that is passed to `invitee` as refused needs its message here.
 */
const closedTo: Record<string, string> = {
  3: '该客户已合作成功，无需再次邀请',
  5: '该客户已退出合作，不能邀请',
  6: '该客户为黑名单客户，不能邀请',
}
/**
 * Returns the prospect if its status permits the step. Users who are not from the maker fail
 * before the lookup.
 */
function invitee(user: User, id: string, refused: string[]) {
  const prospect = managedBy(user).get(id)
  return refused.includes(prospect.status) ? fail(500, closedTo[prospect.status]!) : prospect
}

/**
 * Compares whole codes in a comma-separated list: 'P1' is not among 'P1306,P1307'. A missing list
 * or code matches nothing.
 */
const isAmong = (codes = '', code?: string) => !!code && codes.split(',').includes(code)

const forGuests = openTo('guests', [
  get<typeof fetchPostList>('/vexor-system/zentrik/post/list')(({ query }) =>
    posts
      .filter(one => isAmong(query.categories, one.category) && isAmong(query.serviceRange, one.serviceRange))
      .map(({ postCode, postName }) => ({ postCode, postName })),
  ),
  post<typeof api.submitResourcePool>(`${path}/submit`)(call => {
    const { body, isGuest } = call
    // Null and undefined both mean a new prospect. `call.user` is read only after `isGuest` has
    // been ruled out.
    if ((body.id ?? null) === null) return create(body, isGuest ? undefined : call.user)
    // The right to update is checked before the fields, so an agent gets 403 even for an
    // incomplete form. The stored feedback is replaced as a whole.
    managedBy(call.user).update(body.id, { ...takenFrom(body), feedback: body.interviewFeedbackList ?? [] })
  }),
])

export default [
  ...forGuests,
  post<typeof api.fetchResourcePoolPage>(`${path}/page`)(({ user, body }) => {
    // Only the records are converted; the other values of the page stay as they are.
    const page = managedBy(user).page(body)
    return { ...page, records: page.records.map(rowOf) }
  }),
  get<typeof api.getResourcePoolDetail>(`${path}/detail`)(({ user, query }) =>
    detailOf(readableBy(user).get(query.id)),
  ),
  post<typeof api.fetchOperatingBrandsPage>('/zentrik-beforesale/operatingbrands/page')(({ user, body }) =>
    childPage(user, body as PageQuery, ({ brands }) => brands),
  ),
  post<typeof api.fetchTeamMembersPage>('/zentrik-beforesale/teammembers/page')(({ user, body }) =>
    childPage(user, body as PageQuery, ({ team }) =>
      team.map(member => ({
        ...member,
        memberTypeName: posts.find(({ postCode }) => postCode === member.memberType)?.postName,
      })),
    ),
  ),
  post<typeof api.fetchFeedbackPage>(`${path}/feedbackPage`)(({ user, body }) =>
    childPage(user, body as PageQuery, ({ feedback }) => feedback),
  ),
  post<typeof api.removeResourcePool>(`${path}/remove`)(({ user, body }) => {
    // All ids are checked before the first removal, so one prospect with status '3' keeps the
    // whole selection.
    if (body.some(id => managedBy(user).get(id).status === '3')) fail(500, '合作成功的客户不能删除')
    managedBy(user).remove(body)
  }),

  post<typeof api.submitInterviewInvitation>(`${path}/submitInterviewInvitation`)(({ user, body }) => {
    const { customerResourcePoolId, businessScopeList, ...meeting } = body
    // Status '3' is not refused here, in contrast to the invitation record further down.
    const prospect = invitee(user, customerResourcePoolId, ['5', '6'])
    // The times are compared as text, which works because year, month and day come first. The
    // negated form also refuses a missing time.
    if (!(meeting.startTime > now())) fail(500, '会议开始时间不能早于当前时间')
    // The upper bound of `randomInt` is exclusive, so the number has nine digits, from 100000000
    // to 999999999.
    const entry = {
      ...meeting,
      meetingId: String(randomInt(1e8, 1e9)),
      businessScope: businessScopeList.join(),
    }
    prospect.feedback.push(entry)
    startCooperation(prospect)
    return entry.meetingId
  }),
  post<typeof api.queryKeyIndicatorsAndInterviewResult>(`${path}/queryKeyIndicatorsAndInterviewResult`)(
    ({ user, body }) => reviewOf(managedBy(user).get(body.customerResourcePoolId), body.businessScopeList),
  ),
  post<typeof api.submitInvitationRecord>(`${path}/submitInvitationRecord`)(({ user, body }) => {
    const prospect = invitee(user, body.customerResourcePoolId, ['3', '5', '6'])
    // A remark is compulsory only for the review result '2', and spaces do not count as one. This
    // comes before the record is stored, so a refused invitation leaves no trace.
    if (reviewOf(prospect, body.businessScopeList).reviewResult === '2' && !body.remark?.trim())
      fail(500, '评审未达标必须填写备注信息')
    // The first invitation finds no list yet, so a new one is built.
    prospect.invitations = [...(prospect.invitations ?? []), body]
    startCooperation(prospect)
  }),
]
