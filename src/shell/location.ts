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

// over plain http the browser refuses by itself, whatever the phone allows
const problemOf = (error: unknown) =>
  window.isSecureContext === false
    ? 'locationInsecure'
    : problems[(error as GeolocationPositionError).code as 1 | 2 | 3]

/** Where the phone is (WGS84). What goes wrong is told to the user here, and thrown with the same words. */
export async function getLocation(): Promise<Position> {
  try {
    return await askPhone()
  } catch (error) {
    const text = phoneText(problemOf(error) ?? 'locationOff')
    toastError(text)
    throw new Error(text, { cause: error })
  }
}

/** The same for a caller with words of its own, or none: it gives the position, or why there is none. */
export const findLocation = (): Promise<Position | 'refused' | 'notObtained' | 'other'> =>
  askPhone().catch((error: unknown) => {
    const problem = problemOf(error)
    return problem === 'locationRefused' ? 'refused' : problem ? 'notObtained' : 'other'
  })

/** A web page cannot open the phone's settings, so it says what to do there. */
export const explainLocationSettings = () => alert(phoneText('locationRefused'))
