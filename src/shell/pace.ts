declare global {
  interface Window {
    /** Shorter times for the journeys, which neither wait nor tap as people do. */
    pace?: Partial<typeof pace>
  }
}

/** How long the app waits for people and for the backend, in milliseconds. */
export const pace = {
  /** Something new at the place of the last tap counts after this time; so does the same tap after its success. */
  secondTap: 500,
  /** The same for a button that submits, and for users who tap on and on. */
  longest: 1000,
  /** After something has moved or popped up, taps are still meant for what was there before. */
  aim: 300,
  /** After this time the backend is done with a call, whether its answer has come or not. */
  answer: 30_000,
  /** The pause between two looks for the result of a write without an answer. */
  look: 3000,
  /** So long after a write, a look without an answer is the last one, because the user is waiting. */
  lastLook: 20_000,
  /** After this time, the loading indicator says that the app is still waiting. */
  slow: 10_000,
}
if (import.meta.env.MODE !== 'production') Object.assign(pace, window.pace)
