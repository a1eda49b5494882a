import { fetchDeptAccountList, type DeptAccount } from '@/api/system'
import { quietly } from '@/signin/failure'

/** The user's accounts in stores and merchants, or undefined if they could not be loaded. */
export const readAccounts = (): Promise<DeptAccount[] | undefined> =>
  fetchDeptAccountList().then(({ success, data }) => (success ? (data ?? []) : undefined), quietly)
