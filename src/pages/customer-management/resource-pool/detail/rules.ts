import type { Query } from '@/shell/address'

/** `new` is how a store application opens the form: it takes a first interview along. */
export type Mode = 'guest' | 'create' | 'new' | 'edit'

/** A stranger gets the guest's form whatever the address says, and so never asks for a record. */
export function modeOf({ mode, id }: Query, hasToken: boolean): Mode {
  if (!hasToken || mode === 'guest') return 'guest'
  if (id) return 'edit'
  return mode === 'create' ? 'create' : 'new'
}

/** What step 1 asks for, and the other steps follow. */
export interface Intention {
  /** "1" merchant, "2" store. */
  resourceType: string
  /** "1" agency, "2" service, "3" rental, "4" used vehicles. */
  businessScopeList: string[]
}

/** A store that wants service without agency is not asked for its brands. */
export const isStep3Disabled = ({ resourceType, businessScopeList: scopes }: Intention) =>
  resourceType === '2' && scopes.includes('2') && !scopes.includes('1')

const premises = ['storeLocationLevel', 'storeArea', 'isOwnStore', 'leaseExpirationDate'] as const
const service = ['nearbySalesStoresCount', 'isRoadAssistance', 'isZentrikAfterSalesExperience'] as const
const agency = ['accountBalance', 'agentWarehouseArea'] as const
const businessFields = [...agency, 'startupFunds', 'sparePartsArea', ...premises, ...service] as const

export type BusinessField = (typeof businessFields)[number]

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

/** Which posts a team is made of; none without a resource type. */
export function postQuery({ resourceType, businessScopeList }: Intention) {
  const categories = categoriesOf[resourceType]
  const ranges = new Set(businessScopeList.flatMap(scope => rangeOf[scope] ?? []))
  return categories ? { serviceRange: [...ranges].join() || '1,2', categories } : undefined
}
