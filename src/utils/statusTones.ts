/** What a status means to its reader, and its colours. The tables of status codes name one of these for each code. */
export const statusTones = {
  /** Somebody has to act. */
  waiting: 'warning',
  /** It goes on by itself: under review, on its way. */
  moving: 'info',
  done: 'success',
  refused: 'danger',
  /** Nothing more will happen: cancelled, withdrawn, expired. */
  over: 'plain',
} as const

export type StatusTone = keyof typeof statusTones
