import { alert, toastError } from './message'
import { phoneText } from './texts'

export interface Position {
  latitude: number
  longitude: number
  /** In metres. */
  accuracy: number
}

const problems = { 1: 'locationRefused', 2: 'locationOff', 3: 'locationSlow' } as const

async function askPhone(): Promise<Position> {
  const { coords } = await new Promise<GeolocationPosition>((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(resolve, reject, {
      enableHighAccuracy: true,
      timeout: 15_000,
      maximumAge: 10_000,
    }),
  )
  return { latitude: coords.latitude, longitude: coords.longitude, accuracy: coords.accuracy }
}

// without https the browser refuses, even if the phone allows it
const problemOf = (error: unknown) =>
  window.isSecureContext === false
    ? 'locationInsecure'
    : problems[(error as GeolocationPositionError).code as 1 | 2 | 3]

/** The phone's position (WGS84). On failure it shows a message and throws an error with the same text. */
export async function getLocation(): Promise<Position> {
  try {
    return await askPhone()
  } catch (error) {
    const text = phoneText(problemOf(error) ?? 'locationOff')
    toastError(text)
    throw new Error(text, { cause: error })
  }
}

/** The same without messages: returns the position, or the reason why there is none. */
export const findLocation = (): Promise<Position | 'refused' | 'notObtained' | 'other'> =>
  askPhone().catch((error: unknown) => {
    const problem = problemOf(error)
    return problem === 'locationRefused' ? 'refused' : problem ? 'notObtained' : 'other'
  })

/** A web page cannot open the phone's settings, so this explains what to do there. */
export const explainLocationSettings = () => alert(phoneText('locationRefused'))
