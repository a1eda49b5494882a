/** The form of a reviewer: its values, the values copied from earlier judgements, and the request body. */
import type {
  Judgement,
  ResponsibilityReviewBody,
  RewardPunishRule,
  TaskAttachment,
} from '@/api/aftersaleJudgement'
import type { TaskResponsibilityRecord } from '@/api/aftersaleTaskOrder'
import { sameCode } from '@/utils/sameCode'

const categories = [
  'rewardPunishLevel1',
  'rewardPunishLevel2',
  'rewardPunishLevel3',
  'rewardPunishLevel1Name',
  'rewardPunishLevel2Name',
  'rewardPunishLevel3Name',
] as const
const reasonCodes = ['nonResponsibleLevel1', 'nonResponsibleLevel2'] as const
const reasons = [...reasonCodes, 'nonResponsibleLevel1Name', 'nonResponsibleLevel2Name'] as const

const textsOf = <Name extends keyof Judgement>(names: readonly Name[], judgement: Judgement) =>
  Object.fromEntries(names.map(name => [name, judgement[name] ?? ''])) as Record<Name, string>

const between = ' ~ '
const rangeOf = (start: unknown, end: unknown) =>
  [...new Set([start, end].map(side => String(side ?? '')))].filter(Boolean).join(between)

/**
 * All fields of a judgement except the verdict and the comments. Missing fields are cleared, so that nothing remains of
 * another judgement.
 */
const groundsOf = (judgement: Judgement = {}) => ({
  ...textsOf([...categories, ...reasons], judgement),
  amount: String(judgement.amount ?? ''),
  amountRange: rangeOf(judgement.amountRangeStart, judgement.amountRangeEnd),
})

export const emptyReview = () => ({
  ...groundsOf(),
  isAgreePrevious: '',
  isResponsible: '',
  approvalComments: '',
  /** The node whose opinion is copied. */
  reference: '',
  attachments: [] as TaskAttachment[],
})
export type ReviewForm = ReturnType<typeof emptyReview>

export const agreeingWith = (judgement: Judgement = {}): Partial<ReviewForm> => ({
  ...groundsOf(judgement),
  isResponsible: String(judgement.isResponsible ?? ''),
  ...(judgement.approvalComments && { approvalComments: judgement.approvalComments }),
})

/** Undefined for a rule without a fixed amount or a range. */
export function referenceOf(rule: RewardPunishRule) {
  if (sameCode(rule.rewardPunishAmountForm, 1)) return String(rule.referenceAmount ?? '')
  if (!sameCode(rule.rewardPunishAmountForm, 2)) return undefined
  return rangeOf(rule.rangeStartReferenceAmount, rule.rangeEndReferenceAmount)
}

interface NodeRules {
  /** The earlier node whose judgement fills in this form. */
  follows?: string
  picksRule?: boolean
  /** Only the first node sees the reference amount, and gives a reason if there is no punishment. */
  isFirst?: boolean
  /** This node chooses one of the earlier opinions and cannot change its amount. */
  decides?: boolean
}

const nodes: Record<string, NodeRules> = {
  4: { picksRule: true, isFirst: true },
  10: { follows: '4' },
  5: { follows: '10' },
  6: { follows: '5', picksRule: true },
  7: { decides: true },
  8: { decides: true },
}
export const rulesAt = (node: string) => nodes[node] ?? {}

const recordOf = (records: TaskResponsibilityRecord[], node?: string) =>
  records.findLast(record => sameCode(record.node, node))

const opinions = [
  ['4', 'channelTeam'],
  ['10', 'channelManager'],
  ['5', 'regional'],
  ['6', 'warZone'],
] as const

/** Only an opinion with a punishment can be copied. */
export const referenceOptions = (records: TaskResponsibilityRecord[]) =>
  opinions.map(([value, name]) => ({
    value,
    label: `taskOrder.referenceOpinions.${name}`,
    disabled: !sameCode(recordOf(records, value)?.isResponsible, 1),
  }))

/** The changes to the form after the user has changed the verdict or the chosen opinion. */
export function takenOver(
  { isResponsible, reference }: ReviewForm,
  records: TaskResponsibilityRecord[],
  node: string,
): Partial<ReviewForm> {
  if (isResponsible !== '1') return groundsOf()
  const { decides, follows } = rulesAt(node)
  return { ...groundsOf(recordOf(records, decides ? reference : follows)), approvalComments: '' }
}

export function reviewBody(
  form: ReviewForm,
  reasonsAs: 'codes' | 'codes and names',
): ResponsibilityReviewBody {
  const { isResponsible, approvalComments, attachments, amount, amountRange } = form
  const verdict = { isResponsible, approvalComments, attachmentDTOList: attachments }
  if (isResponsible !== '1')
    return { ...verdict, ...textsOf(reasonsAs === 'codes' ? reasonCodes : reasons, form) }
  const [start, end = start] = amountRange.split(between)
  return {
    ...verdict,
    ...textsOf(categories, form),
    amount: amount && Number(amount),
    ...(amountRange && { amountRangeStart: Number(start), amountRangeEnd: Number(end) }),
  }
}
