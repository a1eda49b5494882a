/*
 * Opens the choice dialogs for a part line and writes each choice back through `page.apply`, with
 * the matching event from `line`. The steps build on one another: a measure needs an old part and
 * a reason needs a measure, because their lists are requested by those codes. A chosen part is
 * followed by a price lookup and a chosen measure by `page.judge`. The line, the draft and the
 * order are all read from `page` when a dialog is opened or loaded.
 */
import * as events from './line'
import NewPartRow from './NewPartRow.vue'
import { partList } from './rules'
import type { PartLine } from './usePartLine'
import * as api from '@/api/aftersalePartChange'
import { fetchAvailableBenefitsPage } from '@/api/benefits'
import { pick } from '@/components/picker/pick'
import { conditions, pickRight } from '@/components/workOrder/items/rights'
import { t } from '@/locale'
import { toast } from '@/shell/message'
import { dataOf } from '@/signin/reply'
import { sameCode } from '@/utils/sameCode'
import { useDict } from '@/utils/useDict'

export function usePickers(page: PartLine) {
  const dict = useDict(['maintenance_level'])

  async function partsFor(side: events.Side, keyword: string, hasStock: boolean) {
    const asked = {
      keyword,
      hasStock,
      productModelCode: page.productModelCode,
      storeCode: page.order.storeCode,
    }
    // `partList` decides which endpoint is asked: the one for substitutes, whose reply is the list
    // itself, or the stock of new parts, whose reply holds the list in `records`. A missing reply
    // gives an empty list.
    const { substitutes, query } = partList(page.draft, side, asked)
    if (!substitutes) return dataOf(await api.fetchNewPartStockPage(query))?.records ?? []
    const found = dataOf(await api.fetchSubstitutePartList(query)) ?? []
    // Only the old side puts the draft's alternative part first. It is filtered out of the rest by
    // its code, so that it is not listed twice: P1 before [P2, P1] gives [P1, P2].
    const head = side === 'old' && page.draft.alternativeNewPart
    return head ? [head, ...found.filter(({ productCode }) => productCode !== head.productCode)] : found
  }

  async function part(side: events.Side) {
    const chosen = await pick<api.ReplacementPart>({
      title: t(`repair.part.choose.${side}`),
      code: 'productCode',
      label: 'productName',
      note: ({ productCode }) => t('ticketDetail.sparePart.productCode') + (productCode ?? ''),
      chosen: [page.line[`${side}PartCode`]],
      search: t('ticketDetail.sparePart.searchPlaceholder'),
      unpaged: true,
      // `on` is the state of the stock toggle, which only the new side defines.
      load: (_page, keyword, { on }) => partsFor(side, keyword, on),
      emptyText: () => t('ticketDetail.sparePart.noData'),
      ...(side === 'new' && {
        component: NewPartRow,
        toggle: { label: t('ticketDetail.sparePart.inStock'), on: true },
      }),
    })
    page.apply(side === 'new' ? events.takeNewPart : events.takeOldPart, chosen)
    await page.findPrice()
  }

  async function measure() {
    // These codes are copied before the dialog opens, so the list and the check after the choice
    // refer to the same old part.
    const { oldPartCode, oldProductModelCode: productModel, repairActionCode } = page.line
    if (!oldPartCode) return toast(t('repair.part.oldPartFirst'))
    const chosen = await pick<api.RepairAction>({
      title: t('ticketDetail.sparePart.selectRepairMeasure'),
      code: 'code',
      label: 'name',
      note: ({ repairGrade }) =>
        t('ticketDetail.repairMeasure.repairLevel') + dict.label('maintenance_level', repairGrade),
      chosen: [repairActionCode],
      search: t('ticketDetail.repairMeasure.searchPlaceholder'),
      // This is the only picker that is paged, so `rows` has to go into the request.
      load: (rows, repairActionName) =>
        api.fetchRepairActionList({ ...rows, oldPartCode, repairActionName, productModel }),
    })
    // a serial number that was still being validated may have changed the part meanwhile
    if (page.line.oldPartCode !== oldPartCode) return
    page.apply(events.takeMeasure, chosen)
    await page.judge()
  }

  async function reason() {
    const { repairActionCode, faultyReason } = page.line
    if (!repairActionCode) return toast(t('repair.part.measureFirst'))
    const chosen = await pick<api.FaultReason>({
      title: t('repair.part.chooseReason'),
      code: 'faultReasonId',
      label: 'faultReasonName',
      note: ({ faultCode }) => t('ticketDetail.repairMeasure.faultCode') + (faultCode ?? ''),
      chosen: [faultyReason],
      unpaged: true,
      load: async () => dataOf(await api.fetchFaultReasonList({ repairActionCode })) ?? [],
    })
    page.apply(events.takeReason, chosen)
  }

  async function right() {
    const { vin, submitterUid: uid } = page.query
    const chosen = await pickRight(page.line.equityId, {
      search: t('repair.right.search'),
      unpaged: true,
      load: (_page, keyword) =>
        fetchAvailableBenefitsPage({
          current: 1,
          size: 10000,
          items: conditions({ repairCode: page.line.repairActionCode, vin, keyword, uid }),
        }),
      // A text refuses the right and shows why; undefined lets it be chosen.
      refuse: ({ status }) => (sameCode(status, 5) ? t('repair.right.reserved') : undefined),
    })
    page.apply(events.takeRight, chosen)
  }

  return { part, measure, reason, right }
}
