import { asks, readingTexts, key } from './wording'
import type { StoreBankAccount } from '@/api/beforesaleStore'
import type { ListLook } from '@/components/dossier/childList'
import { bankFields } from '@/components/store/bankFields'
import { firstFault } from '@/components/store/faults'
import type { Choices } from '@/components/store/useChoices'
import { t } from '@/locale'

const own = (name: string) => key(`bankInfo.${name}`)

function checkRow(account: StoreBankAccount, number: number) {
  const missing = (label: string) => t(key('validation.entryMissing'), [number, t(key(label))])
  return firstFault(account, [
    ['bankType', missing('bankInfo.bankCardType')],
    ['unionPayNumber', missing('bankInfo.unionPayNumber')],
    ['bankName', missing('bankInfo.branchName')],
    ['paymentBankAccount', missing('fields.paymentAccount')],
    ['cardholderName', missing('fields.accountName')],
  ])
}

export const bankTab = (choices: Choices): ListLook<StoreBankAccount> => ({
  name: key('tabs.bankInfo'),
  texts: {
    add: own('addBank'),
    empty: key('emptyStates.noBankInfo'),
    askTitle: key('common.confirmDelete'),
    added: key('operations.addSuccess'),
  },
  askOf: number => t(own('confirmDeleteAccount'), [number]),
  title: ({ unionPayNumber }) => t(own('unionPayNumberLabel')) + (unionPayNumber || '-'),
  facts: [
    { label: own('bankCardType'), field: 'bankType', dict: 'store_bank_card_type' },
    { label: own('bankName'), field: 'bankName' },
    { label: key('fields.paymentAccount'), field: 'paymentBankAccount' },
    { label: key('fields.accountName'), field: 'cardholderName' },
    { label: key('fields.bankCardFront'), field: 'bankAccountOpeningPermitUrls', as: 'files' },
  ],
  form: { order: ['bankType', 'unionPayNumber'] },
  fields: account =>
    bankFields(account, {
      choices,
      photos: {
        list: 'bankAccountOpeningPermitUrls',
        slots: [{ caption: own('cardFront'), cardType: 'bank-card' }, { caption: own('cardBack') }],
        texts: { ...readingTexts, stored: undefined, filled: key('license.ocrSuccess') },
      },
      rows: {
        photos: { label: key('fields.bankCardFront'), tip: own('uploadBankCardFront') },
        bankType: asks('bankInfo.bankCardType', 'bankInfo.selectBankCardType'),
        bankName: asks('bankInfo.bankName', 'bankInfo.selectBankName'),
        unionPayNumber: asks('bankInfo.unionPayNumber', 'bankInfo.enterUnionPayNumber'),
        paymentBankAccount: asks('fields.paymentAccount', 'bankInfo.enterPaymentAccount'),
        cardholderName: asks('fields.accountName', 'bankInfo.enterAccountName'),
      },
    }),
  check: accounts => !accounts.length && key('validation.atLeastOneBank'),
  checkRow,
})
