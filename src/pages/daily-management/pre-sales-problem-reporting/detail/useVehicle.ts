import { ref, type Ref } from 'vue'
import { text, type PreSalesDraft } from './rules'
import { identify, type Identifier } from './vehicle'
import { useLookup } from '@/components/form/useLookup'
import { t } from '@/locale'
import { alert, toast } from '@/shell/message'

export const showActivatedVehicleDialog = () =>
  alert(t(text('submit.activatedVehicleContent')), {
    title: t(text('submit.activatedVehicleTitle')),
    icon: 'warning',
  })

/** The VIN and the SN of a report: confirming either fills in the other, and what is known of the vehicle. */
export function useVehicle(report: Ref<PreSalesDraft>) {
  const signDateMissing = ref(false)
  /** Which of the vehicle's two identifiers was filled in by looking up the other. It is cleared with that vehicle. */
  let filledIn: Identifier | undefined
  let askedLast: Identifier | undefined

  function forget(by: Identifier) {
    Object.assign(report.value, { projectName: '', signDate: '' })
    if (filledIn && filledIn !== by) report.value[filledIn] = ''
    filledIn = undefined
    signDateMissing.value = false
  }

  function field(by: Identifier) {
    const lookup = useLookup(
      () => report.value[by],
      code => identify((askedLast = by), code),
      {
        found(vehicle) {
          if (askedLast !== by) return
          if (vehicle === 'unknown') toast(t(text('toast.vinSnNotExist')))
          if (typeof vehicle === 'string') return forget(by)
          Object.assign(report.value, vehicle.fields)
          const other = by === 'vin' ? 'sn' : 'vin'
          filledIn = vehicle.fields[other] ? other : undefined
          signDateMissing.value = vehicle.signDateMissing
          if (vehicle.isActivated) void showActivatedVehicleDialog()
        },
        failed: error => error.code && askedLast === by && forget(by),
      },
    )
    return {
      name: by,
      kind: 'lookup' as const,
      trigger: 'confirm' as const,
      button: 'common.confirm',
      lookup,
      changed: (before: unknown) => before !== report.value[by] && forget(by),
    }
  }

  function onScanned(vin: string) {
    // only the vehicle that is already identified keeps its SN
    if (!report.value.projectName) report.value.sn = ''
    toast(t(text('toast.recognizedVin'), { vin }))
  }

  return {
    vin: { ...field('vin'), scan: t(text('labels.scanVin')), onScanned },
    sn: field('sn'),
    signDateMissing,
  }
}
