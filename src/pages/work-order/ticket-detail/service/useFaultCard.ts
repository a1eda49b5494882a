import { h } from 'vue'
import { isClosed } from '../rules'
import type { WorkOrder } from '../useWorkOrder'
import {
  bindFaultCard,
  fetchPartChangeDetail,
  validateFaultCardBinding,
  type FaultCardInfo,
} from '@/api/aftersalePartChange'
import { fillIn } from '@/components/form/fillIn'
import { t } from '@/locale'
import { alert, confirm } from '@/shell/message'
import { scanCodeWithHint } from '@/shell/scanner'
import { dataOf } from '@/signin/reply'
import type { RequestError } from '@/signin/request'
import { withoutBlanks } from '@/utils/pastedNumber'
import { useSubmit } from '@/utils/useSubmit'
import { gotNoAnswer, useWrite } from '@/utils/useWrite'

const facts: Record<keyof FaultCardInfo, string> = {
  orderCode: 'ticketDetail.popup.workOrder',
  oldPartName: 'ticketDetail.popup.sparePart',
  oldPartCode: 'ticketDetail.partCode',
  faultCardCreateTime: 'ticketDetail.popup.createTime',
  faultCardCreateUser: 'ticketDetail.popup.createUser',
}

function show(title: string, icon: 'warning' | 'success', card?: FaultCardInfo | null) {
  const rows = Object.entries(facts).map(([field, label]) =>
    t('repair.fact', [t(label), card?.[field as keyof FaultCardInfo] ?? '-']),
  )
  return alert(rows.join('\n'), { title: t(title), icon, confirmText: t('ticketDetail.confirm') })
}

const showCreated = (card?: FaultCardInfo | null) => show('repair.card.created', 'success', card)

/** For `.catch`: a network failure says nothing about the code, so it is thrown. */
function unlessLost(error: RequestError) {
  const isLost: boolean = !error.code || gotNoAnswer(error)
  if (isLost) throw error
  error.claim()
  return 'noCard' as const
}

/** Assigns a card to a line's old part, which is sent to the factory with it. */
export function useFaultCard(order: WorkOrder) {
  const write = useWrite()

  /** The card, if this line already has it. */
  async function cardOf(id: string, faultCardId: string): Promise<FaultCardInfo | undefined> {
    const line = dataOf(await fetchPartChangeDetail({ id }))
    return line?.faultCardId === faultCardId ? { ...line, orderCode: order.orderCode } : undefined
  }

  const bind = (id: string, faultCardId: string) =>
    order.after(
      write(
        bindFaultCard,
        { faultCardId, id },
        {
          key: `fault card ${faultCardId}`,
          over: order.head,
          open: () => !isClosed(order.standing),
          arrived: () => cardOf(id, faultCardId),
        },
      ),
    )

  async function type(id: string) {
    let card: FaultCardInfo | null | undefined
    let scansAgain = false
    await fillIn({
      title: t('ticketDetail.scanFailed'),
      record: { code: '' },
      fields: () => [
        {
          name: 'code',
          label: 'ticketDetail.popup.subtitle',
          code: true,
          maxlength: 10,
          required: 'repair.card.noCode',
        },
      ],
      above: () => h('p', { style: 'padding: 0 var(--gap-4)' }, t('ticketDetail.notZentrikWarrantyQrcode')),
      instead: { text: t('ticketDetail.rescan'), chosen: () => (scansAgain = true) },
      confirmText: t('ticketDetail.confirm'),
      save: async ({ code }) => (card = await bind(id, code)),
    }).catch((error: unknown) => {
      if (!scansAgain) throw error
    })
    return scansAgain ? scan(id) : showCreated(card)
  }

  async function scan(id: string): Promise<void> {
    const faultCardId = withoutBlanks(await scanCodeWithHint())
    const earlier = await validateFaultCardBinding({ faultCardId, id }).then(dataOf).catch(unlessLost)
    if (earlier === 'noCard') return type(id)
    if (earlier && Object.keys(earlier).length) {
      // the answer that told of its creation may have been lost
      const own = await cardOf(id, faultCardId)
      return own ? showCreated(own) : show('ticketDetail.qrcodeUsed', 'warning', earlier)
    }
    await confirm(t('ticketDetail.createFaultCardConfirm'), { title: t('ticketDetail.qrcodeValid') })
    return showCreated(await bind(id, faultCardId))
  }

  return useSubmit(scan, { loading: t('common.processing') })
}
