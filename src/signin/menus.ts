/** The user's menus and rights, converted from the backend's reply. */
import type { Locale } from '@/locale'

export interface MenuNode {
  id: string
  /** A page's path, with its leading "/". */
  path: string
  code: string
  alias?: string
  name: string
  /** The position among its siblings. */
  sort?: number
  menuLanguageList?: { languageType: Locale; languageValue: string }[]
  children?: MenuNode[] | null
}

export type MenuRoute = Pick<MenuNode, 'path' | 'code' | 'alias' | 'name'> & Record<Locale, string>

export interface ButtonNode {
  code: string
  /** Makes the node a group, even if it is empty. A group's own code grants nothing. */
  children?: (ButtonNode | null)[] | null
}

export type PermissionMap = Record<string, true>

export function permissionsOf(buttons: (ButtonNode | null)[]): PermissionMap {
  const leaves = (nodes: typeof buttons): [string, true][] =>
    nodes
      .filter(node => !!node)
      .flatMap(({ code, children }) => (children ? leaves(children) : [[code, true]]))
  return Object.fromEntries(leaves(buttons))
}

export function routesOf(menus: MenuNode[]): MenuRoute[] {
  return menus.flatMap(({ path, code, alias, name, menuLanguageList, children }) => {
    const title = (locale: Locale) =>
      menuLanguageList?.find(title => title.languageType === locale)?.languageValue
    const route = {
      path,
      code,
      alias,
      name,
      'zh-CN': title('zh-CN') || name,
      'en-US': title('en-US') || alias || name,
    }
    return [route, ...routesOf(children ?? [])]
  })
}

/** The groups of the app centre. */
export function appCenterOf(menus: MenuNode[]): MenuNode[] {
  const dashboard = menus.find(({ code }) => code === 'app_dashboard')
  return dashboard?.children?.find(({ code }) => code === 'app_application_center')?.children ?? []
}
