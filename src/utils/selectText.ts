/**
 * For `@focus`: selects the text, so that typing replaces it. An iPhone places its caret after the tap's last event, and
 * would take the selection away.
 */
export function selectText({ target }: FocusEvent) {
  const field = target as HTMLInputElement
  field.select()
  const signal = AbortSignal.timeout(1000)
  field.addEventListener('click', () => setTimeout(() => field.select()), { once: true, signal })
}
