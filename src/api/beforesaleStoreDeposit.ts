/** The deposit that a store has paid for its decoration, and its changes. */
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
  /** 1 yes, 0 no; the same in `specialApproval`. */
  forceMajeure?: Figure
  specialApproval?: Figure
  specialApprovalActualPaymentAmount?: Figure
  // the amounts shown in the form
  deductionRequired?: Figure
  refundAmount?: Figure
  decorationDeposit?: Figure
}

/** All amounts are in yuan. */
interface DecorationDeposit {
  /** The deposit for the new decoration. */
  decorationDeposit?: Figure
  /** The rest of the store's current deposit. */
  refundAmount?: Figure
  deductionRequired?: Figure
  makeUpDeposit?: Figure
  /** The costs of the decoration, and the percentage that a closing store has to pay. */
  decorationFee?: Figure
  takingRatio?: Figure
}

export const calculateDecorationDeposit = (params: DepositParams) =>
  post<DecorationDeposit | null>('/zentrik-beforesale/store/archive/decoration/deposit', params)
