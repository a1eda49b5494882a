/** The approximate width of a text, in em. */
const widthOf = (text: string) => [...text].reduce((sum, sign) => sum + (sign > '\u2fff' ? 1 : 0.58), 0)

/** The narrowest box for a text, in em: no word breaks, and the text fits on two lines. */
export const leastWidth = (text: string) => Math.max(...text.split(' ').map(widthOf), widthOf(text) / 2 + 1)

/** Longer texts are written in smaller type, where others of their kind stand beside them. */
export const isLong = (text: string) => leastWidth(text) > 6
