import { hasPeriod, periodBounds, type AbnormalDraft } from './rules'
import type { AbnormalState } from './useAbnormalReport'
import { anyFiles, card } from '@/components/daily/reportForm'
import type { Fields } from '@/components/form/useForm'

const text = (name: string) => `abnormalOpsReports.detail.${name}`

export function fieldsOf(state: AbnormalState): Fields<AbnormalDraft> {
  const { report, labels } = state
  const bounds = periodBounds(report.closureStartTime)
  const moment = { kind: 'date', time: true, star: true, clearable: false } as const
  const isRangeChoice = state.canEdit && state.hasSeveralRanges
  return [
    ...card<AbnormalDraft>('report', [
      !state.isNew && { name: 'abnormalNumber', label: text('labels.abnormalNumber'), view: true },
      {
        name: 'storeName',
        label: text('labels.storeName'),
        star: true,
        kind: 'tap',
        onOpen: state.chooseStore,
        view: state.isStore,
        placeholder: text('placeholders.searchStore'),
      },
      {
        name: 'agentName',
        label: text('labels.agent'),
        star: true,
        view: true,
        placeholder: text('placeholders.auto'),
      },
      {
        name: 'serviceRange',
        label: text('labels.serviceRange'),
        star: true,
        kind: 'tap',
        onOpen: state.chooseRange,
        view: !isRangeChoice,
        text: isRangeChoice && String(report.serviceRange).includes(',') ? '' : state.rangeNames,
        placeholder: isRangeChoice ? undefined : text('placeholders.auto'),
      },
      {
        name: 'abnormalType',
        label: text('labels.abnormalType'),
        star: true,
        kind: 'tap',
        onOpen: state.chooseType,
        text: labels.abnormalTypeLabel || report.abnormalType,
        placeholder: text('placeholders.abnormalType'),
      },
      hasPeriod(report) && {
        name: 'closureStartTime',
        label: text('labels.closeStartTime'),
        placeholder: text('placeholders.selectStartTime'),
        ...moment,
        ...bounds.start,
      },
      hasPeriod(report) && {
        name: 'closureEndTime',
        label: text('labels.closeEndTime'),
        placeholder: text('placeholders.selectEndTime'),
        ...moment,
        ...bounds.end,
      },
      {
        name: 'description',
        label: text('labels.description'),
        star: true,
        multiline: true,
        maxlength: 500,
        placeholder: text('placeholders.fill'),
      },
      {
        name: 'attachments',
        label: text('labels.attachment'),
        ...anyFiles,
        tip: text('uploadTipAll'),
        placeholder: text(state.canEdit ? 'uploadText' : 'emptyAttachment'),
      },
    ]),
    ...(labels.handleStatusLabel || report.approvalTime
      ? card<AbnormalDraft>('handling', [
          {
            heading: text('labels.handle'),
            name: 'handleStatus',
            label: text('labels.processingStatus'),
            value: labels.handleStatusLabel,
            view: true,
          },
          { name: 'approvalTime', label: text('labels.approvalTime'), view: true },
        ])
      : []),
  ]
}
