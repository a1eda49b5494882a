import { expect, it } from 'vitest'
import { signIn } from '../../testing'

const flow = '/zentrik-beforesale/customerbasicinfoflow'
const application = (taxpayerIdentificationNumber: string) => ({
  h5SubmitFlag: true,
  merchantName: '杭州市晓风',
  headerInfoList: [{ opType: 'create', data: { taxpayerIdentificationNumber } }],
})

it.each([
  ['91330106MA2B1XTE07', ['同名', '营业执照', null]],
  ['91330106MA00000000', ['同名', null, null]],
])('warns of the licence %s in every attempt: %j', async (licence, expected) => {
  const maker = await signIn('maker')
  const warnings = []
  for (const userConfirmedVerification of [false, true, true, false, true, true]) {
    const body = { ...application(licence), userConfirmedVerification }
    const { data } = await maker.post<string | null>(`${flow}/checkVerification`, body)
    warnings.push(data && /同名|营业执照/.exec(data)?.[0])
  }
  expect(warnings).toEqual([...expected, ...expected])
})

it('refuses an application without name or title, and one that is not from the maker', async () => {
  const [maker, agent] = [await signIn('maker'), await signIn('agent')]
  const replies = [
    await maker.post(`${flow}/checkVerification`, { ...application(''), merchantName: '' }),
    await maker.post(`${flow}/checkVerification`, { ...application(''), headerInfoList: undefined }),
    await agent.post(`${flow}/submit`, application('')),
  ]
  expect(replies.map(({ msg }) => msg)).toEqual(['客户名称不能为空', '抬头信息不能为空', '无权新建客户'])
})
