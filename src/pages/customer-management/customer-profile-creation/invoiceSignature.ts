import { toRef } from 'vue'
import { fillEmpty, type Records } from './records'
import { key, rowsOfStep, type Choices } from './rows'
import { validateEmail } from './submitData'
import type { Step } from '@/components/dossier/useWizard'
import { useForm } from '@/components/form/useForm'

const row = rowsOfStep(4)
const phone = { type: 'tel', placeholder: key('common.pleaseEnterPhone') } as const

/** Step 4: the receiver of the invoices, and the signatory. */
export function useInvoiceSignature(
  { step1Data: basic, step4Data: invoice }: Records,
  { one }: Choices,
): Step {
  return {
    title: key('steps.invoiceSignature'),
    form: useForm(
      toRef(invoice),
      () => [
        { ...row('billingType'), ...one('billing_type'), heading: key('step4.invoiceTitle') },
        { ...row('isMailed'), ...one('is_true') },
        { ...row('isSelfInvoice'), ...one('is_true'), disabled: true },
        row('invoiceContact'),
        { ...row('invoiceContactPhone'), ...phone, maxlength: 11 },
        {
          ...row('invoiceEmail'),
          type: 'email',
          check: text => !validateEmail(text) && key('step4.validation.emailWrong'),
        },
        row('invoiceMailingAddress'),
        { ...row('electronicSignatureContact'), heading: key('step4.signatureTitle') },
        { ...row('electronicSignaturePhone'), ...phone },
        {
          ...row('electronicSignatureIdcard'),
          type: 'idcard',
          placeholder: key('common.pleaseEnterIdNumber'),
        },
        { ...row('electronicSignatureEmail'), type: 'email', placeholder: key('common.pleaseEnterEmail') },
      ],
      { toast: true },
    ),
    enter: () =>
      fillEmpty(invoice, {
        isSelfInvoice: '0',
        invoiceContact: basic.legalPerson,
        invoiceContactPhone: basic.legalPersonPhone,
        invoiceEmail: basic.legalPersonEmail,
        invoiceMailingAddress: basic.registeredAddress || basic.businessAddress,
        electronicSignatureContact: basic.legalPerson,
        electronicSignaturePhone: basic.legalPersonPhone,
        electronicSignatureIdcard: basic.legalPersonIdcard,
        electronicSignatureEmail: basic.legalPersonEmail,
      }),
  }
}
