/** Hides the middle of a phone number; its owner still recognises it. */
export const maskPhone = (phone?: string | null) =>
  !phone || phone.length < 7 ? (phone ?? '') : `${phone.slice(0, 3)}****${phone.slice(-4)}`
