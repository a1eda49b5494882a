import type { Query } from '@/shell/address'

/** `new`: opened from a store application for the person checked there, and includes the first interview. */
export type Mode = 'guest' | 'create' | 'new' | 'edit'

/** Without a sign-in, the form is always the guest's, whatever the address says, so it never loads a record. */
export function modeOf({ mode, id }: Query, hasToken: boolean): Mode {
  if (!hasToken || mode === 'guest') return 'guest'
  if (id) return 'edit'
  return mode === 'create' ? 'create' : 'new'
}

/** The choices of step 1. The other steps depend on them. */
export interface Intention {
  /** "1" merchant, "2" store. */
  resourceType: string
  /** "1" agency, "2" service, "3" rental, "4" used vehicles. */
  businessScopeList: string[]
}

/** A store that offers service but no sales does not have to enter its brands. */
export const isStep3Disabled = ({ resourceType, businessScopeList: scopes }: Intention) =>
  resourceType === '2' && scopes.includes('2') && !scopes.includes('1')

const premises = ['storeLocationLevel', 'storeArea', 'isOwnStore', 'leaseExpirationDate'] as const
const service = ['nearbySalesStoresCount', 'isRoadAssistance', 'isZentrikAfterSalesExperience'] as const
const agency = ['accountBalance', 'agentWarehouseArea'] as const
const businessFields = [...agency, 'startupFunds', 'sparePartsArea', ...premises, ...service] as const

type BusinessField = (typeof businessFields)[number]

export function shownBusinessFields({
  resourceType,
  businessScopeList: scopes,
}: Intention): readonly BusinessField[] {
  if (resourceType === '1') return scopes.join() === '1' ? agency : [...agency, 'sparePartsArea']
  if (resourceType !== '2') return businessFields
  const [sells, serves] = [scopes.includes('1'), scopes.includes('2')]
  if (sells && !serves) return ['startupFunds', ...premises]
  return [serves && !sells ? 'sparePartsArea' : 'startupFunds', ...premises, ...service]
}

const categoriesOf: Record<string, string> = { 1: '2,3', 2: '3' }
const rangeOf: Record<string, string> = { 1: '1', 2: '2', 3: '1', 4: '1' }

/** The query for the possible posts in a team. Undefined without a resource type. */
export function postQuery({ resourceType, businessScopeList }: Intention) {
  const categories = categoriesOf[resourceType]
  const ranges = new Set(businessScopeList.flatMap(scope => rangeOf[scope] ?? []))
  return categories ? { serviceRange: [...ranges].join() || '1,2', categories } : undefined
}
