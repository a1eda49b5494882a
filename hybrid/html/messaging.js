/**
 * Lets a page that is hosted in the ZenTrik app use the phone's services. Include it, then:
 *
 *   window.x_sun = reply => { ... }
 *   document.addEventListener('AppBridgeReady', () => {
 *     appBridge.postMessage({ data: { type: 'H5', action: 'scanCode', params: {}, requestId: '1' } })
 *   })
 *   appBridge.connect('https://the.app.example')
 *
 * It only talks to the window around the page's frame, and only while that window shows the origin given to `connect`.
 */
;(() => {
  let app

  // Replaces a temporary path by an address that this page can use, for example in an <img>. The path is added after
  // "#", so that later pages of the site can send it back to the app.
  const toAddress = (path, file) => `${URL.createObjectURL(file)}#${path}`
  const toPath = text => text.match(/^blob:[^#]+#(temp-[\d-]+)$/)?.[1] ?? text

  /** Copies plain data and applies `change` to every text in it. */
  const copy = (data, change) =>
    JSON.parse(JSON.stringify(data), (_name, value) => (typeof value === 'string' ? change(value) : value))

  window.addEventListener('message', ({ source, origin, data }) => {
    if (source !== window.parent || origin !== app || !data?.reply) return
    const addresses = new Map([...data.files].map(([path, file]) => [path, toAddress(path, file)]))
    window.x_sun?.(copy(data.reply, text => addresses.get(text) ?? text))
  })

  window.appBridge = {
    /** Sets the app's origin. Adds `postMessage` and sends the event "AppBridgeReady". */
    connect(origin) {
      app = new URL(origin).origin
      window.appBridge.postMessage = message => window.parent.postMessage(copy(message, toPath), app)
      document.dispatchEvent(new Event('AppBridgeReady'))
    },
    /** Reports whether the page is `hosted` in a frame. False in a browser's own tab. */
    getEnv(tell) {
      tell({ hosted: window.parent !== window })
    },
  }
})()
