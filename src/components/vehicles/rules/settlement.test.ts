import { expect, it } from 'vitest'
import { resetRebates, setRebate, settlementOf, settleParams, summaryOf } from './settlement'
import { tick } from './ticks'
import type { Figure } from '@/api/saleCart'

const model = (pctModelCode: string, ...fees: [string, Figure][]) => ({
  pctModelCode,
  globalCarStatus: '01',
  pctModelColorList: [
    { pctCode: 'red', categoryCode: 'A01', pctNum: '2', assignNum: 1, dateAssignVOList: [7] },
  ],
  pctModelPackageList: [
    {
      productPackageCode: 'PK',
      packageNum: 1,
      modelQueryPackageDetailVOList: [{ pctCode: 'lock', pctNum: 3 }],
    },
  ],
  companyFeeVOList: fees.map(([saleCompany, fee]) => ({ saleCompany, fee, pctModelTotalNum: 2 })),
})

function sample(rebateBalance: Figure = 500, useAmount: Figure = 0) {
  const settlement = settlementOf({
    planRate: 33.3,
    rebateLimitRate: '10',
    pctBaseVOList: [
      {
        pctBaseCode: '2',
        dateRangeVOList: [{ dateFlag: '3', itemModelQueryVOList: [model('later', ['S', 101])] }],
      },
      {
        pctBaseCode: '1',
        dateRangeVOList: [
          { dateFlag: '1', itemModelQueryVOList: [model('near', ['S', '1234.36'], ['S', 0.2], ['T', 0.1])] },
        ],
      },
    ],
    orderSettleAccountVOList: [
      {
        saleCompany: 'S',
        goodsAccount: { accountCode: 'S10', accountBalance: '1000' },
        rebateAccount: { accountCode: 'S30', accountBalance: rebateBalance, useAmount },
      },
      { saleCompany: 'T', goodsAccount: { accountCode: 'T10', accountBalance: 0.3 } },
    ],
  })
  resetRebates(settlement)
  return settlement
}

it('takes near fees in full less the rebate, and later ones at the plan rate', () => {
  expect(summaryOf(sample())).toMatchObject({
    companies: [
      {
        nearCount: 2,
        laterCount: 2,
        rebate: 123.45,
        nearOccupied: 1111.11,
        laterOccupied: 33.633,
        total: 1144.74,
        shortfall: 144.74,
        balanceAfter: 0,
        rebateAfter: 376.55,
      },
      { total: 0.1, shortfall: 0, maxRebate: 0, balanceAfter: 0.2 },
    ],
    total: 1144.84,
    counts: { vehicles: 4, accessories: 6, shortTraffic: 0 },
  })
})

it.each([
  [50, 0, 50],
  ['1.15', 0, 1.15],
  [null, 0, 0],
  [500, null, 0],
])('with a rebate balance of %s and a use of %s starts at %s', (balance, used, rebate) => {
  expect(summaryOf(sample(balance, used)).companies[0]!.rebate).toBe(rebate)
})

it.each([
  ['150', 123.45],
  ['-1', 0],
  ['abc', 0],
  ['', 0],
  ['1.005', 1.01],
])('takes the typed rebate "%s" as %s, and still tells the most that could be used', (typed, rebate) => {
  const settlement = sample()
  setRebate(settlement, settlement.accounts[0]!, typed)
  expect(summaryOf(settlement)).toMatchObject({ maxRebate: 123.45, companies: [{ rebate }, {}] })
})

it('sends every base and account, and of the windows those that keep a ticked model', () => {
  const settlement = sample()
  tick(settlement.bases[1]!, false)
  const sent = settleParams(
    settlement,
    { sapCustomerCode: 'C', orderMemo: '' },
    { county: '320571', warehouseCode: 'W' },
  )
  const near = {
    pctModelCode: 'near',
    globalCarStatus: '01',
    pctModelColorDtoList: [{ pctCode: 'red', pctNum: '2', assignNum: 1, dateAssignVOList: [7] }],
    pctModelPackageList: [
      {
        productPackageCode: 'PK',
        packageNum: 1,
        modelQueryPackageDetailDtoList: [{ pctCode: 'lock', pctNum: 3 }],
      },
    ],
  }
  expect(sent).toEqual({
    orderAmount: 1111.21,
    sapCustomerCode: 'C',
    orderMemo: '',
    district: '320571',
    warehouseCode: 'W',
    baseDtoList: [
      { pctBaseCode: '1', dateRangeDtoList: [{ dateFlag: '1', itemModelDtoList: [near] }] },
      { pctBaseCode: '2', dateRangeDtoList: [] },
    ],
    modelAccountSumDtoList: [
      {
        saleCompanyCode: 'S',
        accountDtoList: [
          { accountType: '10', accountCode: 'S10', useAmount: 1111.11 },
          { accountType: '30', accountCode: 'S30', useAmount: 123.45 },
        ],
      },
      {
        saleCompanyCode: 'T',
        accountDtoList: [
          { accountType: '10', accountCode: 'T10', useAmount: 0.1 },
          { accountType: '30', useAmount: 0 },
        ],
      },
    ],
  })
})
