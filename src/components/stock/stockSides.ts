import type { PageQuery } from '@/api/query'
import {
  fetchAgentStockListPage,
  fetchAgentStockSerialPage,
  fetchAgentStockTransactionPage,
  fetchStockPage,
  fetchStockSerialPage,
  fetchStockTransactionPage,
  type StockSerial,
} from '@/api/stockQuery'
import type { FilterSection } from '@/components/list/filter'
import {
  ofVehicles,
  sparePartsSections,
  type CatalogueFilter,
} from '@/components/ordering/catalogue/catalogueFilter'
import type { PageReply } from '@/utils/usePagedList'

/** The settings of `StockLogPage` for one page. */
export interface StockLogSide {
  fetchPage: typeof fetchStockTransactionPage
  sortField: string
  byMerchant: boolean
  /** The part of the catalogue with its texts. */
  texts: string
  /** The keys of "all", "out" and "in". */
  directions: string[]
}

export const providerLog: StockLogSide = {
  fetchPage: fetchStockTransactionPage,
  sortField: 'createTime',
  byMerchant: true,
  texts: 'inventoryLog',
  directions: ['inventoryLog.all', 'inventoryLog.outWarehouse', 'inventoryLog.inWarehouse'],
}

export const storeLog: StockLogSide = {
  ...providerLog,
  texts: 'serviceInventoryMgt.log',
  directions: [
    'serviceInventoryMgt.log.all',
    'serviceInventoryMgt.adjustment.tabs.outbound',
    'serviceInventoryMgt.adjustment.tabs.inbound',
  ],
}

export const agentLog: StockLogSide = {
  ...providerLog,
  fetchPage: fetchAgentStockTransactionPage,
  sortField: 'transactionDate',
}

export const agentStoreLog: StockLogSide = { ...agentLog, byMerchant: false }

/** The settings of `StockSerials`. */
export interface SerialsSide {
  fetchSerials(query: PageQuery): Promise<PageReply<StockSerial>>
  serialTexts: string
}

/** The settings of `StockQueryPage` for one page. */
export interface StockQuerySide extends SerialsSide {
  fetchPage: typeof fetchStockPage
  /** Adds tabs for merchants and stores, and a field to choose one of them. */
  choosesOwner: boolean
  sections(): FilterSection<CatalogueFilter>[]
  /** The field with the vehicle models. */
  modelsField: 'applicableModelName' | 'applicableModel'
}

export const providerStock: StockQuerySide = {
  fetchPage: fetchStockPage,
  choosesOwner: true,
  sections: () => sparePartsSections('spareFilterPopup', false),
  modelsField: 'applicableModelName',
  fetchSerials: fetchStockSerialPage,
  serialTexts: 'inventoryDetailPopup',
}

export const storeStock: StockQuerySide = {
  ...providerStock,
  choosesOwner: false,
  sections: () => sparePartsSections('serviceInventoryMgt.stock.filter', false),
  serialTexts: 'serviceInventoryMgt.stock.detail',
}

export const agentStoreStock: StockQuerySide = {
  fetchPage: fetchAgentStockListPage,
  choosesOwner: false,
  sections: () => ofVehicles('spareFilterPopup', false),
  modelsField: 'applicableModel',
  fetchSerials: fetchAgentStockSerialPage,
  serialTexts: 'inventoryDetailPopup',
}
