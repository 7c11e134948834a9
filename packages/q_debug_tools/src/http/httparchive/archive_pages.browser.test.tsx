/*
 * Renders the panel's navigator in a real browser and operates the pages for captured requests as
 * a tester would. The requests go into the shared `HttpHookController`, and all tests use the same
 * root and navigator. They therefore have to run in order: each starts with the filters and open
 * pages that the one before has left. Nothing reaches the real clipboard, because its `write` is
 * replaced by a mock.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import type { HttpArchive } from '#packages/q_debug_tools/src/http/httparchive/http_archive.ts'
import HttpArchiveListPage from '#packages/q_debug_tools/src/http/httparchive/http_archive_list_page.tsx'
import { ResponseWidget } from '#packages/q_debug_tools/src/http/httparchive/response_widget.tsx'
import { readHookConfig } from '#packages/q_debug_tools/src/http/httphook/hook_config.ts'
import { HttpHookController } from '#packages/q_debug_tools/src/http/httphook/http_hook_controller.ts'
import { panelNavigator, showToolPage } from '#packages/q_debug_tools/src/widgets/tool_page.tsx'
import { clipboard } from '#platform/clipboard.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { finger } from '#toolkit/testing/hand.ts'

const frame = document.body.appendChild(document.createElement('div'))
frame.style.cssText = 'position: fixed; inset: 0'
const root = createRoot(frame)
const controller = HttpHookController.instance
/**
 * Local time, as the formatter also reads local hours, so the expected texts hold in other time
 * zones. Month 2 is March, and the single digits show which parts are padded.
 */
const start = new Date(2021, 2, 5, 9, 7, 4, 5).getTime()

/**
 * The address doubles as the `uuid`, so calling this again with the same address describes the
 * same request. The headers cover a list with two values and one with none.
 */
const waiting = (method: string, url: string): HttpArchive => ({
  uuid: url,
  status: 'Connecting',
  method,
  url,
  start,
  end: null,
  statusCode: null,
  responseLength: null,
  requestHeaders: { accept: ['a', 'b'], empty: [] },
  requestBody: null,
  responseHeaders: null,
  responseBody: null,
  hookConfig: null,
  throttleConfig: null,
  requestConnectInfo: null,
  responseConnectInfo: null,
  failure: null,
})

beforeAll(() => {
  clipboard.write = vi.fn(async () => {})
  for (const method of ['GET', 'POST', 'HEAD']) {
    controller.addArchive(waiting(method, `http://a.example/${method}/api?x=1&x=2`))
  }
  // An empty page lies at the bottom, so the list is opened on top of another page, as in the
  // panel.
  showToolPage('home', null)
  showToolPage('网络抓包', <HttpArchiveListPage />)
  // Forces the first render to finish before the hook ends, so the tests find the page in place.
  flushSync(() => root.render(<NavigatorView navigator={panelNavigator} />))
})
afterAll(() => root.unmount())

const button = (name: string) => page.getByRole('button', { name, exact: true })
const listed = () => {
  const rows = [...frame.querySelectorAll('[data-index] span:first-child')]
  return rows.map((row) => row.textContent)
}
/**
 * The line of a request without a reply: the status is the text "null", and the missing end and
 * length count as 0ms and 0.000KB.
 */
const row = (method: string) => `null / ${method} / 09:07:04.5 / 0ms / 0.000KB`

test('requests are listed, the newest first, and found by address and method', async () => {
  await expect.poll(listed).toEqual([row('HEAD'), row('POST'), row('GET')])
  await expect.element(page.getByText('0 配置 / 3 请求记录')).toBeVisible()
  // Leaves the methods that are neither GET nor POST.
  await button('Other').click()
  await expect.poll(listed).toEqual([row('HEAD')])
  await button('Get').click()
  const address = page.getByLabelText('UrlFilter:')
  // Every address contains `/api` in lower case, so this must match regardless of case, while the
  // method filter still holds back the other two.
  await address.fill('/API')
  await expect.poll(listed).toEqual([row('GET')])
  await address.fill('nowhere')
  await expect.poll(listed).toEqual([])
  // Clears the address for the next test, which needs the GET row. The method filter stays on.
  await address.fill('')
})

test('a request opens in its newest state, with its reply as a tree', async () => {
  // The id is larger than 2^53, so reading it as a JavaScript number would change its last digits.
  // The tree has to show it exactly as it was sent.
  const json = '{"one": {"id": 12345678901234567890}, "two": {"b": [1]}}'
  // The same address as that of the listed GET request, hence the same `uuid`, so the update
  // concerns that request.
  const archive = waiting('GET', 'http://a.example/GET/api?x=1&x=2')
  const responseBody = new TextEncoder().encode(json)
  controller.updateArchive({ ...archive, status: 'Complete', statusCode: 200, responseBody })
  await page.getByText(row('GET')).click()
  const text = page.getByText('url: http://a.example')
  await expect.element(text).toHaveTextContent('requestTime: 2021.03.05-09:07:04.5')
  await expect.element(text).toHaveTextContent('"x": [ "1", "2" ]')

  await page.getByRole('tab', { name: 'response' }).click()
  await button('two:{...}').click()
  await button('one:{...}').click()
  await expect.element(page.getByText('id:12345678901234567890,')).toBeVisible()
  // Opening one branch must not close the other.
  await expect.element(button('two:{')).toBeVisible()
  const id = page.getByText('id:12345678901234567890,').element().getBoundingClientRect()
  // The finger stays down until the copy is seen, so it is the long press that copies, not the
  // release. Only the value is copied, without its key and comma.
  await finger.down(id.x + 40, id.y + 3)
  await expect.poll(() => vi.mocked(clipboard.write).mock.calls).toEqual([['12345678901234567890']])
  await finger.up()
  // The long press must not have folded or unfolded anything.
  await expect.element(button('b:[...]')).toBeVisible()
  await page.getByLabelText('expand all').click()
  await expect.element(button('b:[')).toBeVisible()
  await page.getByLabelText('shrink all').click()
  await expect.element(button('one:{...}')).toBeVisible()
})

test('the reply is shown as the app received it, with the rule that has changed it', async () => {
  // The archive holds the server's bytes and the rule separately, so the page can show either the
  // replaced body or the original.
  const hookConfig = readHookConfig({ id: 5, modifyResponse: true, modifyResponseBody: '换了' })
  const responseBody = new TextEncoder().encode('原来的')
  const archive = waiting('GET', 'http://a.example/changed')
  showToolPage(
    '请求详情',
    <ResponseWidget archive={{ ...archive, status: 'Complete', responseBody, hookConfig }} />,
  )
  await expect.element(page.getByText('规则 #5：改写响应')).toBeVisible()
  await expect.element(page.getByText('换了')).toBeVisible()
  // Waits for the page's transition to end, so that the click does not aim at a moving button.
  await expect.poll(() => document.getAnimations()).toHaveLength(0)
  await page.getByLabelText('显示服务器原来的响应').click()
  // The loose match also accepts longer texts that contain these characters, as the switch's label
  // does, so the last match is taken.
  await expect.element(page.getByText('原来的', { exact: false }).last()).toBeVisible()
  await expect.element(page.getByText('换了')).not.toBeInTheDocument()
})
