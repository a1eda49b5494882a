import { attachmentRow, dropAttachments, readAttachments } from './attachments'
import type { Profile } from './profile'
import { blanks, filled } from './values'
import { useCustomerList } from './useCustomerList'
import { fetchCustomerBankPage, type CustomerBankAccount } from '@/api/beforesaleCustomer'
import { about, codeFact, fact, labelKey, select, sheetTexts, text } from '@/components/customer/profileRows'
import { bankField } from '@/components/dossier/bankField'
import type { ListLook } from '@/components/dossier/childList'
import type { Fields } from '@/components/form/useForm'
import { sameCode } from '@/utils/sameCode'

type Account = CustomerBankAccount

const blank = blanks(
  'sapCustomerCode',
  'customerName',
  'unionPayNumber',
  'bankCardType',
  'bankName',
  'paymentBankAccount',
  'cardholderName',
)

const licenceRow = (account: Account) =>
  attachmentRow(
    account,
    { label: labelKey('bankLicence'), tip: 'customerProfile.bank.formats' },
    {
      marks: { attachType: '5' },
      holds: ({ attachType }) => sameCode(attachType, '5'),
      onlyOne: true,
      files: {
        accept: ['.jpg', '.jpeg', '.png', '.webp', '.pdf'],
        wrongType: 'customerProfile.bank.wrongType',
        placeholder: 'customerProfile.bank.chooseFile',
      },
    },
  )

/** `holders`: the names of the customer's billing headers. */
export function useBanks(profile: Profile, holders: () => string[]) {
  const { isChange, dict } = profile
  const types = () => dict.options('bank_card_type')
  const holder = () =>
    select(
      'customerName',
      holders().map(value => ({ value })),
      { required: true },
    )

  const searched = (account: Account): Fields<Account> => [
    text('sapCustomerCode', { view: true, placeholder: 'customerProfile.sapFollows' }),
    holder(),
    bankField(
      account,
      {
        name: 'bankName',
        label: labelKey('bankName'),
        required: about('enter', 'bankName'),
        placeholder: 'dossier.bankSearch',
      },
      { code: 'unionPayNumber' },
    ),
    text('unionPayNumber', { view: true }),
    select('bankCardType', types(), {
      required: true,
      // the card's photo and the licence belong to the other type of account
      changed: () => dropAttachments(account, ({ attachType }) => ['4', '5'].includes(String(attachType))),
    }),
    text('paymentBankAccount', { type: 'account', required: true, maxlength: 50 }),
    text('cardholderName', { required: true, maxlength: 50 }),
    sameCode(account.bankCardType, '1') && licenceRow(account),
  ]

  const matching = (pattern: RegExp, complaint: string) => ({
    required: true,
    check: (value: string) => !pattern.test(value) && `customerProfile.wrong.${complaint}`,
  })
  const typed = (): Fields<Account> => [
    text('sapCustomerCode', { label: 'sapCode', maxlength: 50, placeholder: labelKey('sapCode') }),
    holder(),
    text('unionPayNumber', { type: 'account', maxlength: 50, ...matching(/^\d{8,20}$/, 'unionPayNumber') }),
    select('bankCardType', types(), { required: true, placeholder: 'common.pleaseSelect' }),
    text('bankName', { maxlength: 100, ...matching(/^.{1,100}$/, 'bankName') }),
    text('paymentBankAccount', { type: 'account', maxlength: 50, ...matching(/^\d{16,19}$/, 'cardNumber') }),
    text('cardholderName', { maxlength: 50, ...matching(/^.{1,50}$/, 'cardholderName') }),
  ]

  const look = (): ListLook<Account> => ({
    name: 'customerProfile.lists.bank',
    texts: { empty: 'customerProfile.bank.none', ...(!isChange && sheetTexts) },
    // of a deleted account, a change has only the customer's name
    title: account => account.bankName || (account.paymentBankAccount && account.customerName),
    facts: [
      fact(
        'sapCustomerCode',
        isChange ? { label: 'sapCode', labelAfter: 'customerProfile.sapCodeAfter' } : {},
      ),
      fact('customerName'),
      fact('unionPayNumber'),
      codeFact('bankCardType', types(), isChange),
      fact('bankName'),
      fact('paymentBankAccount'),
      fact('cardholderName'),
    ],
    prepare: account => ({
      ...account,
      ...filled(blank, account),
      customerBasicAttachList: readAttachments(account.customerBasicAttachList),
    }),
    fields: isChange ? typed : searched,
    form: isChange ? {} : { order: ['customerName', 'bankCardType'] },
  })

  return useCustomerList(
    profile,
    {
      name: 'customerBankInfoList',
      fetch: fetchCustomerBankPage,
      change: {
        type: 'CustomerBankInfo',
        anyKey: true,
        marks: 'different',
        headings: ['customerProfile.headings.oldAccount', 'customerProfile.headings.newAccount'],
      },
    },
    look,
  )
}
