import type { getResourcePoolDetail, Prospect } from '@/api/beforesaleProspect'
import { get } from '../../kit/calls'
import { Collection } from '../../kit/collection'
import { rows } from '../../kit/sample'
import { place } from '../../world/places'

const bosses = ['郑国华', '何丽萍', '潘志远', '范晓东', '石玉梅', '姚建平']
const counties = ['330105', '330212', '320106', '320505', '340104', '510105']
const prospects = new Collection<Prospect & { id: string }>(
  rows(26, i => {
    const region = place(counties[i % counties.length]!)
    const scope = i % 4 ? ['2'] : ['1', '2']
    return {
      id: String(6001 + i),
      resourceType: i % 3 ? '2' : '1',
      businessScope: scope.join(),
      businessScopeList: scope,
      companyName: `${region.cityName?.slice(0, 2)}${['众行', '捷安', '绿驰', '联骑', '顺达'][i % 5]}电动车有限公司`,
      ...region,
      address: `解放路${26 + i * 8}号`,
      bossName: bosses[i % bosses.length],
      phoneNumber: `1390571${String(2001 + i * 37)}`,
      education: String(1 + (i % 4)),
      birthDate: `19${78 + (i % 18)}-0${1 + (i % 9)}-16`,
      startupFunds: 30 + i * 5,
      storeArea: 60 + i * 8,
      localRelationRemark: i % 5 ? '' : '与当地交管部门有长期合作。',
    }
  }),
)

export default [
  get<typeof getResourcePoolDetail>('/zentrik-beforesale/customerresourcepool/detail')(({ query }) =>
    prospects.get(query.id),
  ),
]
