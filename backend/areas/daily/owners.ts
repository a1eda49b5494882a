import { people, type Department, type User } from '../../world/people'

/**
 * Whether the user can see the owner's records: a store its own, a merchant those of its stores, and the maker's staff
 * all.
 */
export const isWithin = ({ kind, department }: User, owner: Department) =>
  kind === 'maker' || owner.code === department.code || owner.merchant?.code === department.code

export const personOf = (account: string) => people.find(one => one.account === account)!
