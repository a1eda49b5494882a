import type { BenefitRecord } from '@/api/benefits'

/** The fields for a used right, in all kinds of lines. */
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
