import { watch } from 'vue'
import { payloadOf, vehicleFields } from './application'
import {
  checkReturnVin,
  getVehicleReturnByFlowNo,
  getVehicleReturnDetail,
  getVehicleReturnFormInfo,
  submitVehicleReturn,
  type VehicleReturn,
} from '@/api/aftersaleVehicleReturn'
import { getBizDictionaryByCode } from '@/api/system'
import { useBusinessForm, type BusinessFormProps } from '@/components/approval/businessForm'
import { card } from '@/components/daily/reportForm'
import { recordOf } from '@/components/daily/storedRecord'
import { useForm, type Field } from '@/components/form/useForm'
import { useLookup } from '@/components/form/useLookup'
import { phoneOk } from '@/components/ordering/rules/ordering'
import { t } from '@/locale'
import { toast, toastSuccess } from '@/shell/message'
import { returnTo } from '@/shell/pages'
import { dataOf } from '@/signin/reply'
import { localizeDictionary } from '@/utils/useDict'
import { useDraft } from '@/utils/useDraft'
import { useLatest } from '@/utils/useLatest'
import type { StoredFile } from '@/utils/useUpload'
import { useSubmit } from '@/utils/useSubmit'
import { useWrite } from '@/utils/useWrite'

const key = (name: string) => `vehicleReturn.${name}`

type Name = keyof VehicleReturn
const row = (name: Name, more: Partial<Field> = {}) => ({ name, label: key(name), ...more }) as Field<Name>
const filledIn = (name: Name, more: Partial<Field> = {}) =>
  row(name, { view: true, placeholder: 'ticketDetail.sparePart.systemAutoFill', ...more } as Partial<Field>)

const picture = ({ name, url, attachId }: StoredFile) => ({
  fileName: name,
  fileUrl: url,
  uid: String(attachId ?? url),
})

/** An application to return a vehicle: a new one, a stored one, or the one in an approval. */
export function useVehicleReturn(props: BusinessFormProps) {
  const stored = useLatest(async (): Promise<VehicleReturn> => {
    if (isNew) return dataOf(await getVehicleReturnFormInfo()) ?? {}
    return recordOf(inApproval ? getVehicleReturnByFlowNo(bizId!) : getVehicleReturnDetail(String(query.id)))
  })
  const application = useDraft(
    () => stored.data,
    (loaded): VehicleReturn => loaded ?? {},
  )
  const { inApproval, query, bizId } = useBusinessForm(props, { number: ['bizKey'], needed: [stored] })
  const isNew = !inApproval && !query.id
  void stored.load()

  const vehicle = useLookup(
    () => application.value.productVin,
    async productVin => dataOf(await checkReturnVin({ productVin }))?.productInfoVo,
    { found: found => (found ? toastSuccess(t(key('checked'))) : toast(t(key('notChecked')))) },
  )
  // an edit of the VIN drops the result, and so clears the data of the other vehicle
  watch(
    () => vehicle.result,
    found => Object.assign(application.value, vehicleFields(found)),
    { flush: 'sync' },
  )

  const statuses = useLatest(() => getBizDictionaryByCode('vehicle_returns_approve_status'))
  void statuses.load()
  const statusName = () => localizeDictionary(statuses.data)[String(application.value.approveStatus)]
  const form = useForm(application, () => [
    ...card<VehicleReturn>('process', [
      filledIn('flowNo', { heading: key('process') }),
      ...(['createUserName', 'createTime', 'approvalTime'] as const).map(name => filledIn(name)),
      row('approveStatus', { view: true, value: statusName() }),
    ]),
    ...card<VehicleReturn>('application', [
      row('productVin', {
        heading: key('application'),
        kind: 'lookup',
        lookup: vehicle,
        placeholder: key('vinPlaceholder'),
        required: key('enterVin'),
      }),
      filledIn('productSn'),
      filledIn('storeName', { required: key('chooseStore') }),
      filledIn('merchantName', { required: key('chooseProvider') }),
      filledIn('serviceArea', { star: true }),
      filledIn('serviceManager', { star: true }),
      row('returnReason', {
        multiline: true,
        maxlength: 500,
        tooLong: key('reasonLength'),
        required: key('enterReason'),
      }),
      row('attachmentList', { kind: 'files', entry: picture, max: Infinity, maxSize: Infinity }),
      row('userName', { required: key('enterName') }),
      row('userPhone', {
        type: 'tel',
        required: key('enterPhone'),
        check: phone => !phoneOk(phone) && key('wrongPhone'),
      }),
    ]),
    ...card<VehicleReturn>('vehicle', [
      filledIn('productCode', { heading: key('vehicle') }),
      ...(
        [
          'productName',
          'productActiveTime',
          'productCategoryName',
          'productSeriesName',
          'productModelName',
        ] as const
      ).map(name => filledIn(name)),
    ]),
  ])

  const write = useWrite()
  const submit = useSubmit(async () => {
    await form.validate()
    // the first tap shows which vehicle it is
    if (vehicle.isNews) return
    if (!vehicle.result) return toast(t(key('notChecked')))
    const body = payloadOf(application.value)
    await write(submitVehicleReturn, body, {
      key: `return vehicle ${body.productVin}`,
      name: body.productVin ?? '',
      unanswered: t(key('unanswered')),
    })
    toastSuccess(t(key('submitted')))
    await returnTo('/pages/index')
  })

  return { stored, form, isNew, inApproval, submit }
}
