import { emitEvent, onEvent } from '@/shell/events'
import { onShow, usePageShown } from '@/shell/page'

const event = 'order-changed'

/** An order was placed, signed for, saved or paid. The page that did it knows; those below it are out of date. */
export const tellOrderChanged = () => emitEvent(event)

/** Renews a page that lay covered while an order changed, as soon as the user sees it again. */
export function onOrderChanged(renew: () => unknown) {
  const shown = usePageShown()
  let isOutdated = false
  onEvent(event, () => void (isOutdated ||= !shown.value))
  onShow(() => {
    if (isOutdated) void renew()
    isOutdated = false
  })
}
