import { Tabs as VantTabs } from 'vant/es'
import { h, mergeProps, type FunctionalComponent, type VNode } from 'vue'

function unlinkMissingPanels({ el }: VNode) {
  const root = el as HTMLElement
  for (const tab of root.querySelectorAll('[role=tab][aria-controls]'))
    if (!root.querySelector(`[id="${tab.getAttribute('aria-controls')}"]`))
      tab.removeAttribute('aria-controls')
}

/** Vant links every tab to a panel, even if the tab has none. */
export const Tabs: FunctionalComponent = (_, { attrs, slots }) =>
  h(VantTabs, mergeProps(attrs, { onVnodeUpdated: unlinkMissingPanels }), slots)
Tabs.inheritAttrs = false
