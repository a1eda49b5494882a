import type {
  fetchStockOutDetail,
  fetchStockOutInPage,
  getStockOutInDetail,
  saveStockOutIn,
  StockOutRow,
  submitStockOutIn,
} from '@/api/stockOutIn'
import { fail, ok, post } from '../../kit/calls'
import { pageOf } from '../../kit/query'
import type { User } from '../../world/people'
import type { Stock } from '../../world/stock'
import type { StockOrder } from '../../world/stockOrders'
import { ordersOf, partsIn, save, submit } from './adjustments'
import './adjustmentSeeds'

const find = ({ department }: User, number?: string) =>
  ordersOf(department).rows.find(order => order.outInBoundCode === number) ?? fail(500, '单据不存在或已删除')

const shown = ({
  owner: _owner,
  outInBoundFlag: _flag,
  remark: _remark,
  relatedOrderNo: _related,
  ...order
}: StockOrder) => order

const rowOf = (line: Stock, serialNumber = ''): StockOutRow => ({
  id: line.id,
  goodsCode: line.goodsCode,
  goodsName: line.goodsName,
  applicableModel: line.applicableModelName,
  productPictureClientVO: line.productPictureClientVO,
  serialNumber,
  totalQty: serialNumber ? 1 : line.totalQty,
})

export default [
  post<typeof fetchStockOutInPage>('/zentrik-stock/zentrik/stockOutIn/page')(({ user, body }) => {
    const page = ordersOf(user.department).page(body)
    return { ...page, records: page.records.map(shown).map(({ details: _details, ...row }) => row) }
  }),
  post<typeof getStockOutInDetail>('/zentrik-stock/zentrik/stockOutIn/detail')(({ user, query }) =>
    shown(find(user, query.outInBoundCode)),
  ),
  post<typeof saveStockOutIn>('/zentrik-stock/zentrik/stockOutIn/createOrUpdate')(({ user, body }) =>
    user.merchant ? save(user.department, body).outInBoundCode : fail(500, '没有权限进行此操作'),
  ),
  post<typeof submitStockOutIn>('/zentrik-stock/zentrik/stockOutIn/submit')(({ user, query }) => {
    submit(find(user, query.outInBoundCode))
    return ok(null, '提交成功')
  }),
  post<typeof fetchStockOutDetail>('/zentrik-stock/zentrik/stock/outDetail')(({ user, body }) => {
    const { wareHouseCode, serialNumber, items, page, size } = body
    const lines = partsIn(user.department, wareHouseCode).rows
    const found = serialNumber
      ? lines.filter(({ serials }) => serials.includes(serialNumber)).map(line => rowOf(line, serialNumber))
      : lines.map(line => rowOf(line))
    return pageOf(found, { current: page, size, items }, { goodsDec: row => [row.goodsName, row.goodsCode] })
  }),
]
