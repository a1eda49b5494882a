/*
 * Takes customer submissions and carries them through an approval. `submit` chooses by `body.id`:
 * an existing customer gets a change that is kept in `changes` and applied at the end, whereas a
 * new customer is stored and filled straight away. Both paths give `startApproval` two callbacks,
 * one for edits made along the way and one for the outcome. Approval status '2' marks a waiting
 * customer and blocks a second submission.
 */
import type { CustomerFlow } from '@/api/beforesaleCustomer'
import { fail } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import { now } from '../../kit/sample'
import { startApproval, type Step } from '../../world/approvals'
import { merchants } from '../../world/buyers'
import { customers, customersOf, type Customer } from '../../world/customers'
import type { Person, User } from '../../world/people'
import { applyFlow, giveCodes, lists, singles } from './apply'
import { differences } from './differences'

/** The approval of new customers and of changes. */

export interface Change {
  applyCode: string
  customer: Customer
  data: CustomerFlow
  /**
   * Always belongs to the current `data`; both are replaced together when an approver edits the
   * change.
   */
  entries: ReturnType<typeof differences>
}
export const changes: Change[] = []

/**
 * Keyed by the first number, because `applyCode` on the customer itself is overwritten by each
 * later change.
 */
const newCustomers = new Map<string, Customer>()
/** The new customers, each with the number of its first approval. */
export const firstApplications = () =>
  [...newCustomers].map(([applyCode, customer]) => ({ ...customer, applyCode }))

interface Start {
  by: Pick<Person, 'id' | 'name'>
  steps?: Step[]
  createTime?: string
}

/**
 * Shared by new customers and changes and raised before use, so the first number ends in 800101
 * and no ending occurs twice.
 */
let lastNumber = 800100
/**
 * A decision may carry data that is no edit. Only these two marks let it touch the customer or the
 * change.
 */
const isEdit = (data?: CustomerFlow): data is CustomerFlow =>
  data?.flowEdit === '1' || data?.flowType === 'RESUBMIT'

function end(customer: Customer, approved: boolean) {
  Object.assign(customer, { approvalStatus: approved ? '3' : '4', approvalTime: now() })
  if (approved) giveCodes(customer)
}

/**
 * Adds an approved customer to the merchants, so that the stock pickers offer it, if it has sales or service. A
 * customer with both counts as an agent.
 */
function joinNetwork({ id, merchantCode: code, merchantName: name = '', customerCategoryList }: Customer) {
  const has = (scope: string) => customerCategoryList?.includes(scope)
  // ['1', '2'] gives an agent, ['2'] a provider, and ['3'] or a missing list adds nothing.
  if (has('1') || has('2')) merchants.push({ id, code, name, kind: has('1') ? 'agent' : 'provider' })
}

/** Stores a new customer at once. It gets its codes after the approval. */
export function startNew(customer: Customer, { by, steps, createTime = now() }: Start) {
  const applyCode = `KHNT0101${++lastNumber}`
  newCustomers.set(applyCode, customer)
  Object.assign(customer, { applyCode, approvalStatus: '2', approvalTime: undefined })
  startApproval<CustomerFlow>(
    {
      pageKey: 'customerProfileDetail',
      urlQuery: { bizKey: applyCode },
      subject: customer.merchantName,
      by,
      steps,
      related: [customer.id],
      // The customer is already stored, so an edit goes straight into it instead of into a waiting
      // change.
      onAction: ({ data }) => isEdit(data) && applyFlow(customer, data),
      onEnd(approved) {
        end(customer, approved)
        if (approved) joinNetwork(customer)
      },
    },
    { createTime },
  )
}

/** Until it is approved, a change only affects the customer's approval status. */
export function startChange(
  customer: Customer,
  body: CustomerFlow,
  { by, steps, createTime = now() }: Start,
) {
  const applyCode = `KBNT0102${++lastNumber}`
  // The entries are taken while the customer still has its old values.
  const change: Change = { applyCode, customer, data: body, entries: differences(customer, body) }
  changes.push(change)
  Object.assign(customer, { applyCode, approvalStatus: '2' })

  // Lays an approver's edit over the waiting change. Top-level fields that were not sent again
  // keep their submitted value.
  function layOver(edited: CustomerFlow) {
    const data = { ...change.data, ...edited }
    // The spread above replaces a nested record as a whole. Merging it again keeps its submitted
    // fields: { a: 1, b: 2 } edited with { b: 3 } stays { a: 1, b: 3 }.
    for (const name of singles)
      if (edited[name]) Object.assign(data, { [name]: { ...change.data[name], ...edited[name] } })
    // empty lists are not sent, and the channel staff never are
    for (const list of lists) if (list !== 'channelStaffProfileList' && !edited[list]) delete data[list]
    // `change` is updated in place, so the approval's end and the list of changes see the edit.
    // The customer is still untouched, so the old values stay right.
    Object.assign(change, { data, entries: differences(customer, data) })
    customer.approvalStatus = '2'
  }

  startApproval<CustomerFlow>(
    {
      pageKey: 'customerProfileChangeDetail',
      urlQuery: { bizKey: applyCode },
      subject: customer.merchantName,
      by,
      steps,
      related: [customer.id],
      onAction: ({ data }) => isEdit(data) && layOver(data),
      onEnd(approved) {
        // Comes before `end`, so that titles created by this change exist when the codes are
        // given.
        if (approved) applyFlow(customer, change.data)
        end(customer, approved)
      },
    },
    { createTime },
  )
}

export function submit(user: User, body: CustomerFlow) {
  const inApproval = ({ approvalStatus }: Customer) => approvalStatus === '2'
  if (body.id) {
    // The lookup is limited to the customers of this user.
    const customer = customersOf(user).get(body.id)
    if (inApproval(customer)) failAsRepeat(500, '该客户正在审批中，请勿重复提交')
    return startChange(customer, body, { by: user })
  }
  if (user.kind !== 'maker') fail(500, '无权新建客户')
  // Compares only with customers in approval; an approved one with the same name does not stop the
  // application here.
  if (customers.rows.some(other => inApproval(other) && other.merchantName === body.merchantName))
    failAsRepeat(500, '同名客户正在审批中，请勿重复提交')
  // The code is built from the id, which exists only after the insert, so it starts out empty.
  const customer = customers.insert({
    merchantCode: '',
    customerCategoryList: [],
    deposit: 0,
    createTime: now(),
  })
  customer.merchantCode = `K${customer.id}`
  // Must run before `startNew`, which takes the subject of the approval from the customer's name.
  applyFlow(customer, body)
  // Fills in the status only if the application brought none.
  customer.customerStatus ||= '1'
  startNew(customer, { by: user })
}
