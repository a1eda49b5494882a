// Checks that apply to every page.
import { readdirSync } from 'node:fs'
import type { Page, Request } from 'playwright-core'
import { top } from './phone'

const namespaces = readdirSync('src/locale/zh-CN').map(file => file.replace('.json', ''))
const leak = new RegExp(
  `(?<![a-z])(null|undefined|NaN)(?![a-z])|Invalid Date|\\[object |(?<![\\w./@-])(${namespaces.join('|')})\\.[a-zA-Z]\\w*`,
)

/** Calls that may fail without a message, by the end of their path. With a page, only on that page. */
const quiet: [call: string, page?: string][] = [
  // badges, and the check for an update
  ['/message/statistic'],
  ['/cartCount'],
  ['/versionInfo'],
  // the user and their apps are still known from last time
  ['/vexor-system/user/info'],
  ['/home/index/config/detail'],
  // only a further source of the phone number
  ['/getCurrentUserProfile', '/pages/clock/index'],
]

/**
 * Runs in the browser. Records all messages, because a toast may have disappeared before a busy machine checks the
 * screen.
 */
function keepMessages() {
  const said = new Set<string>()
  Object.assign(window, { said })
  new MutationObserver(() => {
    for (const message of document.querySelectorAll('.van-toast:not(.van-toast--loading), .van-dialog'))
      if (message.checkVisibility() && message.textContent) said.add(message.textContent)
  }).observe(document, { subtree: true, childList: true, characterData: true, attributeFilter: ['style'] })
}

/** Runs in the browser: the texts on the screen and the errors in them. */
function readScreen(page: HTMLElement) {
  const all = <Found extends HTMLElement>(selector: string, within = page) =>
    [...within.querySelectorAll<Found>(selector)].filter(element => element.checkVisibility())
  const said = [...(window as unknown as { said: Set<string> }).said]
  const body = all('.app-page > .scroller')[0] ?? page
  const frames = [document.documentElement, page, ...all('.app-page, .app-page > *')]
  return {
    path: page.dataset.page,
    words: [
      page.innerText,
      ...said,
      ...all<HTMLInputElement>('input, textarea').flatMap(input => [input.value, input.placeholder]),
      ...all('[aria-label]').map(element => element.ariaLabel),
    ].join('\n'),
    blank: !body.innerText.trim() && !all('img, svg, iframe, canvas, input', body).length,
    loading: all('.loading-shape').length > 0,
    width: Math.max(...frames.map(frame => frame.scrollWidth)),
    complains: said.length > 0 || all('[role=alert]').length > 0 || /加载失败|重试/.test(page.innerText),
  }
}

/**
 * Watches a phone. Call it before the first page opens. The returned function lists the errors on the screen and all
 * failures since its last call.
 */
export async function inspect(phone: Page) {
  const underWay = new Set<Request>()
  const exceptions: string[] = []
  const failedCalls: string[] = []
  let started = 0
  await phone.addInitScript(keepMessages)
  phone
    .on('request', request => {
      if (request.isNavigationRequest() && request.frame() === phone.mainFrame()) underWay.clear()
      if (!['fetch', 'xhr', 'script', 'stylesheet'].includes(request.resourceType())) return
      underWay.add(request)
      started++
    })
    .on('response', response => {
      // the browser never finishes a reply whose body is not read
      if (response.status() >= 400 && underWay.delete(response.request()))
        failedCalls.push(new URL(response.url()).pathname)
    })
    .on('requestfinished', request => underWay.delete(request))
    .on('requestfailed', request => underWay.delete(request))
    .on('pageerror', error => exceptions.push(error.message))
    .on('console', message => {
      // Vue's error handler reports here; the browser's own messages about failed requests have no arguments
      if (message.type() === 'error' && message.args().length) exceptions.push(message.text())
    })

  /** Waits until no call is running and none has followed. */
  async function settle() {
    await top(phone).waitFor()
    const deadline = Date.now() + 15_000
    for (let before = -1; (before !== started || underWay.size) && Date.now() < deadline;) {
      before = underWay.size ? -1 : started
      await phone.evaluate(() => new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve, 30))))
    }
  }

  async function look() {
    await settle()
    const { path, words, blank, loading, width, complains } = await top(phone).evaluate(readScreen)
    const leaked = words.split('\n').find(line => leak.test(line))
    const failed = failedCalls.find(
      call => !quiet.some(([end, page = path]) => call.endsWith(end) && page === path),
    )
    return [
      leaked && `shows "${leaked.trim()}"`,
      loading ? 'never ends loading' : blank && 'is blank',
      width > phone.viewportSize()!.width && `is ${width} px wide`,
      failed && !complains && `says nothing of the failed ${failed}`,
    ].flatMap(fault => (fault ? `${path} ${fault}` : []))
  }

  return async function faults() {
    // an error counts only if it stays: a busy machine may not have drawn the page yet
    const deadline = Date.now() + 4000
    let found = await look()
    while (found.length && !exceptions.length && Date.now() < deadline) found = await look()
    const path = await top(phone).getAttribute('data-page')
    const thrown = exceptions.splice(0).map(text => `${path} throws ${text.split('\n')[0]}`)
    failedCalls.length = 0
    await phone.evaluate(() => (window as unknown as { said: Set<string> }).said.clear())
    return [...thrown, ...found]
  }
}
