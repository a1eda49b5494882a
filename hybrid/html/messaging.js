/**
 * Lets a page that is hosted in the ZenTrik app ask for the phone's services. Include it, then:
 *
 *   window.x_sun = reply => { ... }
 *   document.addEventListener('AppBridgeReady', () => {
 *     appBridge.postMessage({ data: { type: 'H5', action: 'scanCode', params: {}, requestId: '1' } })
 *   })
 *   appBridge.connect('https://the.app.example')
 *
 * It talks only to the window that frames it, and only while that window is on the origin given to `connect`.
 */
;(() => {
  let app

  // A temporary path is an address of this page's own, which an <img> can show. It carries the app's name for the file
  // after "#", so that a later page of the same site can hand it back too.
  const toAddress = (path, file) => `${URL.createObjectURL(file)}#${path}`
  const toPath = text => text.match(/^blob:[^#]+#(temp-[\d-]+)$/)?.[1] ?? text

  /** A copy of plain data, with every text in it put through `change`. */
  const copy = (data, change) =>
    JSON.parse(JSON.stringify(data), (_name, value) => (typeof value === 'string' ? change(value) : value))

  window.addEventListener('message', ({ source, origin, data }) => {
    if (source !== window.parent || origin !== app || !data?.reply) return
    const addresses = new Map([...data.files].map(([path, file]) => [path, toAddress(path, file)]))
    window.x_sun?.(copy(data.reply, text => addresses.get(text) ?? text))
  })

  window.appBridge = {
    /** Names the app's origin. From then on `postMessage` is there, which the event "AppBridgeReady" tells. */
    connect(origin) {
      app = new URL(origin).origin
      window.appBridge.postMessage = message => window.parent.postMessage(copy(message, toPath), app)
      document.dispatchEvent(new Event('AppBridgeReady'))
    },
    /** `hosted`: whether the page is shown in a frame, and not in a browser's tab of its own. */
    getEnv(tell) {
      tell({ hosted: window.parent !== window })
    },
  }
})()
