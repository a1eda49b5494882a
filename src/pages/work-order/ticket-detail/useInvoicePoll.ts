import { ref, watch, type Ref } from 'vue'
import { fetchThirdPartyInvoiceList, type ThirdPartyInvoice } from '@/api/aftersaleRescue'
import { usePageShown } from '@/shell/page'

/**
 * Invoices are uploaded on an external page, so this checks regularly whether one has arrived. It starts when the
 * returned function is called, and pauses while the page is not visible.
 */
export function useInvoicePoll(
  orderNo: string,
  invoices: { data?: ThirdPartyInvoice[] },
  round: Ref<number>,
) {
  const started = ref(false)
  const shown = usePageShown()

  watch(
    () => started.value && shown.value,
    (polls, _before, onCleanup) => {
      if (!polls) return
      let timer: ReturnType<typeof setTimeout>
      let stopped = false
      onCleanup(() => {
        stopped = true
        clearTimeout(timer)
      })
      async function ask() {
        const asked = round.value
        const reply = await fetchThirdPartyInvoiceList({ orderNo }, { background: true }).catch(
          () => undefined,
        )
        if (stopped) return
        // a reload that has started meanwhile has newer data
        if (reply?.success && asked === round.value) invoices.data = reply.data ?? []
        timer = setTimeout(ask, 3000)
      }
      void ask()
    },
  )

  return () => void (started.value = true)
}
