/**
 * Dashes, blanks and invisible characters in a copied number. Users paste "+86 138-0000-0004", which would be longer
 * than the field allows.
 */
const spacing = /[\s\p{Pd}\p{Cf}\u2212]/gu
const countryCode = /^(?:\+|00)86|^86(?=1\d{10}$)/

/** Reduces a pasted phone or identity number to its digits and letters. */
export const plainNumber = (pasted: string) =>
  pasted.normalize('NFKC').replace(spacing, '').replace(countryCode, '')

/**
 * Shortens a text to `most` characters by cutting what was just entered before the caret, and not the end of the field.
 * Returns the new place of the caret too.
 */
export function cutEntered(text: string, caret: number, most: number) {
  const surplus = Math.max(0, text.length - most)
  const end = Math.max(caret, surplus)
  return { text: text.slice(0, end - surplus) + text.slice(end), caret: end - surplus }
}

/** Reduces a pasted code or quantity to its visible characters. */
export const withoutBlanks = (pasted: string) => pasted.normalize('NFKC').replace(/[\s\p{Cf}]/gu, '')
