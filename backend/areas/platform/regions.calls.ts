import { areaList } from '@vant/area-data'
import type { fetchRegionChildren, RegionItem } from '@/api/system'
import { get, openTo } from '../../kit/calls'

const table: RegionItem[] = Object.entries({
  ...areaList.province_list,
  ...areaList.city_list,
  ...areaList.county_list,
}).map(([code, name]) => ({ code, name }))

/** The parent's code. It follows from the code: 330106 belongs to 330100, which belongs to 330000. */
const parentOf = (code: string) =>
  code.endsWith('0000') ? 'CN' : code.endsWith('00') ? `${code.slice(0, 2)}0000` : `${code.slice(0, 4)}00`

export default openTo('guests', [
  get<typeof fetchRegionChildren>('/vexor-system/region/select')(({ query }) =>
    table.filter(({ code }) => parentOf(code) === (query.code || 'CN')),
  ),
])
