import type { RetailLine } from '@/api/stockRetail'
import { modelOf, notActivated, onTheRoad, type Model, type Vehicle } from '../../world/vehicles'
import { units } from '../vehicles/units'

type Known = Pick<Vehicle, 'vin' | 'vehicleSn' | 'model' | 'activateTime' | 'signDate'>

/** All known vehicles: activated ones, those in showrooms, and the stock of agents and their stores. */
export function knownVehicles(): Known[] {
  const inStock = [...units.values()].flatMap(({ code, place, since }): Known[] => {
    const model = modelOf(code)
    if (!model) return []
    const signDate = place === 'shipment' || place === 'toStore' ? undefined : since
    return [
      { vin: code, vehicleSn: `ZT${model.modelCode}${code.slice(-6)}`, model, activateTime: '', signDate },
    ]
  })
  // if several have the same VIN, the last one counts
  const all = [...inStock, ...notActivated, ...onTheRoad()]
  return [...new Map(all.map(vehicle => [vehicle.vin, vehicle])).values()]
}

export const findVehicle = (code?: string) =>
  knownVehicles().find(({ vin, vehicleSn }) => [vin, vehicleSn].includes(code?.trim().toUpperCase() ?? ''))

export const productOf = ({ modelCode, modelName }: Model) => ({
  productCode: `ZC${modelCode}01`,
  productName: `岚拓 ${modelName}`,
})

export function vehicleForCoupon(code: string): RetailLine | null {
  const vehicle = findVehicle(code)
  if (!vehicle) return null
  const { vin, model } = vehicle
  const article = units.get(vin)?.article
  return {
    vin,
    ...(article ? { productCode: article.code, productName: article.name } : productOf(model)),
    applicableModelName: model.modelName,
    managementReportModel: model.modelCode,
    color: article?.variant?.color ?? '星空灰',
    totalQty: 1,
  }
}
