/*
 * Takes applications with `h5SubmitFlag` through the check, the submission and the approval. The
 * first test repeats the check to show that warnings come in a fixed order and start again with an
 * unconfirmed attempt. The others cover refusals and the moment at which a new title becomes
 * visible to the accounts.
 */
import { expect, it } from 'vitest'
import { signIn } from '../../testing'
import { handle, tasks } from '../../world/approvals'
import { customers } from '../../world/customers'
import { people } from '../../world/people'

const flow = '/zentrik-beforesale/customerbasicinfoflow'
const application = (taxpayerIdentificationNumber: string) => ({
  h5SubmitFlag: true,
  merchantName: '杭州市晓风',
  headerInfoList: [{ opType: 'create', data: { taxpayerIdentificationNumber } }],
})

// Each row has a licence and the warnings expected from three checks in a row. Only the first
// licence is held by a customer of the same name.
it.each([
  ['91330106MA2B1XTE07', ['同名', '营业执照', null]],
  ['91330106MA00000000', ['同名', null, null]],
])('warns of the licence %s in every attempt: %j', async (licence, expected) => {
  const maker = await signIn('maker')
  const warnings = []
  // For the first licence, false warns of the name, true of the licence, and the second true
  // passes. The next false forgets the licence warning, so the same three answers follow again.
  for (const userConfirmedVerification of [false, true, true, false, true, true]) {
    const body = { ...application(licence), userConfirmedVerification }
    const { data } = await maker.post<string | null>(`${flow}/checkVerification`, body)
    // Reduces a warning to the word that tells its kind; null stays null.
    warnings.push(data && /同名|营业执照/.exec(data)?.[0])
  }
  expect(warnings).toEqual([...expected, ...expected])
})

it('refuses an application without name or title, and one that is not from the maker', async () => {
  const [maker, agent] = [await signIn('maker'), await signIn('agent')]
  // The three replies are compared in this order: no name, no title, wrong kind of user.
  const replies = [
    await maker.post(`${flow}/checkVerification`, { ...application(''), merchantName: '' }),
    await maker.post(`${flow}/checkVerification`, { ...application(''), headerInfoList: undefined }),
    await agent.post(`${flow}/submit`, application('')),
  ]
  expect(replies.map(({ msg }) => msg)).toEqual(['客户名称不能为空', '抬头信息不能为空', '无权新建客户'])
})

it("offers a new customer's title to the accounts only once it has its code", async () => {
  const maker = await signIn('maker')
  const headerInfoList = [{ opType: 'create', data: { customerName: '云骑车业' } }]
  await maker.post(`${flow}/submit`, { h5SubmitFlag: true, merchantName: '杭州市云骑', headerInfoList })
  const items = [{ field: 'customerName', fieldQueryType: 3, fieldValue: '云骑车业' }]
  const offered = async () =>
    (await maker.post('/zentrik-beforesale/headerinfo/finance/page', { items })).data
  expect(await offered()).toMatchObject({ records: [] })

  // The application just sent is expected in the first row, and its number leads to the task.
  const task = tasks.rows.find(({ instance }) => instance.bizKey === customers.rows[0]!.applyCode)!
  handle(
    task,
    { action: 'agree' },
    people.find(({ id }) => id === task.person)!,
  )
  // The same query now finds the title, with a code of digits that begins with 10.
  expect(await offered()).toMatchObject({ records: [{ customerCode: expect.stringMatching(/^10\d+$/) }] })
})
