import type { PreSalesProblemReport } from '@/api/beforesaleProblem'
import { fetchVehicleActivationPage, fetchVehicleSnList } from '@/api/productRecord'
import { fetchVehicleSignDate } from '@/api/saleShipment'
import { quietly } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import { equals } from '@/utils/query'
import { sameCode } from '@/utils/sameCode'

export type Identifier = 'vin' | 'sn'

interface FoundVehicle {
  fields: Pick<PreSalesProblemReport, Identifier | 'projectName' | 'modelCode' | 'seriesCode' | 'signDate'>
  /** True if nobody has signed for the vehicle yet. False if that is unknown. */
  signDateMissing: boolean
  isActivated: boolean
}

async function newestActivation({ vin, sn }: PreSalesProblemReport, size: number) {
  const item = equals('vin', String(vin ?? '').trim()) ?? equals('vehicleSn', String(sn ?? '').trim())
  if (!item) return undefined
  const query = { current: 1, size, sortField: 'activateTime', sortOrder: 'desc', items: [item] }
  return dataOf(await fetchVehicleActivationPage(query))?.records?.[0]
}

/** Checks the activation again before the submit. If the check fails, the backend decides. */
export const isActivatedNow = async (report: PreSalesProblemReport) =>
  sameCode((await newestActivation(report, 1).catch(quietly))?.activateState, 1)

/** The day when the vehicle was signed for. Undefined if the call fails. */
const signDateOf = async (vin?: string) =>
  vin ? fetchVehicleSignDate(vin).then(({ data }) => data?.signDate ?? '', quietly) : undefined

/** "unknown": no vehicle, or several, have this code. "unrecorded": there is a vehicle but no data about it. */
export async function identify(
  by: Identifier,
  code: string,
): Promise<FoundVehicle | 'unknown' | 'unrecorded'> {
  const items = [equals(by === 'vin' ? 'vin' : 'vehicleSn', code)]
  const [entry, another] = dataOf(await fetchVehicleSnList({ current: 1, size: 10, items }))?.records ?? []
  if (!entry || another) return 'unknown'

  const other = by === 'vin' ? entry.vehicleSn && { sn: entry.vehicleSn } : entry.vin && { vin: entry.vin }
  const names: FoundVehicle['fields'] = { [by]: code, ...(other || {}) }
  const record = await newestActivation(names, 10)
  if (!record) return 'unrecorded'

  const signDate = by === 'vin' ? (record.inStoreTime ?? '') : await signDateOf(names.vin)
  return {
    fields: {
      ...names,
      projectName: record.partName ?? '',
      modelCode: record.modelCode ?? '',
      seriesCode: record.seriesCode ?? '',
      signDate: signDate ?? '',
    },
    signDateMissing: signDate === '',
    isActivated: sameCode(record.activateState, 1),
  }
}
