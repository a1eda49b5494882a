import { reactive, computed } from 'vue'
import * as shape from './normalise'
import { key } from './wording'
import { fetchStoreBankPage, type PlatformRecord, type StoreModule } from '@/api/beforesaleStore'
import {
  platformConfigs,
  readOnlineAddresses,
  readStoreStaff,
  type PlatformConfig,
} from '@/components/store/platforms'
import { camelCased, readStoreSection } from '@/components/store/readStoreSection'
import { readSoftwareFees } from '@/components/store/softwareFees'
import { t } from '@/locale'
import { failsAloud, failsQuietly, failsWith } from '@/signin/failure'
import { withoutNulls } from '@/signin/reply'
import { allRows } from '@/utils/allRows'
import { queryItem } from '@/utils/query'
import type { Source as Part } from '@/utils/sources'
import { useLatest, type Latest } from '@/utils/useLatest'

export type Source = Latest<unknown, never[]>

export const ownAccounts = queryItem('bankCardTab', 10, 1)

/**
 * Loads all sections of a store at the same time. Each shows its error in its own tab and can be retried there; the
 * others can still be used.
 */
export function loadStoreArchive(storeCode: string) {
  const all: Source[] = []

  function source<Data>(read: () => Promise<Data>, loaded?: (data: Data) => void) {
    const one = useLatest(() => read().catch(failsQuietly), loaded as never) as Latest<Data, []>
    all.push(one)
    return one
  }
  function now<Data>(read: () => Promise<Data>, loaded?: (data: Data) => void) {
    const one = source(read, loaded)
    void one.load()
    return one
  }
  const rows = <Module extends StoreModule>(module: Module) => readStoreSection(module, storeCode)
  const first = async <Module extends StoreModule>(module: Module) => (await rows(module))[0]

  const staff = source(() => readStoreStaff(storeCode))
  /** The stored bank accounts, without the edits on the bank tab. Only these can be registered with the bank. */
  const accounts = source(() => {
    const items = [queryItem('storeCode', 10, storeCode), ownAccounts]
    return allRows(page => fetchStoreBankPage({ ...page, sortField: '', sortOrder: '', items }, true), 200)
  })
  const user = now(
    () => first('user').then(row => (row ? shape.normaliseUser(row) : null)),
    row => {
      if (row && shape.resolveStoreKind(row.serviceRange) !== '2')
        void Promise.all([staff.retry(), accounts.retry()])
    },
  )
  const online = now(
    () => first('online/info').then(row => shape.normaliseOnline(row ?? {})),
    // `load` would drop the addresses that the user has added
    () => void addresses.retry(),
  )
  const addresses = source(async () => (await readOnlineAddresses(online.data?.id)).map(camelCased))

  function platformSource(platform: PlatformConfig) {
    const one: Latest<PlatformRecord, []> = now(async () => {
      const row = (await first(platform.module)) ?? {}
      // after a release, the stored values replace the sent ones, except where the record has none until the approval
      if (one.data) return { ...one.data, ...shape.normalisePlatform(platform, withoutNulls(row)) }
      const stored = shape.normalisePlatform(platform, row)
      const shown = Object.entries(stored).filter(([name]) => platform.fields.includes(name))
      return { ...shape.blankPlatform(platform), ...Object.fromEntries(shown) }
    })
    return { platform, source: one }
  }

  const sections = {
    user,
    sales: now(async () => shape.normaliseSales((await first('sales')) ?? {})),
    service: now(async () => shape.normaliseService((await first('service')) ?? {})),
    basic: now(async () => (await first('basic')) ?? {}),
    decoration: now(async () => (await first('decoration')) ?? {}),
    actual: now(async () => (await rows('actual')).map(shape.normaliseController)),
    business: now(async () => (await rows('business')).map(shape.normaliseLicence)),
    warehouse: now(async () => (await rows('warehouse')).map(shape.normaliseWarehouse)),
    bank: now(() => rows('bank')),
    softwareFee: now(() =>
      readSoftwareFees(storeCode)
        .catch(failsWith(t(key('fees.failed'))))
        .catch(failsAloud),
    ),
    onlinePlatform: now(() => rows('online/account')),
    online,
    miniProgram: now(async () => (await first('min/program')) ?? {}),
    ecommerce: platformConfigs.map(platformSource),
    // part of the archive, but without a panel
    tb: now(() => first('tb')),
    ks: now(() => first('ks')),
  }

  async function retry() {
    await Promise.all(all.filter(({ state }) => state === 'failed').map(one => one.retry()))
  }

  /**
   * Combines several sources for a tab. Its retry loads everything that has failed, because without a network all
   * sections fail.
   */
  function together(...parts: Part[]): Source {
    const failed = computed(() => parts.find(({ state }) => state === 'failed'))
    const hasCome = ({ data, state }: Part) => data !== undefined || state === 'ready'
    const data = computed(() => (parts.every(hasCome) ? parts[0]!.data : undefined))
    return reactive({
      data,
      state: computed(() => (failed.value ? 'failed' : data.value === undefined ? 'loading' : 'ready')),
      error: computed(() => failed.value?.error),
      load: retry,
      retry,
      renew: retry,
    })
  }

  return { ...sections, storeCode, addresses, accounts, staff, together }
}

export type LoadedArchive = ReturnType<typeof loadStoreArchive>
