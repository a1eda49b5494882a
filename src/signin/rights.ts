import { useUserStore } from './user'

/** Whether the user may press this button. */
export const can = (code: string) => !!useUserStore().permission[code]

/** Whether the user's menu has an entry of this code; false while the menus are not loaded. */
export const hasMenu = (code: string) => !!useUserStore().routes?.some(route => route.code === code)

/** Whether a page that needs a menu right is open to the user. */
export const mayOpen = (path: string) => !!useUserStore().routes?.some(route => route.path === path)
