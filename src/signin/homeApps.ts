/** The apps that a user put on the workbench. The backend keeps them as a text, for each platform its own. */
import type { MenuNode, MenuRoute } from './menus'
import { get, post } from './request'

export type HomeApp = Pick<MenuNode, 'path' | 'code' | 'alias' | 'name'> & {
  /** The backend wants the app to stand out. */
  hasRedLine?: boolean
}

const platform = 'app'

/** Seven apps and the tile that leads to all others fill two rows. */
export const mostHomeApps = 7

export const getHomeConfig = () =>
  get<{ appsJson?: string } | null>(
    '/vexor-system/home/index/config/detail',
    { platform },
    { background: true },
  )

export const saveHomeConfig = (fixedApps: HomeApp[]) =>
  post('/vexor-system/home/index/config/save', { platform, appsJson: JSON.stringify({ fixedApps }) })

/** A text that cannot be read holds no apps. */
export function appsIn(appsJson?: string): HomeApp[] {
  try {
    const { fixedApps } = JSON.parse(appsJson || '{}')
    return Array.isArray(fixedApps) ? fixedApps : []
  } catch {
    return []
  }
}

/** Those that the user may still open, with the paths and names that the menu has for them now. */
export function filterMenusByConfig(apps: HomeApp[] = [], routes: MenuRoute[] = []): HomeApp[] {
  const known = new Map(routes.map(route => [String(route.code), route]))
  return apps.flatMap(app => {
    const route = known.get(String(app?.code))
    return route ? { ...app, path: route.path, name: route.name, alias: route.alias } : []
  })
}
