import type { Judgement } from '@/api/aftersaleJudgement'
import { hoursAgo, rows } from '../../kit/sample'
import { handle, tasks as approvalTasks } from '../../world/approvals'
import { staff } from '../../world/fieldStaff'
import { departments, people, type Department } from '../../world/people'
import { vehicles } from '../../world/vehicles'
import { archiveOf } from '../ordering/vehicles.calls'
import { labelIn } from '../workOrders/codes'
import { workOrders } from '../workOrders/orders'
import { later } from './evaluations'
import { photo, video } from './evaluationSeeds'
import { acquitting, punishing } from './rules'
import { addRecord, complain, taskOrders, type Task } from './tasks'

const storeOf = (account: string) => people.find(person => person.account === account)!.departments[0]!
const [wensan, yuanqu] = [storeOf('store'), storeOf('agentstore')]
const keeperOf = (store: Department) => people.find(({ departments }) => departments[0] === store)

type Case = [level1: string, level2: string, level3: string, feedback: string]
const serviceCases: Case[] = [
  ['售后服务', '服务时效', '上门超时', '预约上午上门，下午三点还没有人联系'],
  ['售后服务', '维修质量', '重复维修', '同一个故障修了两次，仍然无法充电'],
  ['售后服务', '服务收费', '收费争议', '车还在保修期内，门店却收了工时费'],
]
const channelCases: Case[] = [
  ['销售服务', '价格问题', '提车加价', '到店提车时被要求另付上牌服务费'],
  ['销售服务', '交付质量', '附件缺失', '新车没有随车充电器'],
]
const delivery: Case = ['电商订单', '到店提车', '核销/交付', '网上下单一周，门店一直说没有车']

interface Story {
  status: string
  store?: Department
  type?: string
  about?: Case
  hours?: number
  /** The first judgement. A finished task without one does not need any. */
  judged?: Judgement
  /** The judgements during the approval of the appeal. Undefined without an appeal. */
  steps?: Judgement[]
  more?: Partial<Task>
}

function tell(story: Story, i: number) {
  const { status, store = wensan, type = '12345'[i % 5]!, hours = 30 + i * 5 } = story
  const isService = store.kind !== 'agentStore'
  const createTime = hoursAgo(hours)
  const after = (hours: number) => later(createTime, hours * 3600)
  const from = (least: string, hours: number) => (status >= least ? after(hours) : undefined)

  const earlier = workOrders.rows
    .filter(order => order.store === store && order.createTime < createTime)
    .sort((a, b) => b.createTime.localeCompare(a.createTime))
  const order = earlier[i % Math.min(earlier.length, 6)]
  const vehicle = order?.vehicle ?? vehicles[i % vehicles.length]!
  const { info } = archiveOf(vehicle)
  const cases = isService ? serviceCases : channelCases
  const [categoryLevel1, categoryLevel2, categoryLevel3, feedback] = story.about ?? cases[i % cases.length]!
  const keeper = keeperOf(store)
  const named = (place: number) => staff[place]!.staffName

  const task = taskOrders.insert({
    taskNo: `RW${2570001 + i}`,
    taskStatus: status,
    taskType: type,
    taskHandleType: isService ? '1' : '2',
    createTime,
    categoryLevel1,
    categoryLevel2,
    categoryLevel3,
    feedback,
    ...(type > '5' && {
      ecommerceCaseLv1Name: '电商平台',
      ecommerceCaseLv2Name: '订单履约',
      ecommerceCaseLv3Name: categoryLevel3,
    }),
    taskIssueTime: from('2', 0.2),
    taskViewTime: from('3', 1),
    taskFeedbackTime: from('4', 3),
    taskCompleteTime: from('5', 8),
    taskFeedbackUser: order?.customer.userName ?? '陆佳敏',
    realFeedbackUserPhone: order ? order.customer.userPhone : '13906201188',
    serviceCaseNo: `CS${880100 + i}`,
    taskCaseVO: {
      customerServiceName: named(6),
      caseStatus: status === '5' ? '已关闭' : '处理中',
      upgradeTime: type === '1' ? after(0.1) : undefined,
      ...(status === '5' && {
        closeTime: after(8),
        closeDuration: '8 小时',
        closeReason: '用户认可处理结果',
      }),
    },
    orderNo: order?.orderCode,
    serviceType: order && labelIn('service_type', order.serviceType),
    productVin: vehicle.vin,
    productModel: vehicle.model.modelCode,
    productModelName: vehicle.model.modelName,
    productCategory: info?.classifyName,
    productSeries: info?.seriesName,
    batterySnNo: vehicle.batterySn,
    controllerSn: info?.controlSn,
    motorSn: vehicle.motorSn,
    batteryType: info?.batteryModel,
    productActiveTime: vehicle.activateTime,
    shippingDate: vehicle.activateTime && later(vehicle.activateTime, -20 * 24 * 3600),
    merchantCode: store.merchant!.code,
    merchantName: store.merchant!.name,
    merchantPhone: keeperOf(store.merchant!)?.phone,
    storeCode: store.code,
    storeName: store.name,
    storePhone: keeper?.phone,
    storeManager: keeper?.name,
    ...(isService
      ? {
          engineer: order?.engineer?.engineerName,
          region: '华东大区',
          area: '华东一片区',
          serviceManager: named(2),
        }
      : { salesman: named(3), electricBiz: named(4) }),
    taskProcessRecordVOList:
      status < '4'
        ? []
        : [
            {
              handler: keeper?.name ?? store.name,
              processTime: after(3),
              replyContent: '已联系用户致歉，约定今天下午处理完毕',
              attachmentVoList: [photo('处理结果'), video],
            },
          ],
    taskResponsibilityRecordVOList: [],
    ...story.more,
  })
  if (status === '5') judge(task, story, after)
}

function judge(task: Task, { judged, steps, store = wensan }: Story, after: (hours: number) => string) {
  task.taskAppealLiabilityResultVO = {
    isNeedJudgment: judged ? '1' : '0',
    approvalStatus: judged?.isResponsible === '1' ? '0' : undefined,
  }
  if (judged) addRecord(task, '1', staff[2]!.staffName, after(9), judged)
  if (!steps) return

  const approval = complain(
    task,
    keeperOf(store)!,
    '已提前与用户沟通并征得同意，有通话记录为证',
    [photo('通话记录')],
    after(12),
  )
  steps.forEach((data, place) => {
    const waiting = approvalTasks.rows.find(({ instance }) => instance === approval)!
    const approver = people.find(({ id }) => id === waiting.person)!
    handle(waiting, { action: 'agree', opinion: '同意', data: { ...data } }, approver, after(14 + place))
  })
}

const late = punishing('上门超时', '晚于预约时间 5 小时，判定有责')
const surcharge = punishing('提车加价', '收款记录属实，予以处罚', 800)
const dumping = punishing('低价倾销', '多次违规，从重处罚', 6000)
const innocent = acquitting('核实为厂家缺货所致，门店无责')

const finished = { status: '5' }
const channel = { status: '5', store: yuanqu, judged: surcharge }

// README.md lists these by their numbers, which depend on this order
const stories: Story[] = [
  { status: '2' },
  { status: '3', type: '8', about: delivery },
  { status: '3', more: { storePhone: null, merchantPhone: null, realFeedbackUserPhone: null } },
  { status: '4' },
  finished,
  { ...finished, judged: innocent },
  { ...finished, judged: late },
  { ...finished, judged: late, steps: [] },
  { ...finished, judged: late, steps: [late] },
  { ...finished, judged: late, steps: [innocent] },
  { status: '3', store: yuanqu, type: '8', about: delivery },
  channel,
  ...rows(5, done => ({ ...channel, steps: rows(done, () => surcharge) })),
  { ...channel, steps: [surcharge, surcharge, surcharge, dumping] },
  { ...channel, steps: rows(5, () => surcharge) },
  { ...channel, steps: rows(5, () => innocent) },
  { status: '1' },
  ...rows(42, i => ({
    status: '52535455'[i % 8]!,
    type: String((i % 9) + 1),
    judged: i % 8 === 6 ? late : undefined,
  })),
  ...rows(6, i => ({ ...finished, hours: 800 + i * 700 })),
  ...departments
    .filter(store => store.merchant && store !== wensan)
    .flatMap(store => ['2', '4', '5'].map((status, i) => ({ status, store, hours: 9 + i * 40 }))),
]

export const seedTasks = () => stories.forEach(tell)
