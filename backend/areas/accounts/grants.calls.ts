/*
 * Shows and saves which menus, billing headers and stores an account may use. Both calls find the
 * account for the calling user and work out with `offerOf` what that user can grant. Showing cuts
 * the stored grants down to this offer with `within`, while saving refuses codes beyond it with
 * `checked`.
 */
import type { fetchUserMenuTree, saveUserGrant, TitledNode } from '@/api/systemUser'
import type { MenuNode } from '@/signin/menus'
import { fail, get, post } from '../../kit/calls'
import { accountOf, type Account } from '../../world/accounts'
import type { User } from '../../world/people'
import { appCentre } from '../platform/menu.calls'
import { headerTree, storeTree } from '../platform/organisation.calls'

/** The menu tree down to its tiles. Pages that open from a tile are granted with the tile. */
const titled = (node: MenuNode, language?: string): TitledNode => ({
  id: node.id,
  title: (language === 'en-US' && node.alias) || node.name,
  children: node.path ? [] : node.children?.map(child => titled(child, language)),
})
/**
 * The account's first department decides the menu, not the user who grants it.
 */
const menuTree = (account: Account, language?: string) =>
  titled(appCentre(account.departments[0]!.kind), language)
/**
 * Lists a node before its descendants, the root included.
 */
const nodesIn = (node: TitledNode): TitledNode[] => [node, ...(node.children ?? []).flatMap(nodesIn)]

/** The menus, billing headers and stores that this user can grant to the account. */
function offerOf(user: User, account: Account) {
  // `menus` holds groups and tiles alike, since both can be saved. `tiles` holds just the leaves
  // and serves as the default for accounts without a grant.
  const menus = nodesIn(menuTree(account))
  const headers = headerTree(account).flatMap(({ childList = [] }) => childList)
  const stores = storeTree(user, account).flatMap(({ childList = [] }) => childList)
  return {
    menus: menus.map(({ id }) => id),
    tiles: menus.filter(({ children }) => !children?.length).map(({ id }) => id),
    headers: headers.filter(({ isHeader }) => isHeader).map(({ code }) => code),
    stores: stores.filter(({ type }) => type === '2').map(({ code }) => code),
  }
}

/**
 * Leaves out codes that are not on offer without an error, as stored grants may go beyond what
 * this user can see.
 */
const within = (codes: string[], offered: string[]) => codes.filter(code => offered.includes(code))
/**
 * One code outside the offer refuses the whole list, and so does a missing list. An empty list is
 * fine and grants nothing.
 */
const checked = (codes: string[], offered: string[], what: string) =>
  Array.isArray(codes) && codes.every(code => offered.includes(code))
    ? codes
    : fail(400, `无权分配所选${what}`)

export default [
  get<typeof fetchUserMenuTree>('/vexor-system/zentrik/user/userMenuTree')(({ user, query, headers }) => {
    const account = accountOf(user, query.account)
    const offer = offerOf(user, account)
    // An account without stored menus shows all tiles as granted. An empty list is different and
    // shows none.
    return {
      allMenus: [menuTree(account, headers['accept-language'])],
      grantMenuIds: within(account.menus ?? offer.tiles, offer.menus),
      grantHeaderIds: within(account.headers, offer.headers),
      grantStoreCodes: within(account.stores, offer.stores),
    }
  }),
  post<typeof saveUserGrant>('/vexor-system/zentrik/user/saveGrant')(({ user, body }) => {
    const account = accountOf(user, body.account)
    const offer = offerOf(user, account)
    // a store does not see grants for other stores of its merchant, so they must not be removed
    const unseen = account.stores.filter(code => !offer.stores.includes(code))
    // All three lists are checked before the assignment, so one refusal leaves every grant
    // unchanged.
    Object.assign(account, {
      menus: checked(body.selectedMenuIds, offer.menus, '菜单'),
      headers: checked(body.headers, offer.headers, '客户抬头'),
      stores: [...unseen, ...checked(body.stores, offer.stores, '门店')],
    })
  }),
]
