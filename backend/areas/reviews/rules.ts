import type { Judgement, NonResponsibleReason, RewardPunishRule } from '@/api/aftersaleJudgement'
import type { RewardPunishmentBill } from '@/api/financeBill'
import { fail } from '../../kit/calls'
import { addBill } from '../../world/bills'
import type { Department } from '../../world/people'

/**
 * The rules by the names of the first two levels. Each has the name of the third level, a fixed amount or a range, and
 * the occasion.
 */
type Table = Record<
  string,
  Record<string, [name: string, amount: number | [number, number], scene: string][]>
>

const service: Table = {
  服务时效: {
    上门时效: [
      ['上门超时', 100, '超过预约时间 2 小时'],
      ['爽约未告知', [100, 300], '未上门且未联系用户'],
      ['救援迟缓', [200, 500], '道路救援超过 90 分钟'],
    ],
    完工时效: [
      ['维修超期', 50, '有备件而 48 小时未完工'],
      ['虚假完工', 500, '未修复即点击完工'],
    ],
  },
  服务质量: {
    维修质量: [
      ['重复维修', [50, 200], '30 天内同一故障再次报修'],
      ['维修损伤', [100, 800], '维修中造成车辆损伤'],
      ['使用非原厂件', 1000, '保内更换非原厂备件'],
    ],
    服务态度: [
      ['态度冷淡', 80, '经回访核实'],
      ['与用户争执', [200, 600], '有录音或监控为证'],
    ],
    收费规范: [
      ['保内收费', 300, '对保内项目收取费用'],
      ['未明示价格', [50, 100], '维修前未告知费用'],
    ],
  },
}
const channel: Table = {
  交付管理: {
    交付时效: [
      ['延迟交付', [200, 1000], '超过承诺日期 3 天'],
      ['拒绝核销', 2000, '有库存而拒绝电商订单'],
      ['虚假核销', 5000, '未交车即核销'],
    ],
    交付质量: [
      ['样车当新车', [1000, 3000], '未告知而交付展车'],
      ['随车附件缺失', 200, '缺少充电器或合格证'],
      ['未协助激活', 100, '交车时未激活车辆'],
    ],
  },
  市场秩序: {
    价格管理: [
      ['提车加价', [500, 2000], '核销时另行收费'],
      ['低价倾销', [3000, 10000], '低于最低零售价'],
      ['强制搭售', 800, '强制购买保险或配件'],
    ],
    区域管理: [
      ['跨区窜货', [5000, 20000], '向授权区域外供货'],
      ['私设网点', 8000, '未经授权开设门店'],
    ],
  },
}
const rewards: Table = { 用户口碑: { 用户表扬: [['实名表扬', 200, '用户来电或来信表扬']] } }

const rulesOf = (table: Table, prefix: string, deptType: string, direction = '2') =>
  Object.entries(table).flatMap(([first, groups], a) =>
    Object.entries(groups).flatMap(([second, lines], b) =>
      lines.map(([third, amount, remark], c): RewardPunishRule => ({
        categoryLevel1: `${prefix}${a + 1}`,
        categoryLevel2: `${prefix}${a + 1}${b + 1}`,
        categoryLevel3: `${prefix}${a + 1}${b + 1}${c + 1}`,
        categoryLevel1Name: first,
        categoryLevel2Name: second,
        categoryLevel3Name: third,
        deptType,
        direction,
        remark,
        ...(typeof amount === 'number'
          ? { rewardPunishAmountForm: '1', referenceAmount: amount }
          : {
              rewardPunishAmountForm: '2',
              rangeStartReferenceAmount: amount[0],
              rangeEndReferenceAmount: amount[1],
            }),
      })),
    ),
  )

export const rules = [
  ...rulesOf(service, 'F', '1'),
  ...rulesOf(rewards, 'J', '1', '1'),
  ...rulesOf(channel, 'Q', '2'),
]

export const reasons = Object.entries({
  用户原因: ['用户改约', '联系不上用户', '用户误评', '要求超出质保范围'],
  厂家原因: ['备件缺货', '产品设计问题', '系统派单错误', '整车未按期发货'],
  客观原因: ['极端天气', '交通管制', '物流延误'],
}).flatMap(([level1Name, names], a) =>
  names.map((level2Name, b): NonResponsibleReason => ({
    level1Code: `W${a + 1}`,
    level1Name,
    level2Code: `W${a + 1}${b + 1}`,
    level2Name,
    deptType: '1',
  })),
)

/** A judgement with a punishment according to this rule; by default with its lowest amount. */
export function punishing(name: string, approvalComments: string, amount?: number): Judgement {
  const rule = rules.find(one => one.categoryLevel3Name === name)!
  const amountRangeStart = rule.referenceAmount ?? rule.rangeStartReferenceAmount
  return {
    isResponsible: '1',
    approvalComments,
    rewardPunishLevel1: rule.categoryLevel1,
    rewardPunishLevel2: rule.categoryLevel2,
    rewardPunishLevel3: rule.categoryLevel3,
    rewardPunishLevel1Name: rule.categoryLevel1Name,
    rewardPunishLevel2Name: rule.categoryLevel2Name,
    rewardPunishLevel3Name: name,
    amount: amount ?? amountRangeStart,
    amountRangeStart,
    amountRangeEnd: rule.referenceAmount ?? rule.rangeEndReferenceAmount,
  }
}

export const acquitting = (approvalComments: string): Judgement => ({
  isResponsible: '0',
  approvalComments,
  nonResponsibleLevel1: 'W2',
  nonResponsibleLevel2: 'W21',
})

export function checkJudgement(judgement?: Judgement) {
  if (!['0', '1'].includes(String(judgement?.isResponsible))) fail(500, '请先进行判责')
  if (!/^(\d+(\.\d\d?)?)?$/.test(String(judgement?.amount ?? ''))) fail(500, '金额格式不正确')
}

/** Adds the names of the reason's levels. The app sends only their codes. */
export function withReasonNames<Given extends Judgement>(judgement: Given): Given {
  const reason = reasons.find(({ level2Code }) => level2Code === judgement.nonResponsibleLevel2)
  return {
    ...judgement,
    nonResponsibleLevel1Name: reason?.level1Name,
    nonResponsibleLevel2Name: reason?.level2Name,
  }
}

export const fine = (
  store: Department,
  judgement: Judgement,
  more: Pick<RewardPunishmentBill, 'taskId' | 'evaluationId' | 'workOrderId'> & { createTime: string },
) =>
  addBill(store, -Number(judgement.amount) || 0, {
    direction: '2',
    reason: judgement.rewardPunishLevel3Name ?? undefined,
    reasonLevel1: judgement.rewardPunishLevel1Name ?? undefined,
    reasonLevel2: judgement.rewardPunishLevel2Name ?? undefined,
    reasonLevel3: judgement.rewardPunishLevel3Name ?? undefined,
    description: judgement.approvalComments ?? undefined,
    ...more,
  })
