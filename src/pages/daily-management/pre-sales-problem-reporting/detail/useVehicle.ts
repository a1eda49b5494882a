import { ref, type Ref } from 'vue'
import { key, type PreSalesDraft } from './rules'
import { identify, type Identifier } from './vehicle'
import { useLookup } from '@/components/form/useLookup'
import { t } from '@/locale'
import { alertHere, toast } from '@/shell/message'
import { sameCode } from '@/utils/sameCode'

export const showActivatedVehicleDialog = () =>
  alertHere(t(key('submit.activatedVehicleContent')), {
    title: t(key('submit.activatedVehicleTitle')),
    icon: 'warning',
  })

const noPart = { partName: '', partCode: '', partOneTypeName: '', partTwoTypeName: '' }

/** The VIN and SN of a report. Looking up one of them fills in the other and the vehicle's data. */
export function useVehicle(report: Ref<PreSalesDraft>) {
  const signDateMissing = ref(false)
  let askedLast: Identifier | undefined

  /** Clears the data of the previous vehicle. The other identifier is only cleared if it belonged to that vehicle. */
  function forget(by: Identifier) {
    if (report.value.projectName) report.value[by === 'vin' ? 'sn' : 'vin'] = ''
    Object.assign(report.value, { projectName: '', signDate: '' })
    signDateMissing.value = false
  }

  function field(by: Identifier) {
    const lookup = useLookup(
      () => report.value[by],
      code => identify((askedLast = by), code),
      {
        found(vehicle) {
          if (askedLast !== by) return
          if (vehicle === 'unknown') toast(t(key('toast.vinSnNotExist')))
          if (typeof vehicle === 'string') return forget(by)
          const { modelCode } = report.value
          // the part was chosen among those of the other model
          if (modelCode && !sameCode(modelCode, vehicle.fields.modelCode)) Object.assign(report.value, noPart)
          Object.assign(report.value, vehicle.fields)
          signDateMissing.value = vehicle.signDateMissing
          if (vehicle.isActivated) void showActivatedVehicleDialog()
        },
        failed: error => error.code && askedLast === by && forget(by),
      },
    )
    return {
      name: by,
      kind: 'lookup' as const,
      button: 'common.confirm',
      lookup,
      changed: (before: unknown) => before !== report.value[by] && forget(by),
    }
  }

  function onScanned(vin: string) {
    // keeps the SN only if the vehicle had already been found
    if (!report.value.projectName) report.value.sn = ''
    toast(t(key('toast.recognizedVin'), { vin }))
  }

  const [vin, sn] = [field('vin'), field('sn')]
  return {
    vin: { ...vin, scan: t(key('labels.scanVin')), onScanned },
    sn,
    signDateMissing,
    /** Whether the user has been told so after the tap whose action runs now. */
    hasToldActivated: () =>
      [vin, sn].some(
        ({ lookup: { isNews, result } }) => isNews && typeof result === 'object' && result.isActivated,
      ),
  }
}
