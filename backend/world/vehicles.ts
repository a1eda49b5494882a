import { Collection } from '../kit/collection'
import { hoursAgo, rows } from '../kit/sample'

/** The series and models that the maker builds. */
export const series = [
  { seriesCode: 'L', seriesName: '领航系列' },
  { seriesCode: 'M', seriesName: '都市系列' },
  { seriesCode: 'S', seriesName: '远行系列' },
  { seriesCode: 'K', seriesName: '家庭系列' },
  { seriesCode: 'T', seriesName: '货运系列' },
  { seriesCode: 'V', seriesName: '校园系列' },
]

export const models = [
  'L7 Pro',
  'L5 标准版',
  'M5 通勤版',
  'M3 轻享版',
  'S9 长续航版',
  'K3 亲子版',
  'T6 货运三轮',
  'V2 校园版',
].map(modelName => ({
  modelCode: modelName.split(' ')[0]!,
  modelName,
  seriesCode: modelName[0]!,
}))

export type Model = (typeof models)[number]

/** Finds the model of a VIN, whose fourth and fifth characters are the model's code. */
export const modelOf = (vin = '') => models.find(({ modelCode }) => vin.slice(3, 5) === modelCode)

export interface Vehicle {
  vin: string
  vehicleSn: string
  model: Model
  batterySn: string
  motorSn: string
  activateTime: string
  /** When a store signed for it. */
  signDate?: string
}

export const vehicles: Vehicle[] = rows(24, i => {
  const model = models[i % models.length]!
  const number = String(100123 + i * 37)
  return {
    vin: `LZT${model.modelCode}2AB5RA${number}`,
    vehicleSn: `ZT${model.modelCode}${number}`,
    model,
    batterySn: `BAT25${number}`,
    motorSn: `MOT12${number}`,
    activateTime: hoursAgo(1500 + i * 310),
  }
})

/** Vehicles that agents' stores have sold recently. They have never been repaired. */
export const newlyActivated: Vehicle[] = []

/** Vehicles that were each created for one sample repair. */
export const repaired: Vehicle[] = []

/** All activated vehicles. Only these have an archive. */
export const onTheRoad = () => [...vehicles, ...newlyActivated, ...repaired]

const inShowroom = ({ vin, model }: Vehicle, number: number, signedHoursAgo?: number): Vehicle => ({
  vin: `${vin.slice(0, 11)}${number}`,
  vehicleSn: `ZT${model.modelCode}${number}`,
  model,
  batterySn: `BAT25${number}`,
  motorSn: `MOT12${number}`,
  activateTime: '',
  signDate: signedHoursAgo === undefined ? undefined : hoursAgo(signedHoursAgo),
})

/** Vehicles in showrooms. They have not been activated and have no archive. */
export const notActivated: Vehicle[] = [
  ...vehicles.slice(0, 3).map((vehicle, i) => inShowroom(vehicle, 200001 + i, 300)),
  // before and after the time limits for reporting a problem, and one without a sign date
  ...[2, 49, 721, undefined].map((hours, i) => inShowroom(vehicles[i]!, 400001 + i, hours)),
]

interface ReplacedPart {
  id: string
  vin: string
  orderNo: string
  store: string
  partCode: string
  partName: string
  measures: string
  warrantyStatus: string
  payedTime: string
  /** The new part if it has a serial number. */
  builtIn?: { serial: string; name: string; kind: string }
}

/** The parts replaced in work orders. */
export const replacedParts = new Collection<ReplacedPart>([])
