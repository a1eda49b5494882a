import { documentFields } from './documents'
import { key, type ProspectForm } from './record'
import { shownBusinessFields } from './rules'
import { choiceOf, type Dict } from '@/components/form/choiceOf'
import type { Field, Fields } from '@/components/form/useForm'
import { t } from '@/locale'
import { sameCode } from '@/utils/sameCode'
import { showTime } from '@/utils/showTime'

const row = <Name extends keyof ProspectForm>(name: Name) => ({
  name,
  label: key(`fields.${name}`),
  required: key(`missing.${name}`),
})

function businessFields(form: ProspectForm, dict: Dict): Field<keyof ProspectForm>[] {
  const money = { type: 'digit', unit: key('tenThousand') } as const
  const area = { type: 'digit', unit: key('squareMetres') } as const
  const options = [
    { value: '1', label: t('app.yes') },
    { value: '0', label: t('app.no') },
  ]
  return [
    { ...row('accountBalance'), ...money, unsigned: true },
    { ...row('startupFunds'), ...money },
    { ...row('agentWarehouseArea'), ...area, unsigned: true },
    { ...row('sparePartsArea'), ...area, unsigned: true },
    { ...row('nearbySalesStoresCount'), type: 'number' },
    { ...row('storeLocationLevel'), ...choiceOf(dict, 'store_location_level') },
    { ...row('storeArea'), ...area },
    { ...row('isOwnStore'), kind: 'choice', options },
    {
      ...row('leaseExpirationDate'),
      kind: 'date',
      ...(sameCode(form.isOwnStore, '1') && { required: false }),
    },
    { ...row('isRoadAssistance'), kind: 'choice', options },
    { ...row('isZentrikAfterSalesExperience'), kind: 'choice', options },
  ]
}

/** The rows of step 2. */
export function basicInfoFields(form: ProspectForm, dict: Dict): Fields<ProspectForm> {
  const { licence, idCard, creditReport } = documentFields(form)
  const shown: readonly string[] = shownBusinessFields(form)
  const region = key('missing.province')
  return [
    licence,
    { ...row('companyName'), placeholder: key('fromLicence') },
    { ...row('province'), kind: 'region', missing: { city: region, county: region } },
    { ...row('address'), placeholder: key('fromLicence') },
    idCard,
    { ...row('bossName'), placeholder: key('fromIdCard') },
    { ...row('phoneNumber'), type: 'tel', maxlength: 11, placeholder: key('pleaseFill') },
    { ...row('education'), ...choiceOf(dict, 'education') },
    { ...row('birthDate'), kind: 'date', proposed: '1985-01-01', max: showTime(new Date(), 'YYYY-MM-DD') },
    {
      ...row('electricVehicleExperience'),
      kind: 'select',
      options: ['1', '2', '3', '4'].map(value => ({ value, label: t(key(`experience.${value}`)) })),
    },
    ...businessFields(form, dict).filter(({ name }) => shown.includes(name)),
    creditReport,
  ]
}
