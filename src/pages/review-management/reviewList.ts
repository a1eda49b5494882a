import type { EvaluationListRow } from '@/api/aftersaleEvaluation'
import type { FilterSection } from '@/components/list/filter'
import { t } from '@/locale'
import { contains, equals, oneOf, queryItems, type Period } from '@/utils/query'

export interface ReviewFilter {
  /** "1" for the last six months, "6" for any date. */
  quickFilter?: string
  rating?: number | ''
  createDate?: Period
  isReply?: string[]
}

/** The values, except "all", are codes of `quickSearch`. */
export const tabs = [
  { value: 'all', label: 'workOrder.all', total: 'totalEvaluation' },
  { value: '2', label: 'reviews.tabs.negative', total: 'totalNegativeEvaluation' },
  { value: '3', label: 'reviews.tabs.toAppeal', total: 'totalPendingAppeal' },
  { value: '4', label: 'reviews.tabs.inAppeal', total: 'totalInAppeal' },
  { value: '5', label: 'reviews.tabs.billed', total: 'totalRewardPunishGenerated' },
] as const

export const yesOrNo = () => [
  { value: '1', label: t('app.yes') },
  { value: '0', label: t('app.no') },
]

export const filterSections = (): FilterSection<ReviewFilter>[] => [
  {
    key: 'quickFilter',
    title: t('workOrder.list.quick'),
    options: [
      { value: '1', label: t('reviews.filter.sixMonths') },
      { value: '6', label: t('reviews.filter.anyDate') },
    ],
    columns: 2,
    excludes: ['createDate'],
  },
  {
    key: 'rating',
    title: t('reviews.rating'),
    options: [1, 2, 3, 4, 5].map(count => ({ value: count, label: t('reviews.stars', { count }) })),
  },
  {
    key: 'createDate',
    title: t('reviews.filter.created'),
    type: 'period',
    months: [],
    excludes: ['quickFilter'],
  },
  { key: 'isReply', title: t('reviews.filter.followUp'), options: yesOrNo(), multiple: true },
]

interface Asked {
  keyword?: string
  tab?: string | number
  filter: ReviewFilter
  /** Which of the two codes was chosen later. It has to be the last in `quickSearch`. */
  later: 'tab' | 'filter'
}

export function conditions({ keyword, tab, filter, later }: Asked) {
  const codes = [filter.quickFilter, tab !== 'all' && tab].filter(Boolean)
  return queryItems(
    [
      contains('keyword', keyword),
      equals('quickSearch', (later === 'tab' ? codes : codes.reverse()).join()),
      oneOf('serviceEvaluationStar', filter.rating),
      oneOf('evaluationCreateStartDate', filter.createDate?.from),
      oneOf('evaluationCreateEndDate', filter.createDate?.to),
      ...(filter.isReply ?? []).map(answer => oneOf('isFollowUp', answer)),
      oneOf('evaluationType', '1'),
    ],
    'text',
  )
}

export const getValidStarCount = (rating: unknown) => Number(/^0*([0-5])星$/.exec(String(rating))?.[1] ?? 0)

/** The keys of the work order. The year is taken from the text, since a time zone could change it on New Year's Eve. */
export const orderKeys = ({ orderNo, orderCreateTime }: EvaluationListRow) => ({
  orderCode: orderNo ?? '',
  richOrderCode: (orderNo ?? '') + (/\d{4}/.exec(orderCreateTime ?? '')?.[0] ?? ''),
})

/** The rating as a number of stars. The backend sends Chinese text, which is shown as it is if it has no number. */
export function ratingText(rating: unknown) {
  const count = getValidStarCount(rating)
  return count ? t('reviews.stars', { count }) : rating
}
