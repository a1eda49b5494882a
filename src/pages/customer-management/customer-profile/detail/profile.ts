import type { CustomerFlow, CustomerProfile } from '@/api/beforesaleCustomer'
import type { ChangeData } from '@/api/changeRecord'
import type { Comparison } from '@/components/dossier/overlay'
import type { useDict } from '@/utils/useDict'
import type { Base } from './baseRecord'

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
