/** The pages of the stand-in. They are plain HTML and share no code with the app, like those of the real platform. */

export const entryPath = '/api/oauth/route/zentrik/embed/zentrikapp'

/**
 * Turns the four characters into numeric references, so `<` becomes `&#60;`. An attribute that
 * holds such a value must stand in double quotes, since the single quote is left as it is.
 */
const escaped = (text: string) => text.replace(/[&<>"]/g, sign => `&#${sign.charCodeAt(0)};`)

/**
 * Puts `title` and `content` into the markup unchanged. Callers must therefore pass any value
 * taken from a request through `escaped` first.
 */
const page = (title: string, content: string) =>
  new Response(
    `<!doctype html><html lang="zh-CN"><meta charset="utf-8">
    <meta name="viewport" content="width=device-width, initial-scale=1"><title>${title}</title>
    <style>
      body { margin: 0; padding: 16px; background: #f3f5fa; color: #1c2333; font: 15px/1.5 system-ui, sans-serif }
      h1 { margin: 0; font-size: 20px }
      a, button { display: block; box-sizing: border-box; width: 100%; margin-top: 10px; padding: 12px 16px; border: 0;
        border-radius: 8px; background: #fff; color: #2447a8; font: inherit; text-align: left; text-decoration: none }
    </style>
    <h1>${title}</h1>${content}</html>`,
    { headers: { 'content-type': 'text/html; charset=utf-8' } },
  )

/** A script for the page: `ask(action, params)` sends a request and returns a promise of the reply. */
const bridge = `<script src="/hybrid/html/messaging.js"></script>
  <script>
    const waiting = new Map()
    window.x_sun = reply => waiting.get(reply.requestId)?.(reply)
    window.ask = (action, params = {}) => new Promise(resolve => {
      const requestId = String(Math.random())
      waiting.set(requestId, resolve)
      appBridge.postMessage({ data: { type: 'H5', action, params, requestId } })
    })
    const apps = ['localhost', '127.0.0.1'].map(name => location.protocol + '//' + name + ':' + location.port)
    appBridge.connect(apps.find(origin => origin === location.ancestorOrigins?.[0]) ?? apps[0])
  </script>`

/**
 * `ask` is defined by `bridge`, which may follow the button because the handler only runs on a
 * click. A page with this button must include `bridge`.
 */
const close = `<button onclick="ask('exitWebview')">关闭</button>`

/**
 * The last script calls `ask` as soon as it is parsed, so it must stay after `bridge`. It passes
 * the app's `result` on to `/api/user`, which deciphers it and answers with a name, or without one
 * if the record is unreadable.
 */
export function entryPage(origin: string) {
  // Only the host name changes, while protocol, port and path stay. That is enough to make the
  // link lead to another origin.
  const foreign = Object.assign(new URL(entryPath, origin), { hostname: 'other.localhost' })
  return page(
    '门店运营平台',
    `<p id="greeting">尚未收到应用的回复</p>
    <a href="/hybrid/html/index.html">测试页</a>
    <a href="/api/lesson/1">课程</a>
    <button onclick="ask('nav2NewUrl', { url: location.origin + '/api/lesson/1', showTitleBar: true })">在新页面打开课程</button>
    <button onclick="ask('chooseAttachment')">选择附件</button>
    <a href="${escaped(foreign.href)}">外部网站</a>
    ${close}${bridge}
    <script>
      ask('getStoreUserInfo').then(async ({ result }) => {
        const answer = await fetch('/api/user', { method: 'POST', body: JSON.stringify({ record: result }) })
        const { name } = await answer.json()
        document.getElementById('greeting').textContent = name ? '你好，' + name : '未登录'
      })
    </script>`,
  )
}

/**
 * `number` goes into the markup unescaped, so the route has to convert it to a number first. Each
 * lesson links to the following one, with no last lesson.
 */
export const lessonPage = (number: number) =>
  page(
    `第 ${number} 课`,
    `<a href="/api/lesson/${number + 1}">下一课</a>
    <button onclick="ask('playVideo', { url: location.origin + '/api/sample/video.webm' })">播放视频</button>
    ${close}${bridge}`,
  )

/**
 * An undefined `phone` means that the code could not be read, and then the project is not shown
 * either.
 */
export const trainingPage = (project: string, phone?: string) =>
  page(
    '项目地图安排',
    phone === undefined
      ? '<p>登录码不正确</p>'
      : `<p>项目：${escaped(project)}</p><p>学员：${escaped(phone)}</p>`,
  )
