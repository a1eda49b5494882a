/**
 * Supplies made-up orders, pages and options for the gallery, with short, long and empty texts
 * mixed.
 */
export interface SampleOrder {
  id: string
  orderNo: string
  store: string
  memo: string
  quantity: number
}

const stores = [
  '岚拓城西服务中心',
  '杭州滨江智行电动车有限公司西湖大道旗舰体验店（含售后与配件仓）',
  '宁波海曙店',
  '绍兴柯桥轻纺城店',
]
const memos = [
  '',
  '客户要求周五前送达，到货前请先电话联系。',
  '',
  '其中两件为急件，请分开包装，并在外箱上注明工单号；其余随下一班车发出。',
]

/**
 * Stepping by 7 over four memos gives the order 0, 3, 2, 1, so neighbouring rows differ from the
 * order of the stores.
 */
export const sampleOrders = (count: number): SampleOrder[] =>
  Array.from({ length: count }, (_, i) => ({
    id: `${i + 1}`,
    orderNo: `SP2025${String(100000 + i)}`,
    store: stores[i % stores.length]!,
    memo: memos[(i * 7) % memos.length]!,
    quantity: 1,
  }))

/**
 * Pages count from 1: page 2 of size 10 holds rows 10 to 19.
 */
export const pageOf = <Row>(rows: Row[], { current, size }: { current: number; size: number }) => ({
  records: rows.slice((current - 1) * size, current * size),
  total: rows.length,
})

/**
 * The fourth option is disabled in both lists.
 */
const options = (labels: string[]) =>
  labels.map((label, i) => ({ value: String(i + 1), label, disabled: i === 3 }))
export const storeTypes = options(['直营店', '加盟店', '直通车门店', '城市展厅'])
export const storeRanges = options(['整车销售', '维修保养', '上门服务', '电池回收', '衍生品销售'])
