/** Plays the part of the store-operations platform: a button for each request, and an alert with the reply. */
import { ecb } from '@noble/ciphers/aes.js'
import { config } from '../../src/config'
import type { H5Reply, H5Request, Params } from '../../src/pages/webviewPage/protocol'
import { buttons, last, uploadOf } from './buttons'

declare global {
  interface Window {
    appBridge: {
      connect(origin: string): void
      getEnv(tell: (environment: { hosted: boolean }) => void): void
      postMessage?(message: { data: H5Request }): void
    }
    x_sun(reply: H5Reply): void
  }
}

/** The parameters of the open requests, because replies do not repeat them. */
const waiting = new Map<string, Params>()

const generateRequestId = () => `req_${Date.now()}_${Math.floor(Math.random() * 1000)}`

function sendRequest(action: string, params: object = {}) {
  if (!window.appBridge.postMessage) throw new Error('appBridge.postMessage 不存在')
  const request: H5Request = { action, params: { ...params }, requestId: generateRequestId(), type: 'H5' }
  waiting.set(request.requestId, request.params)
  alert('子页面向壳发生请求')
  window.appBridge.postMessage({ data: request })
}

function aesDecrypt(cipherText: string, key = config.bridgeAesKey): unknown {
  let text: string
  try {
    const bytes = Uint8Array.from(atob(cipherText), letter => letter.charCodeAt(0))
    const plain = bytes.length ? ecb(new TextEncoder().encode(key)).decrypt(bytes) : bytes
    if (!plain.length) return alert('解密失败，结果为空')
    text = new TextDecoder('utf-8', { fatal: true }).decode(plain)
  } catch (error) {
    return alert(`解密失败: ${(error as Error).message}`)
  }
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

function x_sun({ action, requestId, result }: H5Reply) {
  const openMedia = waiting.get(requestId)?.openMedia
  waiting.delete(requestId)
  const playOrUpload = (play: string, path: unknown) =>
    openMedia ? sendRequest(play, { url: path }) : sendRequest('directUpload', uploadOf(path))
  const { tempFilePaths, absolutePath } = (result ?? {}) as {
    tempFilePaths?: string[]
    absolutePath?: string
  }

  switch (action) {
    case 'getStoreUserInfo':
      return alert(JSON.stringify(aesDecrypt(String(result ?? ''))))
    case 'chooseImage':
      alert(Array.isArray(tempFilePaths))
      alert(tempFilePaths)
      if (tempFilePaths)
        document
          .getElementById('imageContainer')!
          .append(Object.assign(new Image(), { src: tempFilePaths[0] }))
      return
    case 'getMedia':
    case 'recordVideo':
      alert(`视频返回的地址：${result}`)
      return playOrUpload('playVideo', result)
    case 'getAudio':
      if (String(result).startsWith('blob:')) last.sound = String(result)
      return
    case 'recordAudioStop':
      alert(`录音返回的absolutePath地址：${absolutePath}`)
      if (!absolutePath) return
      last.sound = absolutePath
      return playOrUpload('playAudio', absolutePath)
    case 'directUpload':
      return alert(`上传接口返回的内容：${JSON.stringify(result)}`)
  }
}

document.addEventListener('AppBridgeReady', () => {
  window.appBridge.getEnv(() => undefined)
  window.x_sun = x_sun
  for (const [id, textContent, action, params] of buttons) {
    const onclick = () => sendRequest(action, typeof params === 'function' ? params() : params)
    const button = Object.assign(document.createElement('button'), { id, textContent, onclick })
    document.getElementById('buttons')!.append(button)
  }
})

// The app has the same origin as this page, or, if the sample backend's stand-in serves the page, the same port.
const framedBy = location.ancestorOrigins?.[0]
const local = ['localhost', '127.0.0.1'].map(name => `${location.protocol}//${name}:${location.port}`)
window.appBridge.connect(local.find(origin => origin === framedBy) ?? location.origin)
