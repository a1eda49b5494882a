import { onBeforeUnmount } from 'vue'
import { geocodeAddress, type LicenceCommon } from '@/api/beforesaleStore'
import { quietly } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import { usePending } from '@/utils/usePending'

type Place = Pick<LicenceCommon, 'actualBusinessAddress' | 'longitude' | 'latitude'>

/**
 * Updates a record's coordinates when its address changes. Only the last address counts. If the address is empty or
 * unknown, the coordinates are cleared. If the look-up fails, they stay, without a message. `fill` writes them.
 */
export function useGeocoding(pause = 1000, fill: (place: Place, found: Place) => unknown = Object.assign) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let latest: (() => Promise<void>) | undefined

  async function locate(place: Place, stillCounts: () => boolean) {
    const address = place.actualBusinessAddress
    try {
      const found = address?.trim() ? dataOf(await geocodeAddress({ address })) : null
      const [longitude, latitude] = [found?.lng || found?.longitude, found?.lat || found?.latitude]
      if (!stillCounts()) return
      fill(place, longitude && latitude ? { longitude, latitude } : { longitude: '', latitude: '' })
    } catch (error) {
      quietly(error)
      return 'failed'
    }
  }

  /** Call it when the address changes. */
  function follow(place: Place, wait = pause) {
    clearTimeout(timer)
    let lookup: Promise<void> | undefined
    // after a failure, saving looks the address up again: the coordinates on the screen may be those of the former one
    const run = () =>
      (lookup ??= locate(place, () => latest === run).then(end => {
        if (end === 'failed') lookup = undefined
      }))
    latest = run
    timer = setTimeout(run, wait)
  }

  /** Runs the look-up at once and waits for it. A page's submit does this by itself; a sheet has to call it. */
  const settled = async () => latest?.()

  usePending(settled)
  onBeforeUnmount(() => clearTimeout(timer))
  return { follow, settled }
}

export type Geocoding = ReturnType<typeof useGeocoding>
