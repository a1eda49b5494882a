/*
 * Opens a customer from the list six times and times its first tab, then two further tabs, once
 * when they may still have to load and once when they are loaded.
 */
import { median, report, signIn, takePhone, timeUntil } from '../phone.mjs'

/** A customer with 12 headers and 15 addresses. */
export async function customerProfile() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'maker')
  await page.goto('/pages/customer-management/customer-profile/list/index')
  const name = '杭州远途车辆服务有限公司'
  const toTab = title => timeUntil(page, '[role=tab]', title, `[aria-label="${title}"] article`)
  const [opening, switching] = [[], []]
  for (let run = 0; run < 6; run++) {
    await top().getByText(name).waitFor()
    await page.waitForTimeout(1500)
    opening.push(await timeUntil(page, '*', name, '.form-row', 'customerbasicinfo/detail'))
    // The first pass only loads the two tabs; the times of the second count, two a run and twelve
    // in all.
    for (const isLoaded of [false, true])
      for (const title of ['抬头', '送货仓库地址信息']) {
        await page.waitForTimeout(600)
        const time = await toTab(title)
        if (isLoaded) switching.push(time)
      }
    await page.goBack()
  }
  report(
    'customer profile: first tab, beyond the backend',
    `${Math.round(median(opening.slice(1)))} ms`,
    '400 ms',
  )
  report('customer profile: a loaded tab comes to the front', `${Math.round(median(switching))} ms`, '100 ms')
  await page.context().close()
}
