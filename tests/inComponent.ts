import { createApp, h, ref } from 'vue'
import { providePage } from '@/shell/page'
import type { Page } from '@/shell/pages'

/** Runs a composable in a component on a page. `close` unmounts the page. */
export function inComponent<Result>(use: () => Result, page?: Partial<Page>) {
  let result!: Result
  const component = { setup: () => ((result = use()), () => null) }
  const app = createApp({
    setup() {
      if (page) providePage(page as Page, ref(null))
      return () => h(component)
    },
  })
  app.mount(document.createElement('div'))
  return { result, close: () => app.unmount() }
}
