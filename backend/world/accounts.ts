import { fail } from '../kit/calls'
import { Collection } from '../kit/collection'
import { avatar } from '../kit/pictures'
import { failAsRepeat } from '../kit/repeats'
import { hoursAgo, rows } from '../kit/sample'
import {
  departments,
  people,
  samplePassword,
  setPassword,
  type Department,
  type Person,
  type User,
} from './people'

/** An account that a merchant or a store has created. Not part of `people`, who get sample work. */
export interface Account extends Person {
  userCustomType: string | null
  userStatus: '0' | '1'
  createTime: string
  posts: string[]
  roles: string[]
  /** The granted menus. Undefined until there is a grant; then the account has all menus for its kind of user. */
  menus?: string[]
  headers: string[]
  stores: string[]
}

let lastNumber = 10000
export const nextAccountCode = () => `U${++lastNumber}`

const familyNames = [...'张李黄杨朱胡郭何高罗谢']
const givenNames = '建华 晓琳 俊杰 雅婷 国强 梦瑶 子轩 秀英 浩然 佳慧 文博 丽娜 明辉'.split(' ')

function sampleAccount(department: Department, age: number, i: number): Account {
  const name = familyNames[i % familyNames.length]! + givenNames[i % givenNames.length]!
  const account = nextAccountCode()
  const post = department.merchant ? 'P3002' : ['P2001', 'P2002', 'P2101'][i % 3]!
  return {
    id: String(50001 + i),
    account,
    name,
    phone: `137000${account.slice(1)}`,
    avatar: avatar(name),
    departments: [department],
    userCustomType: department.merchant ? '3' : i % 9 === 5 ? '1' : '2',
    userStatus: i % 7 === 3 ? '0' : '1',
    createTime: hoursAgo(5 + age * 190),
    posts: [post],
    roles: post === 'P2001' ? ['stock'] : [],
    headers: [],
    stores: department.merchant ? [department.code] : [],
  }
}

// the first merchant has more than two pages of accounts, including the newest
const seeds = departments
  .filter(({ kind }) => kind !== 'maker')
  .flatMap((department, place) => rows(place ? 3 : 45, i => ({ department, age: place ? 9 + i * 15 : i })))
  .map(({ department, age }, i) => sampleAccount(department, age, i))
seeds[1]!.menus = ['app_parts', 'app_service_provider_my_order', 'app_vehicle_archive']
seeds[2]!.menus = []
seeds[4]!.userCustomType = null
for (const seed of seeds) setPassword(seed, samplePassword)

export const accounts = new Collection<Account>(seeds)

/** Finds a person who can sign in. */
export const personWith = (field: 'id' | 'account' | 'phone', value?: string): Person | undefined =>
  [...people, ...accounts.rows.filter(({ userStatus }) => userStatus === '1')].find(
    one => one[field] === value,
  )

export function checkPhoneIsFree(phone: string, ownId?: string) {
  if ([...people, ...accounts.rows].some(one => one.id !== ownId && one.phone === phone))
    failAsRepeat(400, '手机号码已被使用')
}

/** The departments that the user manages: a merchant and its stores, or a single store. */
export const managedBy = ({ kind, department }: User) =>
  departments.filter(one => kind !== 'maker' && (one === department || one.merchant === department))

/**
 * The accounts that the user manages. All departments of an account have to be managed by the user; otherwise, a store
 * could set the password of a person who also works for the merchant.
 */
export const accountsOf = (user: User) =>
  accounts.where(account => account.departments.every(one => managedBy(user).includes(one)))

export const accountOf = (user: User, code?: string) =>
  accountsOf(user).rows.find(({ account }) => account === code) ?? fail(500, '账号不存在或已删除')
