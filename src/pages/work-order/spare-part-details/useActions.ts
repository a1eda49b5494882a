/*
 * Carries out the footer's actions on the spare-part line. Each run first waits for the look-ups,
 * checks that the button is still there, performs the action, and only after success shows the
 * message and leaves the page. The writes share one helper, which is told how to recognise the
 * result in the backend's data: a line without an id is looked for among the order's lines, a
 * stored one is judged by its own state.
 */
import { isSubmitted, takeArrived } from './line'
import { bodyOf, uncheckedSide, type Action } from './rules'
import type { PartLine } from './usePartLine'
import * as api from '@/api/aftersalePartChange'
import { fillIn } from '@/components/form/fillIn'
import type { Form } from '@/components/form/useForm'
import { newLineIn } from '@/components/workOrder/items/itemPages'
import { t } from '@/locale'
import { Cancelled, toast, toastSuccess } from '@/shell/message'
import { dataOf } from '@/signin/reply'
import { withRows } from '@/utils/late'
import { sameCode } from '@/utils/sameCode'
import { optional } from '@/utils/sources'
import { ownName, useDict } from '@/utils/useDict'
import { useSubmit } from '@/utils/useSubmit'
import { useWrite } from '@/utils/useWrite'

/** Whether the stored line shows that the action has been carried out. */
const isDone: Record<Exclude<Action, 'save'>, (line: api.PartChangeLine) => boolean> = {
  submit: isSubmitted,
  specialApproval: line => sameCode(line.approvalStatus, 0),
  manMadeDamage: line => !!line.warrantyChangeType,
  // Any decision counts here; the action itself replaces this test with one for the chosen result.
  processSpecialApproval: line => !sameCode(line.approvalStatus, 0),
}

/**
 * processSpecialApproval is absent because it sends a small body of its own instead of the line.
 */
const calls = {
  save: api.savePartChange,
  submit: api.submitPartChange,
  specialApproval: api.requestInWarranty,
  manMadeDamage: api.markPartOutOfWarranty,
}

/** Runs an action of the footer, then returns to the work order. */
export function useActions(page: PartLine, form: Form) {
  const { orderNo, richOrderNo } = page.order
  const dict = useDict(['warranty_change_approve_status'])
  const write = useWrite()

  /** The line with the names of its codes, which the backend expects too. */
  const named = async (line: api.PartChangeLine) => ({
    ...line,
    warrantyStatusName: await ownName('warranty_status', line.warrantyStatus),
    approvalWarrantyStatusName: await ownName('warranty_status', line.approvalWarrantyStatus),
    approvalStatusName: await ownName('warranty_change_approve_status', line.approvalStatus),
  })

  function entered() {
    const { newPartCode, oldPartCode, newPartQuantity, repairActionCode, newPartSn, oldPartSn } = page.line
    return { newPartCode, oldPartCode, newPartQuantity, repairActionCode, newPartSn, oldPartSn }
  }

  // A new line has no id yet, so it is identified by its order and by what the user entered.
  const once = {
    ...newLineIn(
      `part of ${orderNo}`,
      page.head,
      () => api.fetchPartChangeList({ orderNo }).then(dataOf),
      entered,
    ),
    // Applying the found line gives the draft its id, so later writes take the onStored path. The
    // result is true only while the found line is neither submitted nor changed in its warranty.
    adopt(found: api.PartChangeLine) {
      page.apply(takeArrived, found)
      return !isSubmitted(found) && !found.warrantyChangeType
    },
  }

  // Built for each write, because the key needs the line's current id. A saved draft has no state
  // that proves the save, so save is marked repeatable where the others get an `arrived` test.
  const onStored = (action: Action) => ({
    key: `part line ${page.line.id}`,
    over: [page.source, optional(page.head)],
    open: () => page.can.buttons.some(button => button.action === action && !button.disabled),
    ...(action === 'submit' && {
      // Submitting is final for the line, so this also covers the fault reason, the benefit and
      // the amount to pay, which a reloaded price can change.
      sees: () => [entered(), page.line.faultyReason, page.line.equityId, page.line.userPay],
    }),
    ...(action === 'save' ? { repeatable: true as const } : { arrived: () => isDone[action](page.line) }),
  })

  // The body and the target are functions, so they use the line as it is when they are called,
  // including an id adopted in the meantime. `more` comes last and overrides the line's own
  // fields.
  const send = (action: keyof typeof calls, more?: api.PartChangeLine) =>
    write(
      calls[action],
      async () => ({ ...bodyOf(action, await named(page.line), page.order), ...more }),
      () => (page.line.id ? onStored(action) : { ...once, name: page.line.newPartName ?? '' }),
    )

  // Throwing ends the action after the hint, so nothing is sent and the page stays open.
  function checkSerials() {
    const side = uncheckedSide(page.line)
    if (!side) return
    toast(t(`repair.part.unchecked.${side}`))
    throw new Cancelled()
  }

  /** Each action returns its success message. */
  const actions: Record<Action, () => Promise<string>> = {
    // The form is not validated here, so an incomplete draft can be saved; only unchecked serial
    // numbers stop it.
    async save() {
      checkSerials()
      await send('save')
      return t('ticketDetail.saveSuccess')
    },
    async submit() {
      await form.validate()
      checkSerials()
      const words = await send('submit')
      return (typeof words === 'string' && words) || t('common.subSuccess')
    },
    async manMadeDamage() {
      await send('manMadeDamage')
      return t('repair.approval.damaged')
    },
    async specialApproval() {
      await fillIn({
        title: t('ticketDetail.applySpecialApproval'),
        record: { approvalReason: '' },
        fields: () => [
          {
            name: 'approvalReason',
            label: 'ticketDetail.specialApprovalDescription',
            multiline: true,
            maxlength: 250,
            required: 'repair.approval.noReason',
            star: false,
          },
        ],
        confirmText: t('ticketDetail.submit'),
        save: reason => send('specialApproval', reason),
      })
      return t('repair.approval.applied')
    },
    async processSpecialApproval() {
      const { approvalStatus } = await fillIn({
        title: t('ticketDetail.selectSpecialApprovalResult'),
        record: { approvalStatus: '', rejectReason: '' },
        // The fields depend on the record: the reason row exists only while result 2 is chosen.
        // Code 0 means still waiting, so it is not offered as a result.
        fields: ({ approvalStatus }) => [
          {
            name: 'approvalStatus',
            label: 'ticketDetail.sparePart.specialApprovalStatusLabel',
            kind: 'select',
            options: withRows(dict.options('warranty_change_approve_status'), rows =>
              rows.filter(({ value }) => !sameCode(value, 0)),
            ),
            placeholder: 'repair.approval.choose',
            required: 'repair.approval.noResult',
          },
          sameCode(approvalStatus, 2) && {
            name: 'rejectReason',
            label: 'ticketDetail.rejectionReason',
            multiline: true,
          },
        ],
        confirmText: t('ticketDetail.confirm'),
        // A reason typed before switching from 2 to 1 is left out of the body.
        save: ({ approvalStatus, rejectReason }) =>
          write(
            api.requestInWarrantyApproval,
            {
              id: page.line.id!,
              orderNo,
              richOrderNo,
              approvalStatus,
              ...(sameCode(approvalStatus, 2) && { rejectReason }),
            },
            {
              ...onStored('processSpecialApproval'),
              // If 1 was chosen but the line shows 2, somebody else's decision must not pass for
              // this one.
              arrived: () => sameCode(page.line.approvalStatus, approvalStatus),
            },
          ),
      })
      return t(sameCode(approvalStatus, 1) ? 'repair.approval.approved' : 'repair.approval.rejected')
    },
  }

  return useSubmit(
    async (action: Action) => {
      // The look-ups can change the warranty status and with it the buttons, so they have to
      // finish before the check below. If this fails, the action does not start.
      await page.settled()
      // a pending reply may have removed the button
      if (!page.can.buttons.some(button => button.action === action)) return
      toastSuccess(await actions[action]())
      await page.leave()
    },
    { loading: t('common.processing') },
  )
}
