/*
 * Runs the coupon list: searching and paging per tab, scanning a coupon to open its details, and
 * restarting after a change of store. The tab entries from `couponTabs` steer the requests and
 * columns, while `useListPage` holds the current tab, filter and words. A restart stores these in
 * the module variable `carried`, and the next call of `useCouponList` picks them up.
 */
import { conditionsOf, couponTabs, tabOf, type O2oFilterParams } from './couponTabs'
import { couponListPath, couponPath } from '../paths'
import { verifyCouponPreCheck, type O2oOrderRecord } from '@/api/coupons'
import type { Tab } from '@/components/list/listRecord'
import { useListPage } from '@/components/list/useListPage'
import type { Column } from '@/components/record/DataTable.vue'
import { t } from '@/locale'
import { confirm } from '@/shell/message'
import { openPage, relaunch } from '@/shell/pages'
import { scanCodeWithHint } from '@/shell/scanner'
import { mayOpen } from '@/signin/rights'
import { showTime } from '@/utils/showTime'
import { useDict } from '@/utils/useDict'
import { useSubmit } from '@/utils/useSubmit'
import { gotNoAnswer } from '@/utils/useWrite'

/**
 * A function, so that the starting filter and the reset target are separate objects and a change
 * to one can't alter the other.
 */
const usualFilter = (): O2oFilterParams => ({ orderSource: [], orderTime: { months: 3 } })

/**
 * Called without a tab, it gives the pending tab's columns, through the fallback in `tabOf`.
 */
function columnsOf(value?: Tab): Column<O2oOrderRecord>[] {
  const { time, quantity } = tabOf(value)
  const title = (name: string) => `orderList.headers.${name}`
  // Only the verified tab, value 10, shows these two, placed between the order's source and its
  // time.
  const ofVerified: Column<O2oOrderRecord>[] = [
    { label: title('verifyProduct'), field: 'model', width: '7em' },
    { label: title('verifyPrice'), field: 'price', as: 'money' },
  ]
  return [
    { label: title('orderNo'), field: 'outOrderNo' },
    { label: title('orderSource'), field: 'channel', dict: 'channel' },
    ...(value === 10 ? ofVerified : []),
    { label: title(time[0]), value: order => showTime(order[time[1]], 'YYYY.MM.DD'), as: 'code' },
    { label: title(quantity[0]), field: 'quantity', value: order => order[quantity[1]] },
  ]
}

/** The tab and filter to restore after the user has switched to another store. */
let carried: { tab?: Tab; filter: O2oFilterParams; keyword?: string } | undefined

export function useCouponList() {
  const start = carried
  // Cleared as soon as it is read, so the state is restored once and a later visit starts with the
  // usual filter.
  carried = undefined
  const dict = useDict(['channel'])

  const orders = useListPage({
    search: { keyword: 'orderList.searchPlaceholder' },
    searchOn: 'typing',
    tabs: couponTabs.map(({ value, label }) => ({ value, label })),
    firstTab: start?.tab,
    filter: start?.filter ?? usualFilter(),
    // The title of the period follows the tab's time column, but the condition is on `createTime`
    // in all tabs.
    sections: tab => [
      {
        key: 'orderSource',
        title: t('filterPopup.orderSource'),
        options: dict.options('channel'),
        multiple: true,
      },
      {
        key: 'orderTime',
        title: t(`filterPopup.${tabOf(tab).time[0]}`),
        type: 'period',
        min: '2025-01-01',
        untilToday: true,
        lateStart: true,
        oneDay: 'refused',
      },
    ],
    sheet: { resetTo: usualFilter(), resetApplies: true },
    size: 20,
    load(page, { words, tab, filter }) {
      const shown = tabOf(tab)
      // The tab's sorting is spread after the page values, so it wins if both name the same field.
      return shown.fetch({ ...page, ...shown.sort, items: conditionsOf(shown, filter, words.keyword) })
    },
    // A total of 0 becomes undefined, so the tab gets no count instead of a zero.
    counts: (reply, tab) => ({ [tab]: reply.data?.total || undefined }),
    renew: true,
    columns: columnsOf,
    tight: true,
    // `orders` is used inside its own initializer; the explicit return type keeps TypeScript from
    // inferring its type in a circle.
    open: ({ orderNo }): unknown => openPage(couponPath, { orderNo, tabFrom: orders.tab }),
  })
  // Unlike the tab and filter, the keyword isn't an option of the list, so it is put into the
  // search field and searched for explicitly.
  if (start?.keyword) {
    orders.typed.keyword = start.keyword
    void orders.search()
  }

  /**
   * Restarts the app, because all open pages belong to the previous store. It opens this list again if the account has
   * it.
   */
  function restart() {
    // The account may lack the right to this list in the new store; then the home page opens and
    // nothing is carried over.
    if (!mayOpen(couponListPath)) return relaunch('/pages/index')
    // Has to be set before the relaunch, since the new page reads it while it is being set up.
    // `words` holds the keyword that `load` queries with, as opposed to the text in `typed`.
    carried = { tab: orders.tab, filter: orders.filter, keyword: orders.words.keyword }
    return relaunch(couponListPath)
  }

  const scan = useSubmit(async () => {
    // Each round scans one code. An empty or blank result ends the loop; a rejected coupon leads
    // to a message and, once that is confirmed, to the next scan.
    for (let couponCode; (couponCode = (await scanCodeWithHint(t('app.couponHint'))).trim());) {
      const { data, msg } = await preCheck(couponCode)
      // Only a literal true counts as accepted; any other value shows the reply's message, or a
      // general one if it has none.
      if (data === true) return void (await openPage(couponPath, { couponCode, tabFrom: orders.tab }))
      await confirm(msg || t('orderDetail.messages.couponVerifyFailed'), {
        icon: 'warning',
        cancelText: t('orderList.toast.return'),
        confirmText: t('orderList.toast.continueVerify'),
      })
    }
  })

  return { orders, scan, restart }
}

/**
 * Checks the coupon, and retries after a network failure, so that the customer does not have to show the code again.
 */
async function preCheck(couponCode: string): ReturnType<typeof verifyCouponPreCheck> {
  try {
    // The `await` matters: without it, a rejected request would bypass the catch block below.
    return await verifyCouponPreCheck({ couponCode, vehicleSn: '' })
  } catch (error) {
    // An error that did come with an answer goes to the caller, since repeating the request is
    // meant for a lost connection.
    if (!gotNoAnswer(error)) throw error
    await confirm(error.claim().message, { confirmText: t('app.retry') })
    // Calls itself, so a further network failure asks again, and the caller gets the reply of the
    // attempt that succeeded.
    return preCheck(couponCode)
  }
}
