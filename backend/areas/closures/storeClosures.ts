import type { StoreAsset, StoreClosureApply } from '@/api/beforesaleStoreClosure'
import { fail } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import { Collection } from '../../kit/collection'
import { now } from '../../kit/sample'
import { startApproval, type Step } from '../../world/approvals'
import { chargeDeposit } from '../../world/deposits'
import type { Person, User } from '../../world/people'
import { sectionOf, storesOf } from '../../world/storeArchive'
import { moveOn, planTask, taskLists, taskRow } from '../../world/taskLists'
import { codesOf } from './scopes'

export type StoreClosure = StoreClosureApply & { id: string; applyNo: string }

export const storeClosures = new Collection<StoreClosure>([])
export const assets = new Collection<StoreAsset & { id: string }>([])

export function storeClosuresOf(user: User) {
  const codes = new Set(storesOf(user).rows.map(({ storeCode }) => storeCode))
  return storeClosures.where(({ storeCode }) => codes.has(storeCode))
}

const storeOf = (storeCode?: string) => sectionOf('user', storeCode).rows[0]!

/** Fields that only the backend sets. They are ignored in requests. */
const notTaken = new Set(['id', 'applyNo', 'approvalStatus', 'createTime', 'flowEdit'])
const fieldsOf = (sent: StoreClosureApply): StoreClosureApply => ({
  ...Object.fromEntries(Object.entries(sent).filter(([name]) => !notTaken.has(name))),
  storeId: storeOf(sent.storeCode).storeId,
})

export const fileStoreClosure = (sent: StoreClosureApply, createTime = now()) =>
  storeClosures.insert({
    ...fieldsOf(sent),
    applyNo: `BD2025${600101 + storeClosures.rows.length}`,
    approvalStatus: '1',
    createTime,
  })

function closeScopes(closure: StoreClosure, others: unknown) {
  const closed = [...codesOf(closure.closureBusinessScopeList), ...codesOf(others)]
  const store = storeOf(closure.storeCode)
  store.serviceRange = codesOf(store.serviceRange)
    .filter(scope => !closed.includes(scope))
    .join()
  if (!store.serviceRange)
    Object.assign(store, { storeStatus: '3', businessStatus: '5', closureReason: closure.closureReason })
}

/** Pays back the rest of the store's deposit, if the closure includes the settlement of its renovation. */
function refundDeposit({ storeCode, applyNo, decorationSettlement, renovationOverview }: StoreClosure) {
  const [decoration] = sectionOf('decoration', storeCode).rows
  const refundable = parseFloat(String(renovationOverview?.refundableDepositAmount))
  if (String(decorationSettlement) !== '1' || !decoration || !(refundable >= 0)) return
  const refund = Math.min(refundable, Number(decoration.decorationDeposit) || 0)
  decoration.decorationDeposit = 0
  chargeDeposit(-refund, { documentType: '装修押金退还', documentNumber: applyNo, storeCode })
}

export function approveStoreClosure(closure: StoreClosure, applicant: Person, createTime = now()) {
  closure.approvalStatus = '3'
  const task = planTask(
    {
      taskName: `${closure.storeName}闭店任务`,
      taskType: '4',
      refId: closure.id,
      refCode: closure.storeCode,
      createTime,
      onEnd() {
        closeScopes(closure, task.nodes[0]!.submitted.get(applicant.account)?.otherBusinessScope)
        refundDeposit(closure)
      },
    },
    [
      {
        nodeCode: 'STORE_SERVICE_RANGE',
        nodeName: '经营范围确认',
        people: [applicant],
        given: () => ({ applyCode: closure.applyNo }),
      },
    ],
  )
  moveOn(task)
  return task
}

function checkDetails({ storeCode, ...sent }: StoreClosureApply) {
  if (!codesOf(sent.closureBusinessScopeList).length) fail(500, '请选择关闭经营范围')
  if ([sent.acceptStoreCode, sent.equipmentAcceptStoreCode].includes(storeCode))
    fail(500, '接受门店不能是关闭的门店')
}

/** Starts the approval of a store closure. `values` contain whether the approver can change it. */
export function askStoreClosure(
  closure: StoreClosure,
  by: Person,
  values?: Step['values'],
  createTime = now(),
) {
  closure.approvalStatus = '2'
  const { storeCode, storeName } = closure
  startApproval<StoreClosureApply>(
    {
      pageKey: 'storeClosureDetail',
      urlQuery: { taskId: closure.id, bizKey: closure.applyNo },
      subject: storeName,
      by,
      steps: [{ nodeId: 'review', values }],
      related: [storeCode!],
      check({ result, data }) {
        if (result === 'agree' && data?.flowEdit === '1') checkDetails({ ...data, storeCode })
      },
      onAction({ result, data }) {
        if (result === 'agree' && data?.flowEdit === '1')
          Object.assign(closure, fieldsOf({ ...data, storeCode, storeName }))
      },
      onEnd: approved => (approved ? approveStoreClosure(closure, by) : (closure.approvalStatus = '4')),
    },
    { createTime },
  )
}

const isOpen = ({ id, approvalStatus }: StoreClosure) =>
  approvalStatus === '2' || taskLists.rows.some(task => task.refId === id && taskRow(task).taskStatus !== '3')

export function saveStoreClosure(user: User, sent: StoreClosureApply) {
  if (user.store || !storesOf(user).rows.some(({ storeCode }) => storeCode === sent.storeCode))
    fail(500, '无权为该门店申请闭店')
  const stored = sent.id ? storeClosuresOf(user).get(sent.id) : undefined
  if (stored && !['1', '4'].includes(String(stored.approvalStatus)))
    failAsRepeat(500, '审批中或已通过的闭店申请不能修改')
  if (storeClosures.rows.some(one => one.storeCode === sent.storeCode && isOpen(one)))
    failAsRepeat(500, '该门店已有进行中的闭店申请')
  checkDetails(sent)
  askStoreClosure(stored ? Object.assign(stored, fieldsOf(sent)) : fileStoreClosure(sent), user)
}
