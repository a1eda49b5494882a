/*
 * Sets up the list of platform accounts for `useCustomerList`, with its texts, row facts and form
 * fields. `isChange` switches the dictionary behind the platform names, the row actions and the
 * row title. The platform is stored as a code, so title, facts and form must all use the same
 * dictionary.
 */
import type { Profile } from './profile'
import { blanks, filled } from './values'
import { useCustomerList } from './useCustomerList'
import { fetchPlatformAccountPage, type PlatformAccount } from '@/api/beforesaleCustomer'
import { about, codeFact, fact, select, text } from '@/components/customer/profileRows'
import type { ListLook } from '@/components/dossier/childList'

const blank = blanks('platformName', 'accountCode', 'accountName')

export function usePlatforms(profile: Profile) {
  const { isChange, dict } = profile
  const dictionary = isChange ? 'mall_platform_dict' : 'store_online_platform_account'

  const look = (): ListLook<PlatformAccount> => ({
    name: 'customerProfile.lists.platform',
    texts: {
      add: 'storeApplication.common.add',
      saveNew: 'common.confirm',
      save: 'common.confirm',
      updated: 'customerProfile.edited',
    },
    actions: isChange ? [] : undefined,
    // A change shows the account name as title; without one, and in a profile, the label of the
    // platform is used.
    title: account => (isChange && account.accountName) || dict.label(dictionary, account.platformName),
    facts: [
      codeFact('platformName', dict.options(dictionary), true),
      fact('accountCode'),
      fact('accountName'),
    ],
    // Fields outside the form, such as the id, survive through the first spread.
    prepare: account => ({ ...account, ...filled(blank, account) }),
    fields: () => [
      select('platformName', dict.options(dictionary), { required: about('enter', 'platformName') }),
      text('accountCode', { type: 'account', required: true }),
      text('accountName'),
    ],
  })

  return useCustomerList(
    profile,
    {
      name: 'platformAccountsList',
      fetch: fetchPlatformAccountPage,
      change: { type: 'PlatformAccounts', marks: 'never' },
    },
    look,
  )
}
