import { createHash } from 'node:crypto'
import { avatar } from '../kit/pictures'

/** The kind of department. It determines what its people can see and do. */
export type Kind = 'maker' | 'provider' | 'agent' | 'store' | 'agentStore' | 'directStore'

export interface Department {
  id: string
  code: string
  name: string
  kind: Kind
  /** The service provider or agent of a store. */
  merchant?: Department
}

export interface Person {
  id: string
  account: string
  name: string
  phone: string
  avatar: string
  /** The person's departments. The sign-in uses the first one. */
  departments: Department[]
}

/** A signed-in person with their current department. */
export interface User extends Person {
  kind: Kind
  department: Department
  /** The user's own merchant, or that of their store. */
  merchant?: Department
  store?: Department
  /** Stays the same from sign-in to sign-out, even if tokens are renewed or the department changes. */
  session: string
}

const department = (
  id: string,
  code: string,
  name: string,
  kind: Kind,
  merchant?: Department,
): Department => ({
  id,
  code,
  name,
  kind,
  merchant,
})

const headquarters = department('1001', 'ZT1001', '岚拓营销中心', 'maker')

const yuantu = department('2001', 'F330101', '杭州远途车辆服务有限公司', 'provider')
const jiexing = department('2002', 'F320101', '南京捷行车辆服务有限公司', 'provider')
const shuxing = department('2003', 'F510101', '成都蜀行车辆服务有限公司', 'provider')
const xincheng = department('2101', 'D320501', '苏州新程电动车有限公司', 'agent')
const chiyue = department('2102', 'D310101', '上海驰悦电动车有限公司', 'agent')

const wensan = department('3001', 'MD330106', '远途西湖文三路店', 'store', yuantu)
const jiangnan = department('3002', 'MD330108', '远途滨江江南大道店', 'store', yuantu)
const liangzhu = department('3003', 'MD330110', '远途余杭良渚店', 'store', yuantu)
const zhonghua = department('3004', 'MD320104', '捷行秦淮中华路店', 'store', jiexing)
const chunxi = department('3005', 'MD510104', '蜀行锦江春熙路店', 'directStore', shuxing)
const yuanqu = department('3101', 'MD320571', '新程工业园区店', 'agentStore', xincheng)
const guanqian = department('3102', 'MD320508', '新程姑苏观前街店', 'agentStore', xincheng)
const zhangjiang = department('3103', 'MD310115', '驰悦浦东张江店', 'agentStore', chiyue)

export const departments = [
  headquarters,
  yuantu,
  jiexing,
  shuxing,
  xincheng,
  chiyue,
  wensan,
  jiangnan,
  liangzhu,
  zhonghua,
  chunxi,
  yuanqu,
  guanqian,
  zhangjiang,
]

const person = (
  id: string,
  account: string,
  name: string,
  phone: string,
  ...departments: Department[]
): Person => ({ id, account, name, phone, avatar: avatar(name), departments })

export const people = [
  person('101', 'maker', '周明远', '13800000001', headquarters),
  person('102', 'provider', '陈志强', '13800000002', yuantu),
  person('103', 'agent', '林嘉怡', '13800000003', xincheng),
  person('104', 'store', '王海涛', '13800000004', wensan),
  person('105', 'agentstore', '赵雨晴', '13800000005', yuanqu),
  person('106', 'direct', '刘思源', '13800000006', chunxi),
  // has two posts in the first store, which is therefore listed twice
  person('107', 'manager', '孙丽华', '13800000007', wensan, jiangnan, yuantu, xincheng, yuanqu, wensan),
  person('108', 'newcomer', '吴晓彤', '13800000008', zhonghua),
  // for the other side of transfers
  person('109', 'partner', '郑博文', '13800000009', jiexing, chiyue, guanqian),
]

export function asUser(person: Person, department: Department, session: string): User {
  const isMerchant = department.kind === 'provider' || department.kind === 'agent'
  return {
    ...person,
    kind: department.kind,
    department,
    merchant: isMerchant ? department : department.merchant,
    store: department.merchant && department,
    session,
  }
}

export const digest = (password: string) => createHash('sha256').update(password).digest('hex')
export const samplePassword = 'zentrik2026'
const passwords = new Map(people.map(({ id }) => [id, digest(samplePassword)]))

export const setPassword = (person: Person, password: string) => passwords.set(person.id, digest(password))

/** Checks a password. The app sends its SHA-256 hash. */
export const hasPassword = (person: Person, digested: string) => passwords.get(person.id) === digested
