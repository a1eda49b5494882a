import { h } from 'vue'
import type { WorkOrder } from '../useWorkOrder'
import { bindFaultCard, validateFaultCardBinding, type FaultCardInfo } from '@/api/aftersalePartChange'
import { fillIn } from '@/components/form/fillIn'
import { t } from '@/locale'
import { alert, confirm } from '@/shell/message'
import { scanCodeWithHint } from '@/shell/scanner'
import { dataOf } from '@/signin/reply'
import type { RequestError } from '@/signin/request'
import { useSubmit } from '@/utils/useSubmit'
import { gotNoAnswer } from '@/utils/useWrite'

const facts: Record<keyof FaultCardInfo, string> = {
  orderCode: 'ticketDetail.popup.workOrder',
  oldPartName: 'ticketDetail.popup.sparePart',
  oldPartCode: 'ticketDetail.partCode',
  faultCardCreateTime: 'ticketDetail.popup.createTime',
  faultCardCreateUser: 'ticketDetail.popup.createUser',
}

function show(title: string, icon: 'warning' | 'success', card: FaultCardInfo | null) {
  const rows = Object.entries(facts).map(([field, label]) =>
    t('repair.fact', [t(label), card?.[field as keyof FaultCardInfo] ?? '-']),
  )
  return alert(rows.join('\n'), { title: t(title), icon, confirmText: t('ticketDetail.confirm') })
}

/** For `.catch`: a network failure says nothing about the code, so it is thrown. */
function unlessLost(error: RequestError) {
  const isLost: boolean = !error.code || gotNoAnswer(error)
  if (isLost) throw error
  error.claim()
  return 'noCard' as const
}

/** Assigns a card to a line's old part, which is sent to the factory with it. */
export function useFaultCard(order: WorkOrder) {
  const bind = (id: string, faultCardId: string) => order.act(bindFaultCard, { faultCardId, id })

  async function type(id: string) {
    let card: FaultCardInfo | null = null
    let scansAgain = false
    await fillIn({
      title: t('ticketDetail.scanFailed'),
      record: { code: '' },
      fields: () => [
        { name: 'code', label: 'ticketDetail.popup.subtitle', maxlength: 10, required: 'repair.card.noCode' },
      ],
      above: () => h('p', { style: 'padding: 0 var(--gap-4)' }, t('ticketDetail.notZentrikWarrantyQrcode')),
      instead: { text: t('ticketDetail.rescan'), chosen: () => (scansAgain = true) },
      confirmText: t('ticketDetail.confirm'),
      save: async ({ code }) => (card = await bind(id, code.trim())),
    }).catch((error: unknown) => {
      if (!scansAgain) throw error
    })
    return scansAgain ? scan(id) : show('repair.card.created', 'success', card)
  }

  async function scan(id: string): Promise<void> {
    const faultCardId = (await scanCodeWithHint()).trim()
    const earlier = await validateFaultCardBinding({ faultCardId, id }).then(dataOf).catch(unlessLost)
    if (earlier === 'noCard') return type(id)
    if (earlier && Object.keys(earlier).length) return show('ticketDetail.qrcodeUsed', 'warning', earlier)
    await confirm(t('ticketDetail.createFaultCardConfirm'), { title: t('ticketDetail.qrcodeValid') })
    return show('repair.card.created', 'success', await bind(id, faultCardId))
  }

  return useSubmit(scan, { loading: t('common.processing') })
}
