import type { getHomeConfig, saveHomeConfig } from '@/signin/homeApps'
import type { ButtonNode, MenuNode } from '@/signin/menus'
import { get, post } from '../../kit/calls'
import { accounts } from '../../world/accounts'
import { buttons, cards, groups, tabs, type Tile } from '../../world/menu'
import type { Kind, User } from '../../world/people'

interface Node extends MenuNode {
  sort: number
  children: Node[]
}

type Named = Pick<Tile, 'code' | 'zh' | 'en'> & { path?: string }

const node = ({ code, zh, en, path = '' }: Named, sort: number, children: Node[]): Node => ({
  id: code,
  path,
  code,
  name: zh,
  alias: en,
  sort,
  menuLanguageList: [
    { languageType: 'zh-CN', languageValue: zh },
    { languageType: 'en-US', languageValue: en },
  ],
  children,
})

const nodesFor = (kind: Kind, tiles: Tile[] = []): Node[] =>
  tiles
    .filter(tile => tile.for.includes(kind))
    .map((tile, i) => node(tile, i + 1, nodesFor(kind, tile.children)))

/**
 * The part of a menu tree with the granted pages, their groups and their subpages. The id of a group counts only if the
 * group has no children.
 */
function narrowed(one: Node, ids: string[]): Node[] {
  const children = one.path ? [] : one.children.flatMap(child => narrowed(child, ids))
  if (children.length) return [{ ...one, children }]
  return ids.includes(one.id) ? [one] : []
}

/** The app centre. Without a `grant`, everything for this kind of user. */
export function appCentre(kind: Kind, grant?: string[]): Node {
  const filled = groups.map((group, i) => node(group, i + 1, nodesFor(kind, group.tiles)))
  const whole = node(
    { code: 'app_application_center', zh: '应用中心', en: 'App centre' },
    1,
    filled.filter(({ children }) => children.length > 0),
  )
  return grant ? (narrowed(whole, grant)[0] ?? { ...whole, children: [] }) : whole
}

const grantOf = (user: User) => accounts.rows.find(({ id }) => id === user.id)?.menus

export const menuOf = (kind: Kind, grant?: string[]): Node[] => [
  node({ code: 'app_dashboard', path: '/pages/index', zh: '工作台', en: 'Workbench' }, 1, [
    appCentre(kind, grant),
    ...nodesFor(kind, cards),
  ]),
  ...nodesFor(kind, tabs),
]

/** The users' apps on the workbench, by account and platform. */
const homeApps = new Map<string, string>()
/** A user has a separate account in each department. */
const homeKey = ({ id, department }: User, platform: string) => `${id} ${department.id} ${platform}`

/** The initial apps: the first one of each group, then the second ones, up to seven. */
function firstApps(user: User) {
  const work = appCentre(user.kind, grantOf(user)).children.filter(({ code }) => code !== 'app_personal')
  const tiles = work.map(group => group.children)
  const fixedApps = [0, 1].flatMap(i => tiles.flatMap(group => group[i] ?? [])).slice(0, 7)
  return JSON.stringify({ fixedApps })
}

export default [
  get<ButtonNode[]>('/vexor-system/menu/buttons')(({ user }): ButtonNode[] =>
    buttons
      .filter(group => group.for.includes(user.kind))
      // without `children`, because an empty list would make the button a group
      .map(({ area, codes }) => ({ code: area, children: codes.map(code => ({ code })) })),
  ),
  get<{ id: string }[]>('/vexor-system/menu/top-menu')(() => [{ id: 'app', name: 'APP' }]),
  get<MenuNode[]>('/vexor-system/menu/routes')(({ user }) => menuOf(user.kind, grantOf(user))),
  get<typeof getHomeConfig>('/vexor-system/home/index/config/detail')(({ user, query }) => ({
    platform: query.platform,
    appsJson: homeApps.get(homeKey(user, query.platform)) ?? firstApps(user),
  })),
  post<typeof saveHomeConfig, { platform: string; appsJson: string }>('/vexor-system/home/index/config/save')(
    ({ user, body }) => {
      homeApps.set(homeKey(user, body.platform), body.appsJson)
    },
  ),
]
