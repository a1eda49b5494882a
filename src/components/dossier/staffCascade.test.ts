/*
 * Runs the cascade against faked services to check two things: staff names that load after the
 * unit has changed, and units filled in from a county. The first case releases the positions by
 * hand, so the order of its steps matters.
 */
import { expect, it, vi } from 'vitest'
import { reactive } from 'vue'
import { staffCascade } from './staffCascade'

const reply = (data: unknown) => ({ code: 200, success: true, data })
let positionsCome!: (found: unknown) => void
const positions = new Promise(resolve => (positionsCome = resolve))
const staffOf: Record<string, object[]> = {
  11: [{ operId: 7, operName: '周明远' }],
  12: [{ operId: 8, operName: '陈晓东' }],
}
vi.mock('@/api/beforesaleCustomer', () => ({ getPositionInfoByParam: () => positions }))
vi.mock('@/api/system', () => ({
  fetchMilitaryRegionList: async () => reply([]),
  getRegionOrgInfo: async ({ distCode }: { distCode: string }) =>
    reply({ topOrgId: distCode.slice(0, 2), leafOrgId: distCode.slice(0, 4) }),
  fetchRegionOperatorList: async ({ leafOrgId }: { leafOrgId: string }) => reply({ p1: staffOf[leafOrgId] }),
}))

const cascade = () =>
  staffCascade<{ region: string; unit: string; manager: string }>({
    category: '1',
    organisation: { name: 'region', label: 'a' },
    leaf: { name: 'unit', label: 'b' },
    staff: { sales: { name: 'manager', label: 'c' } },
  })

it('keeps the name of those in charge when another unit is chosen before the staff has loaded', async () => {
  const customer = reactive({ region: '1', unit: '11', manager: '7' })
  const { fields } = cascade()
  const manager = () => fields(customer)[2]!
  // This call remembers unit 11 even though the positions are still pending; without it, the name
  // for id 7 would never be fetched.
  manager()
  customer.unit = '12'
  manager()
  positionsCome(reply({ positionDetails: [{ positionCode: 'sales', paramValue: 'p1' }] }))
  await vi.waitFor(() => expect(manager().options.rows).toEqual([{ value: '8', label: '陈晓东' }]))
  await vi.waitFor(() => expect(manager()).toMatchObject({ text: '周明远', value: '7' }))
})

it('follows the latest county, and keeps the staff within the same unit and what the user has chosen', async () => {
  const customer = { region: '', unit: '', manager: '' }
  const { fillFrom } = cascade()
  const after = async (county: string) => (await fillFrom(county, customer), Object.values(customer))
  await after('330106')
  customer.manager = '7'
  // 330108 gives the same pair as 330106, so nothing is written and manager 7 stays.
  expect(await after('330108')).toEqual(['33', '3301', '7'])
  expect(await after('440305')).toEqual(['44', '4403', ''])
  customer.unit = '4401'
  // The unit set by hand, 4401, no longer matches the last filled pair of 44 and 4403, so the
  // county's reply is ignored.
  expect(await after('330106')).toEqual(['44', '4401', ''])
})
