/*
 * Holds the fixed catalogue of spare parts and derivatives, and turns an entry into the product
 * fields of a cart or order line. Entries are built by `goods`, which fills in what most of them
 * share.
 */
import type { ProductLine } from '@/api/aftersale'
import { picture, type Shape } from './pictures'

/** A part or derivative as the maker sells it. */
export interface Goods {
  code: string
  name: string
  price: number
  /** The fewest that a merchant may order. */
  least: number
  shape: Shape
  /**
   * Full names of the vehicles it fits. `lineOf` takes the text before the first space as the
   * model's code, so "L7 Pro" becomes "L7".
   */
  models: string[]
  isBattery?: boolean
  /** What has to be recorded of every unit. */
  traced?: ProductLine['partPictureMaterial']
}

/**
 * `more` is spread last, so it replaces the defaults as a whole: the frame with its own `models`
 * fits only the L7 Pro, not the M5 as well.
 */
const goods = (
  code: string,
  name: string,
  price: number,
  least: number,
  more: Partial<Goods> = {},
): Goods => ({
  code,
  name,
  price,
  least,
  shape: 'part',
  models: ['L7 Pro', 'M5 通勤版'],
  ...more,
})

/**
 * Without `as const`, the shape would widen to `string` and no longer fit `Shape`.
 */
const battery = { shape: 'battery', isBattery: true } as const
const frame = { isVin: '1', isCertificate: '1' }

export const spareParts = [
  goods('BT7245-G3', '石墨烯电池组 72V45Ah（含防盗芯片与减震托架）', 1680, 1, battery),
  goods('BT6020-L1', '锂电池 60V20Ah', 1299, 1, battery),
  goods('MT1200-07', '后轮毂电机 1200W', 468.5, 1, { traced: { isVin: '1', isElectricalMachinery: '1' } }),
  goods('FR0701-02', '车架总成（星空灰）', 890, 1, { traced: frame, models: ['L7 Pro'] }),
  goods('BR2201-A', '前碟刹刹车片', 12.5, 20),
  goods('BR2202-A', '后鼓刹总成', 46.8, 10),
  goods('TY3010-14', '真空胎 14×3.2', 68, 10, { shape: 'wheel' }),
  goods('CT5501-S', '正弦波控制器 72V', 236, 5),
  goods('LG1101-F', '前大灯总成 LED', 128, 5, {
    models: ['S9 长续航版', 'L7 Pro', 'M5 通勤版', 'K3 亲子版'],
  }),
  goods('DS4301-C', '液晶仪表盘', 185, 5),
  goods('MR0901-L', '后视镜（左）', 18.9, 20),
  goods('ST2001-B', '双人坐垫 加厚款', 96, 5),
]

export const derivatives = [
  goods('YS1001-M', '半盔头盔 3C 认证 哑光黑', 79, 10, { shape: 'helmet' }),
  goods('YS1002-R', '连体雨衣 加大加厚', 39.9, 20),
  goods('YS1003-T', '智能 U 型锁', 129, 5),
  goods('YS1004-W', '挡风被 冬季加绒', 59, 10),
]

/** The facts that a line of a cart or order has from its product. */
export function lineOf(product: Goods): ProductLine {
  // These go into the line twice, directly and as `productDto`. Both places share the same arrays,
  // so a change inside one shows in the other.
  const facts = {
    pctPics: [{ pictureType: '1', pictureUrl: picture(product.shape, product.code) }],
    applicableCarList: product.models.map(modelName => ({ modelCode: modelName.split(' ')[0], modelName })),
    componentType: product.isBattery ? '1' : '0',
    partPictureMaterial: product.traced,
  }
  return {
    ...facts,
    productDto: facts,
    pctCode: product.code,
    pctName: product.name,
    pctPrice: product.price,
    minOrderQty: product.least,
  }
}
