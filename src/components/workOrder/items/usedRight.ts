import type { BenefitRecord } from '@/api/benefits'

/** What every kind of line notes of the right that it uses. */
export const usedRight = (right: BenefitRecord) => ({
  usedEquity: '1',
  equityName: right.benefitsName,
  equityType: right.eventsName,
  equityId: right.benefitsCode,
  equitySource: right.benefitsSource,
  equityFaceValue: right.amount,
})

export const noRight = {
  usedEquity: '0',
  equityName: '',
  equityType: '',
  equityId: '',
  equitySource: '',
  equityFaceValue: '',
  equityDiscount: '',
}
