/** Codes come as a list, or as one text with commas. */
export const codesOf = (codes: unknown) =>
  String(codes ?? '')
    .split(',')
    .map(code => code.trim())
    .filter(Boolean)
