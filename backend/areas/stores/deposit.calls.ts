/*
 * Calculates what a store owes for a new decoration from its level, area and age, and from the
 * deposit already held. It only reads the archive and stores nothing.
 */
import type { calculateDecorationDeposit } from '@/api/beforesaleStoreDeposit'
import { fail, post } from '../../kit/calls'
import { readableStores, sectionOf } from '../../world/storeArchive'

/** The deposit in yuan per square metre, by the level of decoration. */
const depositRates: Record<string, number> = { 1: 150, 2: 120, 3: 100, 4: 80 }

export default [
  post<typeof calculateDecorationDeposit>('/zentrik-beforesale/store/archive/decoration/deposit')(
    ({ user, body }) => {
      if (!readableStores(user).rows.some(({ storeCode }) => storeCode === body.storeCode))
        fail(500, '门店不存在')
      // The deposit held is that of the store's first decoration row, or 0 if there is none.
      const refundAmount = Number(sectionOf('decoration', body.storeCode).rows[0]?.decorationDeposit ?? 0)
      // An unknown or missing level is charged at 100 per square metre.
      const rate = depositRates[body.storeDecorationLevel ?? ''] ?? 100
      const decorationDeposit = Math.round((Number(body.declarationArea) || 0) * rate)
      // a decoration loses its value within five years
      const yearsLeft = Math.max(0, 5 - (Number(body.cooperationYear) || 0))
      const deductionRequired = Number(body.forceMajeure) === 1 ? 0 : yearsLeft * 1000
      // Level 2 with 100 square metres costs 12000. After two years, three are left, which adds
      // 3000, and a held deposit of 5000 leaves 10000 to pay. A special approval replaces this
      // whole sum, and a negative result becomes 0 below.
      const due =
        Number(body.specialApproval) === 1
          ? Number(body.specialApprovalActualPaymentAmount) || 0
          : decorationDeposit + deductionRequired - refundAmount
      return {
        decorationDeposit,
        refundAmount,
        deductionRequired,
        makeUpDeposit: Math.max(0, due),
        decorationFee: decorationDeposit * 4,
        takingRatio: yearsLeft * 10,
      }
    },
  ),
]
