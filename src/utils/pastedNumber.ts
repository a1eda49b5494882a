/**
 * Dashes, blanks and invisible characters in a copied number. Users paste "+86 138-0000-0004", which would be longer
 * than the field allows.
 */
const spacing = /[\s\p{Pd}\p{Cf}\u2212]/gu
const countryCode = /^(?:\+|00)86|^86(?=1\d{10}$)/

/** Reduces a pasted phone or identity number to its digits and letters. */
export const plainNumber = (pasted: string) =>
  pasted.normalize('NFKC').replace(spacing, '').replace(countryCode, '')

/** Reduces a pasted code or quantity to its visible characters. */
export const withoutBlanks = (pasted: string) => pasted.normalize('NFKC').replace(/[\s\p{Cf}]/gu, '')
