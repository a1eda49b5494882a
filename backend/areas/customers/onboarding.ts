import type { CustomerFlow } from '@/api/beforesaleCustomer'
import type { AttachmentItem } from '@/api/beforesaleHeader'
import type { ChangeRecord } from '@/api/changeRecord'
import { fail } from '../../kit/calls'
import { customers, listsOf } from '../../world/customers'
import type { User } from '../../world/people'

/** Special rules for customers that were created with the six-step form, recognised by `h5SubmitFlag`. */

/** The users who have been warned about a licence since their last unconfirmed check. */
const warned = new Set<string>()

/**
 * Refuses an incomplete application. Warns first about a customer with the same name, and after a confirmation about
 * one with the same licence.
 */
export function verifyApplication(user: User, body: CustomerFlow, isConfirmed?: boolean) {
  const title = body.headerInfoList?.[0]?.data
  if (!body.merchantName) fail(500, '客户名称不能为空')
  if (!title) fail(500, '抬头信息不能为空')

  const licence = title.taxpayerIdentificationNumber
  const holder = customers.rows.find(
    other =>
      other.merchantName === body.merchantName &&
      listsOf(other).headerInfoList.rows.some(one => licence && one.taxpayerIdentificationNumber === licence),
  )
  const check = `${user.id} ${body.merchantName}`
  if (!isConfirmed) warned.delete(check)
  if (!isConfirmed || !holder || warned.has(check)) return null
  warned.add(check)
  return `营业执照号码与客户（${holder.merchantCode}）相同，确定继续提交吗？`
}

/** The codes of documents differ between invoice titles and applications. */
const titleCodes: Record<string, string> = { 2: '4', 4: '5', 5: '6' }

function withTitleCodes(documents: ChangeRecord<AttachmentItem>[]) {
  const [, back] = documents.filter(({ data }) => data.attachType === '1')
  return documents.map(entry => {
    const attachType = entry === back ? '2' : (titleCodes[entry.data.attachType!] ?? entry.data.attachType)
    return { ...entry, data: { ...entry.data, attachType } }
  })
}

/** Converts the application to a profile. */
export const asProfile = (body: CustomerFlow): CustomerFlow => ({
  ...body,
  id: undefined,
  customerCategoryList: body.headerInfoList?.[0]?.data.customerCategoryList ?? [],
  headerInfoList: body.headerInfoList?.map(({ opType, data }) => {
    const documents = (data.customerBasicAttachList ?? []) as ChangeRecord<AttachmentItem>[]
    return { opType, data: { ...data, customerBasicAttachList: withTitleCodes(documents) } }
  }),
})
