import type { ActionButton } from './useActions'
import type { BarAction } from '@/components/page/ActionBar.vue'
import { t } from '@/locale'

/**
 * Splits the actions between the bar and the menu. The last of the next steps is the main action. If there are too many
 * buttons for one row, only the last two steps stay in the bar.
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
