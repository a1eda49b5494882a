/** An application as the form edits it, and what its classes have in common when they read and write it. */
import type { ChangeMembers, MovedStore } from '@/api/beforesaleStoreChange'
import type { StoreModule } from '@/api/beforesaleStore'
import type { Values } from '@/components/store/section'
import { fileAddress, type FileEntry } from '@/utils/fileEntry'
import { listOf } from '@/utils/listOf'

/** Each part of the form is a record of its own, so that none is sent with the `id` of another. */
export interface Draft {
  store: Values
  /** What the class is about: the areas, the new place, the controller, a head. */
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
  ...{ store: {}, change: {}, deposit: {}, supplement: {}, licence: {}, files: {} },
  ...{ platforms: [], warehouses: [], banks: [], controllers: [], fees: [], moves: [] },
})

export type ArchiveSection = StoreModule | 'fees' | 'expressBank'
export type Archive = Partial<Record<ArchiveSection, Values[]>>

/** How a class gets into the form and out of it. */
export interface Mapping {
  read(stored: ChangeMembers): Partial<Draft>
  /** From the present data of the store that was picked; before the pick, from none. */
  start(archive: Archive, store: Values): Partial<Draft>
  /** The members that the class sets. Records are then laid over the stored ones; lists go as they are. */
  build(draft: Draft, stored: ChangeMembers): Partial<Record<keyof ChangeMembers, object>>
}

type Source = object | null | undefined

export const texts = (...names: string[]): Values => Object.fromEntries(names.map(name => [name, '']))

/** The fields of `blank`, each from the first source that has it. */
export const filled = (blank: Values, ...sources: Source[]): Values =>
  Object.fromEntries(
    Object.entries(blank).map(([name, otherwise]) => [
      name,
      sources.reduce<unknown>((found, source) => found ?? (source as Values)?.[name], undefined) ?? otherwise,
    ]),
  )

export const only = (source: Source, ...names: string[]): Values =>
  Object.fromEntries(names.map(name => [name, (source as Values)?.[name] ?? undefined]))

/** Some replies have a single record in the place of a list. */
export const rowsOf = (rows: unknown) =>
  [rows].flat().filter(row => row && typeof row === 'object') as Values[]

export const codesOf = (several: unknown) => listOf<unknown>(several).map(String)
export const joined = (several: unknown) => codesOf(several).join()
export const addressesOf = (files: unknown) =>
  listOf<FileEntry>(files).map(fileAddress).filter(Boolean).join()

/** A list of one row, which keeps what the stored one had besides. */
export const overFirst = (stored: unknown, row: Values) => [{ ...rowsOf(stored)[0], ...row }]

/** Each row keeps what the stored row that it came from had besides. */
export const overOwn = (stored: unknown, rows: Values[]) =>
  rows.map(row => ({ ...rowsOf(stored).find(({ id }) => id && id === row.id), ...row }))

export const attachmentsOf = ({ features }: ChangeMembers) => ({
  attachmentUrl: listOf(features?.attachmentUrl),
})
export const attachmentFeature = ({ files }: Draft) => ({ attachmentUrl: addressesOf(files.attachmentUrl) })
