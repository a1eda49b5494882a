import { toRef } from 'vue'
import { fillEmpty, type Records } from './records'
import { atMost, cardTexts, key, photoTexts, rowsOfStep, type Choices } from './rows'
import { bankField } from '@/components/dossier/bankField'
import { photoField } from '@/components/dossier/photoField'
import type { Step } from '@/components/dossier/useWizard'
import { useForm, type Fields } from '@/components/form/useForm'
import { sameCode } from '@/utils/sameCode'

type Bank = Records['step2Data']

const row = rowsOfStep(2)
const bankBox = { placeholder: key('step2.fields.bankName.placeholder') }
const filledByBank = { disabled: true, placeholder: key('step2.placeholders.bankAutoFill') }
const texts = {
  title: key('step2.popups.searchTitle'),
  search: key('step2.popups.searchPlaceholder'),
  start: key('step2.popups.emptyWithoutKeyword'),
  none: key('step2.popups.emptyWithKeyword'),
  failed: key('step2.popups.searchFailed'),
}

/** Step 2: the company's account or the legal person's card. */
export function useBankInfo(records: Records, { one }: Choices): Step {
  const { step1Data: basic, step2Data: bank, step6Data: documents } = records

  function codeOf(code: 'unionPayNumber' | 'legalPersonUnionPayNumber') {
    const isTyped = `${code}IsTyped` as const
    return {
      search: { code, texts, chosen: (found: string) => (bank[isTyped] = !found) },
      field: { ...row(code), type: 'account' as const, maxlength: 50, ...(!bank[isTyped] && filledByBank) },
    }
  }

  const ofCompany = () =>
    [
      photoField(bank, row('accountOpeningPermit'), {
        slots: [{ name: 'accountOpeningPermit' }],
        placed: (_slot, file) => file && (documents.accountOpeningPermitFiles = [file.url]),
        texts: photoTexts,
      }),
      bankField(bank, { ...row('bankName'), ...bankBox }, codeOf('unionPayNumber').search),
      codeOf('unionPayNumber').field,
      row('legalRepresentative', 'cardholderName', 'legalRepresentative'),
      { ...row('paymentBankAccount'), type: 'account', ...atMost(50, 'paymentBankAccount') },
    ] satisfies Fields<Bank>

  const sides = () => [bank.legalPersonBankCardFront, bank.legalPersonBankCardBack]
  const card = row('legalPersonBankCardFront', 'legalPersonBankCardImages')
  const ofLegalPerson = () =>
    [
      photoField(
        bank,
        { ...card, rule: () => !bank.legalPersonBankCardBack && card.required },
        {
          slots: [
            { name: 'legalPersonBankCardFront', cardType: 'bank-card', caption: key('front') },
            { name: 'legalPersonBankCardBack', cardType: 'bank-card', caption: key('back') },
          ],
          together: true,
          dataId: '1',
          read: ({ cardNumber }) => ({ bankAccount: cardNumber }),
          placed: () => (documents.legalPersonBankCardFiles = sides().filter(Boolean)),
          texts: { ...cardTexts(sides(), 'step2.cardComplete'), filled: key('read.bankCard') },
        },
      ),
      bankField(
        bank,
        { ...row('legalPersonBankName'), ...bankBox },
        { ...codeOf('legalPersonUnionPayNumber').search, id: 'legalPersonBankId' },
      ),
      codeOf('legalPersonUnionPayNumber').field,
      {
        ...row('cardholderName'),
        ...atMost(50, 'cardholderName'),
        placeholder: key('step2.placeholders.defaultLegalPersonName'),
      },
      {
        ...row('bankAccount'),
        type: 'account',
        ...atMost(50, 'bankAccount'),
        placeholder: key('step2.placeholders.bankCardOcr'),
      },
    ] satisfies Fields<Bank>

  /** All rows can be filled in, but only those of the chosen type are required. */
  const askedFor = (type: string, rows: Fields<Bank>): Fields<Bank> =>
    sameCode(bank.bankCardType, type)
      ? rows
      : rows.map(field => field && { ...field, required: false, rule: undefined })

  return {
    title: key('steps.bankInfo'),
    form: useForm(
      toRef(bank),
      () => [
        { ...row('bankCardType'), ...one('bank_card_type'), heading: key('step2.title') },
        ...askedFor('1', ofCompany()),
        ...askedFor('2', ofLegalPerson()),
      ],
      { toast: true },
    ),
    enter: () =>
      fillEmpty(bank, { legalRepresentative: basic.businessLicenseName, cardholderName: basic.legalPerson }),
  }
}
