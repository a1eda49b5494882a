import { controllerRead } from './recognised'
import { arrange, type Family, type Values } from './section'
import { photoField, type Photos } from '@/components/dossier/photoField'

type Key =
  | ('actualControllerIdCardImageUrls' | 'actualControllerName' | 'actualControllerIdcard')
  | ('controllerPhone' | 'relationshipWithLegalPerson' | 'statusType')

interface ControllerFamily extends Family<Key> {
  /** The texts of the photos, and another way to store them than in one list. */
  photos?: Partial<Photos<Values>>
}

export const cardSlots: Photos<Values>['slots'] = [
  { caption: 'storeApplication.fields.portraitSide', cardType: 'id-card-front' },
  { caption: 'storeApplication.fields.nationalEmblemSide', cardType: 'id-card-back' },
]

export function controllerFields<T extends object>(controller: T, family: ControllerFamily) {
  const { choices, names, photos } = family
  const list = names?.actualControllerIdCardImageUrls ?? 'actualControllerIdCardImageUrls'
  return arrange<T, Key>(
    {
      actualControllerIdCardImageUrls: photoField(
        controller as Values,
        { label: '' },
        { slots: cardSlots, list, read: controllerRead, readsAll: true, ...photos },
      ),
      actualControllerName: { maxlength: 50 },
      actualControllerIdcard: { type: 'idcard', maxlength: 18 },
      controllerPhone: { type: 'tel', maxlength: 11 },
      relationshipWithLegalPerson: choices('store_actual_controller_relationship'),
      statusType: choices('store_actual_controller_status'),
    },
    family,
  )
}
