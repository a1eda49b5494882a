import { computed } from 'vue'
import type { ExtraInfo } from './tokens'
import { useUserStore } from './user'
import { webAddress } from '@/shell/system'

/** Accepts a picture only over https or from the app's own address. */
function safePicture(address?: string | null): string {
  const url = webAddress(address?.trim() ?? '') ?? ''
  return url.startsWith('https:') || url.startsWith(`${location.origin}/`) ? url : ''
}

/** The values of `zentrikType`. */
export const userKind = { staff: '1', merchant: '2', store: '3' } as const
export type UserKind = (typeof userKind)[keyof typeof userKind]

/** The signed-in user. Every value is a text, empty if the user has none. */
export function useCurrentUser() {
  const user = useUserStore()
  const extra = (field: keyof ExtraInfo) => computed(() => String(user.userInfo.extraInfo?.[field] ?? ''))
  const directTrain = extra('directTrain')
  const zentrikType = extra('zentrikType')
  return {
    avatar: computed(() => safePicture(user.userInfo.avatar)),
    userId: computed(() => String(user.userInfo.user_id ?? '')),
    /** The name used to sign in. */
    account: computed(() => user.userInfo.account ?? ''),
    /** For requests and tables. Screens should use the three flags below. */
    zentrikType,
    /** Works for the maker. */
    isStaff: computed(() => zentrikType.value === userKind.staff),
    /** Works for a service provider or an agent. */
    isMerchant: computed(() => zentrikType.value === userKind.merchant),
    isStore: computed(() => zentrikType.value === userKind.store),
    /** Whether the maker supplies the user's store directly. */
    isDirect: computed(() => directTrain.value === '1'),
    merchantDeptId: extra('merchantDeptId'),
    merchantDeptCode: extra('merchantDeptCode'),
    merchantDeptName: extra('merchantDeptName'),
    storeDeptId: extra('storeDeptId'),
    storeDeptCode: extra('storeDeptCode'),
    storeDeptName: extra('storeDeptName'),
  }
}
