import type { CustomerClosureApplication } from '@/api/beforesaleCustomerClosure'
import type { NodeData } from '@/api/beforesaleTask'
import { fail } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import { Collection } from '../../kit/collection'
import { now } from '../../kit/sample'
import { startApproval, type Decision } from '../../world/approvals'
import { headers, type Header } from '../../world/buyers'
import { customers } from '../../world/customers'
import type { Person } from '../../world/people'
import { archive } from '../../world/storeArchive'
import { moveOn, planTask, taskLists, taskRow, type TaskList } from '../../world/taskLists'
import { fileMove, headCodeOf, rangesOf } from '../storeChanges/filing'
import { codesOf } from './scopes'

type CustomerClosure = CustomerClosureApplication & { id: string; applyNo: string }

export const customerClosures = new Collection<CustomerClosure>([])

/** The tasks, by the number that an approval uses to load them. */
export const applyCodes: { applyCode: string; task: TaskList }[] = []

const succession = '2'
const named = ({ id, customerName, customerCategoryList }: Header) => ({
  id,
  customerName,
  customerCategoryList,
})
const customerOf = (code?: string) => customers.rows.find(({ merchantCode }) => merchantCode === code)
const headerOf = (code: string | undefined, id: unknown) =>
  headers.rows.find(header => header.merchantCode === code && header.id === String(id))

const isOpen = ({ id }: CustomerClosure) =>
  taskLists.rows.some(task => task.refId === id && taskRow(task).taskStatus !== '3')

export function checkCustomerClosure(sent: CustomerClosureApplication) {
  const ids = codesOf(sent.headerIdList)
  if (!ids.length || !ids.every(id => headerOf(sent.merchantCode, id))) fail(500, '请选择该客户组的抬头')
  if (!codesOf(sent.customerCategoryList).length) fail(500, '请选择关闭的经营范围')
  if (sent.successorMerchantCode === sent.merchantCode) fail(500, '承接客户组不可与客户组相同')
  if (sent.closureMethod === succession && !headerOf(sent.successorMerchantCode, sent.successorHeaderId))
    fail(500, '请选择承接客户抬头')
  if (
    customerClosures.rows.some(one => codesOf(one.headerIdList).some(id => ids.includes(id)) && isOpen(one))
  )
    failAsRepeat(500, '该抬头已有进行中的闭户申请')
}

export function storeCustomerClosure(sent: CustomerClosureApplication, createTime = now()) {
  const successor = headerOf(sent.successorMerchantCode, sent.successorHeaderId)
  return customerClosures.insert({
    ...sent,
    applyNo: `BH2025${600101 + customerClosures.rows.length}`,
    approvalStatus: '1',
    customerBasicInfoId: customerOf(sent.merchantCode)?.id,
    headerList: codesOf(sent.headerIdList).map(id => named(headerOf(sent.merchantCode, id)!)),
    successorCustomerBasicInfoId: customerOf(sent.successorMerchantCode)?.id,
    successorHeader: successor && named(successor),
    createTime,
  })
}

/** Moves the customer's stores in the closed scopes to the successor's header, like a change of header. */
function handOverStores(closure: CustomerClosure, closed: string[]) {
  const successor = headerOf(closure.successorMerchantCode, closure.successorHeaderId)
  if (!successor) return
  const own = headers.rows.filter(({ merchantCode }) => merchantCode === closure.merchantCode)
  for (const store of archive.user.rows)
    for (const serviceRange of rangesOf(store).filter(range => closed.includes(range)))
      if (own.some(header => header.sapCustomerCode === headCodeOf(store.storeCode, serviceRange)))
        fileMove({
          fromStoreCode: store.storeCode,
          serviceRange,
          change: true,
          toCustomerCode: successor.sapCustomerCode,
          toCustomerName: successor.customerName,
          toMerchantCode: successor.merchantCode,
          toMerchantName: customerOf(successor.merchantCode)?.merchantName,
        })
}

function closeScopes(closure: CustomerClosure, others: NodeData) {
  const { merchantCode, customerCategoryList, closureMethod } = closure
  const closed = [...codesOf(customerCategoryList), ...codesOf(others.otherBusinessScope)]
  const customer = customerOf(merchantCode)!
  for (const one of [customer, ...headers.rows.filter(header => header.merchantCode === merchantCode)])
    one.customerCategoryList = codesOf(one.customerCategoryList).filter(scope => !closed.includes(scope))
  const { agentBasicInfo, serviceBasicInfo } = customer
  if (agentBasicInfo && closed.includes('1')) agentBasicInfo.agentBusinessCustomerStatus = '3'
  if (serviceBasicInfo && closed.includes('2')) serviceBasicInfo.customerGroupStatus = '3'
  if (!customer.customerCategoryList?.length) customer.customerStatus = '3'
  if (closureMethod === succession) handOverStores(closure, closed)
}

type Payload = { flowEdit?: string; formData?: NodeData }

/** Starts the approval of a closure, or of a node in its task. Both use the form for nodes. */
function ask(
  task: TaskList,
  applyCode: string,
  by: Person,
  onEnd: (approved: boolean) => void,
  more: object,
) {
  const closure = customerClosures.get(task.refId)
  applyCodes.push({ applyCode, task })
  return startApproval(
    {
      pageKey: 'customerTaskListNodeDetail',
      urlQuery: { bizKey: applyCode },
      subject: closure.merchantName,
      by,
      related: [task.id, closure.id],
      onAction({ result, data }: Decision<Payload>) {
        if (result === 'agree' && data?.flowEdit === '1')
          task.nodes[0]!.own!.data.otherBusinessScope = codesOf(data.formData?.otherBusinessScope)
      },
      onEnd,
    },
    more,
  )
}

export function planCustomerTask(closure: CustomerClosure, handler: Person, taskType: '1' | '2' = '2') {
  const data: NodeData = { status: '0', otherBusinessScope: [] }
  function submit(by: Person, form: NodeData, createTime: string) {
    if (data.status !== '0') failAsRepeat(500, '该节点已提交审批，请勿重复提交')
    const applyCode = `KR2025${600101 + applyCodes.length}`
    Object.assign(data, { status: '1', applyCode, otherBusinessScope: codesOf(form.otherBusinessScope) })
    ask(task, applyCode, by, end, { createTime })
  }
  function end(approved: boolean) {
    data.status = approved ? '3' : '0'
    if (approved) moveOn(task)
  }
  const task = planTask(
    {
      taskName: `${closure.merchantName}闭户任务`,
      taskType,
      refId: closure.id,
      createTime: closure.createTime!,
      onEnd: () => closeScopes(closure, data),
    },
    [
      {
        nodeCode: 'CUSTOMER_BUSINESS_SCOPE',
        nodeName: '经营范围确认',
        people: [handler],
        own: { data, submit },
      },
    ],
  )
  return task
}

export function askCustomerClosure(closure: CustomerClosure, by: Person, to?: Person) {
  const task = planCustomerTask(closure, by)
  closure.approvalStatus = '2'
  function end(approved: boolean) {
    closure.approvalStatus = approved ? '3' : '4'
    if (approved) moveOn(task)
    else taskLists.remove([task.id])
  }
  ask(task, closure.applyNo, by, end, { defName: '闭户申请', createTime: closure.createTime, to })
}
