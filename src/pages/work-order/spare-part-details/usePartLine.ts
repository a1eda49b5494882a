import { computed, reactive } from 'vue'
import * as events from './line'
import { allowed } from './rules'
import { fetchPartChangeDetail, fetchPartPrice } from '@/api/aftersalePartChange'
import { fetchWorkOrderHead } from '@/api/aftersaleWorkOrderDetail'
import { fetchMaintainPriceDetail, judgeVehiclePartRule } from '@/api/warranty'
import { sourceOf, useLookup } from '@/components/form/useLookup'
import { unreadable, useLeave } from '@/components/workOrder/items/itemPages'
import { isOver } from '@/components/workOrder/status'
import { t } from '@/locale'
import { usePage } from '@/shell/page'
import { quietly } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import { needAnswer } from '@/utils/sources'
import { useDraft } from '@/utils/useDraft'
import { useLatest, type Latest } from '@/utils/useLatest'
import { noneIfRefused } from '@/utils/useWrite'

/** The spare-part line from the page's address, with its price, warranty result and labour fees. */
export function usePartLine() {
  const query = usePage()?.query ?? {}
  const { orderCode: orderNo = '', richOrderCode: richOrderNo = '' } = query

  /** The order, which is read before a write: the lines of a closed order cannot be changed. */
  const head = useLatest(() => fetchWorkOrderHead({ orderCode: richOrderNo }))
  const source: Latest<events.Draft, []> = useLatest(
    async () => {
      if (!orderNo || !richOrderNo) unreadable('workOrder.missingLink')
      const id = line.value.id ?? query.id
      if (!id) return events.newDraft()
      const stored = events.storedDraft(
        dataOf(await fetchPartChangeDetail({ id })) ?? unreadable('repair.unreadable'),
      )
      return source.data ? withPriceOfToday(stored) : stored
    },
    stored => {
      apply(events.takeRenewed, stored)
      void findPrice()
    },
  )
  /** The price of a draft may have changed since it was saved. If the backend refuses it, the saved one stays. */
  async function withPriceOfToday(draft: events.Draft) {
    const { oldPartCode, newPartCode: partCode } = draft.line
    if (events.isSubmitted(draft.line) || !oldPartCode || !partCode) return draft
    const price = await fetchPartPrice({ orderNo, partCode, richOrderNo }).then(dataOf).catch(noneIfRefused)
    return price === undefined ? draft : events.change(draft, { standardPartFee: price ?? '' })
  }
  const isClosed = () => isOver(head.data?.orderStatus ?? query.orderStatus)
  const draft = useDraft(
    () => source.data,
    stored => stored ?? events.newDraft(),
    () => !source.data?.line.id || !isClosed(),
  )
  const line = computed(() => draft.value.line)
  const apply = <Args extends unknown[]>(
    event: (draft: events.Draft, ...args: Args) => events.Draft,
    ...args: Args
  ) => void (draft.value = event(draft.value, ...args))

  // A look-up drops its reply if the text has changed, so no price arrives for a part that is no longer in the line.
  const price = useLookup(
    () => line.value.oldPartCode && line.value.newPartCode,
    partCode => fetchPartPrice({ orderNo, partCode, richOrderNo }).then(dataOf),
    { found: standardPartFee => apply(events.change, { standardPartFee }) },
  )
  const repair = () =>
    line.value.repairActionCode && `${line.value.oldPartCode} ${line.value.repairActionCode}`
  const verdict = useLookup(
    repair,
    () =>
      judgeVehiclePartRule({
        vin: query.vin,
        firstCarOwner: query.firstOwnerWarranty,
        wordOrderCreateTime: query.createTime,
        sn: line.value.newPartSn,
        workOrderServiceType: query.serviceType,
        partCode: line.value.oldPartCode,
      }).then(dataOf),
    { found: found => found && apply(events.takeVerdict, found) },
  )
  const labour = useLookup(
    repair,
    () =>
      fetchMaintainPriceDetail({
        serviceType: query.serviceType,
        maintenanceLevel: line.value.repairGrade,
        classifyCode: query.productCategoryCode,
      }).then(dataOf),
    {
      found: fees =>
        apply(events.change, { storeLaborCost: fees?.releaseBailPrice, userLaborCost: fees?.paonePrice }),
    },
  )

  /** Loads the price of the part, unless the line has one. */
  async function findPrice() {
    if ((line.value.standardPartFee ?? '') === '' && !events.isSubmitted(line.value)) await price.run()
  }

  // the page opens with the stored price, and does not wait for today's
  void source.load().then(async () => {
    const stored = source.data
    const priced = stored && (await withPriceOfToday(stored).catch(quietly))
    if (priced && source.data === stored) source.data = priced
  })

  return reactive({
    query,
    source,
    head,
    draft,
    line,
    apply,
    findPrice,
    order: { orderNo, richOrderNo, storeCode: query.storeCode ?? '' },
    productModelCode: query.productModelCode ?? '',
    can: computed(() => allowed(line.value, isClosed())),
    judge: () => Promise.all([verdict.run(), labour.run(), findPrice()]),
    /** Waits for the look-ups, and repeats those that have failed. Without a price, a line can still be saved. */
    async settled() {
      await Promise.all([findPrice(), needAnswer(sourceOf(labour))])
      await needAnswer(sourceOf(verdict), t('repair.askUnjudged'))
    },
    leave: useLeave(orderNo, richOrderNo, 'sparePart'),
  })
}

export type PartLine = ReturnType<typeof usePartLine>
