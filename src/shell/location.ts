import { toastError } from './message'
import { say } from './texts'

export interface Position {
  latitude: number
  longitude: number
  /** In metres. */
  accuracy: number
}

const problems = { 1: 'locationRefused', 2: 'locationOff', 3: 'locationSlow' } as const

/** Where the phone is (WGS84). What goes wrong is told to the user here, and thrown with the same words. */
export async function getLocation(): Promise<Position> {
  try {
    const { coords } = await new Promise<GeolocationPosition>((resolve, reject) =>
      navigator.geolocation.getCurrentPosition(resolve, reject, {
        enableHighAccuracy: true,
        timeout: 15_000,
        maximumAge: 10_000,
      }),
    )
    return { latitude: coords.latitude, longitude: coords.longitude, accuracy: coords.accuracy }
  } catch (error) {
    const problem = problems[(error as GeolocationPositionError).code as 1 | 2 | 3] ?? 'locationOff'
    // over plain http the browser refuses by itself, whatever the phone allows
    const text = say(window.isSecureContext === false ? 'locationInsecure' : problem)
    toastError(text)
    throw new Error(text, { cause: error })
  }
}
