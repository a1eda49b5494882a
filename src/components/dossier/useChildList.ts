import { computed, markRaw, shallowReactive, watch } from 'vue'
import { textsOf, type Entry, type ListLook } from './childList'
import { fillIn } from '@/components/form/fillIn'
import type { FormQuestion } from '@/components/form/FormSheet.vue'
import { t } from '@/locale'
import { Cancelled, confirm, toast, toastSuccess } from '@/shell/message'
import { copyOf } from '@/utils/copyOf'
import { isStoredAs, layOver } from '@/utils/layOver'
import { reportEdits } from '@/utils/reportEdits'
import { usePagedList, type PageReply } from '@/utils/usePagedList'

type Source<Row> =
  | {
      /** The user's changes survive a reload of the same record, and are dropped for another record. */
      rows: () => Row[] | null | undefined
      /** For a list that is part of a draft: called with all rows after each change. */
      changed?: (rows: Row[]) => void
    }
  /** Loads the rows page by page, from when the list is first drawn. */
  | { load: (page: { current: number; size: number }) => Promise<PageReply<Row>> }

const idOf = (row?: object) => String((row as { id?: unknown } | undefined)?.id ?? '')
const isRow = (row: object) => (other: object) => idOf(other) === idOf(row)
const areOfOneRecord = (now: object[], before: object[]) =>
  !now.length || !before.length || now.some(row => before.some(isRow(row)))

let lastKey = 0

/**
 * The rows that belong to a record, and the user's changes to them until the record is sent. `ChildList` draws it.
 * Changes are kept apart from the loaded rows, so loading a page does not undo them.
 */
export function useChildList<Row extends object>(source: Source<Row>, look: () => ListLook<Row>) {
  const pages = 'load' in source ? usePagedList(source.load) : undefined
  const given = () => ('rows' in source ? source.rows() : pages?.rows)

  const added = shallowReactive<Entry<Row>[]>([])
  /** The edited rows by key. `stored` is the loaded row at the time of the edit. */
  const edits = shallowReactive(new Map<string, { stored?: Row; row: Row }>())
  const gone = shallowReactive(new Map<string, Entry<Row>>())
  if (!pages)
    watch(
      given,
      (now, before) => {
        const isRenewed = !('changed' in source) && now && before && areOfOneRecord(now, before)
        if (!isRenewed) return forget()
        const since = now.filter(row => !before.some(isRow(row)))
        const unsaved = added.filter(({ row }) => !since.some(stored => isStoredAs(row, stored)))
        added.splice(0, Infinity, ...unsaved)
      },
      { flush: 'sync' },
    )
  reportEdits(() => rows(), given)
  function forget() {
    added.length = 0
    edits.clear()
    gone.clear()
  }

  const entries = computed<Entry<Row>[]>(() => {
    const stored = (given() ?? []).map((row, at) => ({ key: idOf(row) || `at ${at}`, row, stored: row }))
    return (look().append ? [...stored, ...added] : [...[...added].reverse(), ...stored])
      .filter(({ key, row }) => row && !gone.has(key))
      .map(entry => ({ ...entry, row: edited(entry) }))
  })
  function edited({ key, row, stored }: Entry<Row>) {
    const edit = edits.get(key)
    return edit ? layOver(edit.stored ?? edit.row, edit.row, stored ?? edit.row) : row
  }
  const rows = () => entries.value.map(({ row }) => row)
  const texts = computed(() => textsOf(look()))

  function done(text: string) {
    if ('rows' in source) source.changed?.(rows())
    toastSuccess(text)
  }

  function question(entry?: Entry<Row>) {
    const { form, parts, fields, blank, complete, prepare = (row: Row) => row } = look()
    const isPartial = entry && entry.row === entry.stored && idOf(entry.row)
    return {
      toast: true,
      ...form,
      parts,
      record: prepare(entry?.row ?? blank?.() ?? ({} as Row)),
      fields: (draft: Row) => fields?.(draft, entry) ?? [],
      load: complete && isPartial ? () => complete(entry.row).then(prepare) : undefined,
    } satisfies Partial<FormQuestion<Row>>
  }

  async function save(row: Row, entry?: Entry<Row>) {
    const others = entries.value.filter(({ key }) => key !== entry?.key)
    const copies = others.map(other => copyOf(other.row))
    const complaint = await look().beforeSave?.(row, copies, entry)
    if (complaint) {
      toast(t(complaint))
      throw new Cancelled()
    }
    return () => {
      others.forEach(({ key, row: before, stored }, at) => {
        if (JSON.stringify(before) !== JSON.stringify(copies[at]))
          edits.set(key, { stored, row: copies[at]! })
      })
      if (entry) edits.set(entry.key, { stored: entry.stored, row: copyOf(row) })
      else added.push({ key: `new ${++lastKey}`, row: copyOf(row) })
    }
  }

  /** Edits a row, or adds one if there is no entry. */
  async function edit(entry?: Entry<Row>) {
    const { addTitle, editTitle, saveNew, tooMany, ...said } = texts.value
    if (!entry && entries.value.length >= (look().max ?? Infinity)) return toast(tooMany)
    // applied only when the sheet has closed with an answer: the user may cancel it while `beforeSave` is running
    let apply!: () => void
    await fillIn({
      ...question(entry),
      title: entry ? editTitle : addTitle,
      confirmText: entry ? said.save : saveNew,
      above: () => entry && look().above?.(entry),
      save: async row => (apply = await save(row, entry)),
    })
    apply()
    done(entry ? said.updated : said.added)
  }

  async function remove(entry: Entry<Row>) {
    const { askTitle, removed } = texts.value
    const ask = look().askOf?.(entries.value.findIndex(({ key }) => key === entry.key) + 1) ?? texts.value.ask
    if (ask) await confirm(ask, { title: askTitle, danger: true })
    await look().beforeRemove?.(entry.row)
    gone.set(entry.key, entry)
    done(removed)
  }

  return markRaw({
    look,
    pages,
    get texts() {
      return texts.value
    },
    get entries() {
      return entries.value
    },
    /** The current rows. Of a paged list, only the pages loaded so far. */
    get rows() {
      return rows()
    },
    /** The ids of stored rows that the user has removed. */
    get removed() {
      return new Set([...gone.values()].map(({ stored }) => idOf(stored)).filter(Boolean))
    },
    get edited() {
      return added.length + edits.size + gone.size > 0
    },
    problem(): string {
      const { check, checkRow } = look()
      const ofRows = () => rows().map((row, at) => checkRow?.(row, at + 1))
      return check?.(rows()) || ofRows().find(Boolean) || ''
    },
    edit,
    remove,
    view: (entry: Entry<Row>) => fillIn({ ...question(entry), title: texts.value.viewTitle, view: true }),
  })
}

export type ChildList<Row extends object> = ReturnType<typeof useChildList<Row>>
