import { onBeforeUnmount } from 'vue'
import { geocodeAddress, type LicenceCommon } from '@/api/beforesaleStore'
import { dataOf } from '@/signin/reply'
import { RequestError } from '@/signin/request'
import { usePending } from '@/utils/usePending'

type Place = Pick<LicenceCommon, 'actualBusinessAddress' | 'longitude' | 'latitude'>

/**
 * Keeps a record's coordinates in step with its address; the last address counts. An address that is empty or unknown
 * takes those of the former one away. A failed look-up does not, and says nothing.
 */
export function useGeocoding(pause = 1000) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let latest: (() => Promise<void>) | undefined

  async function locate(place: Place, stillCounts: () => boolean) {
    const address = place.actualBusinessAddress
    try {
      const found = address?.trim() ? dataOf(await geocodeAddress({ address })) : null
      const [longitude, latitude] = [found?.lng || found?.longitude, found?.lat || found?.latitude]
      if (!stillCounts()) return
      Object.assign(place, longitude && latitude ? { longitude, latitude } : { longitude: '', latitude: '' })
    } catch (error) {
      if (!(error instanceof RequestError)) throw error
      error.claim()
    }
  }

  /** The address has changed, or is about to. */
  function follow(place: Place, wait = pause) {
    clearTimeout(timer)
    let lookup: Promise<void> | undefined
    const run = () => (lookup ??= locate(place, () => latest === run))
    latest = run
    timer = setTimeout(run, wait)
  }

  /** Cuts the pause short and waits for the answer. The page's submit does so by itself; a sheet's save has to. */
  const settled = async () => latest?.()

  usePending(settled)
  onBeforeUnmount(() => clearTimeout(timer))
  return { follow, settled }
}

export type Geocoding = ReturnType<typeof useGeocoding>
