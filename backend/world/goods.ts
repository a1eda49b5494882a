/*
 * Holds the catalogue of spare parts and derivatives and works out prices, pictures and order
 * lines from it. The builder `goods` fills in whatever follows from the first two letters of a
 * code, and the two lists call it once per product while the module loads, so the constants and
 * the counter they use must stand above them. The remaining functions are lookups and calculations
 * that leave the product unchanged. `lineOf` brings them together into the line that carts and
 * orders use.
 */
import type { ProductLine } from '@/api/aftersaleLine'
import type { User } from './people'
import { picture, type Shape } from '../kit/pictures'
import { models } from './vehicles'

/** A part or derivative that the maker sells. */
export interface Goods {
  /**
   * Comes from a counter and is separate from `code`, by which `goodsOf` searches.
   */
  id: string
  code: string
  name: string
  /** The price for merchants. Stores pay slightly more. */
  price: number
  /** The minimum order for merchants. */
  least: number
  shape: Shape
  /** The codes of the matching models. */
  models: string[]
  /**
   * The two names come from `kinds`, main group first.
   */
  category: readonly [one: string, two: string]
  isBattery?: boolean
  /** Units are shipped by serial number. */
  isSerial?: boolean
  /** The data to record for each unit. */
  traced?: ProductLine['partPictureMaterial']
  activity?: Activity
  /** A note to read before ordering it. */
  tip?: string
  /** No longer sold. */
  isOff?: boolean
  /** Traded by agents: a vehicle, or a battery or accessory ordered with it. Not a spare part. */
  isTraded?: boolean
}

/**
 * A product refers to one activity at most. The discount is only stored here: neither `priceFor`
 * nor `lineOf` takes it off.
 */
interface Activity {
  id: string
  activityName: string
  /** The discount as a fraction of the price. */
  off: number
}
export const activities = [
  { id: 'HD2501', activityName: '夏季备件节 95 折', off: 0.05 },
  { id: 'HD2502', activityName: '骑行安全月 9 折', off: 0.1 },
  { id: 'HD2503', activityName: '清仓特惠 8 折', off: 0.2 },
] satisfies Activity[]
/**
 * Taken by position, so reordering `activities` would give products another discount.
 */
const [summer, safety, clearance] = activities

/** The categories, by the start of the codes. */
const kinds: Record<string, [one: string, two: string, shape: Shape]> = {
  BT: ['动力系统', '电池', 'battery'],
  MT: ['动力系统', '电机', 'motor'],
  CT: ['动力系统', '控制器', 'part'],
  CH: ['动力系统', '充电器', 'charger'],
  BR: ['制动系统', '刹车', 'brake'],
  TY: ['行走系统', '轮胎', 'wheel'],
  WH: ['行走系统', '减震', 'part'],
  FR: ['车身外观', '车架', 'part'],
  SH: ['车身外观', '塑件', 'part'],
  MR: ['车身外观', '后视镜', 'mirror'],
  ST: ['车身外观', '坐垫', 'part'],
  LG: ['电器灯光', '灯具', 'light'],
  DS: ['电器灯光', '仪表', 'part'],
  HN: ['电器灯光', '线束开关', 'part'],
  YT: ['骑行安全', '头盔', 'helmet'],
  YR: ['雨具', '雨衣', 'coat'],
  YL: ['防盗', '车锁', 'lock'],
  YW: ['保暖', '挡风', 'coat'],
  YC: ['车载用品', '支架收纳', 'part'],
}

/**
 * The default for products that name no models. They share this one array, so changing it in place
 * would change them all.
 */
const all = models.map(({ modelCode }) => modelCode)
/**
 * The T6 is in neither this group nor `strong`, so parts for it name it themselves.
 */
const light = ['M5', 'M3', 'V2', 'K3']
const strong = ['L7', 'L5', 'S9']

/**
 * Raised before use, so the first spare part gets "7001". The derivatives carry on from the last
 * spare part. A product inserted in the middle shifts the ids of all that follow.
 */
let lastId = 7000
const goods = (
  code: string,
  name: string,
  price: number,
  least: number,
  fits: string[] = all,
  more: Partial<Goods> = {},
): Goods => {
  // A code whose first two letters are missing from `kinds` throws here, while the module loads.
  const [one, two, shape] = kinds[code.slice(0, 2)]!
  // Depends on the Chinese category name, as does the motor check below. Renaming either in
  // `kinds` would silently end the tracking by serial number.
  const isBattery = two === '电池'
  const category = [one, two] as const
  // For "MT1200-07" this gives the motor shape, `isBattery` false and `isSerial` true. `more` is
  // spread last, so it can add fields and also override the derived ones.
  return {
    id: String(++lastId),
    code,
    name,
    price,
    least,
    models: fits,
    category,
    shape,
    isBattery,
    isSerial: isBattery || two === '电机',
    ...more,
  }
}

/**
 * Being traced is independent of `isSerial`: motors have both, while frames are traced but not
 * shipped by serial number.
 */
const motor = { traced: { isVin: '1', isElectricalMachinery: '1' } }
const frame = { traced: { isVin: '1', isCertificate: '1' } }

// prettier-ignore
export const spareParts = [
  goods('BT7245-G3', '石墨烯电池组 72V45Ah（含防盗芯片与减震托架）', 1680, 1, strong, { tip: '电池为危险品，只走陆运，到货约需 5 天。' }),
  goods('BT6020-L1', '锂电池 60V20Ah', 1299, 1, light),
  goods('MT1200-07', '后轮毂电机 1200W', 468.5, 1, strong, motor),
  goods('FR0701-02', '车架总成（星空灰）', 890, 1, ['L7'], frame),
  goods('BR2201-A', '前碟刹刹车片', 12.5, 20, all, { activity: summer }),
  goods('BR2202-A', '后鼓刹总成', 46.8, 10, light, { activity: summer }),
  goods('TY3010-14', '真空胎 14×3.2', 68, 10, strong),
  goods('CT5501-S', '正弦波控制器 72V', 236, 5, strong, { tip: '更换后需用诊断仪重新匹配电机霍尔角度。' }),
  goods('LG1101-F', '前大灯总成 LED', 128, 5, ['S9', 'L7', 'M5', 'K3']),
  goods('DS4301-C', '液晶仪表盘', 185, 5, ['L7', 'M5']),
  goods('MR0901-L', '后视镜（左）', 18.9, 20),
  goods('ST2001-B', '双人坐垫 加厚款', 96, 5, strong),
  goods('BT4812-L2', '锂电池 48V12Ah', 799, 1, ['V2', 'M3']),
  goods('BT6050-T1', '铅酸电池组 60V58Ah', 1120, 1, ['T6']),
  goods('MT0400-02', '后轮毂电机 400W', 286, 1, light, motor),
  goods('MT1500-T6', '差速电机 1500W', 620, 1, ['T6'], motor),
  goods('CT4801-M', '控制器 48V 350W', 118, 5, light),
  goods('CH7210-Q', '快速充电器 72V10A', 218, 2, strong, { activity: summer }),
  goods('CH4803-S', '标准充电器 48V3A', 72, 5, light),
  goods('BR2203-H', '刹车手把（断电式）', 15.6, 20),
  goods('BR2204-P', '碟刹油泵总成', 88, 5, strong),
  goods('BR2205-D', '刹车盘 180mm', 36, 10, strong, { activity: clearance }),
  goods('TY3011-16', '真空胎 16×2.5', 56, 10, light),
  goods('TY3012-T6', '加强胎 3.75-12', 95, 6, ['T6']),
  goods('TY3013-N', '气门嘴 通用型', 1.8, 100),
  goods('WH3101-F', '前减震器（液压）', 142, 4, strong),
  goods('WH3102-R', '后减震器（一对）', 168, 2),
  goods('FR0502-01', '车架总成（曜石黑）', 760, 1, ['M5'], frame),
  goods('SH1201-L7', '前面板（星空灰）', 54, 5, ['L7'], { activity: clearance }),
  goods('SH1202-L7', '左护板（星空灰）', 39.5, 5, ['L7']),
  goods('SH1203-L7', '右护板（星空灰）', 39.5, 5, ['L7']),
  goods('SH1204-M5', '脚踏板 防滑款', 28, 10, ['M5', 'M3']),
  goods('SH1205-K3', '儿童座椅扶手', 65, 2, ['K3']),
  goods('MR0902-R', '后视镜（右）', 18.9, 20),
  goods('ST2002-K', '亲子坐垫（带靠背）', 118, 3, ['K3']),
  goods('LG1102-R', '后尾灯总成', 46, 10),
  goods('LG1103-T', '转向灯（一对）', 22, 20),
  goods('DS4302-T', '仪表盘 货运版', 98, 3, ['T6']),
  goods('HN4401-M', '主线束', 132, 2, strong),
  goods('HN4402-S', '组合开关（左）', 34.5, 10),
  goods('HN4403-K', '电门锁套件（含两把钥匙）', 42, 5),
  goods('HN4404-H', '喇叭 48-72V', 9.9, 20),
  goods('HN4405-U', 'USB 充电口', 16, 20, strong),
  // no price yet, so it cannot be ordered
  goods('HN4406-G', '北斗定位模块', 0, 5, strong),
  goods('CT5502-X', '控制器 72V（旧款）', 199, 5, strong, { isOff: true }),
]

// prettier-ignore
export const derivatives = [
  goods('YT1001-M', '半盔头盔 3C 认证 哑光黑', 79, 10, all, { activity: safety }),
  goods('YR1002-R', '连体雨衣 加大加厚', 39.9, 20),
  goods('YL1003-T', '智能 U 型锁', 129, 5),
  goods('YW1004-W', '挡风被 冬季加绒', 59, 10),
  goods('YT1005-W', '半盔头盔 3C 认证 珍珠白', 79, 10, all, { activity: safety }),
  goods('YT1006-F', '全盔头盔 双镜片', 168, 5, all, { activity: safety }),
  goods('YT1007-K', '儿童头盔 卡通款', 65, 10, all, { activity: safety }),
  goods('YR1008-D', '双人雨披 透明帽檐', 45, 20),
  goods('YR1009-S', '防水鞋套', 15.9, 30),
  goods('YR1010-C', '车身防雨罩', 36, 10),
  goods('YL1011-D', '碟刹锁 带报警', 88, 5),
  goods('YL1012-C', '链条锁 1.2 米', 46, 10),
  goods('YL1013-A', '防盗报警器 双遥控', 58, 10),
  goods('YW1014-G', '手把套 防水加绒', 29.9, 20),
  goods('YW1015-S', '夏季防晒挡风被', 42, 10, all, { activity: clearance }),
  goods('YW1016-K', '护膝 骑行款', 35, 20),
  goods('YC1017-P', '手机支架 减震款', 32, 20),
  goods('YC1018-B', '后尾箱 45 升 快拆', 138, 5),
  goods('YC1019-F', '前置储物袋', 18, 20),
  goods('YC1020-H', '杯架', 9.9, 50),
  goods('YC1021-M', '脚垫 定制款', 26, 10, ['L7', 'L5']),
  goods('YC1022-T', '便携打气筒', 38, 10),
  goods('YC1023-C', '车衣 加厚牛津布', 55, 10),
  goods('YC1024-R', '反光贴套装', 6.5, 100, all, { activity: safety }),
]

/**
 * Also finds products that are no longer sold or have no price, so callers must check that. An
 * unknown or absent code gives undefined.
 */
export const goodsOf = (code?: string) => [...spareParts, ...derivatives].find(one => one.code === code)

/**
 * Rounds to whole cents: a store pays 18.9 × 1.08 = 20.412 for a mirror, which becomes 20.41.
 */
const cents = (amount: number) => Math.round(amount * 100) / 100

/** The price for this buyer. Stores that the maker supplies directly pay the same as merchants. */
export const priceFor = ({ kind }: Pick<User, 'kind'>, { price }: Goods) =>
  kind === 'store' || kind === 'agentStore' ? cents(price * 1.08) : price
/**
 * Based on the merchant price whoever the buyer is: 12.5 gives 15.625, rounded to 15.63.
 */
export const listPrice = ({ price }: Goods) => cents(price * 1.25)
export const retailPrice = ({ price }: Goods) => cents(price * 1.6)

/**
 * The result follows the order of `models`, not that of the product's own codes, and a code
 * without a model is left out.
 */
export const fitting = (product: Goods) =>
  models.filter(({ modelCode }) => product.models.includes(modelCode))

export const picturesOf = ({ shape, code }: Goods) => [
  { pictureType: '1', pictureUrl: picture(shape, code) },
  { pictureType: '2', pictureUrl: picture(shape, `${code} 2`) },
]

/** The product's data in a line of a cart or an order. */
export function lineOf(product: Goods, pctPrice = product.price): ProductLine {
  // The flags are sent as "1" and "0", not as booleans. Without an activity, its code is
  // undefined.
  const facts = {
    pctPics: picturesOf(product),
    applicableCarList: fitting(product).map(({ modelCode, modelName }) => ({ modelCode, modelName })),
    componentType: product.isBattery ? '1' : '0',
    snControl: product.isSerial ? '1' : '0',
    partPictureMaterial: product.traced,
    originalPrice: listPrice(product),
    activityCode: product.activity?.id,
  }
  // The facts appear both in the line itself and under `productDto`. The two share the same
  // arrays, so a change inside one shows in the other. `pctPrice` is the merchant price unless the
  // caller passes the buyer's own.
  return {
    ...facts,
    productDto: facts,
    pctCode: product.code,
    pctName: product.name,
    pctPrice,
    minOrderQty: product.least,
    activityName: product.activity?.activityName,
  }
}
