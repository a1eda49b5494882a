/*
 * Asks for the figures of one renovation cost row, or for one material, in a form and resolves to
 * the completed row. The small builders give each field its label and, where an answer is needed,
 * its required message. In a cost row, the two borne amounts are computed from the draft and shown
 * for viewing, while the entered figures go through `adjusted` before the caller gets them. A
 * material is returned just as `fillIn` resolves it.
 */
import { adjusted, sharesOf } from './renovation'
import { key } from './storeRecord'
import type { RenovationCostRow, RenovationMaterialRow } from '@/api/beforesaleStoreClosure'
import { fillIn } from '@/components/form/fillIn'
import { t } from '@/locale'

const typed = <Name extends string>(name: Name) => ({
  name,
  label: key(name),
  placeholder: key('inputPlaceholder'),
})
/**
 * `needed('quantity')` takes its message from `storeClose.detail.quantityRequired`, so a new name
 * here needs such a text as well.
 */
const needed = <Name extends string>(name: Name) => ({ ...typed(name), required: key(`${name}Required`) })
// a negative amount would refund more than the deposit
const figureInput = { type: 'digit', unsigned: true } as const
const wording = { toast: true, maxlength: 140 }

export async function editCostRow(record: RenovationCostRow) {
  const row = await fillIn<RenovationCostRow>({
    ...wording,
    title: t(key('editOverview')),
    record,
    fields(draft) {
      const shares = sharesOf(draft)
      const workedOut = (name: keyof typeof shares) => ({
        name,
        label: key(name),
        value: shares[name],
        type: 'amount' as const,
        view: true,
      })
      return [
        { ...needed('totalInvestmentAmount'), ...figureInput },
        { ...needed('storeBearRatio'), ...figureInput, unit: '%' },
        workedOut('storeNeedBearAmount'),
        { ...typed('storeSpecialApprovalAmount'), ...figureInput },
        workedOut('zentrikActualBearAmount'),
        typed('remark'),
      ]
    },
  })
  return adjusted(row)
}

/** Asks for a material. Without a record, for a new one. */
export const editMaterialRow = (record?: RenovationMaterialRow) =>
  fillIn<RenovationMaterialRow>({
    ...wording,
    title: t(key(record ? 'editDetail' : 'addDetail')),
    record: record ?? { materialName: '', materialCode: '', quantity: '' },
    fields: () => [needed('materialName'), needed('materialCode'), { ...needed('quantity'), ...figureInput }],
  })
