/** The draft of an application, and the helpers that its classes share. */
import type { ChangeMembers, MovedStore } from '@/api/beforesaleStoreChange'
import type { StoreModule } from '@/api/beforesaleStore'
import type { Values } from '@/components/store/section'
import { fileAddress, type FileEntry } from '@/utils/fileEntry'
import { listOf } from '@/utils/listOf'

/** Each part of the form is a separate record, so that none is sent with the `id` of another. */
export interface Draft {
  store: Values
  /** The subject of the change: areas, new location, controller or head. */
  change: Values
  deposit: Values
  supplement: Values
  licence: Values
  files: Values
  platforms: Values[]
  warehouses: Values[]
  banks: Values[]
  controllers: Values[]
  fees: Values[]
  moves: MovedStore[]
}

export const emptyDraft = (): Draft => ({
  store: {},
  change: {},
  deposit: {},
  supplement: {},
  licence: {},
  files: {},
  platforms: [],
  warehouses: [],
  banks: [],
  controllers: [],
  fees: [],
  moves: [],
})

export type ArchiveSection = StoreModule | 'expressBank'
export type Archive = Partial<Record<ArchiveSection | 'fees', Values[]>>

/** Converts a class of change between the stored record and the form. */
export interface Mapping {
  read(stored: ChangeMembers): Partial<Draft>
  /** The initial form for the chosen store. Before a store has been chosen, both arguments are empty. */
  start(archive: Archive, store: Values): Partial<Draft>
  /** The parts of the record that this class sets. Objects are merged into the stored ones; lists replace them. */
  build(draft: Draft, stored: ChangeMembers): Partial<Record<keyof ChangeMembers, object>>
}

type Source = object | null | undefined

export const texts = (...names: string[]): Values => Object.fromEntries(names.map(name => [name, '']))

/** A record with the fields of `blank`, each from the first source that has it. */
export const filled = (blank: Values, ...sources: Source[]): Values =>
  Object.fromEntries(
    Object.entries(blank).map(([name, otherwise]) => [
      name,
      sources.reduce<unknown>((found, source) => found ?? (source as Values)?.[name], undefined) ?? otherwise,
    ]),
  )

export const only = (source: Source, ...names: string[]): Values =>
  Object.fromEntries(names.map(name => [name, (source as Values)?.[name] ?? undefined]))

/** A list of rows. Some replies have a single record instead of a list. */
export const rowsOf = (rows: unknown) =>
  [rows].flat().filter(row => row && typeof row === 'object') as Values[]

export const codesOf = (several: unknown) => listOf<unknown>(several).map(String)
export const joined = (several: unknown) => codesOf(several).join()
export const addressesOf = (files: unknown) =>
  listOf<FileEntry>(files).map(fileAddress).filter(Boolean).join()

/** A list with one row. It keeps other fields of the stored row. */
export const overFirst = (stored: unknown, row: Values) => [{ ...rowsOf(stored)[0], ...row }]

/** The rows as they are sent. Each keeps the other fields of its stored row. */
export const overOwn = (stored: unknown, rows: Values[], sent: (row: Values, own?: Values) => Values) =>
  rows.map(row => {
    const own = rowsOf(stored).find(({ id }) => id && id === row.id)
    return { ...own, ...sent(row, own) }
  })

export const attachmentsOf = ({ features }: ChangeMembers) => ({
  attachmentUrl: listOf(features?.attachmentUrl),
})
export const attachmentFeature = ({ files }: Draft) => ({ attachmentUrl: addressesOf(files.attachmentUrl) })
