/*
 * Fills the empty collection of work orders with sample data. Each Story says how far an order has
 * come, and tell replays the steps up to that point with times counted from its creation, so that
 * the data arises from the same step functions that the request handlers use. A story's then runs
 * last and adds what the steps do not cover, such as a request to cancel or proof of a towing fee.
 * The running count varies customers, faults and times, so moving a story changes the data of
 * those after it.
 */
import dayjs from 'dayjs'
import { picture } from '../../kit/pictures'
import { hoursAgo, rows } from '../../kit/sample'
import { spareParts } from '../../world/goods'
import type { Department } from '../../world/people'
import { vehicles, type Vehicle } from '../../world/vehicles'
import { orders as partOrders } from '../ordering/orders'
import '../ordering/orderSeeds'
import { archiveOf } from '../ordering/vehicles.calls'
import { faultTypes } from './codes'
import { attach, stored, workOrders, type WorkOrder } from './orders'
import * as steps from './steps'
import { addressOf, advisorsOf, engineersOf, placeOf, serviceStores, slotsOn } from './stores'

/**
 * The first service store is the default for stories. The others get a few orders of their own at
 * the end of the list.
 */
const [wensan, ...otherStores] = serviceStores as [Department, ...Department[]]

const customers = ['钱晓峰', '孙雅琴', '吴俊杰', '冯丽', '蒋海波', '韩雪', '朱永康', '秦思雨', '曹德明']
const homes = ['翠苑三区12幢2单元', '学院路58号', '古荡新村东区7幢', '桂花城紫云苑3幢', '嘉绿名苑21幢']
const needs = [
  '早上出门打不着，仪表没有任何显示',
  '充满电只能跑二十公里左右',
  '插上充电器指示灯不亮',
  '后刹车有明显的金属摩擦声',
  '后轮隔夜就没气了',
  '前大灯时亮时不亮',
  '仪表电量显示来回跳',
  '加速时后轮有嗡嗡声',
]
const photo = (fileName: string) => ({ fileName: `${fileName}.svg`, fileUrl: picture('vehicle', fileName) })

/**
 * Only until is required. tell fills in the mode, type, store and time when they are left out.
 */
interface Story {
  /** The last step: a status, or "arrived" for a home visit that has not been started. */
  until: string
  /**
   * "2" if left out. Mode "3" also sends a vehicle, and modes other than "2" include an arrival.
   */
  mode?: string
  type?: string
  method?: string
  store?: Department
  /** The time of its creation. */
  time?: string
  orderCode?: string
  vehicle?: Vehicle
  engineerName?: string
  /**
   * Runs after all steps, so it can overwrite what they have set.
   */
  then?: (order: WorkOrder) => unknown
}

export const minutesToComplete = 170

/**
 * Shared by all calls of tell, including those from outside, so a later call continues the
 * variation instead of starting again.
 */
let count = 0

export function tell(story: Story) {
  const i = count++
  // Stories without a time lie six hours apart: the first is 4 hours old, the fourth 4 + 3 * 6 =
  // 22.
  const { until, mode = '2', type = '1', store = wensan, time = hoursAgo(4 + i * 6) } = story
  // All times of an order derive from its creation, which keeps them in sequence however old the
  // order is.
  const after = (minutes: number) => dayjs(time).add(minutes, 'minute').format('YYYY-MM-DD HH:mm:ss')
  const { province, provinceName, city, cityName, county, countyName } = placeOf(store)
  const address = homes[i % homes.length]!
  const order = steps.raise(
    {
      orderSource: until === '1' || type === '2' ? '12'[i % 2]! : '132'[i % 3]!,
      serviceType: type,
      serviceMode: mode,
      faultCode: faultTypes[i % needs.length]!.faultCode,
      serviceNeedsDesc: needs[i % needs.length]!,
      // the last six vehicles have no open order, so that a new one can be created
      vehicle: story.vehicle ?? vehicles[i % (vehicles.length - 6)]!,
      customer: {
        userName: customers[i % customers.length],
        userPhone: `1390571${1000 + i * 37}`,
        userAddress: address,
        userProvince: province,
        userProvinceName: provinceName,
        userCity: city,
        userCityName: cityName,
        userDistrict: county,
        userDistrictName: countyName,
      },
      provider: store.merchant!,
      readers: [],
    },
    time,
    story.orderCode,
  )
  order.pullRepairMethod = story.method

  const engineers = engineersOf(store)
  // An unknown or absent name falls back to an engineer of the same store, chosen by turns.
  const engineer =
    engineers.find(one => one.engineerName === story.engineerName) ?? engineers[i % engineers.length]!
  // The steps in the order in which they must run, each with the state it leads to. Steps that do
  // not suit the mode do nothing. The last entry carries the story's own until, so "4" and "5" are
  // found there and run everything. A value that does not fit the mode, such as "arrived" with
  // mode "3", would also end there and complete the order.
  const road: [reached: string, step: () => unknown][] = [
    ['1', () => {}],
    ['2', () => steps.dispatch(order, store, slotsOn(store, time.slice(0, 10))[(i % 2) * 2]!, after(5))],
    ['0', () => steps.assign(order, engineer, after(20))],
    ['11', () => mode === '3' && steps.sendVehicle(order, `浙A·D${3260 + i}`, after(35))],
    [mode === '3' ? '12' : 'arrived', () => mode !== '2' && steps.arrive(order, address, after(70))],
    ['3', () => steps.start(order, after(90))],
    [until, () => steps.complete(order, until === '4', after(minutesToComplete))],
  ]
  // findIndex takes the first match, so "3" stops at the start of the work and does not reach the
  // completion. A cancelled order is first taken to "0": index 2, so the first three steps run,
  // and the cancellation follows separately.
  const end = road.findIndex(([reached]) => reached === (until === '6' ? '0' : until))
  for (const [, step] of road.slice(0, end + 1)) step()

  if (until === '6') steps.cancel(order, 'C01', '', after(45))
  if (order.trip.rescuePickupTime) attach(order, 'ENGINEER_RESCUE', [photo('现场照片')])
  // These are set here because the handlers, and not the steps, fill them in for a real request.
  if (order.orderCompletedTime) {
    order.responseTime = after(25)
    order.repairLocation = addressOf(store)
    order.serviceAdvisorName = advisorsOf(store)[i % 4]?.userName
  }
  story.then?.(order)
}

/**
 * The order keeps its status. While cancelStatus is "2", the request to complete it is refused.
 */
function askToCancel(order: WorkOrder) {
  order.cancellation = {
    cancelStatus: '2',
    userApplyCancelTime: hoursAgo(2),
    cancelReasonCode: 'C01',
    cancelComment: '重新插拔电池后恢复正常，不需要维修了',
  }
  attach(order, 'CANCEL_ORDER', [photo('仪表照片')])
  steps.log(order, '', '用户申请取消工单', hoursAgo(2))
}

/**
 * Builds on the open request, so the reason and the time of the application remain and only the
 * outcome is added. With "4" the order can be completed again.
 */
function refuseToCancel(order: WorkOrder) {
  askToCancel(order)
  Object.assign(order.cancellation!, {
    cancelStatus: '4',
    processTime: hoursAgo(1),
    processComment: '车辆已拆检，已与用户沟通继续维修',
  })
}

/**
 * With type "2", feeOf returns the amount entered here. Once confirmed, saving the order's process
 * no longer replaces the fee.
 */
function proveByPhoto(order: WorkOrder, confirmed = false) {
  order.fee = { type: '2', amount: 120, confirmed }
  attach(order, 'THIRD_FREE_PROOF', [photo('拖车费收据')])
}

/**
 * Type "1" has no amount of its own, because feeOf takes the total of the single invoice. The
 * invoice must be handed in before the next line can add to it.
 */
function proveByInvoice(order: WorkOrder) {
  order.fee = { type: '1' }
  steps.handInInvoice(order, 150)
  order.invoices[0]!.attachmentItineraryList = [photo('行程单')]
}

function replaceBattery(order: WorkOrder) {
  // The reply to completing the service returns this code. The goods must contain at least one
  // battery, otherwise this line throws.
  order.oldPartCode = spareParts.find(({ isBattery }) => isBattery)!.code
  order.notes.push(
    {
      createUserName: '王海涛',
      positionName: wensan.name,
      createTime: hoursAgo(3),
      receiverName: '厂家',
      content: '电池压差超过标准，已更换新电池，请确认旧件是否需要返厂。',
      attachmentVoList: [stored(photo('电池检测结果'))],
    },
    {
      createUserName: '周明远',
      positionName: '岚拓营销中心',
      createTime: hoursAgo(2),
      receiverName: '门店',
      content: '需要返厂，完工时请上传故障现象的照片。',
      attachmentVoList: [],
    },
  )
}

/**
 * Spread into the towing stories. Service type "2" allows mode "3" but not the default "2", so
 * both values belong together.
 */
const rescue = { type: '2', mode: '3' }

// README.md lists these by their numbers, which depend on this order
const stories: Story[] = [
  { until: '2' },
  { until: '0' },
  { until: '0', mode: '1' },
  { until: 'arrived', mode: '1' },
  { until: '0', ...rescue },
  { until: '11', ...rescue, method: '2' },
  { until: '12', ...rescue, method: '1', then: proveByPhoto },
  { until: '3', ...rescue, method: '1', then: proveByInvoice },
  { until: '3', ...rescue, method: '1', then: order => proveByPhoto(order, true) },
  { until: '3', then: askToCancel },
  { until: '3', mode: '1', then: refuseToCancel },
  { until: '3', then: replaceBattery },
  // overdue on the workbench
  { until: '3', type: '3', time: hoursAgo(220) },
  { until: '2', mode: '1', then: order => (order.customer.userPhone = null) },
  // two orders whose mode was changed after the vehicle had been sent, and one without a mode
  { until: '11', mode: '3', method: '2', then: order => (order.serviceMode = '1') },
  { until: '12', mode: '3', method: '2', then: order => (order.serviceMode = '1') },
  { until: '0', then: order => (order.serviceMode = '') },
  { until: '1', mode: '1' },
  { until: '1', type: '3' },
  { until: '1', type: '2', mode: '1' },
  { until: '4', ...rescue, method: '2' },
  { until: '5' },
  { until: '6' },
  { until: '6', mode: '1' },
  ...rows(6, i => ({
    until: i % 3 ? '4' : '5',
    mode: '21'[i % 2],
    type: '3',
    time: hoursAgo(800 + i * 240),
  })),
  ...otherStores.flatMap(store =>
    ['2', '3', '4'].map((until, i) => ({ until, store, type: '3', time: hoursAgo(9 + i * 90) })),
  ),
]

/** The repairs that the vehicles' archives and the orders for parts refer to. */
const namedElsewhere = (): Story[] => [
  ...vehicles.flatMap(vehicle =>
    archiveOf(vehicle).payedList!.map(({ orderNo, payedTime }) => ({
      until: '4',
      vehicle,
      orderCode: orderNo,
      time: dayjs(payedTime).subtract(2, 'hour').format('YYYY-MM-DD HH:mm:ss'),
    })),
  ),
  ...partOrders()
    .rows.filter(({ billNo }) => billNo)
    .map(({ billNo, receiver, createTime }) => ({
      until: '3',
      orderCode: billNo,
      store: serviceStores.find(store => store === receiver || store.merchant === receiver),
      time: dayjs(createTime).subtract(2, 'hour').format('YYYY-MM-DD HH:mm:ss'),
    })),
]

/** More than six months old, so that the quick filter of the evaluations leaves them out. */
const longAgo = rows(8, (i): Story => ({
  until: '4',
  type: '3',
  time: hoursAgo(4500 + i * 200),
  orderCode: `GD${2559001 + i}`,
}))

// the dev server reloads this file after a change, and must not add the orders again
if (!workOrders.rows.length) [...stories, ...namedElsewhere(), ...longAgo].forEach(tell)
