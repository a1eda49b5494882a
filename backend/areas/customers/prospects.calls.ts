import type { getResourcePoolDetail } from '@/api/beforesaleProspect'
import { get } from '../../kit/calls'
import { prospects } from '../../world/prospects'

export default [
  get<typeof getResourcePoolDetail>('/zentrik-beforesale/customerresourcepool/detail')(({ query }) =>
    prospects.get(query.id),
  ),
]
