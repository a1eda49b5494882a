import { toRef } from 'vue'
import { fillEmpty, regionNames, textsOf, type Records } from './records'
import { key, rowsOfStep, type Choices } from './rows'
import type { Step } from '@/components/dossier/useWizard'
import { useForm } from '@/components/form/useForm'
import { withRows } from '@/utils/late'
import { sameCode } from '@/utils/sameCode'

const row = rowsOfStep(5)
const deliveryType = '1'

/** Step 5: the address for the first delivery. */
export function useAddressInfo(
  { step1Data: basic, step5Data: address }: Records,
  { one, several }: Choices,
): Step {
  return {
    title: key('steps.addressInfo'),
    form: useForm(
      toRef(address),
      () => [
        {
          ...row('addressType'),
          ...one('address_type'),
          options: withRows(one('address_type').options, rows =>
            rows.filter(({ value }) => sameCode(value, deliveryType)),
          ),
          heading: key('step5.title'),
        },
        row('addressFullName'),
        { ...row('addrServiceRangeList', 'addrServiceRange'), ...several('store_address_label') },
        { ...row('area'), type: 'amount', unit: key('step5.areaUnit') },
        {
          name: 'county',
          label: key('region'),
          kind: 'region',
          missing: {
            province: key('step5.validation.province'),
            city: key('step5.validation.city'),
            county: key('step5.validation.county'),
          },
        },
        { ...row('detailedAddress'), placeholder: key('step5.placeholders.defaultDetailedAddress') },
        { ...row('contactPerson'), placeholder: key('step5.placeholders.defaultContact') },
        { ...row('contactPhone'), type: 'tel', placeholder: key('step5.placeholders.defaultPhone') },
        { ...row('isDefaultDeliveryAddress'), ...one('is_true'), required: false },
      ],
      { toast: true },
    ),
    enter() {
      fillEmpty(address, {
        addressType: deliveryType,
        isDefaultDeliveryAddress: '1',
        detailedAddress: basic.registeredAddress,
        contactPerson: basic.actualController,
        contactPhone: basic.controllerPhone,
      })
      // copies the region only as a whole, so that the city of step 1 never ends up in another province
      if (!address.province && !address.city && !address.county)
        Object.assign(address, textsOf(basic, ...regionNames))
    },
  }
}
