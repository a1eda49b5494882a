import type { CustomerFlow, CustomerProfile } from '@/api/beforesaleCustomer'
import type { ChangeData } from '@/api/changeRecord'
import type { Comparison } from '@/components/dossier/overlay'
import type { useDict } from '@/utils/useDict'
import type { Base } from './baseRecord'

export interface Loaded {
  /** The stored profile, or the profile after the change. */
  record: CustomerProfile | CustomerFlow
  changes?: ChangeData
  base: Comparison<Base>
}

/** The data that every section needs. */
export interface Profile {
  /** Shows a change for approval, not the profile itself. */
  isChange: boolean
  mode: string
  inApproval: boolean
  /** Undefined until the profile has loaded; null for a new customer. */
  loaded: () => Loaded | null | undefined
  dict: ReturnType<typeof useDict>
}

export const idOf = ({ loaded }: Profile) => String(loaded()?.record.id ?? '')
