import { requestOcr, type CardType, type OcrResult } from '@/api/external'
import { dataOf } from '@/signin/reply'
import { longTermDay } from '@/utils/showTime'

/** The data read from a document, under the same names for every service. Undefined if it was not read. */
export interface Recognised {
  side?: 'front' | 'back' | 'both'
  name?: string
  /** The number of an identity card. */
  number?: string
  birth?: string
  company?: string
  creditCode?: string
  address?: string
  /** As printed, with its unit. */
  capital?: string
  cardNumber?: string
  /** YYYY-MM-DD, like `birth`. */
  firstDay?: string
  /** `longTermDay` if the document never expires. */
  lastDay?: string
  /** Undefined if no last day was read. */
  longTerm?: boolean
}

const first = (...values: unknown[]) => values.map(value => String(value ?? '').trim()).find(Boolean)

const sides: Record<string, Recognised['side']> = { front: 'front', back: 'back', front_back: 'both' }
const dayPattern = /(\d{4})(?:[-./年](\d\d?)[-./月](\d\d?)|(\d\d)(\d\d))|长期|永久/g

/** Every date in a text. */
function daysIn(text = '') {
  return [...text.matchAll(dayPattern)].map(([, year, ...rest]) => {
    if (!year || year === '2999' || year === '9999') return longTermDay
    return [year, ...rest.filter(Boolean).map(part => part.padStart(2, '0'))].join('-')
  })
}

/** The service uses `name` and `number` for different things; the card type decides. */
export function normaliseRecognition(read: OcrResult, cardType?: CardType): Recognised {
  const creditCode = first(read.creditCode, read.reg_num)
  const isLicence = cardType ? cardType === 'business-license' : !!creditCode
  const span = daysIn(first(read.valid_date, read.valid_period))
  const firstDay =
    daysIn(first(read.startDate, read.establishDate))[0] ?? span.find(day => day !== longTermDay)
  const lastDay =
    daysIn(first(read.endDate, read.vaildPeriod)).at(-1) ??
    span.find(day => day !== span[0] || day === longTermDay)
  const isBankCard = cardType === 'bank-card'
  return {
    side: sides[first(read.type)?.toLowerCase().replace('interim_', '') ?? ''],
    name: isLicence ? undefined : first(read.name),
    number: isBankCard ? undefined : first(read.number, read.idNumber, read.id_num),
    birth: daysIn(first(read.birth))[0],
    company: first(read.companyName, isLicence ? read.name : ''),
    creditCode,
    address: first(read.address) && first(read.registeredAddress, read.address),
    capital: first(read.capital),
    cardNumber: first(
      read.bankCardNum,
      read.bank_card_num,
      read.card_no,
      read.cardNo,
      read.accountNumber,
      read.account,
      isBankCard ? read.number : '',
    ),
    firstDay,
    lastDay,
    longTerm: lastDay ? lastDay === longTermDay : undefined,
  }
}

/** Recognises the documents in an uploaded picture. */
export async function recognise(url: string, cardType: CardType, dataId: string | number = 1) {
  const found = dataOf(await requestOcr({ taskItem: [{ url, dataId: String(dataId) }], cardType }))
  return Array.isArray(found) ? found.filter(Boolean) : []
}

/**
 * The recognised values to write into the record. `onlyKnown`: only for fields that the record has, and no empty
 * values.
 */
export function worthWriting<T extends object>(read: Partial<T>, record: T, onlyKnown = false) {
  const kept = Object.entries(read).filter(([name, value]) =>
    onlyKnown ? value && name in record : value !== undefined,
  )
  return Object.fromEntries(kept) as Partial<T>
}

/**
 * Recognised values replace what was there, but not what the user has typed since: on a slow connection, they go on
 * with the next fields meanwhile.
 */
export const withoutTyped = <T extends object>(read: Partial<T>, before: T, now: T) =>
  Object.fromEntries(
    Object.entries(read).filter(([name]) => {
      const field = name as keyof T
      return !now[field] || now[field] === before[field]
    }),
  ) as Partial<T>
