/*
 * Checks who can see, change and grant what on sub-accounts, through the calls of a provider, a
 * store and an agent. The three sign in once and are shared by the tests, as are the accounts that
 * `add` creates, which remain unless a test deletes them. Tests therefore pick out their own
 * record instead of counting the list. `act` and `grant` shorten the calls that share a path, and
 * `codesOf` signs in as an account to see its menu.
 */
import { expect, test } from 'vitest'
import type { SubAccount, UserMenuTree } from '@/api/systemUser'
import type { MenuNode } from '@/signin/menus'
import type { PageResult } from '@/signin/request'
import { askToken, signIn } from '../../testing'

const [provider, store, agent] = await Promise.all(['provider', 'store', 'agent'].map(name => signIn(name)))
type Caller = typeof provider

/**
 * Asks for 99 accounts at once so that the whole list fits on one page.
 */
const list = async (by: Caller, query = '') =>
  (await by.get<PageResult<SubAccount>>(`/vexor-system/user/page?current=1&size=99&${query}`)).data.records
const act = (by: Caller, action: string, body?: object) =>
  by.post(`/vexor-system/zentrik/user/${action}`, body)
/**
 * Fills in empty lists for what a test leaves out, because the save call refuses a body in which
 * one of the three lists is missing.
 */
const grant = (by: Caller, account: string, rights: object) =>
  act(by, 'saveGrant', { account, selectedMenuIds: [], headers: [], stores: [], ...rights })

const password = 'Aa1_secret'
/**
 * Raised before each use, so the first account gets 13600000001. Numbers must differ, as a used
 * one is refused and `add` finds its record by phone.
 */
let lastPhone = 13600000000
async function add(by: Caller, fields: object = {}) {
  const body = {
    realName: '钱进',
    userCustomType: '2',
    phone: String(++lastPhone),
    deptIds: '2001',
    postCode: 'P2001',
  }
  // `fields` comes last so that a test can replace anything, the password included.
  const reply = await by.post('/vexor-system/user/submit', { ...body, password, ...fields })
  // The record is undefined when the call was refused or `fields` brought another phone number.
  return { reply, record: (await list(by)).find(({ phone }) => phone === body.phone)! }
}

/**
 * Signs in with the default password and flattens the menu, parents before their children.
 */
async function codesOf(account: string) {
  const all = (nodes?: MenuNode[] | null): string[] =>
    (nodes ?? []).flatMap(one => [one.code, ...all(one.children)])
  return all((await (await signIn(account)).get<MenuNode[]>('/vexor-system/menu/routes')).data)
}

test('a new account signs in for its first department, until it is deleted', async () => {
  // The order of the departments matters: 3001 comes first and is the store the owner signs in
  // for.
  const { record } = await add(provider, { deptIds: '3001,2001' })
  expect(record).toMatchObject({ userStatus: '1', postRoleCode: 'stock' })
  // The pattern matches the field name and also part of the password used here, so neither may
  // show up in a record.
  expect(JSON.stringify(record)).not.toMatch(/password|secret/)
  const owner = await signIn(record.account, password)
  expect(owner.tokens.extraInfo.storeDeptId).toBe('3001')

  // Deletion has to close three ways in: the running session, its refresh token and a new sign-in
  // with the password.
  await act(provider, `delete?codes=${record.account}`)
  expect((await owner.get('/vexor-system/user/info')).code).toBe(401)
  expect(
    (await askToken({ grant_type: 'refresh_token', refresh_token: owner.tokens.refresh_token })).code,
  ).toBe(401)
  expect((await signIn(record.account, password)).tokens.code).toBe(401)
})

test('a disabled account does not sign in', async () =>
  expect((await signIn('U10004')).tokens.code).toBe(401))

// Each case spoils one field of an otherwise valid form. `Aa1bcdef` lacks a punctuation mark, and
// 2101 spoils a list whose other department is allowed.
test.each([
  [{ phone: '13800000002' }, '手机号码已被使用'],
  [{ phone: '13700010004' }, '手机号码已被使用'],
  [{ password: 'Aa1bcdef' }, '密码强度不足'],
  [{ deptIds: '2001,2101' }, '无权管理所选组织'],
])('an account with %o is refused', async (fields, msg) =>
  expect((await add(provider, fields)).reply.msg).toBe(msg),
)

test('nobody reaches an account that also works outside their departments', async () => {
  // The account belongs to two departments, and managing just one of them is not enough to reach
  // it.
  const { record } = await add(provider, { deptIds: '3001,2001' })
  const { id, account } = record
  for (const other of [store, agent]) {
    // Covers reading, changing, granting and deleting, since each handler looks the account up for
    // itself.
    const replies = await Promise.all([
      other.get(`/vexor-system/user/detail?id=${id}`),
      other.post('/vexor-system/user/update', {
        ...record,
        deptIds: other.tokens.extraInfo.storeDeptId ?? '2101',
      }),
      other.get(`/vexor-system/zentrik/user/userMenuTree?account=${account}`),
      other.get(`/vexor-system/zentrik/dept/merchantStoreList?account=${account}`),
      other.get(`/zentrik-beforesale/headerinfo/queryCustomerHeaderByAccount?account=${account}`),
      act(other, 'resetPassword', { codes: account, password }),
      act(other, 'userRole', { account, roleCodes: 'order' }),
      grant(other, account, {}),
      act(other, `delete?codes=${account}`),
    ])
    // The refusal reads as if the account did not exist, so it does not give away that there is
    // one.
    for (const { msg } of replies) expect(msg).toContain('不存在或已删除')
    expect(await list(other)).not.toContainEqual(record)
  }
})

test('a grant narrows the menu to its pages, with what opens from them', async () => {
  const codes = await codesOf('U10002')
  expect(codes).toEqual(expect.arrayContaining(['app_parts', 'app_service_provider_my_order_s', 'app_todo']))
  expect(codes).not.toContain('app_service_provider_spare_parts_ordering')
  expect(await codesOf('U10003')).not.toContain('app_parts')

  // The ordering page was not granted by name. It comes with the tile `app_parts`, from which it
  // opens.
  await grant(provider, 'U10003', { selectedMenuIds: ['app_parts'] })
  expect(await codesOf('U10003')).toContain('app_service_provider_spare_parts_ordering')
})

// One case for each of the three lists, as each is checked against its own offer.
test.each([
  { selectedMenuIds: ['m_customer_profile_list'] },
  { headers: ['F330101-CW'] },
  { stores: ['MD320571'] },
])('%o is not on offer', async rights =>
  expect((await grant(provider, 'U10001', rights)).msg).toContain('无权分配'),
)

test('a store neither grants nor takes away the other stores of its merchant', async () => {
  const { account } = (await add(store, { deptIds: '3001' })).record
  // The store cannot grant MD330108 itself. The provider then grants both stores, and when the
  // store saves an empty list only MD330106 goes, because MD330108 lies outside its offer.
  expect((await grant(store, account, { stores: ['MD330108'] })).success).toBe(false)
  await grant(provider, account, { stores: ['MD330106', 'MD330108'] })
  await grant(store, account, { stores: [] })
  const { data } = await provider.get<UserMenuTree>(
    `/vexor-system/zentrik/user/userMenuTree?account=${account}`,
  )
  expect(data.grantStoreCodes).toEqual(['MD330108'])
})

test('the list is narrowed by its query', async () => {
  // The day is cut from the account's own creation time, and the bounds span it from first to last
  // second.
  const one = (await list(provider)).find(({ account }) => account === 'U10011')!
  const day = one.createTime!.slice(0, 10)
  expect(await list(provider, `createTimeStart=${day} 00:00:00&createTimeEnd=${day} 23:59:59`)).toEqual([one])
  expect(await list(provider, `realName=${one.realName}&userStatus=0&userCustomType=2`)).toEqual([one])
  // The same name with the other status finds nothing, so the filters are combined and not
  // alternatives.
  expect(await list(provider, `realName=${one.realName}&userStatus=1`)).toEqual([])
})
