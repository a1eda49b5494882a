import type { Contract, fetchContractPage } from '@/api/beforesaleContract'
import type {
  checkCustomerVerification,
  CustomerProfile,
  getCustomerBasicInfo,
  getServiceBasicInfo,
  ServiceBasicInfo,
  submitCustomerInfoFlow,
} from '@/api/beforesaleCustomer'
import type { getResourcePoolDetail, Prospect } from '@/api/beforesaleProspect'
import type { searchBankInfo } from '@/api/finance'
import { startApproval } from '../../world/approvals'
import { addressesOf, headers, merchants } from '../../world/buyers'
import { fail, get, post } from '../../kit/calls'
import { Collection } from '../../kit/collection'
import { holdersOf, regionOf, regions } from '../../world/fieldStaff'
import type { User } from '../../world/people'
import { place } from '../../world/places'
import { hoursAgo, now, rows } from '../../kit/sample'

// ---- customers

interface Customer extends CustomerProfile {
  id: string
}

const customers = new Collection<Customer>(
  merchants.map((merchant, i) => {
    const [address] = addressesOf(merchant).rows
    return {
      applyCode: `KH2025${700101 + i}`,
      merchantCode: merchant.code,
      merchantName: merchant.name,
      customerClass: '1',
      customerTypeList: ['1'],
      customerCategoryList: [merchant.kind === 'agent' ? '1' : '2'],
      country: 'CN',
      province: address!.province,
      city: address!.city,
      county: address!.county,
      detailedAddress: address!.detailedAddress,
      customerStatus: '1',
      deposit: 20000,
      approvalStatus: '3',
      approvalTime: hoursAgo(4100 + i * 530),
      createTime: hoursAgo(4200 + i * 530),
      updateTime: hoursAgo(90 + i * 61),
      headerInfoList: headers.rows.filter(({ merchantCode }) => merchantCode === merchant.code),
      customerDeliveryAddressList: addressesOf(merchant).rows,
    }
  }),
)
const customersOf = (user: User) =>
  customers.where(({ merchantCode }) => user.kind === 'maker' || merchantCode === user.merchant?.code)

/** Who serves a service provider follows from where it is. */
function serviceOf({ id, county, customerCategoryList }: Customer): ServiceBasicInfo | null {
  const region = regionOf(county, '2')
  if (!region || !customerCategoryList?.includes('2')) return null
  const top = regions[2]!.find(({ orgId }) => orgId === region.topOrgId)!
  const [regionalManager] = holdersOf(region.leafOrgId, 'P1306')
  const [serviceManager] = holdersOf(region.leafOrgId, 'P1307')
  return {
    id: `${id}1`,
    region: top.orgId,
    regionName: top.orgName,
    area: region.leafOrgId,
    areaName: top.leafOrgList?.find(({ orgId }) => orgId === region.leafOrgId)?.orgName,
    regionalManager: regionalManager!.operId,
    regionalManagerName: regionalManager!.operName,
    serviceManager: serviceManager!.operId,
    serviceManagerName: serviceManager!.operName,
    serviceProviderType: '1',
    undertakeProvinceCode: `${county!.slice(0, 2)}0000`,
    undertakeCityCode: `${county!.slice(0, 4)}00`,
    undertakeDistrictCodes: county,
    cooperationAgreement: '2',
    customerGroupStatus: '1',
  }
}

type Part = { id?: unknown }
interface Change {
  opType: 'create' | 'update' | 'delete'
  data: Part
}
const isChanges = (value: unknown): value is Change[] =>
  Array.isArray(value) && value.some(one => one?.opType)

const merge = (parts: Part[], changes: Change[]) => [
  ...parts.flatMap(part => {
    const change = changes.find(({ data }) => String(data.id) === String(part.id))
    return change?.opType === 'delete' ? [] : { ...part, ...change?.data }
  }),
  ...changes.filter(({ data }) => !data.id).map(({ data }) => ({ ...data, id: crypto.randomUUID() })),
]

/** The lists of a profile come as what is to be done to their records. */
function submit(user: User, body: Customer) {
  const stored: object = body.id ? customersOf(user).get(body.id) : {}
  const record = Object.fromEntries(
    Object.entries(body).map(([name, value]) => [
      name,
      isChanges(value) ? merge((stored as Record<string, Part[]>)[name] ?? [], value) : value,
    ]),
  )
  const applyCode = `KH${Date.now()}`
  const customer = customersOf(user).save({
    merchantCode: `F${body.county ?? ''}`,
    createTime: now(),
    ...stored,
    ...record,
    applyCode,
    approvalStatus: '2',
    updateTime: now(),
  })
  startApproval({
    pageKey: 'customerProfileDetail',
    urlQuery: { bizKey: applyCode },
    subject: customer.merchantName,
    by: user,
    onEnd: approved =>
      customers.update(customer.id, { approvalStatus: approved ? '3' : '4', approvalTime: now() }),
  })
}

const contracts = new Collection<Contract & { customerId: string }>(
  customers.rows.flatMap((customer, c) =>
    rows(c ? 3 : 14, i => ({
      customerId: customer.id,
      contractNo: `HT2025${String(c + 1).padStart(2, '0')}${String(i + 1).padStart(3, '0')}`,
      contractNoOa: i % 3 ? `OA${88120 + c * 40 + i}` : undefined,
      contractName: `${customer.merchantName}${2026 - i}年度${c > 2 ? '代理' : '服务'}合同`,
      templateName: c > 2 ? '代理合同 2024 版' : '售后服务合同 2024 版',
      signDate: hoursAgo(700 + i * 8760),
      contractStatus: i ? '3' : '2',
      contractAmount: 200000 + i * 12500,
      province: customer.province,
      city: customer.city,
      county: customer.county,
      contractDescribe: i % 4 ? '' : '含年度考核与保证金条款，到期前 60 天协商续签。',
      startTime: hoursAgo(720 + i * 8760),
      endTime: hoursAgo(720 + (i - 1) * 8760),
      approvalTime: hoursAgo(730 + i * 8760),
    })),
  ),
)

// ---- banks

const branches = ['杭州西湖支行', '宁波海曙支行', '南京秦淮支行', '苏州工业园区支行', '成都锦江支行']
const banks = [
  ...['中国工商银行', '中国农业银行', '中国建设银行', '中国银行', '交通银行', '招商银行', '浙商银行'],
].flatMap((bank, b) =>
  branches.map((branch, i) => ({
    id: `${b + 1}0${i + 1}`,
    bankName: `${bank}${branch}`,
    bankCode: `10${b + 2}331000${String(110 + i * 12)}`,
  })),
)

// ---- who wants to join

const bosses = ['郑国华', '何丽萍', '潘志远', '范晓东', '石玉梅', '姚建平']
const counties = ['330105', '330212', '320106', '320505', '340104', '510105']
const prospects = new Collection<Prospect & { id: string }>(
  rows(26, i => {
    const region = place(counties[i % counties.length]!)
    const scope = i % 4 ? ['2'] : ['1', '2']
    return {
      id: String(6001 + i),
      resourceType: i % 3 ? '2' : '1',
      businessScope: scope.join(),
      businessScopeList: scope,
      companyName: `${region.cityName?.slice(0, 2)}${['众行', '捷安', '绿驰', '联骑', '顺达'][i % 5]}电动车有限公司`,
      ...region,
      address: `解放路${26 + i * 8}号`,
      bossName: bosses[i % bosses.length],
      phoneNumber: `1390571${String(2001 + i * 37)}`,
      education: String(1 + (i % 4)),
      birthDate: `19${78 + (i % 18)}-0${1 + (i % 9)}-16`,
      startupFunds: 30 + i * 5,
      storeArea: 60 + i * 8,
      localRelationRemark: i % 5 ? '' : '与当地交管部门有长期合作。',
    }
  }),
)

export default [
  get<typeof getCustomerBasicInfo>('/zentrik-beforesale/customerbasicinfo/detail')(
    ({ user, query: { id, applyCode } }) => {
      const customer = applyCode
        ? customersOf(user).rows.find(one => one.applyCode === applyCode)
        : customersOf(user).get(id)
      return customer
        ? { serviceBasicInfo: serviceOf(customer), ...customer }
        : fail(500, '客户不存在或已删除')
    },
  ),
  post<typeof checkCustomerVerification>('/zentrik-beforesale/customerbasicinfoflow/checkVerification')(
    ({ body }) => {
      const other = customers.rows.find(
        ({ id, merchantName }) => id !== body.id && merchantName === body.merchantName,
      )
      return other && !body.userConfirmedVerification
        ? `已有同名客户（${other.merchantCode}），确定继续提交吗？`
        : null
    },
  ),
  post<typeof submitCustomerInfoFlow, Customer>('/zentrik-beforesale/customerbasicinfoflow/submit')(
    ({ user, body }) => submit(user, body),
  ),
  get<typeof getServiceBasicInfo>('/zentrik-beforesale/servicebasicinfo/detail')(({ user, query }) => {
    const customer = customersOf(user).get(query.customerBasicInfoId)
    return customer.serviceBasicInfo ?? serviceOf(customer)
  }),
  post<typeof fetchContractPage>('/zentrik-beforesale/contract/page')(({ user, body }) => {
    const mine = new Set(customersOf(user).rows.map(({ id }) => id))
    return contracts.where(({ customerId }) => mine.has(customerId)).page(body)
  }),
  get<typeof searchBankInfo>('/zentrik-finance/bank-info/search')(({ query: { bankName = '' } }) => ({
    records: banks.filter(bank => bank.bankName.includes(bankName)),
  })),
  get<typeof getResourcePoolDetail>('/zentrik-beforesale/customerresourcepool/detail')(({ query }) =>
    prospects.get(query.id),
  ),
]
