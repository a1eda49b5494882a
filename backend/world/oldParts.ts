import dayjs from 'dayjs'
import { defaultHeader, type Header } from './buyers'
import type { Goods } from './goods'
import type { Department } from './people'
import { Collection } from '../kit/collection'
import { now } from '../kit/sample'

/** A part that was replaced under warranty. It has to be returned to the factory. */
export interface OldPart {
  id: string
  detailRowCode: string
  /** The department that did the repair. */
  owner: Department
  /** The header that the factory pays. */
  header: Header
  goods: Goods
  quantity: number
  snCode?: string
  workOrderCode: string
  createTime: string
  /** The return order that contains it. */
  returnOrderCode?: string
  /** 1 to be shipped, 2 shipped, 3 received, 4 rejected. */
  returnStatus: number
}

/** 2 if it has been waiting for more than 20 days, otherwise 1. */
export const overdueStatusOf = ({ returnStatus, createTime }: OldPart) =>
  returnStatus === 1 && dayjs().diff(createTime, 'day', true) > 20 ? 2 : 1

export const oldParts = new Collection<OldPart>([], { overdueStatus: overdueStatusOf })

let lastNumber = 500000

/** Adds an old part. Called by a repair for each part replaced under warranty. */
export const addOldPart = (part: Pick<OldPart, 'owner' | 'goods' | 'workOrderCode'> & Partial<OldPart>) =>
  oldParts.insert({
    detailRowCode: `JJ${++lastNumber}`,
    header: defaultHeader((part.owner.merchant ?? part.owner).code)!,
    quantity: 1,
    createTime: now(),
    returnStatus: 1,
    ...part,
  })
