import type {
  fetchAgentStockListPage,
  fetchAgentStockSerialPage,
  fetchAgentStockTransactionPage,
  fetchRefundableParts,
  fetchStockPage,
  fetchStockSerialPage,
  fetchStockTransactionPage,
  RefundablePart,
  StockQuery,
  StockSerial,
} from '@/api/stockQuery'
import { post } from '../../kit/calls'
import { fitting, listPrice, picturesOf, spareParts } from '../../world/goods'
import { pageOf, type PageQuery } from '../../kit/query'
import { isAgentSide, isPart, isVisible, stock, transactions, type Stock } from '../../world/stock'

const shown = ({ owner: _owner, goods: _goods, serials: _serials, ...line }: Stock) => line

type Filter = Pick<StockQuery, 'seriesCodeList' | 'modelCodeList' | 'partOneTypeCode' | 'partTwoTypeCode'>

const isOneOf = (codes: string[] | undefined, own: string[]) =>
  !codes?.length || codes.some(code => own.includes(code))

const meets =
  ({ seriesCodeList, modelCodeList, partOneTypeCode, partTwoTypeCode }: Filter) =>
  ({ goods }: Stock) =>
    isOneOf(modelCodeList, goods.models) &&
    isOneOf(
      seriesCodeList,
      fitting(goods).map(({ seriesCode }) => seriesCode),
    ) &&
    (!partOneTypeCode || partOneTypeCode === goods.category[0]) &&
    (!partTwoTypeCode || partTwoTypeCode === goods.category[1])

const unitsOf = ({ id, serials, goods, wareHouseCode = '' }: Stock) =>
  serials.map((serialNumber): StockSerial & { stockId: string } => ({
    id: serialNumber,
    stockId: id,
    serialNumber,
    goodsName: goods.name,
    goodsCode: goods.code,
    wareHouseCode,
  }))

const refundable = ({ goods, totalQty }: Stock): RefundablePart => ({
  pctCode: goods.code,
  pctName: goods.name,
  totalQty,
  availableReturnQty: totalQty,
  originalPrice: listPrice(goods),
  discountBackPrice: goods.price,
  isSerialControlled: goods.isSerial ? '1' : '0',
  applyCarVOList: fitting(goods),
  leastQuantity: goods.least,
  productPictureList: picturesOf(goods),
})

/** A page of the log. The totals include all matching rows, not only this page. */
function logPage(log: typeof transactions, query: PageQuery) {
  const moved = log.page({ ...query, current: 1, size: 1e6 }).records.map(({ quantity }) => quantity)
  const sum = (quantities: number[]) => quantities.reduce((total, quantity) => total + quantity, 0)
  const page = log.page(query)
  return {
    ...page,
    records: page.records.map(({ owner: _owner, goods: _goods, ...row }) => row),
    totalIn: sum(moved.filter(quantity => quantity > 0)),
    totalOut: -sum(moved.filter(quantity => quantity < 0)),
  }
}

export default [
  post<typeof fetchStockPage>('/zentrik-stock/zentrik/stock/list/page')(({ user, body }) => {
    const page = stock.where(isVisible(user)).where(isPart).where(meets(body)).page(body)
    return { ...page, records: page.records.map(shown) }
  }),
  post<typeof fetchRefundableParts>('/zentrik-stock/zentrik/stock/queryPartRefundable')(({ user, body }) => {
    const own = stock.where(({ owner, goods }) => owner === user.department && spareParts.includes(goods))
    const page = own.page(body)
    return { ...page, records: page.records.map(refundable) }
  }),
  post<typeof fetchStockSerialPage>('/zentrik-stock/zentrik/stock/transaction/productSerials/page')(
    ({ user, body }) => pageOf(stock.where(isVisible(user)).where(isPart).rows.flatMap(unitsOf), body),
  ),
  post<typeof fetchStockTransactionPage>('/zentrik-stock/zentrik/stock/transaction/page')(({ user, body }) =>
    logPage(transactions.where(isVisible(user)).where(isPart), body),
  ),

  post<typeof fetchAgentStockListPage>('/zentrik-stock/zentrik/stock/agent/list/page')(({ user, body }) => {
    const page = stock.where(isVisible(user)).where(isAgentSide).where(meets(body)).page(body)
    const records = page.records.map(line => ({ ...shown(line), applicableModel: line.applicableModelName }))
    return { ...page, records }
  }),
  post<typeof fetchAgentStockSerialPage>(
    '/zentrik-stock/zentrik/stock/transaction/agent/productSerials/page',
  )(({ user, body }) => pageOf(stock.where(isVisible(user)).where(isAgentSide).rows.flatMap(unitsOf), body)),
  post<typeof fetchAgentStockTransactionPage>('/zentrik-stock/zentrik/stock/transaction/agent/page')(
    ({ user, body }) => logPage(transactions.where(isVisible(user)).where(isAgentSide), body),
  ),
]
