/*
 * Checks that rights which nobody has changed are sent back as they came, and that loading fails
 * if the reply has no grant.
 */
import { expect, it, vi } from 'vitest'
import { grantOf, loadRights } from './rights'

const reply = (data: unknown) => async () => ({ code: 200, success: true, data })
const header = (code: string) => ({ code, name: `抬头${code}`, isHeader: true })
const fetchUserMenuTree = vi.hoisted(() => vi.fn())

vi.mock('@/api/systemUser', () => ({ fetchUserMenuTree }))
// `reply` is called only when the request is made, because it does not exist yet when the
// factories are hoisted.
vi.mock('@/api/system', () => ({ fetchMerchantStoreList: () => reply(null)() }))
vi.mock('@/api/beforesaleHeader', () => ({
  queryCustomerHeaderByAccount: () =>
    reply({ childList: [{ code: 'M', name: '服务商', childList: ['1', '2', '3'].map(header) }] })(),
}))

it('sends a grant that was not touched as it came, with the names of its headers in the order of the tree', async () => {
  // 'gone' is in no tree and must be kept. The header codes keep their order 3, 1, while their
  // names follow the tree.
  fetchUserMenuTree.mockImplementation(reply({ grantMenuIds: ['group', 'gone'], grantHeaderIds: ['3', '1'] }))
  expect(grantOf('U1', '钱进', await loadRights('U1'))).toEqual({
    account: 'U1',
    realName: '钱进',
    selectedMenuIds: ['group', 'gone'],
    headers: ['3', '1'],
    stores: [],
    $headers: '抬头1 | 抬头3',
  })
})

it('does not take a missing grant for an empty one', async () => {
  fetchUserMenuTree.mockImplementation(reply(null))
  // The code is still 200, as the request itself succeeded and only its data is missing.
  await expect(loadRights('U1')).rejects.toMatchObject({ code: 200 })
})
