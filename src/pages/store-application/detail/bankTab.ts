import { asks, readingTexts, text } from './wording'
import type { StoreBankAccount } from '@/api/beforesaleStore'
import type { ListLook } from '@/components/dossier/childList'
import { bankFields } from '@/components/store/bankFields'
import { firstFault } from '@/components/store/faults'
import type { Choices } from '@/components/store/useChoices'
import { t } from '@/locale'

const own = (key: string) => text(`bankInfo.${key}`)

function checkRow(account: StoreBankAccount, number: number) {
  const missing = (label: string) => t(text('validation.entryMissing'), [number, t(text(label))])
  return firstFault(account, [
    ['bankType', missing('bankInfo.bankCardType')],
    ['unionPayNumber', missing('bankInfo.unionPayNumber')],
    ['bankName', missing('bankInfo.branchName')],
    ['paymentBankAccount', missing('fields.paymentAccount')],
    ['cardholderName', missing('fields.accountName')],
  ])
}

export const bankTab = (choices: Choices): ListLook<StoreBankAccount> => ({
  name: text('tabs.bankInfo'),
  texts: {
    add: own('addBank'),
    empty: text('emptyStates.noBankInfo'),
    askTitle: text('common.confirmDelete'),
    added: text('operations.addSuccess'),
  },
  askOf: number => t(own('confirmDeleteAccount'), [number]),
  title: ({ unionPayNumber }) => t(own('unionPayNumberLabel')) + (unionPayNumber || '-'),
  facts: [
    { label: own('bankCardType'), field: 'bankType', dict: 'store_bank_card_type' },
    { label: own('bankName'), field: 'bankName' },
    { label: text('fields.paymentAccount'), field: 'paymentBankAccount' },
    { label: text('fields.accountName'), field: 'cardholderName' },
    { label: text('fields.bankCardFront'), field: 'bankAccountOpeningPermitUrls', as: 'files' },
  ],
  form: { order: ['bankType', 'unionPayNumber'] },
  fields: account =>
    bankFields(account, {
      choices,
      photos: {
        list: 'bankAccountOpeningPermitUrls',
        slots: [{ caption: own('cardFront'), cardType: 'bank-card' }, { caption: own('cardBack') }],
        texts: { ...readingTexts, stored: undefined, filled: text('license.ocrSuccess') },
      },
      rows: {
        photos: { label: text('fields.bankCardFront'), tip: own('uploadBankCardFront') },
        bankType: asks('bankInfo.bankCardType', 'bankInfo.selectBankCardType'),
        bankName: asks('bankInfo.bankName', 'bankInfo.selectBankName'),
        unionPayNumber: asks('bankInfo.unionPayNumber', 'bankInfo.enterUnionPayNumber'),
        paymentBankAccount: asks('fields.paymentAccount', 'bankInfo.enterPaymentAccount'),
        cardholderName: asks('fields.accountName', 'bankInfo.enterAccountName'),
      },
    }),
  check: accounts => !accounts.length && text('validation.atLeastOneBank'),
  checkRow,
})
