/*
 * Plays a store user whose app hosts web pages in frames, and checks the replies those pages get
 * when they ask for the camera, microphone, scanner, files or location. A film with a QR code is
 * made before the first test, because the scanner test reads its text back. Three tests share
 * openTestPage, which records alerts, replies and uploads; replies form a queue, so a test has to
 * read them in the order they arrive. The last test stacks two hosted pages and follows how they
 * record, close and go back.
 */
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, describe, expect, test } from 'vitest'
import { prepareZXingModule, writeBarcode } from 'zxing-wasm/writer'
import { chooseFiles, fakeDevices, signIn, takePhone, top } from './phone'
import { ask, at, bridge, entry, hosted, openEntry, picture, sample } from './steps/openStorePlatform'

/** A Y4M film with one picture: a QR code on a white ground. */
async function filmOf(text: string) {
  const wasmBinary = new Uint8Array(readFileSync('node_modules/zxing-wasm/dist/writer/zxing_writer.wasm'))
    .buffer
  // This has to come before writeBarcode, which would otherwise have to find and load the binary
  // by itself.
  prepareZXingModule({ overrides: { wasmBinary } })
  const { symbol } = await writeBarcode(text, { format: 'QRCode' })
  const [width, height, scale] = [640, 480, 4]
  // One brightness byte per pixel, row by row; each module becomes a square of 4 by 4 pixels. The
  // symbol's centre falls on column 320 and row 160, so with a symbol 21 modules wide, column 320
  // gives floor(0 + 10.5) = 10, the middle module.
  const light = Buffer.alloc(width * height).map((_, place) => {
    const x = Math.floor(((place % width) - width / 2) / scale + symbol.width / 2)
    const y = Math.floor((Math.floor(place / width) - height / 3) / scale + symbol.height / 2)
    // Only x needs a range check: an x outside would land in a neighbouring row of symbol.data. A
    // y outside gives an index below 0 or past the end, so the lookup is undefined and the pixel
    // turns white.
    return x >= 0 && x < symbol.width ? (symbol.data[y * symbol.width + x] ?? 255) : 255
  })
  const head = `YUV4MPEG2 W${width} H${height} F10:1 Ip A1:1 C420jpeg\nFRAME\n`
  // The 4:2:0 format stores two colour planes after the light, each a quarter of its size, so
  // 307,200 light bytes are followed by 153,600; the value 128 in them means no colour.
  return Buffer.concat([Buffer.from(head), light, Buffer.alloc((width * height) / 2, 128)])
}

const folder = mkdtempSync(join(tmpdir(), 'zentrik-'))
writeFileSync(join(folder, 'code.y4m'), await filmOf('STORE-0571'))
fakeDevices({ sound: sample('sound.wav'), film: join(folder, 'code.y4m') })
afterAll(() => rmSync(folder, { recursive: true }))

describe('the test page', () => {
  // Whatever listens is in place before the page can act: the dialog handler and the fetch
  // recorder come before goto, and x_sun is wrapped before the first tap.
  async function openTestPage() {
    const permissions = ['geolocation']
    const geolocation = { latitude: 30.27, longitude: 120.15, accuracy: 12 }
    const phone = await signIn('store', await takePhone({ permissions, geolocation }))
    const alerts: string[] = []
    // Once a dialog listener exists, Playwright leaves the page blocked until the dialog is
    // answered, so each one is accepted after its text is kept.
    phone.on('dialog', dialog => (alerts.push(dialog.message()), dialog.accept()))
    // the test driver cannot see the files in a form, so this records the app's own call
    await phone.addInitScript(() => {
      const { fetch } = window
      // Each upload replaces the one before, so uploaded() has to be read before the next.
      // phone.evaluate looks for the variable in the top page, so an upload made inside the frame
      // would not be found there.
      window.fetch = (address, init) => {
        if (init?.body instanceof FormData) Object.assign(window, { uploaded: init.body.get('0') })
        return fetch(address, init)
      }
    })
    await phone.goto(bridge(at(phone, '/hybrid/html/index.html')))
    const frame = await hosted(phone, 'WebView 调用原生能力示例')
    await frame.evaluate(() => {
      const { x_sun } = window
      window.heard = []
      // The page's own handler runs first, so a reply in the queue has already passed through it.
      window.x_sun = reply => (x_sun(reply), window.heard.push(reply))
    })
    const tap = (id: string) => frame.locator(`#${id}`).click()
    /** The next reply. It has to belong to this action. */
    async function reply(action: string) {
      // shift() gives undefined on an empty queue, which keeps the wait going; a reply ends it and
      // is removed at once. A reply that a test leaves unread comes out at the next call, and
      // fails there if its action differs.
      const next = await (await frame.waitForFunction(() => window.heard.shift())).jsonValue()
      expect(next).toMatchObject({ action, success: true })
      return next!.result as Record<string, unknown>
    }
    const uploaded = async () =>
      Buffer.from(
        await phone.evaluate<number[]>('uploaded.arrayBuffer().then(bytes => [...new Uint8Array(bytes)])'),
      )
    return { phone, frame, alerts, tap, reply, uploaded }
  }

  test('takes pictures and videos, and uploads or plays them', async () => {
    const { phone, frame, alerts, tap, reply, uploaded } = await openTestPage()
    expect(await frame.getByRole('button').count()).toBe(25)
    await chooseFiles(phone, picture, () => tap('btnTakePhoto'))
    expect((await reply('takePhoto')).base64).toBe(readFileSync(picture, 'base64'))

    await chooseFiles(phone, picture, () => tap('btnChooseImage'))
    const { base64List } = await reply('chooseImage')
    const drawn = await frame.locator('#imageContainer img').evaluate(async (image: HTMLImageElement) => {
      await image.decode()
      return [...new Uint8Array(await (await fetch(image.src)).arrayBuffer())]
    })
    expect(base64List).toEqual([Buffer.from(drawn).toString('base64')])

    // SameSite None and Secure would let the browser send this cookie to another site if the
    // upload asked for credentials, so the header check below has something to catch.
    const cookie = { name: 'session', value: '1', domain: 'stores.localhost', path: '/', secure: true }
    await phone.context().addCookies([{ ...cookie, sameSite: 'None' }])
    const video = readFileSync(sample('video.webm'))
    for (const [id, action] of [
      ['btnRecordVideo', 'recordVideo'],
      ['btnGetMedia', 'getMedia'],
    ] as const) {
      // The wait starts before the tap so that the request cannot slip past, and asking for POST
      // leaves out a preflight OPTIONS call to the same address.
      const sent = phone.waitForRequest(
        request => request.method() === 'POST' && request.url().includes('/api/file/'),
      )
      await chooseFiles(phone, sample('video.webm'), () => tap(id))
      await reply(action)
      expect(await reply('directUpload')).toEqual({
        code: 200,
        data: { name: 'video.webm', size: video.length },
      })
      expect(await uploaded()).toEqual(video)
      const headers = Object.keys(await (await sent).allHeaders())
      expect(headers.filter(name => /token|auth|cookie/.test(name))).toEqual(['token'])
    }
    expect(alerts.at(-1)).toContain('上传接口返回的内容：{"code":200')

    for (const [id, action] of [
      ['btnRecordVideo1', 'recordVideo'],
      ['btnGetMedia1', 'getMedia'],
      ['btnOpenMedia'],
    ] as const) {
      if (action) await chooseFiles(phone, sample('video.webm'), () => tap(id)).then(() => reply(action))
      else await tap(id)
      await reply('playVideo')
      // a video only closes by itself when it has been played to its end
      await phone.locator('video').waitFor({ state: 'detached' })
    }
  })

  test('records an mp3 of what the microphone hears, and chooses and plays sounds', async () => {
    const { phone, tap, reply, uploaded } = await openTestPage()
    await chooseFiles(phone, sample('sound.wav'), () => tap('btnGetAudio'))
    await reply('getAudio')
    await tap('btnUpload')
    await reply('directUpload')
    expect(await uploaded()).toEqual(readFileSync(sample('sound.wav')))

    await tap('btnRecordAudio')
    expect(await reply('recordAudio')).toEqual({ success: true, message: '录音已开始' })
    await phone.waitForTimeout(3000) // the length of the recording
    await tap('btnRecordAudioStop')
    const { duration, fileSize } = await reply('recordAudioStop')
    expect(await reply('directUpload')).toMatchObject({ data: { size: fileSize } })
    // The masks drop bits that may differ between valid frames: the checksum bit in the second
    // byte, and the padding and private bits in the third. So FB passes as FA, and B2 as B0.
    const mp3 = await uploaded()
    // the start of a frame: MPEG-1 layer III, 192 kbit/s, 44100 Hz
    expect([mp3[0], mp3[1]! & 0xfe, mp3[2]! & 0xfc]).toEqual([0xff, 0xfa, 0xb0])
    const sound = await phone.evaluate(
      async bytes => {
        const decoded = await new OfflineAudioContext(1, 1, 44_100).decodeAudioData(
          new Uint8Array(bytes).buffer,
        )
        return { seconds: decoded.duration, audible: decoded.getChannelData(0).some(value => value > 0.02) }
      },
      [...mp3],
    )
    expect(sound.audible).toBe(true)
    // duration is in milliseconds and may be off by less than 40 percent: for 3000, a decoded 3.6
    // s gives 0.2 and passes, and 4.5 s gives 0.5 and fails.
    expect(Math.abs((sound.seconds * 1000) / Number(duration) - 1)).toBeLessThan(0.4)

    // Patching the prototype also catches players that are not in the document. The listener is
    // added before the real play() runs, so its event cannot be missed, and a plain function is
    // needed to receive the element as this.
    await phone.evaluate(() => {
      const { play } = HTMLMediaElement.prototype
      HTMLMediaElement.prototype.play = function () {
        this.addEventListener('playing', () => console.log(`playing ${this.src}`))
        return play.call(this)
      }
    })
    const playing = (text: string) =>
      phone.waitForEvent('console', line => line.text().startsWith(`playing ${text}`))
    await tap('btnRecordAudio')
    await reply('recordAudio')
    await phone.waitForTimeout(500) // the length of the recording
    await Promise.all([playing('blob:'), tap('btnRecordAudioStop1')])
    await reply('recordAudioStop')
    await reply('playAudio')
    await Promise.all([playing(at(phone, '/api/sample/sound.wav')), tap('btnOpenAudio')])
  })

  test('saves files, and uses the scanner, the location and the rest of the phone', async () => {
    const { phone, alerts, tap, reply } = await openTestPage()
    await tap('btnGetStoreUserInfo')
    await reply('getStoreUserInfo')
    expect(alerts).toEqual(['子页面向壳发生请求', expect.stringContaining('"access_token":')])
    expect(JSON.parse(alerts[1]!).user_name).toBe('王海涛')

    const [saved] = await Promise.all([phone.waitForEvent('download'), tap('btnSaveMedia')])
    expect(readFileSync(await saved.path(), 'utf8')).toMatch(/^<svg/)
    await reply('saveMedia')
    const [kept] = await Promise.all([phone.waitForEvent('download'), tap('btnDownloadFile')])
    expect(kept.suggestedFilename()).toBe('slides.pptx')
    expect(readFileSync(await kept.path())).toEqual(readFileSync(sample('slides.pptx')))
    expect((await reply('downloadFile')).savedFilePath).toMatch(/^blob:/)
    // Listening on the context rather than the page also catches a navigation in a new tab.
    await Promise.all([
      phone
        .context()
        .waitForEvent('request', call => call.isNavigationRequest() && call.url().endsWith('slides.pptx')),
      tap('btnOpenPPT'),
    ])
    await reply('openPPT')

    await tap('btnGetLocation')
    expect(await reply('getLocation')).toEqual({ latitude: 30.27, longitude: 120.15, accuracy: 12 })
    await tap('btnScanCode')
    expect(await reply('scanCode')).toEqual({ result: 'STORE-0571' })
    await tap('btnGetNetworkStatus')
    expect((await reply('getNetworkStatus')).networkType).toMatch(/^(wifi|ethernet|[234]g)$/)
    // The system's share sheet is outside the page's reach, so this replacement keeps the data and
    // resolves, which lets the share succeed.
    await phone.evaluate(() => void (navigator.share = async data => void (window.shared = data!)))
    await tap('btnShare')
    await reply('share')
    expect(await phone.evaluate(() => window.shared)).toEqual({
      url: at(phone, entry),
      title: '分享标题',
      text: '分享摘要',
    })
    await Promise.all([phone.getByText('这是消息提醒').waitFor(), tap('btnShowMsg')])
    await reply('showMessage')
    await tap('btnShowDataUsage')
    await reply('showDataUsage')
    await phone
      .getByRole('dialog')
      .filter({ hasText: '当前使用的是移动数据流量，注意流量消耗。' })
      .getByRole('button')
      .click()

    await phone.route('https://www.baidu.com/', route => route.fulfill({ body: 'search' }))
    await tap('btnNav2NewUrl')
    await top(phone).getByRole('button', { name: 'www.baidu.com 在浏览器中打开' }).waitFor()
    await top(phone).getByRole('button', { name: '返回' }).click()
    await tap('btnExitWebview')
    await phone.waitForURL('**/pages/index')
  })
})

test('pages on top of each other answer their own frames, and close in one step wherever these have gone', async () => {
  const { phone, frame: below } = await openEntry()
  await phone.evaluate(() => {
    // bind keeps the receiver that the browser's method insists on. Each opened stream replaces
    // window.tracks, so it holds the tracks of the latest one, and it is set before the caller
    // gets the stream.
    const open = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices)
    navigator.mediaDevices.getUserMedia = wanted =>
      open(wanted).then(stream => ((window.tracks = stream.getTracks()), stream))
  })
  // Leaves the frame two navigations deep, so that closing it in one step differs from going back
  // through its lessons.
  async function toLesson3() {
    await below.getByText('在新页面打开课程').click()
    for (const number of [1, 2]) await (await hosted(phone, `第 ${number} 课`)).getByText('下一课').click()
    return hosted(phone, '第 3 课')
  }
  const backBelow = () => phone.waitForURL(url => url.pathname + url.search === '/pages/webviewPage/index')

  const above = await toLesson3()
  expect((await top(phone).locator('iframe').boundingBox())!.y).toBe(30)
  expect((await ask(above, 'recordAudio')).success).toBe(true)
  // Recordings belong to a page: the upper one is recording, yet the lower one is told that
  // nothing was started.
  expect((await ask(below, 'recordAudioStop')).error).toBe('录音停止失败: 录音未开始')

  // the phone's back button closes the scanner, not the lesson below it
  const scanned = ask(above, 'scanCode')
  // Going back before the scanner has opened would act on the lesson instead.
  await top(phone).getByRole('heading', { name: '扫一扫' }).waitFor()
  await phone.evaluate(() => history.back())
  expect((await scanned).error).toEqual({ errMsg: 'scanCode:fail cancel' })
  expect(above.url()).toContain('/lesson/3')

  await top(phone).getByRole('button', { name: '返回' }).click()
  await backBelow()
  await phone.waitForFunction(() => window.tracks[0]!.readyState === 'ended')

  await (await toLesson3()).getByText('关闭').click()
  await backBelow()
  await below.getByText('你好，王海涛').waitFor()

  // a covered page that wants to close waits until it is on top
  const last = await toLesson3()
  // Success here only means that the wish to close was taken: the upper page still answers on the
  // next line, and one press of back then leaves both pages.
  expect((await ask(below, 'exitWebview')).success).toBe(true)
  expect((await ask(last, 'getNetworkStatus')).success).toBe(true)
  await top(phone).getByRole('button', { name: '返回' }).click()
  await phone.waitForURL('**/pages/index')
})
