import { watch, type Directive, type WatchHandle } from 'vue'
import { can, hasMenu } from '@/signin/rights'
import { useUserStore } from '@/signin/user'

// Hides the element instead of removing it, because Vue needs its elements to update the page.
const remove = (element: HTMLElement) => element.style.setProperty('display', 'none', 'important')

const code = (binding: { arg?: string; value?: string }) => binding.arg ?? binding.value

/** `v-auth`: hides a control from users without the right. Decided once, when it is mounted. */
const auth: Directive<HTMLElement, string | undefined> = {
  mounted(element, binding) {
    const right = code(binding)
    if (right && !can(right)) remove(element)
  },
}

/** `v-router`: hides a control unless the user's menu has the code. It is visible until the menus have loaded. */
const router: Directive<HTMLElement & { stopWaiting?: WatchHandle }, string | undefined> = {
  mounted(element, binding) {
    const menu = code(binding)
    if (!menu || menu === 'app_dashboard') return
    const user = useUserStore()
    const decide = () => hasMenu(menu) || remove(element)
    if (user.routes) decide()
    else element.stopWaiting = watch(() => user.routes, decide, { once: true })
  },
  unmounted: element => element.stopWaiting?.(),
}

export const directives = { auth, router }
