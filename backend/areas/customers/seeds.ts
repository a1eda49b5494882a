import type { CustomerFlow } from '@/api/beforesaleCustomer'
import { hoursAgo } from '../../kit/sample'
import { channelIn, customers, profileOf, serviceIn, type Customer } from '../../world/customers'
import { people } from '../../world/people'
import { place } from '../../world/places'
import { startChange, startNew } from './flows'

/** The initial tasks of the maker's staff. */

const by = people.find(({ account }) => account === 'manager')!

/** A list with a change to the first row, the second row deleted, and a new row. */
const edited = <Row extends { id?: string }>(
  rows: Row[] | null | undefined,
  first: Partial<Row>,
  added?: Row,
) => [
  { opType: 'update' as const, data: { ...rows![0]!, ...first } },
  ...rows!.slice(1).map(({ id }) => ({ opType: 'delete' as const, data: { id } as Row })),
  ...(added ? [{ opType: 'create' as const, data: added }] : []),
]

/** A change that moves the customer to another province and affects every section. */
function move(customer: Customer): CustomerFlow {
  const profile = profileOf(customer)
  const county = '350203'
  const { province, city } = place(county)
  return {
    ...customer,
    province,
    city,
    county,
    detailedAddress: '环岛东路1699号',
    customerTypeList: ['1', '2'],
    actualControllerInfoList: edited(
      profile.actualControllerInfoList,
      { controllerPhone: `1865920${customer.id.slice(1)}` },
      {
        actualController: '林若溪',
        actualControllerIdcard: '350203198811230026',
        controllerPhone: `1865921${customer.id.slice(1)}`,
        legalRelation: '2',
        actualControllerStatus: '1',
      },
    ),
    headerInfoList: edited(profile.headerInfoList, {
      registeredAddress: '厦门市思明区环岛东路1699号',
      billingType: '2',
      customerBasicAttachList: profile.headerInfoList![0]!.customerBasicAttachList!.map(data => ({
        opType: 'update',
        data,
      })) as never,
    }),
    customerBankInfoList: edited(profile.customerBankInfoList, {
      bankName: '招商银行厦门思明支行',
      unionPayNumber: '308393000126',
      customerBasicAttachList: [],
    }),
    customerDeliveryAddressList: edited(profile.customerDeliveryAddressList, {
      ...place(county),
      addressFullName: '厦门思明中心仓',
      detailedAddress: '环岛东路1699号B座',
    }),
    platformAccountsList: edited(profile.platformAccountsList, { accountName: '厦门旗舰店' }),
    agentBasicInfo: {
      ...customer.agentBasicInfo,
      authorizedProvinceCode: province,
      authorizedCityCode: city,
      authorizedDistrictCodes: '350203,350206',
      orderAvailableRebate: '3',
    },
    agentCustomerChannelInfo: { ...customer.agentCustomerChannelInfo, ...channelIn(county) },
    serviceBasicInfo: { ...customer.serviceBasicInfo, ...serviceIn(county), serviceProviderType: '1,2' },
  }
}

const inMode = (mode: string, nodeId = 'review') => ({ nodeId, values: { mode } })

const changed = {
  52201: [inMode('view')],
  52206: [inMode('edit')],
  52211: [inMode('update', 'start'), inMode('view')],
}
Object.entries(changed).forEach(([id, steps], i) => {
  const customer = customers.get(id)
  startChange(customer, move(customer), { by, steps, createTime: hoursAgo(20 + i * 7) })
})
// a customer whose application was returned and can be submitted again
customers.update(52211, { approvalStatus: '4' })

startNew(customers.get(52202), { by, steps: [inMode('view')], createTime: hoursAgo(26) })
startNew(customers.get(52203), { by, steps: [inMode('edit')], createTime: hoursAgo(31) })
