/*
 * Checks with fake timers that `prepareApprovals` loads nothing while no task is listed, and then
 * the page before the forms. The mocked page and the replaced form loaders record their order in
 * `fetched`.
 */
import { expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { approvalForms, prepareApprovals } from './approvalForms'
import type { BpmTaskRow } from '@/api/workflow'
import { rememberForm, useListedForms } from '@/components/approval/listedForms'

const fetched = vi.hoisted(() => [] as string[])
vi.mock('./guard', () => ({ host: { load: async () => fetched.push('page') } }))

it('fetches ahead the approval page and only the forms of listed tasks', async () => {
  vi.useFakeTimers()
  // Each loader fails after recording its key, which shows that one failure doesn't stop the next
  // form.
  for (const key of approvalForms.keys())
    approvalForms.set(key, async () => {
      fetched.push(key)
      throw new Error('offline')
    })
  rememberForm('返利申请', 'rebateDetails')
  rememberForm('信用额度申请', 'creditLimit')
  rememberForm('合同审批', 'contractManagementDetail')
  const tasks = ref<BpmTaskRow[]>([])
  prepareApprovals()
  useListedForms(() => tasks.value)
  await vi.runAllTimersAsync()
  expect(fetched).toEqual([])

  // Four tasks give two forms: the second process has no remembered form, and the repeated one
  // counts once.
  const processes = ['信用额度申请', '从未打开过的流程', '返利申请', '信用额度申请']
  tasks.value.push(...processes.map((defName, i) => ({ id: String(i), defName })))
  await vi.runAllTimersAsync()
  expect(fetched).toEqual(['page', 'creditLimit', 'rebateDetails'])
  vi.useRealTimers()
})
