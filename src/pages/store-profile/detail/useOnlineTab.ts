import type { Account } from './citic'
import { useCards } from './listTabs'
import type { LoadedArchive } from './loadStoreArchive'
import { choose, chosen, enter, label, listedKey, numbered, select, key } from './wording'
import type { OnlineStoreAddress, OnlineStoreInfo } from '@/api/beforesaleStore'
import { deleteOnlineAddress } from '@/api/beforesaleStoreProfile'
import type { ListLook } from '@/components/dossier/childList'
import { useDraft } from '@/utils/useDraft'
import { useForm, type Fields } from '@/components/form/useForm'
import type { Choices } from '@/components/store/useChoices'
import { t } from '@/locale'
import { failsWith } from '@/signin/failure'
import { optionsIn, withRows, type Offer } from '@/utils/late'
import { sameCode } from '@/utils/sameCode'
import { useWrite } from '@/utils/useWrite'

const accountLabel = (account: Account) =>
  [
    account.bankName,
    account.unionPayNumber || account.bankBranchCode,
    account.paymentBankAccount || account.cardNo,
  ]
    .filter(Boolean)
    .join(' ')

/** A row with a star that is only required to register with the bank. */
const marked = (name: string, ask = choose) => ({
  label: label(name),
  placeholder: ask(label(name)),
  star: true,
})

const onlineFields = (
  { storeBankInfoId }: OnlineStoreInfo,
  choices: Choices,
  accounts: Offer<Account>,
): Fields<OnlineStoreInfo> => [
  { name: 'merchantNo', ...marked('merchantNo', enter), star: false, maxlength: 50 },
  {
    name: 'onlineBusinessScope',
    ...chosen(label('onlineBusinessScope')),
    ...choices('store_online_business_scope'),
    multiple: true,
  },
  {
    name: 'storeBankInfoId',
    ...marked('storeBankInfoId'),
    kind: 'select',
    options: withRows(accounts, rows =>
      rows.map(account => ({ value: account.id ?? '', label: accountLabel(account) })),
    ),
    // the number of a deleted account tells the user nothing
    ...(!accounts.late && !accounts.rows.some(({ id }) => sameCode(id, storeBankInfoId)) && { value: '' }),
  },
  { name: 'bankCardBoundMobile', ...marked('bankCardBoundMobile', enter), type: 'tel', maxlength: 30 },
  { name: 'accountType', ...marked('accountType'), ...choices('store_bank_card_type_citic') },
  { name: 'merchantType', ...marked('merchantType'), ...choices('store_subject_type') },
  {
    name: 'onboardingMessage',
    label: label('onboardingMessage'),
    placeholder: key('online.writtenBack'),
    view: true,
  },
]

const types = 'store_online_address_type'

const addressLook = (choices: Choices): ListLook<OnlineStoreAddress> => ({
  name: key('online.address'),
  texts: { empty: key('online.noAddress') },
  title: ({ addressType }, index) =>
    choices(types).options.rows.find(({ value }) => sameCode(value, addressType))?.label ??
    numbered(key('online.address'), index),
  facts: [
    { label: label('addressType'), field: 'addressType', dict: types },
    { label: listedKey('province'), value: row => row.provinceName || row.province },
    { label: listedKey('city'), value: row => row.cityName || row.city },
    { label: label('district'), value: row => row.countyName || row.county },
    { label: label('detailedAddress'), field: 'detailAddress' },
  ],
  blank: () => ({
    province: '',
    provinceName: '',
    city: '',
    cityName: '',
    county: '',
    countyName: '',
    detailAddress: '',
  }),
  fields: () => [
    { name: 'addressType', ...chosen(label('addressType')), ...choices(types) },
    { name: 'province', label: label('region'), placeholder: select, kind: 'region', star: true },
    { name: 'detailAddress', ...marked('detailedAddress', enter), maxlength: 200 },
  ],
  checkRow: ({ addressType }, number) =>
    !addressType && t(key('say.ofEntry'), [t(key('online.address')), number, choose(label('addressType'))]),
})

/**
 * The online record and its addresses. They are only sent when the store is registered with the bank; deleting a stored
 * address takes effect at once.
 */
export function useOnlineTab(loaded: LoadedArchive, choices: Choices) {
  const write = useWrite()
  const draft = useDraft(
    () => loaded.online.data,
    (online): OnlineStoreInfo => online ?? {},
  )
  const list = useCards<OnlineStoreAddress>(
    () => loaded.addresses.data,
    () => ({
      ...addressLook(choices),
      async beforeRemove({ id }) {
        if (!id) return
        await write(deleteOnlineAddress, { id }, { repeatable: true }).catch(
          failsWith(t(key('online.deleteFailed'))),
        )
        void loaded.addresses.retry()
      },
    }),
  )
  const hasUnsentAddresses = () => list.entries.some(({ row, stored }) => row !== stored)

  return {
    draft,
    form: useForm(draft, () => onlineFields(draft.value, choices, optionsIn(loaded.accounts))),
    list,
    hasUnsentAddresses,
    isEdited: () => draft.edited || hasUnsentAddresses(),
    /** The stored addresses. Only these have an id that a platform's record can refer to. */
    storedAddresses: () =>
      withRows(
        // they are found by the online record
        optionsIn<OnlineStoreAddress>(
          loaded.online.state === 'failed' ? { ...loaded.online, data: undefined } : loaded.addresses,
        ),
        () => list.entries.flatMap(({ stored }) => stored ?? []),
      ),
  }
}
