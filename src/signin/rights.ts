import { useUserStore } from './user'

/** Whether the user has the right for this button. */
export const can = (code: string) => !!useUserStore().permission[code]

/** Whether the user's menu has an entry with this code. False until the menus have loaded. */
export const hasMenu = (code: string) => !!useUserStore().routes?.some(route => route.code === code)

/** Whether the user's menu has this page. */
export const mayOpen = (path: string) => !!useUserStore().routes?.some(route => route.path === path)
