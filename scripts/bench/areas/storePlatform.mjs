/*
 * Measures the bridge between the app and a page in an iframe: the time for a simple reply, the
 * smoothness while audio is recorded, and the time to stop the recording. Requests start inside
 * the iframe through timeOf, so the time covers the way there and back. Frames are watched in the
 * outer page.
 */
import { median, report, takePhone } from '../phone.mjs'

async function openPlatform() {
  const { page } = await takePhone()
  await page.goto('/pages/webviewPage/index')
  await page.frameLocator('iframe').getByText('未登录').waitFor()
  const timeOf = action =>
    page.frames()[1].evaluate(async action => {
      const start = performance.now()
      const { success, error } = await window.ask(action)
      // A refused request must not pass as a fast reply, so it ends the measurement with an error.
      if (!success) throw new Error(JSON.stringify(error))
      return Math.round(performance.now() - start)
    }, action)
  return { page, timeOf }
}

export async function bridgeReply() {
  const { page, timeOf } = await openPlatform()
  const times = []
  for (let run = 0; run < 21; run++) times.push(await timeOf('getNetworkStatus'))
  report('bridge: from a request to its reply, across origins', `${median(times)} ms`, '50 ms')
  await page.context().close()
}

export async function recording() {
  const { page, timeOf } = await openPlatform()
  await timeOf('recordAudio')
  const longest = await page.evaluate(async () => {
    // The browser passes the frame's timestamp to resolve, so awaiting this gives the time of the
    // frame.
    const nextFrame = () => new Promise(requestAnimationFrame)
    const start = await nextFrame()
    let longest = 0
    for (let last = start; last - start < 20_000;) {
      const now = await nextFrame()
      // Frames at 100, 116 and 166 ms have gaps of 16 and 50 ms, so the longest is 50.
      longest = Math.max(longest, now - last)
      last = now
    }
    return Math.round(longest)
  })
  report('bridge: longest frame while recording', `${longest} ms`, '50 ms')
  report('bridge: the stop of a 20-second recording', `${await timeOf('recordAudioStop')} ms`, '1000 ms')
  await page.context().close()
}
