import { expect, it } from 'vitest'
import type { StoreChange } from '@/api/beforesaleStoreChange'
import { signIn } from '../../testing'
import { handle, tasks } from '../../world/approvals'
import { payerOf } from '../../world/deposits'
import { bookingsOf } from '../../world/ledger'
import { people } from '../../world/people'
import { archive, sectionOf, storeRow } from '../../world/storeArchive'
import { changes } from './changes'
import { movedStore, sampleChange } from './samples'

const path = '/zentrik-beforesale/store/archive/change'
const users = {
  maker: await signIn('maker'),
  provider: await signIn('provider'),
  agent: await signIn('agent'),
}

const codeOf = (name: string) => archive.user.rows.find(({ storeName }) => storeName === name)!.storeCode!
const large = codeOf('远途余杭仓前旗舰店')
const moving = (change: boolean): StoreChange => ({
  changeClass: '9',
  storeChangeDTO: { adjustmentList: [{ ...movedStore(large, '10220101'), serviceRange: '2', change }] },
})

function decide(action: string, data?: object) {
  const task = tasks.rows.find(({ instance }) => instance.id === changes.rows[0]!.instanceId)!
  handle(
    task,
    { action, data },
    people.find(({ id }) => id === task.person)!,
  )
}

it.each<[keyof typeof users, StoreChange, string]>([
  ['agent', sampleChange('8', codeOf('新程虎丘浒关店')), '无权发起'],
  ['provider', moving(true), '无权发起'],
  ['agent', sampleChange('1', large), '无权变更'],
  ['provider', sampleChange('1', codeOf('远途乔司旧址店')), '已闭店'],
  ['provider', sampleChange('5', large), '已有该经营范围'],
  ['provider', sampleChange('1', codeOf('远途良渚古墩路店')), '重复提交'],
  ['maker', moving(false), '至少转移一家'],
  ['maker', moving(true), '已不属于调出抬头'],
])('refuses a change: %s, %#', async (who, change, reason) => {
  expect((await users[who].post(`${path}/apply`, change)).msg).toContain(reason)
})

it('keeps a change from those who have nothing to do with it', async () => {
  const read = (who: keyof typeof users) => users[who].post(`${path}/detail?applyCode=BG2025500102`)
  expect((await read('provider')).code).toBe(200)
  expect((await read('agent')).code).toBe(500)
})

it('leaves the archive alone until the last approval, and after a return', async () => {
  const before = storeRow(sectionOf('user', large).rows[0]!)
  await users.provider.post(`${path}/apply`, sampleChange('1', large))
  decide('agree', { flowEdit: '0', storeChangeDTO: {} })
  decide('reject')
  expect(changes.rows[0]).toMatchObject({
    approvalStatus: '4',
    storeChangeDTO: { storeDecorationInfoDTO: { declarationArea: 40 } },
  })
  expect(storeRow(sectionOf('user', large).rows[0]!)).toEqual(before)
})

it('files a relocation’s lists: known rows keep their ids, new ones get a code, missing ones go', async () => {
  const change = sampleChange('4', large)
  const [first] = sectionOf('warehouse', large).rows
  change.storeChangeDTO!.storeWarehouseAddressInfoDTOList = [
    { ...first, contactName: '改名' },
    { county: '320506', addrServiceRange: '2' },
  ]
  await users.provider.post(`${path}/apply`, change)
  decide('agree')
  decide('agree')
  expect(sectionOf('warehouse', large).rows).toMatchObject([
    { owner: large, countyName: '吴中区', warehouseCode: expect.stringMatching(/^W\d+$/) },
    { id: first!.id, contactName: '改名' },
  ])
  expect(sectionOf('bank', large).rows).toHaveLength(1)
})

it('takes what a change adds to the deposit from the header’s account, with the last approval', async () => {
  const header = payerOf(large).header!
  const balance = () => Number(header.accountDtoList![0]!.accountBalance)
  const before = balance()
  const change = sampleChange('2', large)
  change.storeChangeDTO!.storeDecorationInfoDTO!.makeUpDeposit = 2800
  await users.provider.post(`${path}/apply`, change)
  decide('agree')
  expect(balance()).toBe(before)
  decide('agree')
  expect(balance()).toBe(before - 2800)
  expect(bookingsOf(`${header.sapCustomerCode}40`)[0]).toMatchObject({
    amount: -2800,
    documentNumber: changes.rows[0]!.applyCode,
  })
})
