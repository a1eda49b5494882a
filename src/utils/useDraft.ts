import { ref, watch, type Ref } from 'vue'
import { copyOf } from './copyOf'
import { layOver } from './layOver'
import { fillFields, reportEdits } from './reportEdits'

export type Draft<T> = Ref<T> & {
  /** Whether the user has changed anything. */
  readonly edited: boolean
  /** The initial values, before the user's changes. */
  readonly given: T
  /**
   * Call it after a save, if the page stays open: what was sent is the stored record now. `content` says what that was,
   * if the user can go on typing during the save.
   */
  sent(content?: T): void
  /**
   * Fills in what the app has found out itself, so it does not count as the user's input. Other fields of a part of the
   * record stay as they are.
   */
  fillIn(found: { [Name in keyof T]?: Partial<T[Name]> }): void
}

const isThere = (loaded: unknown) => loaded !== undefined && loaded !== null

/**
 * What the user fills in: a copy of `source`, such as a loaded record or the initial values of a new one. The page or
 * sheet asks before closing it would lose the user's changes.
 *
 * Only `source` and `takes` reset it, so nothing on one tab can undo edits on another. When the source changes, the
 * user's edits are merged into it. Once `takes` is false, they are dropped: a page that can only be read would show them
 * as if they were stored. `fill` also runs before the record has loaded, without data.
 */
export function useDraft<T>(source: () => T): Draft<T>
export function useDraft<Source, T>(
  source: () => Source,
  fill: (loaded: Source) => T,
  takes?: () => unknown,
): Draft<T>
export function useDraft<Source, T>(
  source: () => Source,
  fill = (loaded: Source) => loaded as unknown as T,
  takes: () => unknown = () => true,
) {
  const draft = ref() as Ref<T>
  /** The values without the user's changes, until the source changes or `sent` replaces them. */
  let filled = ''
  watch(
    // `takes` may depend on data that loads later, such as the order that a line belongs to
    [source, () => !!takes()] as const,
    ([loaded, isOpen], [before]) => {
      const now = copyOf(fill(loaded))
      const isRenewed = filled && isThere(before) && isThere(loaded) && isOpen
      draft.value = isRenewed ? layOver(JSON.parse(filled) as T, copyOf(draft.value), now) : now
      filled = JSON.stringify(now)
    },
    { immediate: true, flush: 'sync' },
  )
  const given = () => JSON.parse(filled) as T
  const edits = reportEdits(() => draft.value, given)
  return Object.defineProperties(draft, {
    edited: { get: edits.isEdited },
    given: { get: given },
    sent: {
      value(content = draft.value) {
        filled = JSON.stringify(content)
        edits.begin(content)
      },
    },
    fillIn: {
      value(found: object) {
        fillFields(draft.value as object, found)
        edits.ignore(found)
      },
    },
  }) as Draft<T>
}
