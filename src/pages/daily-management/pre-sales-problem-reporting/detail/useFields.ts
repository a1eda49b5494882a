/*
 * Turns the state of a pre-sales report into the rows of its form, in three cards: problem,
 * process and delivery. The rows read the report, the vehicle lookup and the categories, and the
 * two pickers write their choice back into the same report. `canEdit` opens the problem and
 * delivery rows, while `canEditProcessFields` opens the process rows that take input. `checkedBy`
 * joins the cards to the check that fits the user's rights.
 */
import { watch } from 'vue'
import { approverFault, firstFault, key, type PreSalesDraft } from './rules'
import type { PreSalesState } from './usePreSalesReport'
import { statusOf } from '../reports'
import { queryApplyCarPartList, type FittingPart } from '@/api/goodsPart'
import { anyFiles, card, checkedBy, isBlank } from '@/components/daily/reportForm'
import { useForm, type Field, type Fields } from '@/components/form/useForm'
import { pick } from '@/components/picker/pick'
import { t } from '@/locale'
import { failsWith } from '@/signin/failure'
import { contains, equals, queryItems } from '@/utils/query'
import { useDict } from '@/utils/useDict'

/**
 * The keys are also field names of the report, so `byText` finds both the dictionary and the
 * stored value with one name.
 */
const dictionaries = {
  needAssist: 'need-assistance-handling',
  assistDept: 'assist-handling-departments',
  responsibleDept: 'responsible-department-problem',
  internalProblemType: 'classification-problems-factory',
}

type Name = keyof PreSalesDraft
type Row = Field<Name>

/** `hint` is the placeholder of an editable row; false makes the row read-only. */
function row(name: Name, label: string, hint: string | false, more: Partial<Field> = {}) {
  const placeholder = key(`placeholder.${hint || 'none'}`)
  // `more` is spread last so that a row can override the defaults: an automatic row has a hint for
  // its placeholder but still sets `view: true`.
  return { name, label: key(`labels.${label}`), placeholder, view: !hint, ...more } as Row
}

export function useFields({
  report,
  vehicle,
  categories,
  inApproval,
  isNew,
  canEdit,
  canEditProcessFields,
}: PreSalesState) {
  // a draft may have been saved before its vehicle was found
  watch(canEdit, now => {
    // Not immediate: a new report is editable from the start and triggers nothing, while a stored
    // draft makes `canEdit` true once it has loaded. The VIN is looked up if there is one,
    // otherwise the SN.
    if (now && isBlank(report.value.projectName)) void vehicle[report.value.vin ? 'vin' : 'sn'].lookup.run()
  })
  // Outside an approval `processRows` returns before it reads a dictionary, so none is asked for.
  const dict = useDict(inApproval ? Object.values(dictionaries) : [])
  const partWords = {}

  async function choosePart() {
    const part = await pick<FittingPart>({
      title: t(key('sp.selectTitle')),
      search: t('spareSearch.searchPlaceholder'),
      kept: partWords,
      load(page, keyword) {
        const items = queryItems([
          equals('modelCode', String(report.value.modelCode ?? '').trim()),
          contains('partName', keyword),
        ])
        // If no condition is left, the page is sent without an `items` key.
        return queryApplyCarPartList(items.length ? { ...page, items } : page).catch(
          failsWith(t(key('toast.fetchSpareFail'))),
        )
      },
      code: 'partCode',
      label: 'partName',
      note: ({ partCode }) => t(key('sp.codeLabel')) + (partCode ?? ''),
      chosen: [report.value.partCode],
    })
    // All four fields are written together, with '' for what the part lacks, so nothing of the
    // previous part remains.
    Object.assign(report.value, {
      partName: part.partName ?? '',
      partCode: part.partCode ?? '',
      partOneTypeName: part.partOneCode ?? '',
      partTwoTypeName: part.partTwoCode ?? '',
    })
  }

  async function chooseCategory() {
    const { type, isSystemProcessing } = await pick({
      title: t(key('pc.title')),
      load: categories.load,
      unpaged: true,
      code: 'type',
      label: 'type',
      chosen: [categories.label(report.value.problemType)],
    })
    // The report may hold the category's id instead of its text. Choosing the shown category again
    // leaves that id and its flag as they are.
    if (type === categories.label(report.value.problemType)) return
    // A category without a flag stores null, which `payload` treats as not set and looks up again.
    Object.assign(report.value, { problemType: type, isSystemProcessing: isSystemProcessing ?? null })
  }

  /** A row that the store fills in. All of them are required. */
  const own = (name: Name, label: string, hint: string, more: Partial<Field> = {}) =>
    row(name, label, canEdit.value && hint, { star: canEdit.value, ...more })

  function problemRows(): Fields<PreSalesDraft> {
    // Rows that are false are left out by condition: number, status, date and part types appear
    // only when reading. The part has to wait for the product, because `choosePart` searches by
    // the vehicle's model code.
    const isRead = !canEdit.value
    const hasProduct = !isBlank(report.value.projectName)
    return [
      isRead && row('reportNo', 'reportNo', false),
      isRead &&
        row('approvalStatus', 'approvalStatus', false, { value: statusOf(report.value.approvalStatus).text }),
      isRead && row('reportDate', 'reportDate', false),
      own('vin', 'vin', 'fill', vehicle.vin),
      own('sn', 'sn', 'fill', vehicle.sn),
      own('projectName', 'productName', 'auto', { view: true }),
      own('signDate', 'signDate', vehicle.signDateMissing.value ? 'noSignDate' : 'auto', { view: true }),
      own('partName', 'sparePartName', hasProduct ? 'select' : 'productFirst', {
        kind: 'tap',
        onOpen: choosePart,
        waitsFor: !hasProduct && key('labels.vin'),
      }),
      own('partCode', 'sparePartCode', 'auto', { view: true }),
      isRead && row('partOneTypeName', 'partOneTypeName', false),
      isRead && row('partTwoTypeName', 'partTwoTypeName', false),
      own('reporterName', 'feedbackUser', 'select', { view: true }),
      own('problemType', 'problemCategory', 'select', {
        kind: 'tap',
        onOpen: chooseCategory,
        text: categories.label(report.value.problemType),
      }),
      own('problemDesc', 'problemDescription', 'fill', {
        multiline: true,
        tip: isRead ? undefined : key('labels.pnTip'),
      }),
    ]
  }

  /** Stores the Chinese text of the dictionary, and shows the user's language. */
  function byText(name: keyof typeof dictionaries): Partial<Field> {
    const labels = dict.options(dictionaries[name])
    // While the options are late, the stored text is shown and `rows` is not touched.
    if (labels.late) return { kind: 'select', options: labels, text: String(report.value[name] ?? '') }
    // Labels and items are paired by index, so both must keep the same order. Only `value` is
    // replaced, by the dictionary's own text.
    const options = dict
      .items(dictionaries[name])
      .map(({ dictValue }, i) => ({ ...labels.rows[i], value: dictValue }))
    return { kind: 'select', options }
  }

  function processRows(): Fields<PreSalesDraft> {
    // Without the right both are false, which `row` takes as read-only.
    const [fill, select] = [canEditProcessFields.value && 'fill', canEditProcessFields.value && 'select']
    const finalPlan = row('finalDisposalPlan', 'finalDisposalPlan', fill, { multiline: true })
    // Outside an approval the final plan is the only process row, and it is hidden while the
    // report can still be edited.
    if (!inApproval) return [!canEdit.value && finalPlan]
    return [
      row('needAssist', 'needAssist', false, {
        value: dict.nameOf(dictionaries.needAssist, report.value.needAssist),
      }),
      row('assistDept', 'assistDept', false, byText('assistDept')),
      row('responsibleDept', 'problemDept', select, byText('responsibleDept')),
      row('internalProblemType', 'factoryProblemCategory', select, byText('internalProblemType')),
      row('biz', 'business', false),
      row('logisticsCompany', 'logisticsCompany', fill),
      row('trackingNumber', 'trackingNumber', fill),
      row('factoryDisposalPlan', 'factoryDisposalPlan', fill, { multiline: true, star: !!fill }),
      finalPlan,
    ]
  }

  // The attachment row sets its own placeholder and tip after `anyFiles`, so they win over those
  // of the spread and of `own`.
  const deliveryRows = (): Fields<PreSalesDraft> => [
    own('additionalPartNum', 'extraCount', 'fill', { type: 'number' }),
    own('linkMan', 'contact', 'fill'),
    own('registeredPhone', 'phone', 'fill', { type: 'tel' }),
    own('mailingAddress', 'address', 'fill'),
    own('attachments', 'attachment', 'fill', {
      ...anyFiles,
      tip: canEdit.value ? key('uploadTipAll') : undefined,
      placeholder: key(canEdit.value ? 'uploadText' : 'emptyAttachment'),
    }),
  ]

  // Someone who handles the process is checked by `approverFault` alone, not by the rules for the
  // reporter's fields.
  const fault = () =>
    canEditProcessFields.value ? approverFault(report.value) : firstFault(report.value, isNew)
  return useForm(report, () =>
    checkedBy(fault, [
      ...card('problem', problemRows()),
      ...card('process', processRows()),
      ...card('delivery', deliveryRows()),
    ]),
  )
}
