import { decorationFacts, depositFeatures, depositOf } from './deposit'
import { attachmentFeature, attachmentsOf, filled, only, texts, type Mapping } from './draft'
import type { Values } from '@/components/store/section'
import { sumBy } from '@/utils/decimal'

export type Area = 'proposedExpansionArea' | 'renovationArea'

export const looks = ['storeDecorationLevel', 'decorationVersion', 'decorationMode']
const figure = (value: unknown) => parseFloat(String(value)) || 0
const sum = (...values: unknown[]) => sumBy(values, figure)

/** The total area after an expansion and the declared area, calculated from the entered ones. */
export const workedOutAreas = (areas: Area[], change: Values, { acreage }: Values): Values => ({
  ...(areas.includes('proposedExpansionArea') && {
    proposedExpansionTotalArea: sum(acreage, change.proposedExpansionArea),
  }),
  declarationArea: areas.length > 1 ? sum(...areas.map(name => change[name])) : change[areas[0]!],
})

/** An expansion, a renovation or both. They differ in the areas to enter. */
export function decoration(areas: Area[]): Mapping {
  const total = areas.includes('proposedExpansionArea') ? ['proposedExpansionTotalArea'] : []
  const plan = texts(...looks, ...areas, ...total, 'declarationArea')
  const excuse = { forceMajeure: '0', forceMajeureReason: '' }

  return {
    read: stored => ({
      change: { ...filled(plan, stored.storeDecorationInfoDTO), ...filled(excuse, stored.features) },
      deposit: { ...depositOf(stored), changeReason: stored.features?.changeReason ?? '' },
      files: attachmentsOf(stored),
    }),
    start({ decoration }, store) {
      const change = filled({ ...plan, ...excuse }, decoration?.[0])
      return { change: { ...change, ...workedOutAreas(areas, change, store) }, deposit: depositOf({}) }
    },
    build: draft => ({
      features: {
        ...only(draft.deposit, 'changeReason'),
        ...attachmentFeature(draft),
        ...filled(excuse, draft.change),
        ...depositFeatures(draft),
      },
      storeDecorationInfoDTO: {
        ...only({}, 'proposedExpansionArea', 'proposedExpansionTotalArea', 'renovationArea'),
        ...filled(plan, draft.change),
        ...decorationFacts(draft),
      },
    }),
  }
}
