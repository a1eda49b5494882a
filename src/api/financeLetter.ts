import type { PageQuery } from './query'
import { get, patient, post, type PageResult } from '@/signin/request'

/** The balances in a letter. Agents have `salesMargin`, service providers `afterSales`. */
export type LetterBalances = Partial<
  Record<
    | `goodsTob${'Opening' | 'Closing'}Balance`
    | `${'salesMargin' | 'afterSales' | 'decorationMargin' | 'renovationDeposit'}Tob${'Opening' | 'Closing'}`,
    number | string | null
  >
>

export interface LetterAnswer {
  hasObjection: number
  objectionRemark: string
}

/** A monthly reconciliation letter: the balances according to the sales company, and the billing header's answer. */
export interface Letter extends LetterBalances {
  id?: string
  statementNumber?: string
  /** "01" sales, "02" service. */
  statementType?: string | null
  customerCode?: string
  customerName?: string
  salesCompanyId?: string
  year?: number
  month?: number
  startDate?: string
  endDate?: string
  issueDate?: string
  pubStatus?: number | string
  /** 1 if submitted. */
  subStatus?: number | string
  signTime?: string | null
  pdfName?: string | null
  pdfPath?: string | null
  hasObjection?: number | string | boolean | null
  objectionRemark?: string | null
  handlingOpinion?: string | null
}

const letters = '/zentrik-finance/reconciliation-statement'

export const fetchLetterPage = (query: PageQuery) => post<PageResult<Letter>>(`${letters}/page`, query)

export const getLetter = (statementNumber: string) =>
  get<Letter | null>(`${letters}/get-by-statement-number`, { statementNumber })

export const updateLetter = (letter: Letter) => post(`${letters}/update`, letter)

export const updateLetterObjection = (answer: Pick<Letter, 'id'> & LetterAnswer) =>
  post(`${letters}/update-objection`, answer)

export const submitLetter = (letter: Letter) => post(`${letters}/submit`, letter, patient)
