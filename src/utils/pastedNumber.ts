/**
 * Dashes, blanks and the unseen marks that messengers put around a number. People paste "+86 138-0000-0004", and a
 * field's limit would cut off its end.
 */
const spacing = /[\s\p{Pd}\p{Cf}\u2212]/gu
const countryCode = /^(?:\+|00)86|^86(?=1\d{10}$)/

/** A phone or identity number as it is stored. */
export const plainNumber = (pasted: string) =>
  pasted.normalize('NFKC').replace(spacing, '').replace(countryCode, '')
