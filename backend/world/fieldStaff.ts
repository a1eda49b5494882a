import { areaList } from '@vant/area-data'
import type { PostOption, RegionOrg } from '@/api/system'

/** The maker's field staff, and the regions they are in charge of. */

const names =
  '许文涛 沈嘉禾 高立新 郭晓峰 罗海燕 梁永强 谢婷婷 宋志明 唐佳宁 韩雪梅 冯建军 董思齐 萧子墨 程丽娟 曹国栋 袁梦洁 邓宏伟 傅晨曦 彭玉兰 苏明哲 蒋东升 蔡雅琴 贾学文 丁若云'

export const staff = names
  .split(' ')
  .map((staffName, i) => ({ id: String(4001 + i), staffCode: `ZT${20106 + i * 7}`, staffName }))

/** The people in charge of a customer: category "1" for agents, "2" for service providers. */
export const positions: Record<string, { positionCode: string; paramValue: string }[]> = {
  1: [
    { positionCode: 'is_mr', paramValue: 'P1301' },
    { positionCode: 'is_tow', paramValue: 'P1302' },
    { positionCode: 'is_rm', paramValue: 'P1303' },
    { positionCode: 'is_me', paramValue: 'P1304' },
    { positionCode: 'is_ba', paramValue: 'P1305' },
  ],
  2: [
    { positionCode: 'is_srm', paramValue: 'P1306' },
    { positionCode: 'is_ssm', paramValue: 'P1307' },
  ],
}

const post = (postCode: string, postName: string): PostOption => ({ postCode, postName })
/** A post with a merchant (category "2") or a store ("3"), in sales (range "1") or service ("2"). */
const partnerPost = (code: string, name: string, category: string, serviceRange: string) => ({
  ...post(code, name),
  category,
  serviceRange,
})
export const posts: (PostOption & { category?: string; serviceRange?: string })[] = [
  post('P1001', '渠道经理'),
  post('P1301', '军区负责人'),
  post('P1302', '战区负责人'),
  post('P1303', '大区经理'),
  post('P1304', '销售员'),
  post('P1305', '渠道客服'),
  post('P1306', '服务大区经理'),
  post('P1307', '服务经理'),
  partnerPost('P2001', '仓库管理员', '2', '2'),
  partnerPost('P2002', '订单专员', '2', '1'),
  { ...post('P2100', '维修技师'), children: [post('P2101', '电气技师'), post('P2102', '电池技师')] },
  partnerPost('P3001', '店长', '3', '1'),
  partnerPost('P3002', '销售顾问', '3', '1'),
  partnerPost('P3003', '门店技师', '3', '2'),
  partnerPost('P3004', '服务顾问', '3', '2'),
]

/** Provinces, by the first two digits of their codes. */
const zones = {
  华东: ['31', '32', '33', '34'],
  华南: ['35', '44', '45', '46', '71', '81', '82'],
  华中: ['36', '41', '42', '43'],
  华北: ['11', '12', '13', '14', '15', '37'],
  东北: ['21', '22', '23'],
  西南: ['50', '51', '52', '53', '54'],
  西北: ['61', '62', '63', '64', '65'],
}

const regionsOf = (category: string): RegionOrg[] =>
  Object.entries(zones).map(([name, provinces], i) => ({
    orgId: `${category}0${i + 1}`,
    orgName: `${name}${category === '1' ? '军区' : '大区'}`,
    leafOrgList: provinces.map(province => ({
      orgId: `${category}1${province}`,
      orgName: `${areaList.province_list[`${province}0000`]}${category === '1' ? '区域' : '片区'}`,
    })),
  }))

export const regions: Record<string, RegionOrg[]> = { 1: regionsOf('1'), 2: regionsOf('2') }

/** The organisations in charge of a county. */
export function regionOf(county = '', category = '1') {
  const leafOrgId = `${category}1${county.slice(0, 2)}`
  const top = regions[category]?.find(({ leafOrgList }) => leafOrgList!.some(one => one.orgId === leafOrgId))
  return top && { topOrgId: top.orgId, leafOrgId }
}

/** The people with this post in a region. There are always two. */
export const holdersOf = (leafOrgId: string, postCode: string) =>
  [0, 1].map(i => {
    const place = Number(leafOrgId) * 5 + Number(postCode.slice(1)) * 2 + i
    const { id, staffName } = staff[place % staff.length]!
    return { operId: id, operName: staffName }
  })
