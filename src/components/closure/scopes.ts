/** The business scopes that can be closed. */
import type { ClosureHeader } from '@/api/beforesaleCustomerClosure'
import type { StoreClosureApply } from '@/api/beforesaleStoreClosure'
import { listOf } from '@/utils/listOf'
import { sameCode } from '@/utils/sameCode'

/** A list of codes as texts. */
export const toArrayValue = (codes: unknown) => listOf<unknown>(codes).map(String)

/** Keeps only the scopes of the chosen headers. If the headers have no scopes, all are kept. */
export function keptToHeaders(scopes: unknown, headers?: ClosureHeader[] | null) {
  const carried = (headers ?? []).flatMap(one =>
    toArrayValue(one.customerCategoryList ?? one.customerCategory),
  )
  return toArrayValue(scopes).filter(scope => !carried.length || carried.includes(scope))
}

/** The method that needs a successor is the second entry of the dictionary, which does not mark it otherwise. */
const successionPosition = 1
export const needsSuccessor = (method: unknown, methods: { value: unknown }[]) =>
  sameCode(method, methods[successionPosition]?.value)

/**
 * By default, a store that gives up only its service needs no settlement: it keeps selling and keeps its decoration.
 */
export const settlementDefault = (storeScopes: string[], closing: string[]) =>
  storeScopes.includes('1') && storeScopes.includes('2') && closing.join() === '2' ? '0' : '1'

/** Rental and used vehicles can only be closed on their own. */
const lockedScopes = ['3', '4']
export function otherScopesOf({ businessScopeList, closureBusinessScopeList }: StoreClosureApply) {
  const taken = [...toArrayValue(closureBusinessScopeList), ...lockedScopes]
  return toArrayValue(businessScopeList).filter(scope => !taken.includes(scope))
}
