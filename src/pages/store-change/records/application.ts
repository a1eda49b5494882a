/** Converts a stored change or a store's archive to the form, and the form to the request body. */
import { classOf } from './classes'
import { emptyDraft, only, rowsOf, type Archive, type Draft } from './draft'
import type { ChangeMembers, StoreChange } from '@/api/beforesaleStoreChange'
import { isEmpty } from '@/components/form/field'
import { withFlags } from '@/components/store/flags'
import type { Values } from '@/components/store/section'

const firstOf = (...values: unknown[]) => values.find(value => !isEmpty(value)) ?? ''

/** A store from the archive, in the format of the form. */
export const storeOf = (record: Values): Values => ({
  ...withFlags(record, 'isExpressStore'),
  businessLicenseName: firstOf(record.companyName, record.businessLicenseName, record.headerName),
})

/** The store at the time when the change was submitted. */
function storeIn(change: StoreChange): Values {
  const stored = change.storeChangeDTO ?? {}
  const { features, storeDecorationInfoDTO: decoration, storeUserBasicInfoDTO: user } = stored
  const [controller] = rowsOf(stored.storeActualControllerInfoDTOList)
  const facts = (others: (Values | undefined)[], ...names: string[]) =>
    Object.fromEntries(names.map(name => [name, firstOf(...[features, ...others].map(one => one?.[name]))]))
  return {
    ...only(change, 'businessStatus', 'storeName', 'storeCode'),
    ...facts([decoration, user], 'storeAuthCode', 'storeType'),
    ...facts([decoration], 'cooperationYear', 'acreage', 'actualBusinessAddress'),
    ...facts([controller], 'actualControllerName', 'controllerPhone'),
    businessLicenseName: firstOf(features?.businessLicenseName, decoration?.companyName),
  }
}

export const readChange = (change: StoreChange): Draft => ({
  ...emptyDraft(),
  store: storeIn(change),
  ...classOf(change.changeClass)?.read(change.storeChangeDTO ?? {}),
})

/** Starts again with another store. Only the files and the reason are kept from the draft `before`. */
export function startChange(changeClass: unknown, store: Values, archive: Archive, before = emptyDraft()) {
  const draft: Draft = {
    ...emptyDraft(),
    ...classOf(changeClass)?.start(archive, store),
    store,
    files: before.files,
  }
  for (const share of ['deposit', 'supplement'] as const)
    draft[share].changeReason = before[share].changeReason ?? ''
  return draft
}

/** The request body. Fields of the `stored` change that the form does not edit are sent back unchanged. */
export function buildChange(draft: Draft, stored: StoreChange): StoreChange {
  const kind = classOf(stored.changeClass)
  const before = stored.storeChangeDTO ?? {}
  const members = Object.entries(kind?.build(draft, before) ?? {}).map(([name, member]) => [
    name,
    Array.isArray(member) ? member : { ...before[name as keyof ChangeMembers], ...member },
  ])
  return {
    ...only(draft.store, 'businessStatus', 'storeName', 'storeCode'),
    ...(draft.moves[0]?.businessStatus && { businessStatus: draft.moves[0].businessStatus }),
    changeType: kind?.type ?? stored.changeType,
    changeClass: stored.changeClass,
    storeChangeDTO: { ...before, ...Object.fromEntries(members) },
  }
}
