/** What a quantity box holds a quantity to. The first check that fails decides, so their order matters. */
export interface QuantityCheck {
  /** `text`: what was typed, where the quantity does not come from a button. */
  fails: (quantity: number, text?: string) => boolean
  /** What a typed quantity becomes instead. */
  instead: (quantity: number) => number
  /** The button that the check can refuse. The other button moves the quantity back towards the allowed range. */
  button?: 'minus' | 'plus'
  /** Said when it fails. Empty: the button cannot be pressed, and what was typed is put right in silence. */
  message: string
  /** Only a note: nothing was wrong. */
  note?: boolean
}

export const atLeast = (least: number, message = ''): QuantityCheck => ({
  // written with `!`, so that NaN fails too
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

/** A whole number within these bounds; whatever else is typed is put right in silence. */
export const wholeBetween = (least = 0, most = 99999) => [atLeast(least), atMost(most), isWhole()]
