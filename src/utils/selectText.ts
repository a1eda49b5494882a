/**
 * For `@focus`: selects the text, so that typing replaces it. An iPhone places its caret after the tap's last event, and
 * would take the selection away.
 */
export function selectText({ target }: FocusEvent) {
  const field = target as HTMLInputElement
  field.select()
  const signal = AbortSignal.timeout(1000)
  // not the click, which does not come if the page has moved with the focus
  field.addEventListener('mouseup', () => setTimeout(() => field.select()), { once: true, signal })
}
