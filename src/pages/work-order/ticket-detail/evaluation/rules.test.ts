/*
 * Checks which evaluations offer an appeal or a review, and which count as negative.
 */
import { expect, it } from 'vitest'
import { isNegative, offersAppeal, offersReview } from './rules'

const responsibilityList = [{ isResponsible: '1' }]

// Each row expects [appeal, review]. A review needs an entry in `responsibilityList`, and either
// `hasRewardPunish` '1' or approval status '2' rules it out again.
it.each([
  [{ appealApprovalStatus: '0', responsibilityList: null }, [true, false]],
  [{ appealApprovalStatus: '1', responsibilityList: [] }, [false, false]],
  [{ appealApprovalStatus: '1', responsibilityList }, [false, true]],
  [{ appealApprovalStatus: '1', responsibilityList, hasRewardPunish: '1' }, [false, false]],
  [{ appealApprovalStatus: '2', responsibilityList }, [false, false]],
])('%j offers appeal and review: %j', (state, offered) => {
  const evaluation = { id: '1', ...state }
  expect([offersAppeal(evaluation), offersReview(evaluation)]).toEqual(offered)
})

it('takes the number 1 for a bad review too', () => {
  expect(isNegative({ id: '1', isNegativeEvaluation: 1 })).toBe(true)
})
