/** Enough of a number for its owner to know it by. */
export const maskPhone = (phone?: string | null) =>
  !phone || phone.length < 7 ? (phone ?? '') : `${phone.slice(0, 3)}****${phone.slice(-4)}`
