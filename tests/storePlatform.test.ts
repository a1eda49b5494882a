import type { Frame } from 'playwright-core'
import { expect, test, vi } from 'vitest'
import { answer, chooseFiles, scan, signIn, takePhone, top } from './phone'
import { ask, at, bridge, entry, hosted, openEntry, picture, sample } from './steps/openStorePlatform'
import { holdCall, loseCall } from './network'

const eventually = <T>(look: () => T | Promise<T>) => vi.waitFor(look, { timeout: 15_000 })

test('a store scans the link and is greeted by name; signed out, the platform learns of nobody', async () => {
  const phone = await signIn('store')
  await top(phone).getByRole('button', { name: '扫一扫' }).click()
  await scan(phone, at(phone, entry))
  await (await hosted(phone)).getByText('你好，王海涛').waitFor()
  expect(await top(phone).locator('iframe').boundingBox()).toEqual({ x: 0, y: 0, width: 390, height: 844 })

  const stranger = await takePhone()
  await stranger.goto('/pages/webviewPage/index')
  expect((await ask(await hosted(stranger), 'getStoreUserInfo')).result).toBe('y3DdwloqIEW0wTCEQYqauw==')

  await stranger.goto(bridge('javascript:alert(1)'))
  await top(stranger).getByText('无法打开链接，请稍后重试').waitFor()
  expect(await stranger.locator('iframe').count()).toBe(0)
})

test('what is refused, missing or lost gets its reply, and the next request works', async () => {
  const { phone, frame } = await openEntry()
  const told = (text: string | RegExp, action: string) =>
    Promise.all([ask(frame, action), phone.getByText(text).waitFor()]).then(([reply]) => reply)
  expect((await told(/麦克风/, 'recordAudio')).error).toMatch(/^录音开始失败: /)
  expect((await ask(frame, 'recordAudioStop')).error).toBe('录音停止失败: 录音未开始')
  expect((await told(/位置/, 'getLocation')).error).toEqual({
    errMsg: expect.stringContaining('getLocation:fail'),
  })
  expect((await ask(frame, 'saveMedia', { url: at(phone, '/api/sample/none') })).error).toBe(
    '下载失败，状态码：404',
  )
  expect((await ask(frame, 'share', { scene: 'WXSceneSession' })).error).toBe('缺少分享参数')
  expect((await ask(frame, 'playAudio')).error).toBe('缺少 tempFilePath 参数')
  for (const action of ['playVideo', 'playAudio', 'openPPT', 'nav2NewUrl', 'downloadFile'])
    expect((await ask(frame, action, { url: 'javascript:alert(1)' })).success).toBe(false)

  async function video(maxDuration: number) {
    const chooser = phone.waitForEvent('filechooser')
    const reply = ask(frame, 'getMedia', { maxDuration })
    await (await chooser).setFiles(sample('video.webm'))
    return (await reply).result
  }
  const [tooLong] = await Promise.all([video(1), phone.getByText('视频不能超过 1 秒').waitFor()])
  expect(tooLong).toBe('选择视频失败')
  const upload = { url: at(phone, '/api/file/video'), file: await video(0), name: '0', formData: {} }
  const send = async (token: string) =>
    (await ask(frame, 'directUpload', { ...upload, headers: { token } })).result
  expect(await send('wrong')).toBe('令牌无效')
  await loseCall(phone, '/api/file/video')
  expect(await send('sample-token')).toEqual({ errMsg: expect.stringContaining('directUpload:fail') })
  expect(await send('sample-token')).toMatchObject({ code: 200 })

  await chooseFiles(phone, picture, () => frame.getByText('选择附件').click())
  await phone.getByText('选择成功: default.png').waitFor()
})

test('a chooser that is asked for long after the last tap opens from a button', async () => {
  const { phone, frame } = await openEntry()
  await frame.getByText('你好').waitFor()
  // Every action of the test driver in a page counts as a tap, so it only listens until the request has arrived.
  const arrived = phone.waitForEvent('console', line => line.text() === 'arrived')
  const reply = frame.evaluate(async () => {
    await new Promise(resolve => setTimeout(resolve, 6000))
    const photo = window.ask('takePhoto')
    await window.ask('getNetworkStatus')
    console.log('arrived')
    return photo
  })
  await arrived
  await chooseFiles(phone, picture, () => phone.getByRole('button', { name: '拍照' }).click())
  expect((await reply).success).toBe(true)
})

test('a foreign site gets no reply and has no effect, however it came into the frame', async () => {
  const { phone, frame } = await openEntry()
  const foreign = at(phone, entry, 'other')
  async function expectIgnored(site: Frame) {
    await site.waitForFunction(() => 'ask' in window)
    // The app receives every message in order. After it has passed on one of ours, an earlier reply would have arrived.
    await phone.evaluate(() =>
      addEventListener('message', ({ data, source }) => {
        if (data === 'ping') setTimeout(() => (source as Window).postMessage('pong', '*'), 300)
      }),
    )
    const heard = await site.evaluate(
      () =>
        new Promise(resolve => {
          addEventListener('message', ({ data }) => resolve(data))
          const data = { type: 'H5', action: 'showDataUsage', params: {}, requestId: '1' }
          window.top!.postMessage({ data }, '*')
          window.top!.postMessage('ping', '*')
        }),
    )
    expect(heard).toBe('pong')
    expect(await phone.getByText('流量提醒').count()).toBe(0)
  }
  const framed = (url: string) =>
    eventually(
      () => phone.frames().findLast(one => one.url() === url) ?? Promise.reject(new Error(`no ${url}`)),
    )

  // a frame inside the platform's page, where even the platform itself is ignored
  for (const src of [`${foreign}?inside`, at(phone, `${entry}?inside`)]) {
    await frame.evaluate(
      src => document.body.append(Object.assign(document.createElement('iframe'), { src })),
      src,
    )
    await expectIgnored(await framed(src))
  }

  await ask(frame, 'nav2NewUrl', { url: `${foreign}?above`, showTitleBar: true })
  await expectIgnored(await framed(`${foreign}?above`))
  await top(phone).getByRole('button', { name: '返回' }).click()

  // follows a link while a reply is still pending
  const release = await holdCall(phone, 'slides.pptx')
  await frame.evaluate(url => void window.ask('downloadFile', { url }), at(phone, '/api/sample/slides.pptx'))
  await frame.getByText('外部网站').click()
  await frame.waitForURL(foreign)
  await frame.evaluate(
    () => ((window.heard = []), addEventListener('message', ({ data }) => window.heard.push(data))),
  )
  await Promise.all([phone.waitForEvent('download'), release()])
  await expectIgnored(frame)
  expect(await frame.evaluate(() => window.heard.filter(data => typeof data !== 'string'))).toEqual([])

  await phone.goto(bridge(foreign))
  await expectIgnored(await hosted(phone))
})

test('after a page whose frame has navigated, back goes on from the page below', async () => {
  const { phone, frame } = await openEntry()
  await frame.getByText('在新页面打开课程').click()
  for (const number of [1, 2, 3]) await (await hosted(phone, `第 ${number} 课`)).getByText('下一课').click()
  await (await hosted(phone, '第 4 课')).getByText('关闭').click()
  await phone.waitForURL(url => !url.search)
  await phone.evaluate(() => history.back())
  await phone.waitForURL('**/pages/index')
})

test('a hosted page goes back after a popup, and shares its files with the page that it opens', async () => {
  const { phone, frame } = await openEntry()
  await frame.evaluate(() => (location.hash = 'lesson'))
  await ask(frame, 'showDataUsage')
  await answer(phone, '流量提醒')
  await frame.evaluate(() => history.back())
  await frame.waitForURL(url => !url.hash)

  const chooser = phone.waitForEvent('filechooser')
  const reply = ask(frame, 'getMedia', { maxDuration: '20' })
  await (await chooser).setFiles(sample('video.webm'))
  const file = (await reply).result
  await ask(frame, 'nav2NewUrl', { url: at(phone, entry) })
  const next = await hosted(phone)
  const upload = {
    url: at(phone, '/api/file/video'),
    name: '0',
    formData: {},
    headers: { token: 'sample-token' },
  }
  expect((await ask(next, 'directUpload', { ...upload, file })).result).toMatchObject({ code: 200 })
  await ask(frame, 'directUpload', { ...upload, file, headers: {} })
  await phone.getByText('上传失败').waitFor()
})

test('the web viewer names a foreign site, which cannot navigate the app and gets a code only with consent', async () => {
  const phone = await signIn('store')
  const url = at(phone, entry, 'other')
  const { host } = new URL(url)
  const viewer = `/pages/common/webview/index?title=官方通知&url=${encodeURIComponent(url)}`
  await phone.goto(viewer)
  const site = await hosted(phone)
  expect(await top(phone).locator('header').innerText()).toMatch(new RegExp(`官方通知\\s+${host}`))
  await site.getByRole('heading').click()
  await expect(site.evaluate(() => void (window.top!.location = 'http://other.localhost/'))).rejects.toThrow()

  const askForScan = () => site.evaluate(() => parent.postMessage({ type: 'scan' }, '*'))
  const question = phone.getByRole('dialog').filter({ hasText: `${host} 申请使用扫一扫` })
  await site.evaluate(
    () => ((window.heard = []), addEventListener('message', ({ data }) => window.heard.push(data))),
  )
  await askForScan()
  await question.getByRole('button', { name: '取消' }).click()
  await question.waitFor({ state: 'hidden' })
  expect(await phone.locator('video').count()).toBe(0)
  await askForScan()
  await question.getByRole('button', { name: '确' }).click()
  await scan(phone, 'STORE-0571')
  await site.waitForFunction(() => window.heard.length)
  expect(await site.evaluate(() => window.heard)).toEqual([{ type: 'scanResult', data: 'STORE-0571' }])
})

test('a page on the app’s origin that is named like a PDF cannot lead the app to a foreign site', async () => {
  const phone = await signIn('store')
  const foreign = 'https://foreign.example/'
  const pages = {
    '**/oss/upload/notice.pdf': `<meta http-equiv="refresh" content="0;url=${foreign}">`,
    [foreign]: '<h1>Sign in</h1><script>window.x_sun = null</script>',
  }
  for (const [address, body] of Object.entries(pages))
    await phone.route(address, route => route.fulfill({ contentType: 'text/html', body }))

  for (const page of ['webviewPage', 'common/webview']) {
    await phone.goto(`/pages/${page}/index?url=${encodeURIComponent('/oss/upload/notice.pdf')}`)
    const site = await hosted(phone, 'Sign in')
    await site.getByRole('heading').click()
    await expect(site.evaluate(url => void (window.top!.location = url), foreign)).rejects.toThrow(
      /permission/,
    )
  }
})
