import dayjs from 'dayjs'
import type { Letter, LetterBalances } from '@/api/financeLetter'
import { Collection } from '../../kit/collection'
import { now } from '../../kit/sample'
import { figuresOf, headerAccounts, lastMonths, margins, sum } from './accounts'
import './seeds'

interface StoredLetter extends Letter {
  id: string
  statementNumber: string
  merchantCode: string
  startDate: string
}

export const letters = new Collection<StoredLetter>([])

function balancesOf({
  customerCode,
  salesCompanyId,
  statementType,
  startDate,
}: StoredLetter): LetterBalances {
  const accounts = headerAccounts(header => header.sapCustomerCode === customerCode).filter(
    one => one.salesCompanyId === salesCompanyId && one.customerType === statementType,
  )
  function ends(accountTypes: string[], paymentType?: string) {
    const months = accounts
      .filter(one => accountTypes.includes(one.accountType) && one.paymentType === paymentType)
      .map(one => figuresOf(one, startDate.slice(0, 7)))
    return [sum(months.map(one => one.openingBalance)), sum(months.map(one => one.bookValue))]
  }
  const [goodsTobOpeningBalance, goodsTobClosingBalance] = ends(['10', '40'])
  const [salesMarginTobOpening, salesMarginTobClosing] = ends(['20'], margins.performance)
  const [afterSalesTobOpening, afterSalesTobClosing] = ends(['50'], margins.performance)
  const [decorationMarginTobOpening, decorationMarginTobClosing] = ends(['20', '50'], margins.decoration)
  const [renovationDepositTobOpening, renovationDepositTobClosing] = ends(['20', '50'], margins.renovation)
  return {
    goodsTobOpeningBalance,
    goodsTobClosingBalance,
    salesMarginTobOpening,
    salesMarginTobClosing,
    afterSalesTobOpening,
    afterSalesTobClosing,
    decorationMarginTobOpening,
    decorationMarginTobClosing,
    renovationDepositTobOpening,
    renovationDepositTobClosing,
  }
}

/** A letter with its balances: the current ones if it is open, or those from when it was submitted. */
export const withBalances = (letter: StoredLetter): Letter => ({ ...balancesOf(letter), ...letter })

export const submit = (letter: StoredLetter, signTime = now()) =>
  letters.update(letter.id, {
    ...balancesOf(letter),
    subStatus: 1,
    pubStatus: letter.hasObjection ? 3 : 2,
    signTime,
  })

// ---- sample data: a letter each month for each header, business and sales company

const addressees = new Map(
  headerAccounts(() => true).map(one => [[one.header.id, one.customerType, one.salesCompanyId].join(), one]),
)

lastMonths(3).forEach((key, monthsAgo) => {
  const month = dayjs(`${key}-01`)
  const endDate = month.endOf('month').format('YYYY-MM-DD')
  const issueDate = (monthsAgo ? month.add(1, 'month') : dayjs()).format('YYYY-MM-DD')
  // in reverse, because a collection starts with the row that was inserted last
  for (const [i, { header, customerType, salesCompanyId }] of [
    ...[...addressees.values()].entries(),
  ].reverse()) {
    const statementNumber = `DZ${month.format('YYYYMM')}${String(i + 1).padStart(3, '0')}`
    const objects = monthsAgo > 0 && header.sapCustomerCode.endsWith('01')
    const letter = letters.insert({
      statementNumber,
      salesCompanyId,
      endDate,
      issueDate,
      statementType: customerType,
      merchantCode: header.merchantCode,
      customerCode: header.sapCustomerCode,
      customerName: header.customerName,
      year: month.year(),
      month: month.month() + 1,
      startDate: `${key}-01`,
      pubStatus: 1,
      subStatus: 0,
      hasObjection: objects ? 1 : 0,
      objectionRemark: objects ? '月末有一笔回款未计入期末余额，请核对。' : null,
      ...(salesCompanyId !== 'N115' && {
        pdfName: `${statementNumber}对账函.pdf`,
        pdfPath: `/oss/letters/${statementNumber}.pdf`,
      }),
    })
    if (monthsAgo < 2) continue
    submit(letter, `${issueDate} 10:30:00`)
    if (objects) letter.handlingOpinion = '已核实，该笔回款于次月首日到账，计入次月。'
  }
})
