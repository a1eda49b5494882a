import { quietly } from './quietly'
import { fetchDeptAccountList, type DeptAccount } from '@/api/system'

/** The person's accounts in stores and merchants; nothing when they could not be read. */
export const readAccounts = (): Promise<DeptAccount[] | undefined> =>
  fetchDeptAccountList().then(({ success, data }) => (success ? (data ?? []) : undefined), quietly)
