import { reactive, watch, type Ref } from 'vue'
import { askOnce } from './askOnce'
import { lateText, type Offer } from './late'
import { fetchRegionChildren, type Region, type RegionItem } from '@/api/system'
import { quietly, type RequestError } from '@/signin/failure'
import { needed } from '@/signin/reply'

export type { Region }
export type RegionLevel = 'province' | 'city' | 'county'
export const regionLevels: RegionLevel[] = ['province', 'city', 'county']
export const regionFields = regionLevels.flatMap(level => [level, `${level}Name`] as const)

const known = new Map<string, Promise<RegionItem[]>>()

/** Loads each region once. A failed one is loaded again. */
function childrenOf(code: string) {
  const list =
    known.get(code) ??
    fetchRegionChildren(code).then(({ data }) => needed(data).filter(item => item.code && item.name))
  known.set(code, list)
  list.catch(() => known.delete(code))
  return list
}

const placesOf = askOnce(childrenOf)

/** The places in a region ("CN" for the provinces) as options. Empty until they have loaded. */
export function placesIn(parent?: string | null): Offer<{ value: string; label: string }> {
  if (!parent) return { rows: [] }
  const places = placesOf(parent)
  return places
    ? { rows: places.map(({ code, name }) => ({ value: code, label: name })) }
    : placesOf.late(parent)
}

/** Replaces names by codes, since some records have a name in the field for the code. An unknown name stays. */
export async function withRegionCodes<T extends { [Level in RegionLevel]?: string | null }>(record: T) {
  const coded = { ...record }
  for (const level of regionLevels) {
    const parent = parentOf(level, coded as Region)
    if (!parent || /^\d*$/.test(coded[level] ?? '')) continue
    const place = (await childrenOf(parent).catch(quietly))?.find(({ name }) => name === coded[level])
    if (place) Object.assign(coded, { [level]: place.code })
  }
  return coded
}

const parentOf = (level: RegionLevel, { province, city }: Region) =>
  level === 'province' ? 'CN' : level === 'city' ? province : city

/** The names of a region's levels. Names that the record lacks are looked up. */
export function regionNames(region: Region): Offer<string> {
  const levels = regionLevels.filter(level => region[level] || region[`${level}Name`])
  // all at once, not one after the other
  const places = levels.map(level => placesIn(region[`${level}Name`] ? '' : parentOf(level, region)))
  const late = places.find(one => one.late)?.late
  if (late) return { rows: [], late }
  const rows = levels.map((level, at) => {
    const code = String(region[level])
    return region[`${level}Name`] || (places[at]!.rows.find(({ value }) => value === code)?.label ?? code)
  })
  return { rows }
}

/** A region as text. */
export function regionText(region: Region) {
  const { rows, late } = regionNames(region)
  return lateText(late) || rows.join(' / ')
}

interface Level {
  options: { value: string; label: string }[]
  state: 'loading' | 'ready' | 'failed'
}

/**
 * The options for each level of a region, according to the record's values. A choice is written into the record, and
 * clears the levels below.
 */
export function useRegionCascade(region: Ref<Region>) {
  const levels = reactive<Record<RegionLevel, Level>>({
    province: { options: [], state: 'loading' },
    city: { options: [], state: 'ready' },
    county: { options: [], state: 'ready' },
  })
  async function load(level: RegionLevel) {
    const parent = parentOf(level, region.value)
    levels[level] = { options: [], state: parent ? 'loading' : 'ready' }
    if (!parent) return
    const found = await childrenOf(String(parent)).catch((error: RequestError) => {
      quietly(error)
      // null instead of an empty list, for one of the few cities without counties
      return level === 'county' && error.code === 200 ? [] : undefined
    })
    if (parent !== parentOf(level, region.value)) return
    levels[level] = {
      options: found?.map(({ code, name }) => ({ value: code, label: name })) ?? [],
      state: found ? 'ready' : 'failed',
    }
    // older records have only codes
    const name = nameOf(level, region.value[level])
    if (name && !region.value[`${level}Name`]) region.value[`${level}Name`] = name
  }
  for (const level of regionLevels)
    watch(
      () => parentOf(level, region.value),
      () => load(level),
      { immediate: true },
    )

  const nameOf = (level: RegionLevel, code?: string) =>
    levels[level].options.find(option => option.value === String(code))?.label

  function choose(level: RegionLevel, code: string) {
    const chosen: Region = { [level]: code, [`${level}Name`]: nameOf(level, code) ?? '' }
    for (const lower of regionLevels.slice(regionLevels.indexOf(level) + 1)) {
      chosen[lower] = ''
      chosen[`${lower}Name`] = ''
    }
    Object.assign(region.value, chosen)
  }

  return { levels, choose, retry: load }
}
