import { picture } from '../../kit/pictures'
import { now } from '../../kit/sample'
import { workOrders } from '../workOrders/orders'
import { appeal, later, rate, review, type Evaluation } from './evaluations'
import { acquitting, punishing } from './rules'

export const photo = (name: string) => ({ fileName: `${name}.svg`, fileUrl: picture('vehicle', name) })
export const video = { fileName: '现场视频.webm', fileUrl: '/oss/reviews/video.webm' }

const hoursAfter = ({ createTime }: Evaluation, hours: number) =>
  [later(createTime, hours * 3600), now()].sort()[0]!

const guilty = punishing('上门超时', '通话记录显示晚到 3 小时，维持有责')
const innocent = acquitting('当时该备件全国缺货，门店已及时告知用户')

/**
 * The stars of the sample evaluations, and the reviews of those with an appeal. README.md lists the orders of the first
 * ones.
 */
const stories: { stars: number; reviews?: (typeof guilty)[]; followUp?: number }[] = [
  { stars: 1, followUp: 3 },
  { stars: 2, reviews: [] },
  { stars: 1, reviews: [guilty] },
  { stars: 2, reviews: [guilty, guilty] },
  { stars: 2, reviews: [guilty, innocent] },
  { stars: 5 },
  { stars: 4, followUp: 2 },
  { stars: 5, followUp: 5 },
  { stars: 3 },
  { stars: 5 },
  { stars: 4 },
  { stars: 5 },
  { stars: 2 },
]

export function seedEvaluations() {
  const served = workOrders.rows.filter(({ orderStatus }) => orderStatus === '4').reverse()
  served.forEach((order, i) => {
    const { stars, reviews, followUp } = stories[i % stories.length]!
    const shown = stars === 1 && { picList: [photo('仪表'), photo('后轮')], videoList: [video] }
    const evaluation = rate(order, stars, later(order.orderCompletedTime!, 30), { ...shown })
    if (followUp) rate(order, followUp, hoursAfter(evaluation, 20))
    // an old appeal must not end with a fine, because the settlement of that month does not contain its bill
    if (!reviews || (i >= stories.length && reviews.at(1) === guilty)) return
    const reason = '备件缺货，已提前电话告知用户并征得同意'
    appeal(evaluation, order.engineer!.engineerName, reason, [photo('通话记录')], hoursAfter(evaluation, 2))
    reviews.forEach((judgement, round) =>
      review(evaluation, judgement, round ? now() : hoursAfter(evaluation, 5)),
    )
  })
}
