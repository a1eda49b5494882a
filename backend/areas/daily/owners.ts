import { people, type Department, type User } from '../../world/people'

/** A store has its own records, a merchant those of its stores, and the maker's staff all. */
export const isWithin = ({ kind, department }: User, owner: Department) =>
  kind === 'maker' || owner.code === department.code || owner.merchant?.code === department.code

export const personOf = (account: string) => people.find(one => one.account === account)!
