/*
 * Runs the web page in a real browser against a small site that is written to the phone's files
 * and served in a frame. The tests steer that site by posting it the name's script from `scripts`,
 * and read the effect in the heading, since the site sends its answers back as page titles. The
 * navigator and the files are shared by the tests, so the pages are popped before a test starts.
 */
import { createRoot } from 'react-dom/client'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import WebPage from '#app/pages/web/web_page.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { files } from '#platform/files.ts'
import { connectHost } from '#platform/host_link.ts'
import { socketLink } from '#platform/socket_link.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

const forged = { channel: 'PlumoToviChannel', message: '{"_method":"setPageTitle","title":"假的"}' }
const stranger = `<script>parent.postMessage(${JSON.stringify(forged)}, '*')</script>`
const submit = (fields: object) => `Tovi.submitData('${JSON.stringify(fields)}')`

/** The scripts that the buttons of the site run. */
const scripts = {
  命名: `Tovi.setPageTitle('{"title":"安全验证"}')`,
  乱说: `parent.postMessage(1, '*'); Tovi.setPageTitle('{"title":7}'); PlumoToviChannel.postMessage('{"cut'); Tovi.setSlideBack('{}')`,
  夹带脚本: submit({ data: 'none', callback: "site.hear('x');site.hear" }),
  无数据: submit({ data: 'none', callback: 'site.hear' }),
  提交: submit({ type: 'captcha', data: { token: 'proof' } }),
  下一页: `document.querySelector('a').click()`,
  离开: `location.href = 'data:text/html,${encodeURIComponent(stranger).replaceAll("'", '%27')}'`,
}
/**
 * The indirect `eval` runs a script in the global scope. A top-level `const` is no property of
 * `window`, so the site also puts itself there. What `hear` is called with comes back as a title:
 * `{}` shows as "heard {}".
 */
const site = `<!doctype html><a href="next.html">下一页</a>
  <script>
    const site = { hear: (text) => Tovi.setPageTitle(JSON.stringify({ title: 'heard ' + text })) }
    window.site = site
    addEventListener('message', ({ data }) => (0, eval)(data.script))
    Tovi.setPageTitle('{"title":"ready"}')
  </script>`

// The host is connected before files are written. The promise of `push` ends when the page closes,
// so the first page is not awaited.
beforeAll(async () => {
  connectHost(socketLink())
  await files.writeText('/temporary/web/site.html', site)
  await files.writeText('/temporary/web/next.html', '')
  unawaited(appNavigator.push({ name: '/', view: '首页' }), 'the first page')
  createRoot(document.body).render(<NavigatorView navigator={appNavigator} />)
})
// No route meets the condition, so the web page of the test before is popped. Without the wait its
// heading could still be found by the next test.
beforeEach(async () => {
  appNavigator.popUntil(() => false)
  await expect.element(title).not.toBeInTheDocument()
})

const title = page.getByRole('heading')

const open = (url: string) =>
  appNavigator.push({ name: 'web', view: <WebPage url={url} />, transition: 'none' })

/**
 * `closed` is returned inside an object: an async function that returned the bare promise would
 * end only when the page closes.
 */
async function openSite() {
  const phone = /\bphone=([\w-]+)/.exec(document.cookie)?.[1]
  const closed = open(`${location.origin}/phones/${phone}/temporary/web/site.html`)
  await expect.element(title).toHaveTextContent('ready')
  const frame = page.getByTitle('ready').element() as HTMLIFrameElement
  const tell = (name: keyof typeof scripts) =>
    frame.contentWindow?.postMessage({ script: scripts[name] }, '*')
  return { closed, tell }
}

test('a page sets its title, is called back, and returns a token that is not logged', async () => {
  const log = vi.spyOn(console, 'log')
  const { closed, tell } = await openSite()
  tell('命名')
  await expect.element(title).toHaveTextContent('安全验证')
  tell('乱说')
  tell('夹带脚本')
  // Had the callback run as a script, the title would be "heard x".
  await expect.element(title).toHaveTextContent('安全验证')
  tell('无数据')
  await expect.element(title).toHaveTextContent('heard {}')
  // With data that has a token, the page closes and `closed` gets the result.
  tell('提交')
  expect(await closed).toEqual({ type: 'captcha', token: 'proof' })
  expect(log.mock.calls.flat().join()).toContain('onMessageReceived: submitData')
  expect(log.mock.calls.flat().join()).not.toContain('proof')
})

test('messages of pages that the phone has not served are ignored', async () => {
  const { tell } = await openSite()
  const senders: string[] = []
  window.addEventListener('message', ({ origin }) => senders.push(origin))
  tell('离开')
  // A `data:` page has an opaque origin, which is reported as the text "null".
  await expect.poll(() => senders).toContain('null')
  const other = document.body.appendChild(document.createElement('iframe'))
  // A `srcdoc` frame inherits this page's origin, so here the origin alone does not tell the
  // stranger from the site.
  other.srcdoc = stranger
  await expect.poll(() => senders).toContain(location.origin)
  other.remove()
  await expect.element(title).toHaveTextContent('ready')
})

test('a page that fails to load can be reloaded, and leaves no entry in the history', async () => {
  // Navigation inside a frame can add to the tab's history, so the length is taken before the site
  // opens.
  const { length } = history
  const { tell } = await openSite()
  tell('下一页')
  const refresh = page.getByRole('button', { name: '刷新' })
  await expect.element(page.getByText('暂无网络')).toBeVisible()
  // The file is still empty, so the first reload fails as well and the button comes back.
  await refresh.click()
  await expect.element(refresh).toBeVisible()
  await files.writeText(
    '/temporary/web/next.html',
    `<script>Tovi.setPageTitle('{"title":"到了"}')</script>`,
  )
  await refresh.click()
  await expect.element(title).toHaveTextContent('到了')
  await expect.element(refresh).not.toBeInTheDocument()
  expect(history).toHaveLength(length)
})

test('an address with a script is refused', async () => {
  unawaited(open('javascript:document.title="taken"'), 'the script')
  await expect.element(page.getByText('暂无网络')).toBeVisible()
  expect(document.title).not.toBe('taken')
})
