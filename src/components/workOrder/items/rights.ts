import RightRow from './RightRow.vue'
import type { BenefitRecord } from '@/api/benefits'
import { pick } from '@/components/picker/pick'
import type { Question } from '@/components/picker/question'
import { t } from '@/locale'
import { contains, queryItems } from '@/utils/query'

/** The services of rights and of service items search every field by "contains", in the order given. */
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
