import type { CustomerFlow, CustomerProfile } from '@/api/beforesaleCustomer'
import type { ChangeData } from '@/api/changeRecord'
import type { Comparison } from '@/components/dossier/overlay'
import type { useDict } from '@/utils/useDict'
import type { Base } from './base'

export interface Loaded {
  /** The profile as it is stored, or as a change leaves it. */
  record: CustomerProfile | CustomerFlow
  changes?: ChangeData
  base: Comparison<Base>
}

/** What each section is built from. */
export interface Profile {
  /** The approval form of a change, and not the profile itself. */
  isChange: boolean
  mode: string
  inApproval: boolean
  /** Nothing until the profile has loaded, and for a new customer. */
  loaded: () => Loaded | null | undefined
  dict: ReturnType<typeof useDict>
}

export const idOf = ({ loaded }: Profile) => String(loaded()?.record.id ?? '')

/** A time of the backend's, without its "T", its fractions and its zone. */
export const stamp = <T>(time: T) => (typeof time === 'string' ? time.replace('T', ' ').slice(0, 19) : time)

/** The record with every field of `blank`, each from the first of its names that has a value. */
export function filled<T extends object>(
  blank: T,
  record: object | null | undefined,
  aliases: Partial<Record<keyof T, string[]>> = {},
) {
  const values = (record ?? {}) as Record<string, unknown>
  const fields = Object.entries(blank).map(([name, empty]) => {
    const given = [name, ...(aliases[name as keyof T] ?? [])].map(alias => values[alias])
    return [name, given.find(value => (value ?? '') !== '') ?? empty]
  })
  return Object.fromEntries(fields) as T
}

/** A record of empty texts. */
export const blanks = <Name extends string>(...names: Name[]) =>
  Object.fromEntries(names.map(name => [name, ''])) as Record<Name, string>
