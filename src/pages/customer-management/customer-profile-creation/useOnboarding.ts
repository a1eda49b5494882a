import { watch } from 'vue'
import { useAddressInfo } from './addressInfo'
import { useAfterSalesContract } from './afterSalesContract'
import { useAttachments } from './attachments'
import { useBankInfo } from './bankInfo'
import { useBasicInfo } from './basicInfo'
import { useInvoiceSignature } from './invoiceSignature'
import { blankRecords, type Records } from './records'
import { key, useChoices } from './rows'
import { buildSubmitData } from './submitData'
import { submitCustomerInfoFlow } from '@/api/beforesaleCustomer'
import { asNewCustomer, useVerified } from '@/components/customer/useCustomerSubmit'
import { useWizard } from '@/components/dossier/useWizard'
import { t } from '@/locale'
import { toast } from '@/shell/message'
import { failsWith, RequestError } from '@/signin/failure'
import { useUserStore } from '@/signin/user'
import { useWrite } from '@/utils/useWrite'

/** For `.catch`: shows the backend's message, or our own if it has none. */
function explain(error: unknown): never {
  const reply = error instanceof RequestError && (error.reply as { msg?: string } | undefined)
  if (!reply || reply.msg) throw error
  return failsWith(t(key('submitFailed')))(error)
}

/** The six steps to create a new customer. */
export function useOnboarding() {
  const user = useUserStore()
  const choices = useChoices()
  const write = useWrite()
  const verified = useVerified({ asksAgain: true, refused: toast })

  async function submit(records: Records): Promise<void> {
    const customer = buildSubmitData(records)
    await write(submitCustomerInfoFlow, () => verified(customer), asNewCustomer(customer)).catch(explain)
    wizard.finish(key('submitSuccess'))
  }

  const steps = [
    useBasicInfo,
    useBankInfo,
    useAfterSalesContract,
    useInvoiceSignature,
    useAddressInfo,
    useAttachments,
  ]
  const wizard = useWizard(blankRecords(), records => steps.map(useStep => useStep(records, choices)), {
    submit,
    checksAll: true,
    // the draft has identity and bank numbers, which must not stay on the phone after a sign-out
    draft: { key: 'customer_profile_creation_draft', version: 1, allowed: () => !!user.token },
  })

  // a photo from step 1 may be recognised only after the user has gone on
  watch(wizard.records.step1Data, () => wizard.currentStep > 1 && wizard.step.enter?.())

  return wizard
}
