/** What a store has paid in for its decoration, and what a change or a closure does to that. */
import { post } from '@/signin/request'

type Figure = number | string | null

export interface DepositParams {
  storeCode?: string
  /** Years since the last decoration. */
  cooperationYear?: Figure
  declarationArea?: Figure
  storeDecorationLevel?: string
  decorationVersion?: string
  decorationMode?: string
  /** 1 yes, 0 no, here and in `specialApproval`. */
  forceMajeure?: Figure
  specialApproval?: Figure
  specialApprovalActualPaymentAmount?: Figure
  // the amounts that the form shows
  deductionRequired?: Figure
  refundAmount?: Figure
  decorationDeposit?: Figure
}

/** In yuan. */
export interface DecorationDeposit {
  /** What has to be paid for the decoration that was asked about. */
  decorationDeposit?: Figure
  /** What is left of the store's deposit. */
  refundAmount?: Figure
  deductionRequired?: Figure
  makeUpDeposit?: Figure
  /** What the decoration costs, and the percentage of it that a closing store bears. */
  decorationFee?: Figure
  takingRatio?: Figure
}

export const calculateDecorationDeposit = (params: DepositParams) =>
  post<DecorationDeposit | null>('/zentrik-beforesale/store/archive/decoration/deposit', params)
