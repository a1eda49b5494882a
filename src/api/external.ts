import { post } from '@/signin/request'

export type CardType = 'id-card-front' | 'id-card-back' | 'business-license' | 'bank-card'

export interface OcrRequest {
  taskItem: { dataId: string; url: string }[]
  cardType: CardType
}

/** The text of a recognised document. The field names depend on the type of document. */
export interface OcrResult {
  type?: 'front' | 'back' | 'front_back' | 'interim_front' | 'interim_back' | 'interim_front_back'
  name?: string
  number?: string
  idNumber?: string
  id_num?: string
  /** Eight digits. */
  birth?: string
  startDate?: string
  /** "长期" if the card never expires. */
  endDate?: string
  valid_date?: string
  companyName?: string
  creditCode?: string
  reg_num?: string
  address?: string
  registeredAddress?: string
  capital?: string
  establishDate?: string
  vaildPeriod?: string
  valid_period?: string
  bankCardNum?: string
  bank_card_num?: string
  card_no?: string
  cardNo?: string
  accountNumber?: string
  account?: string
}

export const requestOcr = (data: OcrRequest) =>
  post<OcrResult[]>('/zentrik-external/adapter/verify/ocrRequest', data)

export interface ScanResult {
  /** "2" voucher, "3" order, "4" waybill, "5" box. */
  scene?: number | string
  phase?: string
  message?: string
}

/** Recognises a scanned code or executes its action. A refusal is an ordinary reply, so this always resolves. */
export const fetchScanCodeResult = (params: string) =>
  post<ScanResult | null>(
    '/zentrik-external/scanCode/getScanCodeVoResult',
    { params },
    { headers: { 'X-No-Toast': 'true', 'X-Resolve-Error': 'true' } },
  )
