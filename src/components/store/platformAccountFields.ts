import { arrange, type Family } from './section'
import type { StorePlatformAccount } from '@/api/beforesaleStore'

type Key = 'serviceRange' | 'platformName' | 'accountCode' | 'accountName'

/** A store's account on an online platform. `platforms`: profile and change take them from different dictionaries. */
export const platformAccountFields = (family: Family<Key> & { platforms: string }) =>
  arrange<StorePlatformAccount, Key>(
    {
      serviceRange: { ...family.choices('store_service_range'), multiple: true },
      platformName: family.choices(family.platforms),
      accountCode: { maxlength: 50 },
      accountName: { maxlength: 50 },
    },
    family,
  )
