/** The meaning of a status, and its colour. The tables of status codes use these names. */
export const statusTones = {
  /** Somebody has to act. */
  waiting: 'warning',
  /** In progress, without anybody here having to act: under review, on its way. */
  moving: 'info',
  done: 'success',
  refused: 'danger',
  /** Ended without a result: cancelled, withdrawn, expired. */
  over: 'plain',
} as const

export type StatusTone = keyof typeof statusTones
