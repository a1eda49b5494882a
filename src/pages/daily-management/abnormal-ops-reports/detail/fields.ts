import { hasPeriod, periodBounds, type AbnormalDraft } from './rules'
import type { AbnormalState } from './useAbnormalReport'
import { anyFiles, card } from '@/components/daily/reportForm'
import type { Fields } from '@/components/form/useForm'

const key = (name: string) => `abnormalOpsReports.detail.${name}`

export function fieldsOf(state: AbnormalState): Fields<AbnormalDraft> {
  const { report, labels } = state
  const bounds = periodBounds(report.closureStartTime)
  const moment = { kind: 'date', time: true, star: true, clearable: false } as const
  const isRangeChoice = state.canEdit && state.hasSeveralRanges
  return [
    ...card<AbnormalDraft>('report', [
      !state.isNew && { name: 'abnormalNumber', label: key('labels.abnormalNumber'), view: true },
      {
        name: 'storeName',
        label: key('labels.storeName'),
        star: true,
        kind: 'tap',
        onOpen: state.chooseStore,
        view: state.isStore,
        placeholder: key('placeholders.searchStore'),
      },
      {
        name: 'agentName',
        label: key('labels.agent'),
        star: true,
        view: true,
        placeholder: key('placeholders.auto'),
      },
      {
        name: 'serviceRange',
        label: key('labels.serviceRange'),
        star: true,
        kind: 'tap',
        onOpen: state.chooseRange,
        view: !isRangeChoice,
        text: isRangeChoice && String(report.serviceRange).includes(',') ? '' : state.rangeNames,
        placeholder: isRangeChoice ? undefined : key('placeholders.auto'),
      },
      {
        name: 'abnormalType',
        label: key('labels.abnormalType'),
        star: true,
        kind: 'tap',
        onOpen: state.chooseType,
        text: labels.abnormalTypeLabel || report.abnormalType,
        placeholder: key('placeholders.abnormalType'),
      },
      hasPeriod(report) && {
        name: 'closureStartTime',
        label: key('labels.closeStartTime'),
        placeholder: key('placeholders.selectStartTime'),
        ...moment,
        ...bounds.start,
      },
      hasPeriod(report) && {
        name: 'closureEndTime',
        label: key('labels.closeEndTime'),
        placeholder: key('placeholders.selectEndTime'),
        ...moment,
        ...bounds.end,
      },
      {
        name: 'description',
        label: key('labels.description'),
        star: true,
        multiline: true,
        maxlength: 500,
        placeholder: key('placeholders.fill'),
      },
      {
        name: 'attachments',
        label: key('labels.attachment'),
        ...anyFiles,
        tip: key('uploadTipAll'),
        placeholder: key(state.canEdit ? 'uploadText' : 'emptyAttachment'),
      },
    ]),
    ...(labels.handleStatusLabel || report.approvalTime
      ? card<AbnormalDraft>('handling', [
          {
            heading: key('labels.handle'),
            name: 'handleStatus',
            label: key('labels.processingStatus'),
            value: labels.handleStatusLabel,
            view: true,
          },
          { name: 'approvalTime', label: key('labels.approvalTime'), view: true },
        ])
      : []),
  ]
}
