import { reactive } from 'vue'
import { startingHeader } from './headers'
import type { ModelChoice } from './useConfigurator'
import { fetchSaleOrderHeaderList } from '@/api/sale'
import { t } from '@/locale'
import { toast } from '@/shell/message'
import { needLoaded } from '@/utils/sources'
import { useLatest } from '@/utils/useLatest'
import { useSubmit } from '@/utils/useSubmit'

type Choice = Omit<ModelChoice, 'modelCode'>

/** The billing header and the production base that the user orders for. Each page hands them on to the next. */
export function useOrderAccount({ sapCode = '', baseCode }: Partial<Choice> = {}) {
  const headers = useLatest(
    fetchSaleOrderHeaderList,
    found => (account.sapCode = startingHeader(found ?? []) ?? ''),
  )
  const loadHeaders = useSubmit(async () => {
    await needLoaded(headers)
    if (!account.sapCode) toast(t('agentProviderInventory.pleaseSelectHeader'))
  })

  const account = reactive({
    sapCode,
    baseCode,
    headers,
    /** Without a header, the next page could show and order nothing. So a failed load of the headers is repeated first. */
    async handOn(open: (choice: Choice) => unknown) {
      if (!account.sapCode) await loadHeaders()
      if (account.sapCode) await open({ sapCode: account.sapCode, baseCode: account.baseCode })
    },
  })
  return account
}

export type OrderAccount = ReturnType<typeof useOrderAccount>
