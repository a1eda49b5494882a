import { arrange, yesOrNo, type Family } from './section'
import type { StorePremises } from '@/api/beforesaleStore'

export const amounts = ['storeRent', 'transferFee', 'warehouseRent', 'annualPropertyFee'] as const
export const areas = [
  'declarationArea',
  'warehouseArea',
  'maintenanceArea',
  'sparePartWarehouseArea',
] as const

/** The fields with photos of the premises and their surroundings. */
export const photos = [
  'competitorPositionImageUrls',
  'storeSceneFrontImageUrls',
  'storeSceneLeftImageUrls',
  'storeSceneRightImageUrls',
  'storeSceneInteriorPanoramaImageUrls',
  'storeSceneExteriorImageUrls',
] as const

type Figure = (typeof amounts)[number] | (typeof areas)[number]
type Key =
  | Figure
  | ('ownStore' | 'contractStartDate' | 'contractEndDate')
  | ('storeDecorationLevel' | 'decorationVersion' | 'decorationMode' | 'decorationDeposit')

interface PremisesFamily extends Family<Key> {
  /** Shown after the amounts. */
  unit: string
  twoDecimals?: boolean
}

export function premisesFields<T extends StorePremises>(premises: T, family: PremisesFamily) {
  const { choices, unit, twoDecimals } = family
  const type = twoDecimals ? 'amount' : 'digit'
  const figures = Object.fromEntries([
    ...amounts.map(name => [name, { type, unit }]),
    ...areas.map(name => [name, { type, unit: 'm²' }]),
  ]) as Record<Figure, object>

  return arrange<T, Key>(
    {
      ownStore: yesOrNo(),
      contractStartDate: { kind: 'date', changed: () => (premises.contractEndDate = '') },
      contractEndDate: { kind: 'date', min: premises.contractStartDate ?? undefined },
      ...figures,
      storeDecorationLevel: choices('store_decoration_level'),
      decorationVersion: choices('store_decoration_version'),
      decorationMode: choices('store_decoration_mode'),
      decorationDeposit: { view: true, type: 'digit' },
    },
    family,
  )
}
