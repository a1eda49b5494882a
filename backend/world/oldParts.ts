import dayjs from 'dayjs'
import { defaultHeader, type Header } from './buyers'
import type { Goods } from './goods'
import type { Department } from './people'
import { Collection } from '../kit/collection'
import { now } from '../kit/sample'

/** A part that a repair under warranty replaced. The factory wants it back. */
export interface OldPart {
  id: string
  detailRowCode: string
  /** Who did the repair. */
  owner: Department
  /** Whom the factory pays for it. */
  header: Header
  goods: Goods
  quantity: number
  snCode?: string
  workOrderCode: string
  createTime: string
  /** Of the return order that it is on. */
  returnOrderCode?: string
  /** 1 to be shipped, 2 shipped, 3 received, 4 rejected. */
  returnStatus: number
}

/** 2 while it has waited for more than 20 days. */
export const overdueStatusOf = ({ returnStatus, createTime }: OldPart) =>
  returnStatus === 1 && dayjs().diff(createTime, 'day', true) > 20 ? 2 : 1

export const oldParts = new Collection<OldPart>([], { overdueStatus: overdueStatusOf })

let lastNumber = 500000

/** For a repair to call with each part that it replaces under warranty. */
export const addOldPart = (part: Pick<OldPart, 'owner' | 'goods' | 'workOrderCode'> & Partial<OldPart>) =>
  oldParts.insert({
    detailRowCode: `JJ${++lastNumber}`,
    header: defaultHeader((part.owner.merchant ?? part.owner).code)!,
    quantity: 1,
    createTime: now(),
    returnStatus: 1,
    ...part,
  })
