/** A rule for a quantity. The first check that fails decides, so their order matters. */
export interface QuantityCheck {
  /** `text` is the typed text; undefined for a change by a button. */
  fails: (quantity: number, text?: string) => boolean
  /** The quantity that replaces a typed one. */
  instead: (quantity: number) => number
  /** The button that the check can block. The other button always leads back into the allowed range. */
  button?: 'minus' | 'plus'
  /**
   * The message when the check fails. If it is empty, the button is disabled, and a typed quantity is corrected
   * silently.
   */
  message: string
  /** Shows the message as a note, not as an error. */
  note?: boolean
}

export const atLeast = (least: number, message = ''): QuantityCheck => ({
  // not `<`, so that NaN fails too
  fails: quantity => !(quantity >= least),
  instead: () => least,
  button: 'minus',
  message,
})

export const atMost = (most: number, message = ''): QuantityCheck => ({
  fails: quantity => quantity > most,
  instead: () => most,
  button: 'plus',
  message,
})

export const isNumber = (message = ''): QuantityCheck => ({
  fails: (quantity, text) => Number.isNaN(quantity) || text?.trim() === '',
  instead: () => 1,
  message,
})

export const isWhole = (message = ''): QuantityCheck => ({
  fails: quantity => !Number.isInteger(quantity),
  instead: Math.floor,
  message,
  note: true,
})

/** A whole number within these limits. Any other input is corrected silently. */
export const wholeBetween = (least = 0, most = 99999) => [atLeast(least), atMost(most), isWhole()]
