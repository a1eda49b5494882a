/** Which business scopes may close. */
import type { ClosureHeader } from '@/api/beforesaleCustomerClosure'
import type { StoreClosureApply } from '@/api/beforesaleStoreClosure'
import { listOf } from '@/utils/listOf'
import { sameCode } from '@/utils/sameCode'

/** Codes as a list of texts, however they came. */
export const toArrayValue = (codes: unknown) => listOf<unknown>(codes).map(String)

/** A customer closes only what the chosen headers carry; headers that carry nothing allow everything. */
export function keptToHeaders(scopes: unknown, headers?: ClosureHeader[] | null) {
  const carried = (headers ?? []).flatMap(one =>
    toArrayValue(one.customerCategoryList ?? one.customerCategory),
  )
  return toArrayValue(scopes).filter(scope => !carried.length || carried.includes(scope))
}

/** The dictionary has no mark for the method that hands the business to a successor: it is the second entry. */
const successionPosition = 1
export const needsSuccessor = (method: unknown, methods: { value: unknown }[]) =>
  sameCode(method, methods[successionPosition]?.value)

/** A store that keeps selling and gives up only its service keeps its decoration: nothing is settled. */
export const settlementDefault = (storeScopes: string[], closing: string[]) =>
  storeScopes.includes('1') && storeScopes.includes('2') && closing.join() === '2' ? '0' : '1'

/** Rental and used vehicles never close along with another scope. */
const lockedScopes = ['3', '4']
export function otherScopesOf({ businessScopeList, closureBusinessScopeList }: StoreClosureApply) {
  const taken = [...toArrayValue(closureBusinessScopeList), ...lockedScopes]
  return toArrayValue(businessScopeList).filter(scope => !taken.includes(scope))
}
