// The actions for a spare-part line, the lists for its pickers, and the request bodies.
import { isSubmitted, type Draft, type Side } from './line'
import type { OrderNumbers, PartChangeBody, PartChangeLine, PartQuery } from '@/api/aftersalePartChange'
import { sameCode } from '@/utils/sameCode'

export type Action = 'save' | 'specialApproval' | 'manMadeDamage' | 'submit' | 'processSpecialApproval'

export function allowed(line: PartChangeLine, isClosed: boolean) {
  // `judged` is the warranty result and `granted` the status after an approval. takeVerdict sets
  // both alike unless the line already has a warranty change.
  const { warrantyStatus: judged, approvalWarrantyStatus: granted, approvalStatus: decision } = line
  const isDraft = !isSubmitted(line)
  const editable = isDraft && !isClosed
  const waits = sameCode(decision, 0)
  const canChangeWarranty = isDraft && !line.warrantyChangeType
  // Either status 2 makes the user pay, unless a decision has left `granted` at something else.
  // Judged 2, decision 1 and granted 1 is not paid; judged 2, decision 2 and granted 2 is. Judged
  // 1 and granted 2 without a decision is paid too.
  const isPaid =
    (sameCode(judged, 2) || sameCode(granted, 2)) &&
    !(sameCode(decision, 1) && !sameCode(granted, 2)) &&
    !(sameCode(decision, 2) && sameCode(granted, 1))

  // This decides visibility only, and the key order is the order of the buttons. A waiting
  // approval hides save and submit. A submitted line still shows submit, but disabled.
  const shown: Record<Action, boolean> = {
    save: isDraft && !waits,
    specialApproval: canChangeWarranty && sameCode(judged, 2),
    manMadeDamage: canChangeWarranty && sameCode(judged, 1),
    submit: !waits,
    processSpecialApproval: waits,
  }
  return {
    serials: isDraft,
    parts: isDraft && !line.id,
    measure: editable,
    chooseRight: editable && isPaid,
    toggleRight: editable && !sameCode(granted, 1),
    buttons: (Object.keys(shown) as Action[])
      .filter(action => shown[action])
      .map(action => ({ action, disabled: action === 'submit' ? !editable : isClosed })),
  }
}

/** The side whose serial number has to be checked before saving. A number that does not match has been checked. */
export function uncheckedSide(line: PartChangeLine): Side | undefined {
  // The new side comes first: if both are unchecked, the old one is reported only once the new one
  // has been checked.
  if (sameCode(line.isNewSerialControl, 1) && sameCode(line.newPartSnMatch, -1)) return 'new'
  if (sameCode(line.isOldSerialControl, 1) && sameCode(line.oldPartSnMatch, -1)) return 'old'
  return undefined
}

export function partList({ line, firstValueField: first }: Draft, side: Side, asked: PartQuery) {
  const ofOld = {
    isNewPart: '0',
    partCode: line.oldPartCode,
    productModel: line.oldProductModelCode,
  } as const
  const ofNew = {
    isNewPart: '1',
    partCode: line.newPartCode,
    productModel: line.newProductModelCode,
  } as const
  // The later spread wins over `asked`. Old parts are listed regardless of stock, by the new part
  // once a first part is chosen, and otherwise by product model alone.
  const query: PartQuery =
    side === 'new'
      ? { ...asked, ...(first && line.oldPartCode && ofOld) }
      : { ...asked, hasStock: false, ...(first ? ofNew : { productModel: line.oldProductModelCode ?? '' }) }
  return { substitutes: !!first && first !== `${side}PartCode`, query }
}

export function bodyOf(
  action: Exclude<Action, 'processSpecialApproval'>,
  line: PartChangeLine,
  order: OrderNumbers & { storeCode: string },
): PartChangeBody {
  if (action === 'manMadeDamage') return { ...line, ...order }
  const { equityType, equityId, equityName, equitySource, equityDiscount, storeSettleFactor, ...others } =
    line
  const { equityFaceValue, hasNoAmount, newPartComponentType, ...rest } = others
  // The benefit's fields move into equityUsageDTO. A benefit without an amount has its face value
  // filled with the cost, say 80, so null is sent instead; storedDraft recognises it by that null.
  return {
    ...order,
    ...rest,
    ...(action !== 'save' && { newPartComponentType }),
    equityUsageDTO: {
      equityType,
      equityId,
      equityName,
      equitySource,
      equityDiscount,
      storeSettleFactor,
      equityFaceValue: hasNoAmount ? null : equityFaceValue,
      ...(action === 'submit' && { id: line.equityUsageId }),
    },
  }
}
