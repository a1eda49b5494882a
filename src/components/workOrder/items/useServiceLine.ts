/*
 * Backs the page on which one service or trip is entered, shown and submitted. The line comes from
 * the page's query into a draft, and the pure functions imported as `rules` derive the amounts,
 * the permitted actions and the request body from that draft. Pickers and toggles change only the
 * draft. Two lookups, one for the warranty verdict and one for the value of the right's mileage,
 * write their answers back into it, and submitting puts both through `needAnswer` before anything
 * is written.
 */
import { computed, reactive } from 'vue'
import { knownIds } from '../ticketLink'
import { newLineIn, unreadable, useLeave } from './itemPages'
import { conditions, pickRight } from './rights'
import * as rules from './serviceLine'
import { isOver } from '../status'
import * as api from '@/api/aftersaleWorkOrderItems'
import { fetchNonRepairDetail, fetchWorkOrderHead } from '@/api/aftersaleWorkOrderDetail'
import { fetchUnavailableBenefitsPage, type BenefitRecord } from '@/api/benefits'
import { judgeVehicleServiceRule } from '@/api/warranty'
import { sourceOf, useLookup } from '@/components/form/useLookup'
import { pick } from '@/components/picker/pick'
import { t } from '@/locale'
import { Cancelled, toast, toastSuccess } from '@/shell/message'
import { usePage } from '@/shell/page'
import { dataOf } from '@/signin/reply'
import { roundToCents } from '@/utils/decimal'
import { needAnswer, optional } from '@/utils/sources'
import { ownName } from '@/utils/useDict'
import { useDraft } from '@/utils/useDraft'
import { useLatest, type Latest } from '@/utils/useLatest'
import { useSubmit } from '@/utils/useSubmit'
import { useWrite } from '@/utils/useWrite'

/** The catalogue's model for home visits and towings. */
const tripModel = 'A001'

/**
 * Gives 0 without a request if the mileage is empty, zero or not a number. Otherwise the backend
 * calculates the fee for that distance. Without a usable fee it throws after the toast, so a
 * caller that awaits it stores nothing.
 */
async function worthOf(mileage: BenefitRecord['mileage']) {
  if (!Number(mileage)) return 0
  const fee = dataOf(await api.calcRescueFeeByDistance({ equityMileage: mileage }))?.userStandardRepairFee
  // The fee is parsed from its string because `Number` would turn null or an empty string into 0,
  // and a missing fee would pass as a value of zero. `parseFloat` gives NaN for them.
  if (Number.isFinite(parseFloat(String(fee)))) return roundToCents(fee)
  toast(t('repair.service.noFee'))
  throw new Cancelled()
}

/** The service line from the page's address, and its actions. */
export function useServiceLine(kind: rules.Kind) {
  const query = usePage()?.query ?? {}
  // `svcCode` in the address is the order's number. The parameter of the same name in the
  // verdict's lookup is the code of the chosen item.
  const { svcCode: orderNo = '', richOrderCode = '', vin, serviceType } = query
  const isTrip = kind === 'trip'
  const leave = useLeave(orderNo, richOrderCode, isTrip ? undefined : 'sparePart')

  const source: Latest<rules.ServiceLine, []> = useLatest(async () => {
    if (!orderNo || !richOrderCode) unreadable('workOrder.missingLink')
    if (!isTrip && !query.item) return rules.newServiceLine()
    // Only a service can be new, so a trip without a readable item ends here too.
    const linked = rules.readItem(query.item) ?? unreadable('repair.unreadable')
    // The first load trusts the line in the address and sends no request. Once there is data, a
    // further load fetches the order's lines and looks for the same id. That comparison is strict,
    // so the id needs the same type in the address as in the reply.
    if (!source.data) return linked
    const stored = dataOf(await fetchNonRepairDetail({ richOrderCode }))?.find(({ id }) => id === linked.id)
    return stored ?? unreadable('repair.unreadable')
  })
  const head = useLatest(() => fetchWorkOrderHead({ orderCode: richOrderCode }))
  // Until `head` has data, the status in the address decides.
  const isClosed = () => isOver(head.data?.orderStatus ?? query.orderStatus)
  const draft = useDraft(
    () => source.data,
    stored => stored ?? rules.newServiceLine(),
    () => !source.data?.id || !isClosed(),
  )
  // `line` is derived, so actions have to assign to `draft.value`; the amounts then follow by
  // themselves.
  const line = computed(() => rules.withAmounts(kind, draft.value))
  void source.load()
  const can = computed(() => rules.allowed(kind, line.value, isClosed()))

  const verdict = useLookup(
    () => line.value.itemCode,
    svcCode =>
      judgeVehicleServiceRule({
        vin,
        svcCode,
        wordOrderCreateTime: query.createTime,
        workOrderServiceType: serviceType,
      }).then(dataOf),
    { found: found => found && (draft.value = rules.takeVerdict(draft.value, found)) },
  )

  /** The value of the line's right. A stored line only has the part of it that its fee allowed. */
  const worth = useLookup(
    () => String(Number(draft.value.equityMileage) || ''),
    () => worthOf(draft.value.equityMileage),
    { found: equityDiscount => (draft.value.equityDiscount = equityDiscount) },
  )

  async function chooseItem() {
    const productModelCode = isTrip ? tripModel : query.productModelCode
    const item = await pick<api.ServiceItem>({
      title: t('repair.service.choose'),
      code: 'nonRepairCode',
      label: 'itemName',
      chosen: [line.value.itemCode],
      search: t('ticketDetail.searchServiceItemPlaceholder'),
      size: isTrip ? 10 : 20,
      // The shorthand makes the parameter's name a key of the conditions: `keyWord` here, but
      // `keyword` for the benefits. Renaming a parameter changes its key.
      load: (page, keyWord) =>
        api.fetchNonRepairProductPage({
          ...page,
          items: conditions({ productModelCode, serviceType, keyWord }),
        }),
    })
    // The item has to be stored before the lookups run, because they read the code and the mileage
    // from the draft.
    draft.value = rules.takeItem(kind, draft.value, item)
    // `takeItem` clears the warranty status even if the same item is chosen again. The code does
    // not change then, so the verdict is requested explicitly.
    await Promise.all([verdict.run(), worth.run()])
  }

  const chooseRight = useSubmit(async () => {
    const { equityId, itemCode: repairCode } = line.value
    const right = await pickRight(equityId, {
      search: t('ticketDetail.searchEntitlementPlaceholder'),
      size: 20,
      load: (page, keyword) =>
        fetchUnavailableBenefitsPage({
          ...page,
          items: conditions({ keyword, repairCode, vin, uid: query.submitterUid }),
        }),
    })
    // This is awaited before the draft changes: if the mileage has no fee, the line keeps the
    // right it had. A service needs no value here, only the name of the type, or the bare type if
    // the dictionary has no name.
    const more = isTrip
      ? { equityDiscount: await worthOf(right.mileage) }
      : {
          equityTypeName:
            (await ownName('benefits_type', right.benefitsType)) || String(right.benefitsType ?? ''),
        }
    draft.value = rules.takeRight(draft.value, right, more)
  })

  async function storedServices() {
    // The request needs the order's id, which the address does not supply; the head is fetched
    // only if the id is not known yet.
    const orderId =
      knownIds.get(richOrderCode) ?? dataOf(await fetchWorkOrderHead({ orderCode: richOrderCode }))?.id
    return dataOf(await api.fetchNonRepairOtherDetail({ orderId, richOrderCode }))
  }

  const write = useWrite()
  function entered() {
    const { itemCode, equityId, userPay } = line.value
    return { itemCode, equityId, userPay }
  }
  const once = newLineIn(`service of ${orderNo}`, head, storedServices, entered)

  const submit = useSubmit(
    async () => {
      if (!line.value.itemCode) return toast(t('repair.service.choose'))
      await needAnswer(sourceOf(verdict), t('repair.askUnjudged'))
      await needAnswer(sourceOf(worth), t('repair.service.askUnvalued'))
      // A function, so that the body is built from the line as it is when the function is called,
      // with the answers of the lookups above.
      const body = () => ({ orderNo, richOrderCode, ...rules.serviceBody(line.value) })
      const tripBody = async () => ({
        ...body(),
        approvalWarrantyStatusName: await ownName('warranty_status', line.value.approvalWarrantyStatus),
        warrantyChangeTypeName: await ownName('warranty_change_type', line.value.warrantyChangeType),
      })
      // A trip changes a line that is already stored, so its id can serve as the key. A service is
      // a new line without an id and uses `once` instead.
      if (isTrip)
        await write(api.saveNonRepairDetail, tripBody, {
          key: `trip line ${line.value.id}`,
          over: [source, optional(head)],
          open: () => !isClosed(),
          sees: entered,
          repeatable: true,
        })
      else await write(api.saveNonRepairOtherDetail, body, { ...once, name: line.value.itemName ?? '' })
      toastSuccess(t('common.subSuccess'))
      await leave()
    },
    { loading: t('common.processing') },
  )

  // Switching a right off also clears its name, and `allowed` then forbids switching it on again:
  // it has to be chosen anew. Switching on only sets the flag, for a line that names a right but
  // does not use it.
  const toggleRight = () => (draft.value = rules.toggleRight(draft.value))
  return reactive({ source, line, can, leave, chooseItem, chooseRight, toggleRight, submit })
}
