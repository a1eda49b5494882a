import { key } from './wording'
import {
  fetchResourcePoolResult,
  queryResourcePoolByApplyCode,
  type PoolResult,
} from '@/api/beforesaleStoreApply'
import { t } from '@/locale'
import { failsWith } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import { listOf } from '@/utils/listOf'
import { useLatest } from '@/utils/useLatest'

export interface PoolCheck {
  result?: PoolResult | null
  /** The scopes that the applicant has requested. */
  scopes: string[]
  remark?: string
}

type Query = Partial<Record<string, string>>

async function ofApplication(applyCode: string): Promise<PoolCheck> {
  const found = dataOf(await queryResourcePoolByApplyCode({ applyCode }))
  const result = found?.customerResourcePoolVO ?? found
  return {
    result,
    scopes: listOf(found?.businessScope),
    remark: found?.remark || result?.storeSpecialApplyRemark,
  }
}

function handedOver(json = ''): PoolResult | undefined {
  try {
    const result: unknown = JSON.parse(json)
    return result && typeof result === 'object' ? result : undefined
  } catch {
    return undefined
  }
}

async function ofApplicant({ bossName, bossPhone, ...query }: Query): Promise<PoolCheck> {
  const businessScopeList = listOf(query.businessScopeList)
  let result: PoolCheck['result'] = handedOver(query.resourcePoolResult)
  if (!result && bossName && bossPhone && businessScopeList.length)
    result = dataOf(
      await fetchResourcePoolResult({
        bossName,
        phoneNumber: bossPhone,
        businessScopeList,
        resourceType: '2',
      }),
    )
  return {
    result,
    scopes: businessScopeList.length ? businessScopeList : listOf(result?.businessScopeList),
    // the remark for this application has priority over that of an earlier one
    remark: query.resourcePoolRemark || result?.storeSpecialApplyRemark,
  }
}

/** The result of the check: of a stored application, by its code, or of the applicant in the page's address. */
export const usePoolCheck = () =>
  useLatest((of: string | Query) =>
    (typeof of === 'string' ? ofApplication(of) : ofApplicant(of)).catch(
      failsWith(t(key('resourcePool.loadFailed'))),
    ),
  )
