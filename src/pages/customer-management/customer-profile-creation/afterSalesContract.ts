import { toRef } from 'vue'
import { hasServiceScope, type Records } from './records'
import { key, rowsOfStep, type Choices } from './rows'
import type { Step } from '@/components/dossier/useWizard'
import { useForm } from '@/components/form/useForm'

const row = rowsOfStep(3)
const lists = ['serviceNetwork', 'serviceFunction', 'serviceCategory', 'authorizationType'] as const

/** The usual deposit for spare parts, by the after-sales deposit. */
const usualDeposits: Record<string, string | undefined> = { 10000: '5000', 5000: '3000' }

/** Step 3: the contract for a customer with the service scope. */
export function useAfterSalesContract(records: Records, { one, several }: Choices): Step {
  const contract = records.step3Data

  const list = (name: (typeof lists)[number], dictionary: string) => ({
    ...row(`${name}List`, name, `${name}List`),
    ...several(dictionary),
    joined: name,
  })

  return {
    title: key('steps.afterSalesContract'),
    skipped: () => !hasServiceScope(records),
    closed: key('steps.afterSalesContractDisabled'),
    form: useForm(
      toRef(contract),
      () => [
        { ...list('serviceNetwork', 'service_network'), heading: key('step3.title') },
        { ...list('serviceFunction', 'service_function'), maxNames: 0 },
        list('serviceCategory', 'service_category'),
        list('authorizationType', 'authorization_type'),
        {
          ...row('afterSalesDeposit'),
          ...one('after_sales_deposit'),
          changed() {
            contract.sparePartsDeposit =
              usualDeposits[contract.afterSalesDeposit] ?? contract.sparePartsDeposit
          },
        },
        { ...row('sparePartsDeposit'), type: 'amount', placeholder: key('common.pleaseEnterAmount') },
      ],
      { toast: true, order: [...lists.map(name => `${name}List`), 'sparePartsDeposit'] },
    ),
    // a service customer always gets all rebates, so there is no row for them
    enter() {
      if (!contract.rebateTypeList?.length)
        Object.assign(contract, { rebateTypeList: ['1', '2', '3'], rebateType: '1,2,3' })
    },
  }
}
