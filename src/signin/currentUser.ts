import { computed } from 'vue'
import type { ExtraInfo } from './tokens'
import { useUserStore } from './user'

/** What screens ask all the time. Every value is text, empty where the user has none. */
export function useCurrentUser() {
  const user = useUserStore()
  const extra = (field: keyof ExtraInfo) => computed(() => String(user.userInfo.extraInfo?.[field] ?? ''))
  const directTrain = extra('directTrain')
  return {
    userId: computed(() => String(user.userInfo.user_id ?? '')),
    /** "1" maker's staff, "2" merchant, "3" store. */
    zentrikType: extra('zentrikType'),
    /** Whether the maker supplies the user's store directly. */
    isDirect: computed(() => directTrain.value === '1'),
    merchantDeptCode: extra('merchantDeptCode'),
    merchantDeptName: extra('merchantDeptName'),
    storeDeptId: extra('storeDeptId'),
    storeDeptCode: extra('storeDeptCode'),
    storeDeptName: extra('storeDeptName'),
  }
}
