import { chromium, type Browser, type BrowserContextOptions, type Page } from 'playwright-core'
import { afterAll, beforeAll, inject } from 'vitest'
import { findBrowser } from '../scripts/browser.mjs'

let browser: Browser
beforeAll(async () => {
  browser = await chromium.launch({ executablePath: findBrowser() })
})
afterAll(() => browser.close())

export const password = 'zentrik2026'

/** A phone of its own: nothing is shared with another one but the backend. */
export async function takePhone(options: BrowserContextOptions = {}): Promise<Page> {
  const context = await browser.newContext({
    baseURL: inject('address'),
    viewport: { width: 390, height: 844 },
    isMobile: true,
    hasTouch: true,
    locale: 'zh-CN',
    reducedMotion: 'reduce',
    ...options,
  })
  context.setDefaultTimeout(15_000)
  return context.newPage()
}

/** The page that the user sees: covered ones stay in the document. */
export const top = (page: Page) => page.locator('.page-host:not([inert])').last()

export async function signIn(account: string, page?: Page): Promise<Page> {
  const phone = page ?? (await takePhone())
  await phone.goto('/pages/login/user-code')
  await top(phone).getByPlaceholder('请输入账号').fill(account)
  await top(phone).getByPlaceholder('请输入密码').fill(password)
  await top(phone).getByRole('button', { name: '登录', exact: true }).click()
  await phone.waitForURL('**/pages/index')
  return phone
}
