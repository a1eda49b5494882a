/** The ten classes of a store change. The list, its sheets and the form are all based on this table. */
import { controller, licence, scope } from './business'
import { decoration, type Area } from './decoration'
import type { ArchiveSection, Mapping } from './draft'
import { express } from './express'
import { relocation } from './relocation'
import { transfer } from './transfer'
import type { Values } from '@/components/store/section'

/** The right that a user needs to start a change, by its type. */
export const rights: Record<string, string | undefined> = {
  1: 'appStoreChangeDecoration',
  2: 'appStoreChangeBusiness',
  3: 'appStoreChangeExpress',
  4: 'appStoreChangeHeader',
}

export type FormName =
  | ('store' | 'decoration' | 'deposit' | 'relocation' | 'relocationDeposit' | 'scope' | 'supplement')
  | ('controller' | 'reason' | 'licence' | 'express' | 'heads' | 'files' | 'relocationFiles')
export type ListName = 'platforms' | 'warehouses' | 'banks' | 'controllers' | 'fees' | 'moves'
export type Block = FormName | ListName

export interface ChangeClass extends Mapping {
  type: string
  /** The cards by title. Their blocks are drawn and checked in this order. */
  panels: Record<string, Block[]>
  /** The store's facts to show. */
  facts?: string[]
  /** The sections of the archive to load for the chosen store. */
  sections?: (store: Values) => ArchiveSection[]
  /** Why this store cannot be chosen. `hint` is a note for one that can. */
  refusal?: (store: Values) => string | false
  hint?: (store: Values) => string
  /** The areas that the user enters. */
  areas?: Area[]
  locksArchiveType?: boolean
}

const ofStore = (changeInfo: Block[], more?: ChangeClass['panels'], files: Block = 'files') => ({
  storeInfo: ['store' as const],
  changeInfo,
  ...more,
  attachment: [files],
})

const ofDecoration = {
  type: '1',
  facts: ['storeAuthCode', 'businessLicenseName', 'acreage', 'actualBusinessAddress', 'cooperationYear'],
}
const decorating = (...areas: Area[]): ChangeClass => ({
  ...ofDecoration,
  ...decoration(areas),
  areas,
  panels: ofStore(['decoration'], { depositInfo: ['deposit'] }),
  sections: () => ['decoration'],
})

const ofBusiness = {
  type: '2',
  facts: ['storeType', 'actualControllerName', 'controllerPhone', 'storeAuthCode'],
}
const licenceSections = (): ArchiveSection[] => ['basic', 'business', 'online/account']

const ofExpress = { ...express, type: '3', panels: ofStore(['express', 'banks']) }

const classes: Record<string, ChangeClass> = {
  1: decorating('proposedExpansionArea'),
  2: decorating('renovationArea'),
  3: decorating('proposedExpansionArea', 'renovationArea'),
  4: {
    ...ofDecoration,
    ...relocation,
    panels: ofStore(
      [
        'relocation',
        'relocationDeposit',
        'licence',
        'platforms',
        'warehouses',
        'banks',
        'controllers',
        'fees',
      ],
      {},
      'relocationFiles',
    ),
    sections: () => [
      ...licenceSections(),
      'warehouse',
      'bank',
      'actual',
      'decoration',
      'user',
      'sales',
      'service',
    ],
  },
  5: { ...ofBusiness, ...scope, panels: ofStore(['scope'], { supplementInfo: ['supplement'] }) },
  6: {
    ...ofBusiness,
    ...controller,
    panels: ofStore(['controller', 'licence', 'platforms']),
    sections: licenceSections,
  },
  7: {
    ...ofBusiness,
    ...licence,
    panels: ofStore(['reason', 'licence', 'platforms']),
    sections: licenceSections,
  },
  8: {
    ...ofExpress,
    // a store that already has a head applies for another one with an empty form
    sections: store => (store.isExpressStore ? [] : ['head', 'expressBank']),
    hint: store => (store.isExpressStore ? 'alreadyExpressTrainStore' : 'notExpressTrainStore'),
  },
  9: { ...transfer, type: '4', panels: { headInOut: ['heads'], HeadchangedList: ['moves'] } },
  10: {
    ...ofExpress,
    sections: () => ['head', 'expressBank'],
    refusal: store => !store.isExpressStore && 'expressTrainStoreSelectedError',
    locksArchiveType: true,
  },
}

/** The class for a code. The code may come from the page's address, so it can be anything. */
export const classOf = (code: unknown) => (/^\d+$/.test(String(code)) ? classes[String(code)] : undefined)
