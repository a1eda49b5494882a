import { median, report, signIn, takePhone, typeQuantity } from '../phone.mjs'

/** The time from a tap on the step indicator until the step is visible. */
const timeStep = (page, at) =>
  page.evaluate(async at => {
    const start = performance.now()
    document.querySelectorAll('.page-host:not([inert]) nav .step')[at].click()
    await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
    return performance.now() - start
  }, at)

/** A prospect with four pictures. Without a resource type, it has all eleven business fields. */
export async function prospects() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'maker')
  await page.route('**/customerresourcepool/detail?*', async route => {
    const reply = await (await route.fetch()).json()
    await route.fulfill({ json: { ...reply, data: { ...reply.data, resourceType: '' } } })
  })
  await page.goto('/pages/customer-management/resource-pool/detail/index?id=6005')
  await top().getByText('授权销售业务').waitFor()
  const times = []
  for (const at of [1, 2, 3, 4, 5, 1]) {
    await page.waitForTimeout(1200)
    times.push(await timeStep(page, at))
  }
  report('prospect: another step is shown (median)', `${Math.round(median(times))} ms`, '100 ms')
  report('prospect: another step is shown (slowest)', `${Math.round(Math.max(...times))} ms`, '100 ms')
  await typeQuantity(page, top().getByLabel('门店面积'), 'step 2 of a prospect')
}
