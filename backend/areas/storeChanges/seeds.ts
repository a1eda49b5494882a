import type { StoreArchiveUserRecord } from '@/api/beforesaleStore'
import type { StoreChange } from '@/api/beforesaleStoreChange'
import { hoursAgo, rows } from '../../kit/sample'
import { handle, tasks } from '../../world/approvals'
import { headers, sampleHeader } from '../../world/buyers'
import { customers } from '../../world/customers'
import { people, type Department, type Person } from '../../world/people'
import { archive, openStore, sectionOf, softwareFees } from '../../world/storeArchive'
import { sampleStore } from '../../world/storeSamples'
import { askApproval, store } from './changes'
import { movedStore, sampleChange, sampleHead } from './samples'

const [maker, provider, agent] = ['maker', 'provider', 'agent'].map(name =>
  people.find(({ account }) => account === name)!,
) as [Person, Person, Person]

let opened = 200

function open(
  merchant: Department,
  name: string,
  county: string,
  range: string,
  given?: StoreArchiveUserRecord,
) {
  const application = {
    ...sampleStore(++opened, merchant, county, range),
    storeName: name,
    storeAbbrev: name,
  }
  return openStore(
    { ...application, maintenanceArea: 30, sparePartWarehouseArea: 15 },
    { businessStatus: '2', storeCreateTime: hoursAgo(20_000), ...given },
  ).storeCode!
}
const ofProvider = (name: string, given?: StoreArchiveUserRecord) =>
  open(provider.departments[0]!, name, '330110', '2', given)

function largeStore(name: string) {
  const storeCode = ofProvider(name)
  const [warehouse] = sectionOf('warehouse', storeCode).rows
  const [account] = sectionOf('bank', storeCode).rows
  const [controller] = sectionOf('actual', storeCode).rows
  rows(11, i =>
    archive.warehouse.insert({
      ...warehouse!,
      warehouseCode: `${warehouse!.warehouseCode.slice(0, -2)}${12 + i}`,
      detailedAddress: `物流园${i + 1}号库`,
      defaultAddress: 0,
    }),
  )
  rows(2, i => {
    archive.bank.insert({ ...account, paymentBankAccount: `622202110200990${i}318` })
    archive['online/account'].insert({
      storeCode,
      serviceRange: i ? '1,2' : '2',
      platformName: String(3 + i),
      accountCode: `ZT99${i}`,
      accountName: `岚拓${name}`,
    })
    softwareFees.insert({
      storeCode,
      chargeCategory: String(1 + i),
      totalAmount: 680 + i * 520,
      startDate: hoursAgo(2400).slice(0, 10),
      endDate: hoursAgo(-6360).slice(0, 10),
    })
  })
  archive.actual.insert({ ...controller, actualControllerName: '孟庆华', relationshipWithLegalPerson: '2' })
  return storeCode
}

function expressStore(name: string) {
  const storeCode = ofProvider(name)
  sectionOf('service', storeCode).rows[0]!.isExpressStore = true
  // the newer change is inserted first, so the list only shows it at the top if it is sorted
  for (const [at, hours] of [500, 9000].entries())
    archive.head.insert({
      ...sampleHead(storeCode),
      storeCode,
      customerCode: `ZK59000${2 - at}`,
      sapCode: `3059000${2 - at}`,
      createTime: hoursAgo(hours),
    })
  archive.bank.insert({ ...sectionOf('bank', storeCode).rows[0], bankCardTab: 4 })
  return storeCode
}

/** Adds three stores to the first header of a customer without a sample user. */
function groupWithStores(id: string, county: string) {
  const { merchantCode: code, merchantName: name = '' } = customers.get(`5${id}`)
  const merchant: Department = { id, code, name, kind: 'provider' }
  const stores = ['一', '二', '三'].map(number =>
    open(merchant, `${name.slice(2, 4)}${number}号店`, county, '2'),
  )
  return { merchant, stores, head: sampleHeader(merchant, 0) }
}

function headChange({ merchant, stores, head }: ReturnType<typeof groupWithStores>): StoreChange {
  const to = headers.insert(sampleHeader(merchant, 1))
  const adjustmentList = stores.map((code, at) => ({
    ...movedStore(code, head.sapCustomerCode),
    fromMerchantCode: merchant.code,
    fromMerchantName: merchant.name,
    serviceRange: '2',
    toMerchantCode: merchant.code,
    toMerchantName: merchant.name,
    toCustomerCode: to.sapCustomerCode,
    toCustomerName: to.customerName,
    change: at > 0,
  }))
  return { changeClass: '9', businessStatus: '2', storeChangeDTO: { adjustmentList } }
}

let hours = 1500
const submit = (change: StoreChange, by: Person) => askApproval(store(change, hoursAgo((hours -= 20))), by)

function decide(change: StoreChange, action: string) {
  const task = tasks.rows.find(one => one.instance.id === change.instanceId && !one.approveStatus)
  if (!task) return
  handle(
    task,
    { action },
    people.find(({ id }) => id === task.person)!,
    hoursAgo(hours - 5),
  )
  decide(change, action)
}

export function seedChanges() {
  const busy = largeStore('远途良渚古墩路店')
  const express = expressStore('远途瓶窑直通车店')
  const agents = open(agent.departments[0]!, '新程相城元和店', '320507', '1')

  // sample approvals show the first of these changes
  for (const changeClass of ['4', '1', '2', '3', '6', '7', '8'])
    submit(sampleChange(changeClass, busy), provider)
  submit(sampleChange('10', express), provider)
  submit(sampleChange('5', agents), agent)
  submit(headChange(groupWithStores('2217', '330212')), provider)

  const settled = [
    [ofProvider('远途仁和东山路店'), provider],
    [open(agent.departments[0]!, '新程吴江松陵店', '320509', '1'), agent],
  ] as const
  for (const [code, by] of settled) {
    for (const changeClass of ['1', '7']) decide(submit(sampleChange(changeClass, code), by), 'agree')
    for (const changeClass of ['2', '4', '6']) decide(submit(sampleChange(changeClass, code), by), 'reject')
    store(sampleChange('3', code), hoursAgo((hours -= 20)))
  }
  decide(submit(sampleChange('8', settled[0][0]), maker), 'reject')

  // stores that users can start a change for
  largeStore('远途余杭仓前旗舰店')
  expressStore('远途塘栖直通车店')
  open(agent.departments[0]!, '新程虎丘浒关店', '320505', '1')
  const undecorated = sectionOf('decoration', ofProvider('远途闲林老街店'))
  undecorated.remove(undecorated.rows.map(({ id }) => id))
  ofProvider('远途乔司旧址店', { storeStatus: '3', businessStatus: '5' })
  const { merchant } = groupWithStores('2212', '510105')
  headers.insert(sampleHeader(merchant, 1))
  headers.insert({ ...sampleHeader(merchant, 2), sapCustomerCode: '', customerCode: '' })
}
