/*
 * Defines the tabs with details of a part: the models it fits, its warranty and its replacements.
 * Each entry joins the columns with a `load` that takes a part code and gives the rows, so a page
 * can treat the tabs alike although the replies differ in shape. Replacements are also merged
 * first, which gives them the inner rows that `subColumns` describes.
 */
import { fetchApplyCarList, fetchReplaceMaterialList, type ReplaceMaterial } from '@/api/goodsPart'
import { fetchPartWarrantyPage } from '@/api/productRecord'
import type { Column } from '@/components/record/DataTable.vue'
import { queryItem } from '@/utils/query'
import { dataOf } from '@/signin/reply'

/** A tab with further details of a part. */
export interface PartTable {
  title: string
  columns: Column[]
  /** The columns for rows within a row. */
  subColumns?: Column[]
  /**
   * Gives an empty array if the reply has no data. A failed request rejects, and the caller then
   * has `failure` to show.
   */
  load(partCode: string): Promise<object[]>
  /** The message for a failed load. */
  failure: string
}

/** All rows in one page: no part has more. */
const all = { current: 1, size: 999 }

/**
 * Titles, labels and failures are keys of texts and still have to be translated.
 */
export const partTables: PartTable[] = [
  {
    title: 'spareParts.shiYongXingHao',
    columns: [
      { label: 'spareParts.shiYongChanPinXingHao', field: 'modelName' },
      { label: 'spareParts.chanPinXingHaoBianMa', field: 'modelCode', as: 'code' },
    ],
    failure: 'spareParts.huoQuShuJuShiBai',
    load: async partCode => dataOf(await fetchApplyCarList({ ...all, partCode })) ?? [],
  },
  {
    title: 'ticketDetail.sparePart.warrantyInfo',
    columns: [
      { label: 'spareParts.baoZhiQiYue', field: 'warrantyPeriod', as: 'code' },
      { label: 'spareParts.zhiBaoZhengCePanDuanYiJuRiQi', field: 'basisTime' },
      { label: 'spareParts.zhiBaoZhengCeMingCheng', field: 'qualityPolicyName' },
      { label: 'spareParts.zhiBaoZhengCeId', field: 'warrantyRuleId', as: 'code' },
    ],
    failure: 'spareParts.huoQuShuJuShiBai',
    // This reply is a page, so the rows are in its `records`; the other two replies are the list
    // itself.
    load: async partCode =>
      dataOf(await fetchPartWarrantyPage({ ...all, items: [queryItem('partCode', '3', partCode)] }))
        ?.records ?? [],
  },
  {
    title: 'spareParts.tiDaiLiaoChaXun',
    columns: [
      { label: 'spareParts.tiDaiLiaoBianMa', field: 'afterPartCode', as: 'code' },
      { label: 'spareParts.tiDaiLiaoMingCheng', field: 'afterPartName' },
    ],
    subColumns: [
      { label: 'spareParts.bianGengCheXing', field: 'modelName' },
      { label: 'derivativesOrdering.productCode', field: 'modelCode', as: 'code' },
    ],
    failure: 'spareParts.huoQuTiDaiLiaoShiBai',
    load: async partCode =>
      mergeByModelCodeAndName(
        dataOf(
          await fetchReplaceMaterialList({ ...all, items: [queryItem('beforePartCode', '3', partCode)] }),
        ) ?? [],
      ),
  },
]

/** The backend returns a replacement once for each model. This merges them into one row with several models. */
export function mergeByModelCodeAndName(records: ReplaceMaterial[]) {
  const rows = new Map<string, Omit<ReplaceMaterial, 'modelCode' | 'modelName'> & { subData: object[] }>()
  for (const { modelCode, modelName, ...record } of records) {
    // What is left without the model is the key, so records that differ in any other field, such
    // as `id`, stay apart. The text depends on the order of the properties, too.
    const key = JSON.stringify(record)
    if (!rows.has(key)) rows.set(key, { ...record, subData: [] })
    rows.get(key)!.subData.push({ modelCode, modelName })
  }
  // A Map keeps the order of insertion, so a merged row stands where its first record stood.
  return [...rows.values()]
}
