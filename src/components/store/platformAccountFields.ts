import { arrange, type Family } from './section'
import type { StorePlatformAccount } from '@/api/beforesaleStore'

type Key = 'serviceRange' | 'platformName' | 'accountCode' | 'accountName'

/**
 * The rows for a store's account on an online platform. `platforms` is the dictionary, which differs between profile
 * and change.
 */
export const platformAccountFields = (family: Family<Key> & { platforms: string }) =>
  arrange<StorePlatformAccount, Key>(
    {
      serviceRange: { ...family.choices('store_service_range'), multiple: true },
      platformName: family.choices(family.platforms),
      accountCode: { type: 'account', maxlength: 50 },
      accountName: { maxlength: 50 },
    },
    family,
  )
