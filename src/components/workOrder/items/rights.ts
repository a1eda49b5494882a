import RightRow from './RightRow.vue'
import type { BenefitRecord } from '@/api/benefits'
import { pick } from '@/components/picker/pick'
import type { Question } from '@/components/picker/question'
import { t } from '@/locale'
import { contains, queryItems } from '@/utils/query'

/** Conditions for the services of rights and service items. They search every field with "contains", in this order. */
export const conditions = (fields: Record<string, string | null | undefined>) =>
  queryItems(
    Object.entries(fields).map(([field, text]) => contains(field, text)),
    'text',
  )

export const pickRight = (chosen: string | null | undefined, how: Partial<Question<BenefitRecord>>) =>
  pick<BenefitRecord>({
    title: t('repair.right.choose'),
    code: 'benefitsCode',
    label: 'benefitsName',
    component: RightRow,
    chosen: [chosen],
    emptyText: () => t('ticketDetail.sparePart.noData'),
    ...how,
  })
