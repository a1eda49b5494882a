/*
 * Builds the form for closing a customer on top of a ref that the caller owns. The pickers'
 * results are written into that ref's object, and the rows are read back from it. Choices depend
 * on earlier ones: a new customer empties the header, a new header trims the scopes, and a new
 * successor empties the successor's header. The closure method decides whether the successor rows
 * are required and whether a successor can be cleared.
 */
import type { Ref } from 'vue'
import { groupPicker, pickHeader } from './customerPickers'
import { keptToHeaders, needsSuccessor, toArrayValue } from './scopes'
import type {
  ClosureHeader,
  CustomerClosureApplication,
  CustomerGroupEntry,
} from '@/api/beforesaleCustomerClosure'
import { useForm } from '@/components/form/useForm'
import { useChoices } from '@/components/store/useChoices'
import { t } from '@/locale'
import { toast } from '@/shell/message'

const key = (name: string) => `customerClosureApply.detail.${name}`
const popupKey = (name: string) => `customerTaskList.nodeDetail.popup.${name}`
const worded = <Name extends string>(name: Name) => ({
  name,
  label: key(`${name}.label`),
  required: key(`${name}.required`),
  placeholder: 'common.pleaseSelect',
})

/**
 * `||` also skips empty texts, so a header whose `customerName` is '' shows its abbreviation.
 * Without a header the result is undefined, and the rows show `noHeader`.
 */
const nameOf = (header?: ClosureHeader | null) =>
  header?.customerName || header?.customerAbbreviation || header?.name || header?.headerName
/**
 * A group with neither id gives '', while an id of 0 would be kept as '0'.
 */
const idOf = (group: CustomerGroupEntry) => String(group.id ?? group.customerBasicInfoId ?? '')

/** The rows of a customer closure, for its own page and for its task's node. */
export function useCustomerClosure(
  closure: Readonly<Ref<CustomerClosureApplication>>,
  { onNode = false } = {},
) {
  const choices = useChoices(['customer_category', 'merchant_closure_reason', 'merchant_closure_method'])
  const pickCustomer = groupPicker(popupKey('selectMerchant'), key('merchantName.placeholder'))
  const pickSuccessor = groupPicker(popupKey('selectSuccessor'), key('successorMerchantName.placeholder'))
  const headerLabel = key(onNode ? 'headerIdList.label' : 'headerInfo')
  const noHeader = onNode ? '—' : ''
  // Changes the object inside the ref instead of replacing it, because the ref is typed as
  // read-only and the caller goes on using the same object.
  const change = (changes: CustomerClosureApplication) => Object.assign(closure.value, changes)

  /** Removes the scopes that the header does not have, and names them: their row may be empty again. */
  function syncCustomerCategoryOptions() {
    const { customerCategoryList, headerList } = closure.value
    // With the scopes ['1', '2'] and a header that lists ['1'], '1' is kept and '2' is removed and
    // named in the toast. With a header that lists none, both stay and no toast appears.
    const kept = keptToHeaders(customerCategoryList, headerList)
    const removed = toArrayValue(customerCategoryList).filter(scope => !kept.includes(scope))
    // This runs even if nothing was removed, so the field holds the codes as texts either way.
    change({ customerCategoryList: kept })
    if (!removed.length) return
    // `removed` contains texts, so the option values are converted before they are compared.
    const names = choices('customer_category').options.rows.filter(({ value }) =>
      removed.includes(String(value)),
    )
    toast(t(key('notOfHeader'), { scopes: names.map(({ label }) => label).join(t('app.listComma')) }))
  }

  async function chooseCustomer() {
    // The other party's code is passed as well, here and, with the two swapped, in
    // `chooseSuccessor`. Nothing is written before the pick resolves, so a rejected one leaves the
    // form as it was.
    const group = await pickCustomer(closure.value.merchantCode, closure.value.successorMerchantCode)
    const { merchantName, merchantCode } = group
    // The header is emptied even if the same customer is picked again, since the former code is
    // not compared. The scopes stay until a header is chosen.
    change({ merchantName, merchantCode, customerBasicInfoId: idOf(group), headerIdList: [], headerList: [] })
  }

  async function chooseHeader() {
    const { customerBasicInfoId: id, merchantCode: code, headerIdList } = closure.value
    const header = await pickHeader(headerLabel, { id, code }, headerIdList)
    // The new header replaces the former one instead of joining it, so the list holds one header.
    // It must be written before the scopes are synced, because the sync reads `headerList` from
    // the closure.
    change({ headerIdList: toArrayValue(header.id), headerList: [header] })
    syncCustomerCategoryOptions()
  }

  async function chooseSuccessor() {
    const group = await pickSuccessor(closure.value.successorMerchantCode, closure.value.merchantCode)
    // The header fields are reset in the same step, or a header of the former successor would
    // remain beside the new one.
    change({
      successorMerchantName: group.merchantName,
      successorMerchantCode: group.merchantCode,
      successorCustomerBasicInfoId: idOf(group),
      successorHeaderId: '',
      successorHeader: null,
    })
  }

  // Empties the same five fields that choosing a successor writes, so no id or header stays behind
  // without its name.
  const dropSuccessor = () =>
    change({
      successorMerchantName: '',
      successorMerchantCode: '',
      successorCustomerBasicInfoId: '',
      successorHeaderId: '',
      successorHeader: null,
    })

  async function chooseSuccessorHeader() {
    const { successorCustomerBasicInfoId: id, successorMerchantCode: code, successorHeaderId } = closure.value
    const header = await pickHeader(key('successorHeaderId.label'), { id, code }, successorHeaderId)
    // The successor has a single header id, not a list as the customer has, and its header does
    // not affect the scopes.
    change({ successorHeaderId: header.id, successorHeader: header })
  }

  return useForm(
    closure,
    () => {
      const { headerList, successorHeader, closureMethod } = closure.value
      const methods = choices('merchant_closure_method')
      const isNeeded = needsSuccessor(closureMethod, methods.options.rows)
      // If a successor is needed, this is `false`, and spreading `false` adds nothing, so the
      // message from `worded` stays. Otherwise `required: false` replaces it, which works only
      // because it is spread after `worded`.
      const ofSuccessor = !isNeeded && { required: false }
      return [
        { ...worded('merchantName'), kind: 'tap', onOpen: chooseCustomer },
        {
          name: 'merchantCode',
          label: key('merchantCode.label'),
          placeholder: key('merchantCode.placeholder'),
          view: true,
        },
        {
          ...worded('headerIdList'),
          label: headerLabel,
          kind: 'tap',
          text: nameOf(headerList?.[0]) || noHeader,
          onOpen: chooseHeader,
        },
        {
          ...worded('customerCategoryList'),
          ...choices('customer_category'),
          title: popupKey('selectCategory'),
          multiple: true,
          separator: ', ',
          changed: syncCustomerCategoryOptions,
        },
        { ...worded('closureReason'), ...choices('merchant_closure_reason') },
        { ...worded('closureMethod'), ...methods },
        {
          ...worded('successorMerchantName'),
          ...ofSuccessor,
          kind: 'tap',
          onOpen: chooseSuccessor,
          // one chosen before the method was changed would take the customer over
          onClear: isNeeded ? undefined : dropSuccessor,
        },
        {
          ...worded('successorHeaderId'),
          ...ofSuccessor,
          kind: 'tap',
          text: nameOf(successorHeader) || noHeader,
          onOpen: chooseSuccessorHeader,
        },
        {
          name: 'remark',
          label: key('remark.label'),
          placeholder: key('remark.placeholder'),
          multiline: true,
        },
      ]
    },
    { toast: true },
  )
}
