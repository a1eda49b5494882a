import type { StoreClosureApply } from '@/api/beforesaleStoreClosure'
import { picture } from '../../kit/pictures'
import { hoursAgo, rows } from '../../kit/sample'
import { headers, sampleHeader } from '../../world/buyers'
import { customers } from '../../world/customers'
import { people } from '../../world/people'
import { planSetUp, workThrough } from '../../world/setUpTasks'
import { archive, sectionOf, storeRow } from '../../world/storeArchive'
import { moveOn, submitNode, taskLists } from '../../world/taskLists'
import { askCustomerClosure, planCustomerTask, storeCustomerClosure } from './customerClosures'
import { codesOf } from './scopes'
import { approveStoreClosure, askStoreClosure, assets, fileStoreClosure } from './storeClosures'

const person = (name: string) => people.find(({ account }) => account === name)!
const [maker, manager] = [person('maker'), person('manager')]

type Store = (typeof archive.user.rows)[number]
const storeOf = (code: string) => sectionOf('user', code).rows[0]!
/** The person who works for the store's merchant, or else the maker's. */
const ownerOf = ({ belongCustomerGroupCode }: Store) =>
  people.find(({ departments }) => departments[0]!.code === belongCustomerGroupCode) ?? maker

function setUpTasks(stores: Store[]) {
  const submissions: Record<string, number> = { MD330106: 4, MD320571: 0 }
  const [waiting, ...unfinished] = ['MD320508', 'MD330106', 'MD320571'].map(storeOf)
  for (const store of stores.filter(one => one !== waiting && !unfinished.includes(one)))
    workThrough(planSetUp(store, ownerOf(store), store.storeCreateTime), store.storeCreateTime!)
  planSetUp(waiting!, ownerOf(waiting!), hoursAgo(100))
  for (const store of unfinished) {
    const task = planSetUp(store, ownerOf(store), hoursAgo(90))
    task.byPosition = store.storeCode === 'MD330106'
    workThrough(task, hoursAgo(30), submissions[store.storeCode!])
  }
}

function storeAssets(stores: Store[]) {
  const counts: Record<string, number> = { MS330102001: 12, MS330111001: 0, MS330109002: 50 }
  stores.forEach(({ storeCode }, s) =>
    rows(counts[storeCode!] ?? 2, i =>
      assets.insert({
        storeCode,
        constructionAssetCode: String(41000100 + s * 100 + i),
        deferredAssetCode: String(52000100 + s * 100 + i),
        constructionDisposalVoucherCode: i % 2 ? '' : String(9100100 + s * 100 + i),
        deferredDisposalVoucherCode: i % 3 ? '' : String(9200100 + s * 100 + i),
      }),
    ),
  )
}

const materials = ['门头灯箱', '形象墙', '整车展台', '接待台', '配件货架', '举升机']
const reasons = ['连续六个月亏损', '房东不再续租', '所在街区拆迁']

function storeClosure(store: Store, i: number, hours: number, more: StoreClosureApply = {}, size = 1) {
  const { storeCode, storeName, serviceRangeList = [], cooperationYear, ...row } = storeRow(store)
  const attachment = (name: string) => ({
    attachLink: picture('document', name),
    attachName: `${name}.svg`,
    originalName: `${name}.svg`,
    attachType: '',
    extension: 'svg',
  })
  const sent: StoreClosureApply = {
    storeCode,
    storeName,
    cooperationYear,
    businessScopeList: serviceRangeList,
    actualController: row.actualControllerName,
    actualControllerPhone: row.controllerPhone,
    closureBusinessScopeList: serviceRangeList.slice(0, 1),
    closureDetailType: String(1 + (i % 3)),
    closureReason: reasons[i % 3],
    inventoryDisposalPlan: '1',
    forceMajeure: '0',
    decorationSettlement: '1',
    equipmentDisposalPlan: '2',
    attachList: rows(size, at => attachment(`终止协议第${at + 1}页`)),
    assetLiquidationList: assets.rows.filter(asset => asset.storeCode === storeCode),
    renovationSummaryList: [
      {
        costType: '1',
        totalInvestmentAmount: '40000.00',
        storeBearRatio: '20',
        storeNeedBearAmount: '8000.00',
        zentrikActualBearAmount: '32000.00',
      },
      { costType: '2', storeBearRatio: '30' },
    ],
    renovationDetailList: rows(size * 3, at => ({
      materialName: materials[at % materials.length],
      materialCode: `ZX${30101 + at}`,
      quantity: String(1 + (at % 4)),
    })),
    renovationOverview: { remainingDepositAmount: '10000' },
  }
  return fileStoreClosure({ ...sent, ...more }, hoursAgo(hours))
}

function storeClosures(stores: Store[]) {
  // stores with only one scope: their approved closures refer to a scope that they no longer have
  const single = stores.filter(
    one => one.storeCode!.startsWith('MS') && codesOf(one.serviceRange).length === 1,
  )
  rows(24, i => {
    const store = single[i % single.length]!
    const hours = 1900 - i * 70
    if (i >= 10) return (storeClosure(store, i, hours).approvalStatus = i % 2 ? '1' : '4')
    const closureBusinessScopeList = [store.serviceRange === '1' ? '2' : '1']
    const closure = storeClosure(store, i, hours, { businessScopeList: ['1', '2'], closureBusinessScopeList })
    const task = approveStoreClosure(closure, ownerOf(store), hoursAgo(hours - 20))
    return submitNode(task, task.nodes[0]!, ownerOf(store), { otherBusinessScope: [] }, hoursAgo(hours - 40))
  })

  const [read, edited, approved] = ['MS320506001', 'MS320505002', 'MS320509002'].map(storeOf)
  const refund = {
    renovationOverview: { remainingDepositAmount: '10000', refundableDepositAmount: '2000.00' },
  }
  askStoreClosure(storeClosure(read!, 0, 60, refund), ownerOf(read!), {}, hoursAgo(60))
  askStoreClosure(storeClosure(edited!, 1, 50, refund), ownerOf(edited!), { isEdit: '1' }, hoursAgo(50))
  approveStoreClosure(storeClosure(approved!, 2, 40, refund), ownerOf(approved!), hoursAgo(20))
  storeClosure(storeOf('MS330109002'), 1, 30, {}, 10).approvalStatus = '4'
}

function customerClosure(customerId: number, i: number, hours: number, scope?: string) {
  const [customer, successor] = [customerId, 52204].map(id => customers.get(id))
  const headerOf = (code: string) => headers.rows.findLast(({ merchantCode }) => merchantCode === code)!.id
  return storeCustomerClosure(
    {
      merchantCode: customer!.merchantCode,
      merchantName: customer!.merchantName,
      headerIdList: [headerOf(customer!.merchantCode)],
      customerCategoryList: scope ? [scope] : codesOf(customer!.customerCategoryList).slice(0, 1),
      closureReason: String(1 + (i % 4)),
      closureMethod: i % 3 ? '1' : '2',
      ...(i % 3 === 0 && {
        successorMerchantCode: successor!.merchantCode,
        successorMerchantName: successor!.merchantName,
        successorHeaderId: headerOf(successor!.merchantCode),
      }),
      remark: i % 2 ? '' : '往来款项已核对完毕。',
    },
    hoursAgo(hours),
  )
}

function customerClosures() {
  // customer 52216 already has a header with one scope, and gets two more: with two scopes, and with none
  const { merchantCode: code, merchantName: name = '' } = customers.get(52216)
  const owner = { id: '2216', code, name, kind: 'agent' } as const
  headers.insert(sampleHeader(owner, 1))
  headers.insert({ ...sampleHeader(owner, 2), customerCategoryList: [] })

  rows(48, i => {
    const id = 52205 + (i % 16)
    const hours = 3900 - i * 70
    if (i % 8 === 7) return (customerClosure(id, i, hours).approvalStatus = i % 16 === 7 ? '1' : '4')
    // an approved closure refers to a scope that the customer no longer has
    const gone = ['4', '3', '2', '1'].filter(one => !customers.get(id).customerCategoryList?.includes(one))
    const closure = customerClosure(id, i, hours, gone[(i >> 4) % gone.length])
    closure.approvalStatus = '3'
    const [node] = planCustomerTask(closure, maker, i % 5 ? '2' : '1').nodes
    node!.own!.data.status = '3'
    return Object.assign(node!, { nodeStatus: '3', finishTime: hoursAgo(hours - 48) })
  })

  askCustomerClosure(customerClosure(52213, 0, 70), manager, maker)
  for (const [id, handler] of [
    [52214, manager],
    [52215, maker],
  ] as const) {
    const closure = customerClosure(id, id, 52260 - id)
    closure.approvalStatus = '3'
    const task = planCustomerTask(closure, handler)
    moveOn(task)
    if (handler === manager)
      submitNode(task, task.nodes[0]!, manager, { otherBusinessScope: ['3'] }, hoursAgo(26))
  }
}

export function seedClosures() {
  // a store that was opened by an application already has its task
  const stores = archive.user.rows
    .filter(({ id }) => !taskLists.rows.some(({ refId }) => refId === id))
    .reverse()
  setUpTasks(stores)
  storeAssets(stores)
  storeClosures(stores)
  customerClosures()
}
