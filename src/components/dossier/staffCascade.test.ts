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
  fetchRegionOperatorList: async ({ leafOrgId }: { leafOrgId: string }) => reply({ p1: staffOf[leafOrgId] }),
}))

it('keeps the name of those in charge when another unit is chosen before the staff has loaded', async () => {
  const customer = reactive({ region: '1', unit: '11', manager: '7' })
  const { fields } = staffCascade<typeof customer>({
    category: '1',
    organisation: { name: 'region', label: 'a' },
    leaf: { name: 'unit', label: 'b' },
    staff: { sales: { name: 'manager', label: 'c' } },
  })
  const manager = () => fields(customer)[2]!
  manager()
  customer.unit = '12'
  manager()
  positionsCome(reply({ positionDetails: [{ positionCode: 'sales', paramValue: 'p1' }] }))
  await vi.waitFor(() => expect(manager().options.rows).toEqual([{ value: '8', label: '陈晓东' }]))
  await vi.waitFor(() => expect(manager()).toMatchObject({ text: '周明远', value: '7' }))
})
