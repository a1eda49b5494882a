import { beforeAll, describe, expect, it } from 'vitest'
import { addOldParts, addReversePurchases, addSpareParts, whyNotTogether } from './lines'
import type { ReturnableItem } from '@/api/aftersaleReturn'
import { loadTexts } from '@/locale'

beforeAll(() => loadTexts('zh-CN'))

describe('old parts', () => {
  const part = (id: string, more: Partial<ReturnableItem> = {}): ReturnableItem => ({
    id,
    quantity: '2',
    priceMerchant: 12.5,
    priceStore: 0,
    depreciationPrice: 9,
    returnAmount: '25.00',
    keyPartsType: '0',
    invoiceHeadCode: 'H1',
    invoiceHeadName: '远途',
    invoiceAddress: '人民路18号',
    invoiceLinkPhone: '0571-1',
    ...more,
  })
  const battery = (id: string) => part(id, { keyPartsType: '1' })
  const linesOf = (...rows: ReturnableItem[]) => (rows.length ? addOldParts([], rows).lines : [])

  it('go whole, and bring their header along', () => {
    const { lines, header, notice } = addOldParts([], [part('7')])
    expect(lines[0]).toMatchObject({
      detailRowId: '7',
      quantity: 2,
      sendQuantity: 2,
      orderQty: 1,
      pctPrice: 9,
      amountMerchant: '25.00',
      amountStore: '',
      returnAmount: '25.00',
    })
    expect(lines[0]).not.toHaveProperty('id')
    expect(header).toEqual({
      customerCode: 'H1',
      sapCustomerCode: 'H1',
      customerName: '远途',
      registeredAddress: '人民路18号',
      registeredPhone: '0571-1',
    })
    expect(notice).toEqual({ kind: 'success', text: '成功添加1条明细' })
  })

  it.each([
    [[battery('1')], [part('2')], '当前已添加电池明细，只能继续添加电池明细'],
    [[part('1')], [battery('2'), part('3')], '当前已添加非电池明细，只能继续添加非电池明细'],
    [[], [battery('2'), part('3')], '选中明细中存在不同类型的明细（电池和非电池），请重新选择'],
    [[], [part('2'), part('3', { invoiceHeadCode: 'H2' })], '选择的明细中存在不同的抬头编码，请重新选择'],
  ])('are refused as a whole (%#)', (before, rows, text) => {
    expect(whyNotTogether(linesOf(...before), rows)).toBe(text)
  })

  it('say that all of them were on the order already', () => {
    const lines = linesOf(part('1'))
    const notice = { kind: 'fail', text: '选中的明细已全部存在，无需重复添加' }
    expect(addOldParts(lines, [part('1')])).toEqual({ lines, notice })
  })

  it('say how many were on the order already', () => {
    const { lines, notice } = addOldParts(linesOf(part('1')), [part('1'), part('2'), part('3')])
    expect(lines.map(line => line.detailRowId)).toEqual(['1', '2', '3'])
    expect(notice.text).toBe('有1条重复明细被过滤，已添加 2条明细')
  })
})

describe('spare parts', () => {
  const row = (sendQuantity: number, orderNo = 'SO1') => ({
    orderNo,
    itemNo: '10',
    pctCode: 'BT1',
    pctName: '电池',
    orderDate: '2025-06-01',
    snControl: '1',
    pctPrice: '1299.5',
    priceMerchant: 1200,
    amountStore: 1300,
    availableReturnQty: 5,
    sendQuantity,
  })
  const three = () => addSpareParts([], [row(3)]).lines

  it('become lines that name their order', () => {
    expect(three()).toEqual([
      {
        itemNo: '',
        afterSaleOrderCode: 'SO1',
        afterSaleOrderItemNo: '10',
        createTime: '2025-06-01',
        sparePartsCode: 'BT1',
        sparePartsName: '电池',
        snControl: '1',
        availableReturnQty: 5,
        pctPrice: '1299.5',
        priceMerchant: 1200,
        amountMerchant: 1200,
        amountStore: 1300,
        sendQuantity: 3,
        returnAmount: '3898.50',
      },
    ])
  })

  it('add up within one order, and keep their serial numbers', () => {
    const { lines, notice } = addSpareParts([{ ...three()[0], snInfoList: ['A'] }], [row(1)])
    expect(lines).toMatchObject([{ sendQuantity: 4, returnAmount: '5198.00', snInfoList: ['A'] }])
    expect(notice).toEqual({ kind: 'text', text: '1个已有项数量已更新' })
  })

  it('stop at what is left, which is said even when other lines were added', () => {
    const { lines, notice } = addSpareParts(three(), [row(4), row(2, 'SO2')])
    expect(lines.map(line => line.sendQuantity)).toEqual([5, 2])
    expect(notice).toEqual({ kind: 'fail', text: '电池 退货数量不能大于可用退货数量： 5' })
  })
})

it('adds up reverse purchases of one part without a limit, at the price of the first', () => {
  const row = { id: '1', sparePartsCode: 'BR1', sparePartsPrice: 12.5, quantity: 1, sendQuantity: 3 }
  const { lines } = addReversePurchases([], [row])
  expect(lines).toMatchObject([{ sendQuantity: 3, returnAmount: '37.50' }])
  const again = { ...row, id: '2', sparePartsPrice: 99, quantity: 2, sendQuantity: 997 }
  expect(addReversePurchases(lines, [again]).lines).toMatchObject([
    { sendQuantity: 1000, quantity: 2, returnAmount: '12500.00' },
  ])
})
