import { watch } from 'vue'
import { onHide } from '@/shell/page'
import { removeStorage, writeStorage } from '@/shell/storage'
import { copyOf } from '@/utils/copyOf'
import { useAfterPause } from '@/utils/useAfterPause'

export interface DraftOptions {
  /** The name of the storage entry. */
  key: string
  /** A stored draft with another version is ignored. */
  version: number
  /** While false, nothing is stored. */
  allowed?: () => boolean
}

/** Steps are numbered from 1. */
export interface Progress<Records> {
  records: Records
  currentStep: number
  maxReachedStep: number
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && !!value && !Array.isArray(value)

/** The wizard's progress from a stored draft. Missing or unreadable parts get their initial values. */
export function restoreDraft<Records extends Record<string, object>>(
  entry: unknown,
  blank: Records,
  version: number,
): Progress<Records> {
  const stored = isRecord(entry) && (entry.version ?? version) === version ? entry : {}
  const records = Object.entries(blank).map(([name, record]) => {
    const kept = stored[name]
    return [name, isRecord(kept) ? { ...record, ...kept } : record]
  })
  const within = (step: unknown, last: number) =>
    typeof step === 'number' ? Math.min(Math.max(Math.trunc(step), 1), last) : 1
  const maxReachedStep = within(stored.maxReachedStep, records.length)
  return {
    records: Object.fromEntries(records) as Records,
    currentStep: within(stored.currentStep, maxReachedStep),
    maxReachedStep,
  }
}

/** Stores the progress whenever the user pauses, and when the page is left. */
export function useStoredDraft(progress: Progress<object>, { key, version, allowed }: DraftOptions) {
  let isCleared = false

  const { restart, flush } = useAfterPause(
    () => {
      if (isCleared || allowed?.() === false) return
      const { records, ...steps } = copyOf(progress)
      writeStorage(key, { version, timestamp: Date.now(), ...steps, ...records })
    },
    () => 500,
  )
  // synchronous, so that `flush` right after a change stores it
  watch(progress, restart, { flush: 'sync' })
  // a phone may end the app while its camera is open
  onHide(flush)

  function clear() {
    isCleared = true
    removeStorage(key)
  }
  return { flush, clear }
}
