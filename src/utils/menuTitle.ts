import { locale } from '@/locale'
import type { MenuNode } from '@/signin/menus'
import { useUserStore } from '@/signin/user'
import { sameCode } from './sameCode'

/** The name of a menu entry in the user's language. */
export function menuTitle({ code, name }: Pick<MenuNode, 'code' | 'name'>): string {
  const route = useUserStore().routes?.find(route => sameCode(route.code, code))
  return (locale.value !== 'zh-CN' && route?.[locale.value]) || name
}
