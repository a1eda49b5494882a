import { emitEvent, onEvent } from '@/shell/events'
import { onShow, usePageShown } from '@/shell/page'

const event = 'order-changed'

/** An order was placed, signed for, saved or paid. The page that did it knows; those below it are out of date. */
export const tellOrderChanged = () => emitEvent(event)

/**
 * Renews a page when an order changed: as soon as the user sees it again, or at once for those who went back before
 * the change was through.
 */
export function onOrderChanged(renew: () => unknown) {
  const shown = usePageShown()
  let isOutdated = false
  onEvent(event, () => void (shown.value ? renew() : (isOutdated = true)))
  onShow(() => {
    if (isOutdated) void renew()
    isOutdated = false
  })
}
