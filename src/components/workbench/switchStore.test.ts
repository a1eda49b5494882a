/*
 * Checks that the accounts of one store become one row, and which account stands for it.
 */
import { expect, test, vi } from 'vitest'
import { storesOf } from './switchStore'
import type { DeptAccount } from '@/api/system'

vi.mock('@/shell/pages', () => ({ relaunch: vi.fn(), topPage: { value: undefined } }))

const account = (deptId: string, deptCode?: string, current = false) =>
  ({ deptId, deptCode, current, deptName: '', account: deptId }) as DeptAccount

test.each([
  ['the account of the present store', '3', ['3', '4', '5']],
  ['else the current one', undefined, ['2', '4', '5']],
])('a store is listed once, with %s', (_, storeDeptId, listed) => {
  // Accounts 1, 2 and 3 share store A: 3 wins by the given id, else 2 as the current one. The
  // others have no store code and stay separate.
  const accounts = [account('1', 'A'), account('2', 'A', true), account('4'), account('3', 'A'), account('5')]
  expect(storesOf(accounts, storeDeptId).map(({ deptId }) => deptId)).toEqual(listed)
})
