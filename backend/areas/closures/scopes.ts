/** A list of codes, from a list or a text with commas. */
export const codesOf = (codes: unknown) =>
  String(codes ?? '')
    .split(',')
    .map(code => code.trim())
    .filter(Boolean)
