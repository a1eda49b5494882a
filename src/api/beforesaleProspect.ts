import type { Region } from './system'
import { get } from '@/signin/request'

/** Somebody who wants to join the network. */
export interface Prospect extends Region {
  id?: string
  resourceType?: string
  /** Codes, once joined by commas and once as a list. */
  businessScope?: string
  businessScopeList?: string[]
  companyName?: string
  address?: string
  bossName?: string
  phoneNumber?: string
  education?: string
  birthDate?: string
  startupFunds?: number | string
  storeArea?: number | string
  localRelationRemark?: string
}

export const getResourcePoolDetail = (id: string) =>
  get<Prospect>('/zentrik-beforesale/customerresourcepool/detail', { id })
