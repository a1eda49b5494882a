/*
 * Loads the menus, headers and stores an account may have, and builds the request that saves the
 * selection. `loadRights` puts the granted ids beside each tree as `chosen`, and `grantOf` sends
 * whatever `chosen` holds by then. Untouched lists therefore go back in the order received, even
 * with ids that no tree has.
 */
import { getCheckedLabel, type TreeQuestion } from '@/components/picker/tree'
import { queryCustomerHeaderByAccount, type HeaderNode } from '@/api/beforesaleHeader'
import { fetchMerchantStoreList, type StoreNode } from '@/api/system'
import { fetchUserMenuTree, type TitledNode, type UserGrant } from '@/api/systemUser'
import { together } from '@/signin/failure'
import { dataOf, needed } from '@/signin/reply'
import { sameCode } from '@/utils/sameCode'

type Right<Node> = TreeQuestion<Node> & { chosen: string[] }

/** The rights that an account can have, with those it has now. */
export interface Rights {
  menu: Right<TitledNode>
  header: Right<HeaderNode>
  store: Right<StoreNode>
}

const rules = { spread: true, unfolded: true, leavesOnly: true }
/**
 * `as const` keeps the field names as literals, so they can be checked against the nodes.
 */
const byCode = { ...rules, id: 'code', label: 'name', children: 'childList' } as const

/** Loads all three or fails: saving an empty tree would remove all rights. */
export async function loadRights(account: string): Promise<Rights> {
  // The first reply holds the grants for all three trees, so it must have data. Without data in
  // the other two, a tree has no nodes but keeps its chosen ids.
  const [granted, headers, stores] = await together(
    fetchUserMenuTree(account).then(dataOf).then(needed),
    queryCustomerHeaderByAccount(account).then(dataOf),
    fetchMerchantStoreList(account).then(dataOf),
  )
  return {
    menu: {
      ...rules,
      id: 'id',
      label: 'title',
      children: 'children',
      parents: true,
      nodes: granted.allMenus,
      chosen: granted.grantMenuIds ?? [],
    },
    header: {
      ...byCode,
      nodes: headers?.childList,
      // Groups above the headers lack this flag and cannot be ticked.
      checkable: ({ isHeader }) => isHeader,
      chosen: granted.grantHeaderIds ?? [],
    },
    store: {
      ...byCode,
      nodes: stores,
      checkable: ({ type }) => sameCode(type, 2),
      chosen: granted.grantStoreCodes ?? [],
    },
  }
}

/**
 * `headers` has the codes and `$headers` the names, as in '抬头1 | 抬头3' for the codes 3 and 1.
 */
export const grantOf = (account: string, realName: string, { menu, header, store }: Rights): UserGrant => ({
  account,
  realName,
  selectedMenuIds: menu.chosen,
  headers: header.chosen,
  stores: store.chosen,
  $headers: getCheckedLabel(header),
})
