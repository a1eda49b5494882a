import type { ActionButton } from './useActions'
import type { BarAction } from '@/components/page/ActionBar.vue'
import { t } from '@/locale'

/**
 * The last of the next steps is the main action. Where the buttons are more than a row holds, only the last two steps
 * stay in it, and the others join the menu.
 */
export function arrangeBar(buttons: ActionButton[], menu: ActionButton[]) {
  const steps = buttons.filter(({ cls }) => cls === 'done')
  const shown = buttons.length > 3 ? steps.slice(-2) : buttons
  const hidden = buttons.filter(button => !shown.includes(button))
  const asAction = (button: ActionButton): BarAction => ({
    text: t(button.text),
    main: button === steps.at(-1),
    run: button.handler,
  })
  return { buttons: shown.map(asAction), menu: [...hidden, ...menu].map(asAction) }
}
