/*
 * Loads what the detail page works on. `loadChange` fetches one application, makes a draft of it
 * and, in an edit step, renews the store in that draft before the region codes are added.
 * `readArchive` separately reads several sections of a store by its code.
 */
import { readChange, storeOf } from '../records/application'
import { classOf } from '../records/classes'
import { workedOutAreas } from '../records/decoration'
import { rowsOf, type Archive, type ArchiveSection, type Draft } from '../records/draft'
import { key } from './rows'
import { fetchStoreChangeDetail, type StoreChange } from '@/api/beforesaleStoreChange'
import { readStoreSection } from '@/components/store/readStoreSection'
import type { Values } from '@/components/store/section'
import { t } from '@/locale'
import { failsWith, quietly, RequestError, together } from '@/signin/failure'
import { dataOf, withoutNulls } from '@/signin/reply'
import { queryItem } from '@/utils/query'
import { withRegionCodes } from '@/utils/useRegionCascade'

function readSection(section: ArchiveSection, storeCode: string) {
  // Both kinds of account come from the section "bank" and differ only in the tab asked for.
  const accounts = (tab: number) =>
    readStoreSection('bank', storeCode, { items: [queryItem('bankCardTab', 10, tab)] })
  if (section === 'bank') return accounts(1)
  if (section === 'expressBank') return accounts(4)
  return readStoreSection(
    section,
    storeCode,
    section === 'head' ? { sortField: 'createTime', sortOrder: 'desc' } : {},
  )
}

/** Loads all sections or fails: a missing section would be submitted as empty. */
export async function readArchive(sections: ArchiveSection[], storeCode: string): Promise<Archive> {
  const calls = sections.map(section => readSection(section, storeCode).then(rowsOf))
  const rows = await together(...calls).catch(failsWith(t(key('getStoreInfoFailed'))))
  // Pairs by position, so the results must keep the order of `sections`.
  return Object.fromEntries(sections.map((section, at) => [section, rows[at]]))
}

/**
 * An approver edits the current state of the store. If that cannot be loaded, it is the one that was read `before`, or
 * the stored one.
 */
async function renewStore(draft: Draft, changeClass: unknown, before?: Values) {
  const found = await readStoreSection('user', String(draft.store.storeCode ?? '')).catch(quietly)
  // Nulls are dropped so that they cannot erase stored values; an empty reply changes nothing.
  draft.store = storeOf({ ...draft.store, ...(found ? withoutNulls(found[0] ?? {}) : before) })
  const areas = classOf(changeClass)?.areas
  // Needs the renewed store, so it must follow the line that sets `draft.store`.
  if (areas) Object.assign(draft.change, workedOutAreas(areas, draft.change, draft.store))
}

export interface Loaded {
  stored: StoreChange
  draft: Draft
}

export async function loadChange(applyCode: string, isEditStep: boolean, before?: Loaded): Promise<Loaded> {
  const stored = dataOf(await fetchStoreChangeDetail(applyCode))
  // An empty reply counts as not found.
  if (!stored) throw new RequestError(404, t('storeChange.notFound'))
  const draft = readChange(stored)
  if (isEditStep) await renewStore(draft, stored.changeClass, before?.draft.store)
  // Replaces the record, so it comes after `renewStore` has written the areas into the old one.
  draft.change = await withRegionCodes<Values>(draft.change)
  return { stored, draft }
}
