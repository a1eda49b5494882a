/** The apps that the user has put on the workbench. The backend stores them as a text, one for each platform. */
import type { MenuNode, MenuRoute } from './menus'
import { get, post } from './request'

export type HomeApp = Pick<MenuNode, 'path' | 'code' | 'alias' | 'name'> & {
  /** The backend highlights the app. */
  hasRedLine?: boolean
}

const platform = 'app'

/** Seven apps and the "all apps" tile fill two rows. */
export const mostHomeApps = 7

export const getHomeConfig = () =>
  get<{ appsJson?: string } | null>(
    '/vexor-system/home/index/config/detail',
    { platform },
    { background: true },
  )

export const saveHomeConfig = (fixedApps: HomeApp[]) =>
  post('/vexor-system/home/index/config/save', { platform, appsJson: JSON.stringify({ fixedApps }) })

/** An unreadable text counts as empty. */
export function appsIn(appsJson?: string): HomeApp[] {
  try {
    const { fixedApps } = JSON.parse(appsJson || '{}')
    return Array.isArray(fixedApps) ? fixedApps : []
  } catch {
    return []
  }
}

/** The apps that the user may still open, with their current paths and names from the menu. */
export function filterMenusByConfig(apps: HomeApp[] = [], routes: MenuRoute[] = []): HomeApp[] {
  const known = new Map(routes.map(route => [String(route.code), route]))
  return apps.flatMap(app => {
    const route = known.get(String(app?.code))
    return route ? { ...app, path: route.path, name: route.name, alias: route.alias } : []
  })
}
