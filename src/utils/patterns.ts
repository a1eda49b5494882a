/** A mobile number of mainland China. */
export const phonePattern = /^1[3-9]\d{9}$/

/**
 * A resident's identity card: place, day of birth, serial number and check character. The check character is not
 * verified.
 */
export const idCardPattern = /^[1-9]\d{5}(18|19|20)\d\d(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dXx]$/

export const emailPattern = /^[\w.%+-]+@[A-Za-z\d.-]+\.[A-Za-z]{2,}$/
