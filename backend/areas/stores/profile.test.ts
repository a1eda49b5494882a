import { expect, it } from 'vitest'
import { signIn } from '../../testing'
import { handle, tasks } from '../../world/approvals'
import { people } from '../../world/people'
import { archive, sectionOf } from '../../world/storeArchive'

const service = '/zentrik-beforesale'
const storeCode = 'MD320571'
const agent = await signIn('agent')

const save = (more: object, who = agent, storeAbbrev = '园区店') =>
  who.post(`${service}/portal/store/archive/experience/update`, {
    storeUserBasicInfoDTO: { storeCode, storeAbbrev },
    ...more,
  })

it.each(['provider', 'agentstore'])("%s cannot write the store's archive", async account => {
  const who = await signIn(account)
  const replies = [
    await save({}, who),
    await who.post(`${service}/store/archive/online/info/update`, { storeCode }),
    await who.post(`${service}/store/archive/online-platform/approval`, { storeCode, storePddInfoDTO: {} }),
    await who.post(`${service}/store/citic/sync`, { storeCode, bankInfo: { cardNo: '1' } }),
  ]
  expect(replies.map(({ success }) => success)).toEqual([false, false, false, false])
})

it('replaces a list whole, and saves nothing when a row of it is gone', async () => {
  archive.bank.insert({ storeCode, bankCardTab: 4, bankName: '直通车' })
  const banks = () => sectionOf('bank', storeCode).rows.map(({ bankName }) => bankName)
  const added = { storeBankInfoDTOList: [{ bankName: '新' }] }
  await save(added)
  await save(added)
  expect(banks()).toEqual(['新', '直通车'])

  const refused = await save(
    { storeActualControllerInfoDTOList: [], storeBankInfoDTOList: [{ id: '1' }] },
    agent,
    '别名',
  )
  expect(refused.msg).toContain('第1条银行信息')
  expect(sectionOf('user', storeCode).rows[0]!.storeAbbrev).toBe('园区店')
  expect(sectionOf('actual', storeCode).rows).toHaveLength(1)
})

it('creates a store from a whole archive', async () => {
  const storeUserBasicInfoDTO = { storeName: '新店', belongCustomerGroupCode: 'D320501' }
  await agent.post(`${service}/portal/store/archive/service/create`, {
    storeUserBasicInfoDTO,
    storeBankInfoDTOList: [{}],
  })
  const [store] = archive.user.rows
  expect(store).toMatchObject({ storeName: '新店', serviceRange: '2' })
  expect(sectionOf('bank', store!.storeCode).rows).toHaveLength(1)
})

it('takes a release again once the one before was returned', async () => {
  const release = () =>
    agent.post(`${service}/store/archive/online-platform/approval`, { storeCode, storePddInfoDTO: {} })
  await release()
  expect((await release()).success).toBe(false)
  handle(tasks.rows[0]!, { action: 'reject', opinion: '资料不全' }, people[0]!)
  expect(sectionOf('pdd', storeCode).rows).toMatchObject([{ platformStoreStatus: '1' }])
  expect((await release()).success).toBe(true)
})
