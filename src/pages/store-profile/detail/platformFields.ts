import { choose, enter, label, listedKey, select, key } from './wording'
import type { OnlineStoreAddress, PlatformRecord, StoreStaff } from '@/api/beforesaleStore'
import type { Fields } from '@/components/form/useForm'
import { addressLabel, type PlatformConfig } from '@/components/store/platforms'
import { yesOrNo } from '@/components/store/section'
import type { Choices } from '@/components/store/useChoices'
import { withRows, type Offer } from '@/utils/late'

type Rows = Record<string, { label?: string; placeholder?: string; maxlength?: number; disabled?: boolean }>

const typed = (name: string, maxlength = 30) => ({ label: label(name), maxlength })

/** The labels of a platform that differ from the usual ones. */
function ownRows(platform: PlatformConfig['key']): Rows | undefined {
  const account = choose(label('account'))
  const verificationAccount = { label: label('redemptionAccount'), placeholder: account }
  const payee = (of: string) => ({
    payeeAccount: typed(`${of}Payee`),
    payeeAccountName: typed(`${of}PayeeName`),
  })
  const byPlatform: Partial<Record<typeof platform, Rows>> = {
    jd: {
      jdFinanceAccount: { maxlength: 100 },
      addressId: { placeholder: choose(label('shopAddress')) },
      platformStoreStatus: { placeholder: key('hint.generated'), disabled: true },
      verificationAccount: { placeholder: choose(label('jdWallet')) },
    },
    tm: { tmStoreCode: typed('tmStoreCode', 50), alipayAccount: { maxlength: 100 } },
    dyLocal: {
      dyLocalStoreCode: { placeholder: enter(label('storeId')) },
      dyVisitorLoginMobile: typed('dyVisitorLoginMobile'),
      ...payee('dy'),
      loginAccount: { placeholder: enter(label('dyLogin')) },
    },
    ksLocal: {
      ksLocalStoreCode: typed('ksLocalStoreCode', 50),
      loginAccount: { label: label('ksLogin'), placeholder: enter(label('ksLogin')) },
      verificationAccount: { label: label('ksSubAccount'), placeholder: account },
    },
    mt: { ...payee('mt'), verificationAccount },
    dewu: { ...payee('dewu'), verificationAccount },
    gaode: {
      gaodeStoreId: typed('gaodeStoreId', 50),
      alipayAccount: { ...typed('alipayAccount'), placeholder: enter(listedKey('alipayAccount')) },
      alipayAuthName: { ...typed('alipayAuthName'), placeholder: choose(label('alipayAuthName')) },
      verificationAccount,
    },
  }
  return byPlatform[platform]
}

export function platformFields(
  { key: platform, fields, storeCodeField, visitorPhoneField }: PlatformConfig,
  offer: { choices: Choices; addresses: Offer<OnlineStoreAddress>; staff: Offer<StoreStaff> },
): Fields<PlatformRecord> {
  const person = {
    kind: 'select',
    options: withRows(offer.staff, rows =>
      rows.map(({ id = '', mobilePhone }) => ({ value: id, label: mobilePhone })),
    ),
    placeholder: choose(label('loginAccount')),
  }
  const chosen: Record<string, object> = {
    addressId: {
      kind: 'select',
      options: withRows(offer.addresses, rows =>
        rows.map(address => ({ value: address.id, label: addressLabel(address) })),
      ),
      placeholder: select,
    },
    platformStoreStatus: {
      ...offer.choices('store_online_platform_status'),
      placeholder: key('hint.carried'),
    },
    verificationAccount: { ...person, placeholder: key('hint.staffPhone') },
    loginAccount: { ...person, label: label('loginAccount') },
    alipayAuthIdcard: person,
    isPhysicalBusinessLicense: {
      ...yesOrNo(),
      label: label('isPhysicalBusinessLicense'),
      placeholder: select,
    },
  }
  function typeOf(name: string) {
    if (name === visitorPhoneField) return 'tel'
    return name === storeCodeField || name.endsWith('Account') ? 'account' : 'text'
  }
  const own = ownRows(platform)
  return fields.map(name => {
    const what = own?.[name]?.label ?? listedKey(name)
    return {
      name,
      label: what,
      ...(chosen[name] ?? { placeholder: enter(what), maxlength: 50, type: typeOf(name) }),
      ...own?.[name],
    }
  })
}
