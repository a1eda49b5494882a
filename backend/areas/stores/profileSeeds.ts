import type { PlatformRecord } from '@/api/beforesaleStore'
import { hoursAgo, rows } from '../../kit/sample'
import { banks } from '../../world/banks'
import { people } from '../../world/people'
import { place } from '../../world/places'
import { archive, openStore, sectionOf } from '../../world/storeArchive'
import { sampleStore } from '../../world/storeSamples'
import { platforms, release } from './listings'
import { layOver, merchantNumberOf, onlineAddresses, staffOf } from './profile'

const [provider, agent] = ['provider', 'agent'].map(name => people.find(({ account }) => account === name)!)
const storeOf = (code: string) => sectionOf('user', code).rows[0]!

/** Stores with one unusual property each. */
function seedStates() {
  const since = (i: number) => ({ businessStatus: '2', storeCreateTime: hoursAgo(900 + i * 300) })
  const open = (i: number, by: typeof agent, county: string, range: string, given: object) => {
    const application = sampleStore(80 + i, by!.departments[0]!, county, range)
    const [first] = application.warehouseAddrList!
    const warehouseAddrList = rows(i ? 1 : 12, at => ({
      ...first,
      detailedAddress: `${first!.detailedAddress}${at + 1}号`,
      isDefaultDeliveryAddress: !at,
    }))
    return openStore({ ...application, warehouseAddrList }, { ...since(i), ...given })
  }
  open(0, provider, '330113', '2', { businessStatus: '3' })
  open(1, provider, '330114', '2', {
    storeStatus: '2',
    businessStatus: '4',
    freezeReason: '备件货款逾期未结清',
  })
  open(2, agent, '320508', '1', {
    storeStatus: '3',
    businessStatus: '5',
    closureReason: '房租到期，不再续租',
  })
  const { storeCode: originalStore, storeName: originalStoreName } = archive.user.rows[0]!
  const moved = open(3, agent, '320505', '1,2', {
    businessStatus: '1',
    applicationType: '2',
    originalStore,
    originalStoreName,
  })
  layOver('sales', moved.storeCode, {
    agentBelongingHeaderCode: '10210199',
    agentBelongingHeaderName: '苏州新程电动车有限公司虎丘经营部',
  })
}

function seedOnline(storeCode: string, isOnboarded: boolean) {
  const store = storeOf(storeCode)
  const [first] = sectionOf('bank', storeCode).rows
  const online = layOver('online/info', storeCode, {
    storeBankInfoId: first!.id,
    bankCardBoundMobile: '13951203456',
    accountType: '1',
    merchantType: '2',
    ...(isOnboarded && { merchantNo: merchantNumberOf(store), onboardingMessage: '进件成功，商户已开通' }),
  })!
  archive.bank.insert({
    storeCode,
    bankCardTab: 1,
    bankType: '2',
    bankName: banks[7]!.bankName,
    unionPayNumber: banks[7]!.bankCode,
    paymentBankAccount: `622848040${store.storeId}556677`,
    cardholderName: sectionOf('business', storeCode).rows[0]!.legalPersonName,
  })
  return rows(2, i =>
    onlineAddresses.insert({
      storeCode,
      onlineInfoId: online.id,
      addressType: String(i + 1),
      ...place(store.county!),
      detailAddress: `星湖街${218 + i * 10}号`,
      poiId: `B0${store.storeId}0000${i + 1}`,
    }),
  )
}

/** A store on all nine platforms. Three of them are waiting for approval. */
function seedPlatforms(storeCode: string, addressId: string) {
  const store = storeOf(storeCode)
  const [one, other] = staffOf(store)
  const [licence] = sectionOf('business', storeCode).rows
  const payee = {
    payeeAccount: '6222021102004871',
    payeeAccountName: licence!.businessLicenseName,
    loginAccount: other!.id,
  }
  const own: Record<string, PlatformRecord> = {
    jd: {
      jdFinanceAccount: 'xincheng_gq',
      verificationAccount: undefined,
      jdWalletVerificationAccount: one!.id,
      isPhysicalBusinessLicense: 0,
      storeBusinessLicenseInfo: { ...licence },
    },
    tm: { alipayAccount: 'guanqian@example.com', paymentName: licence!.legalPersonName },
    'dy/local': { ...payee, dyVisitorLoginMobile: other!.mobilePhone },
    'ks/local': { loginAccount: other!.id },
    mt: payee,
    dewu: payee,
    gaode: {
      alipayAccount: 'guanqian@example.com',
      alipayAuthName: one!.staffName,
      alipayAuthIdcard: one!.id,
    },
  }
  // sample approvals show the first of these records
  const flags: Record<string, Record<string, string>> = {
    jd: { isEdit: '1' },
    mt: {},
    pdd: { isEdit: '1', canEdit: '0' },
  }
  platforms.forEach((platform, i) => {
    const record = {
      [platform.codeField]: `${platform.platformType}0${store.storeId}88`,
      [platform.nameField]: `岚拓电动车（${store.storeName}）`,
      addressId,
      verificationAccount: one!.id,
      isPhysicalBusinessLicense: 1,
      platformStoreStatus: [3, 1, 4][i % 3],
      ...own[platform.module],
    }
    const asks = flags[platform.module]
    if (asks) release(storeCode, platform, record, agent!, { flags: asks, createTime: hoursAgo(30 + i) })
    else layOver(platform.module, storeCode, record)
  })
}

export function seedProfiles() {
  seedStates()
  for (const online of archive['online/info'].rows) online.onlineBusinessScope ??= '1'
  seedPlatforms('MD320508', seedOnline('MD320508', true)[0]!.id)
  seedOnline('MS320505001', false)
  layOver('min/program', 'MD320508', { miniProgramAccount: 'guanqian01', platformStoreStatus: '3' })
}
