/*
 * Drives the gallery in a browser through one React root and the app's navigator, which all tests
 * share. Loading the module starts the engine, opens the gallery and renders it once. A test then
 * opens a page by its button on the home page and checks what appears, and the hook after it goes
 * back to the home page for the next one.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { afterAll, afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { openGallery } from '#app/routers/open_gallery.tsx'
import { startEngine } from '#host/testing/start_engine.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { OverlayLayer } from '#toolkit/overlays.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

startEngine()
const frame = document.body.appendChild(document.createElement('div'))
frame.style.cssText = 'position: fixed; inset: 0; --inset-top: 20px; --inset-bottom: 0px'
const root = createRoot(frame)
unawaited(openGallery(), 'opening the gallery')
// Rendering synchronously puts the first content into the frame before the tests are run.
flushSync(() =>
  root.render(
    <OverlayLayer>
      <NavigatorView navigator={appNavigator} />
    </OverlayLayer>,
  ),
)
afterAll(() => root.unmount())

afterEach(async () => {
  // No page satisfies this condition, so popping goes on as far as the navigator allows. The poll
  // below waits until a single heading is left, so that the next test doesn't find buttons of a
  // page that is still leaving.
  appNavigator.popUntil(() => false)
  await expect.poll(() => frame.querySelectorAll('h1').length).toBe(1)
})

const button = (name: string) => page.getByRole('button', { name, exact: true })
const buttons = () => [...frame.querySelectorAll('button')].filter((each) => each.checkVisibility())

test('lists eleven pages', async () => {
  await expect.element(button('build')).toBeVisible()
  // The first two visible buttons come before the entries in the document and are skipped.
  const [, , ...pages] = buttons()
  expect(pages.map(({ textContent }) => textContent)).toEqual([
    '按钮相关',
    '弹窗相关',
    '导航相关',
    'loading',
    '进度圈',
    'Tab相关',
    '缺省页相关',
    '整体页面相关',
    '悬浮气泡组件',
    '描边',
    'build',
  ])
})

test('shows 32 buttons, of which the enabled ones react', async () => {
  await button('按钮相关').click()
  await expect.element(page.getByText('大按钮红色白底:')).toBeInTheDocument()
  const shown = buttons().filter(({ textContent }) => textContent === '按钮文本')
  // The pattern has 32 values, enabled and disabled in turn, so the first button, clicked below,
  // is an enabled one.
  expect(shown.map(({ disabled }) => disabled)).toEqual(Array(16).fill([false, true]).flat())
  shown[0]?.click()
  await expect.element(page.getByText('按钮点击了')).toBeVisible()
})

test('shows the failure of a list, and loads it again', async () => {
  await button('整体页面相关').click()
  await button('自定义错误').click()
  await expect.element(button('刷新')).toBeVisible()
  // Keeps the element itself, since the locator would also find the new button of the same name.
  // Its leaving the document shows that the failure was replaced, not merely left standing.
  const first = button('刷新').element()
  await button('刷新').click()
  await expect.poll(() => first.isConnected).toBe(false)
  await expect.element(button('刷新')).toBeVisible()
})

test('renders only the views of the changed value', async () => {
  await button('build').click()
  await expect.element(button('change A')).toBeVisible()
  const boxes = () =>
    [...frame.querySelectorAll<HTMLElement>('[class*=box_]')].map((box) => box.style.background)
  const before = boxes()
  const print = vi.spyOn(console, 'log')
  await button('change A').click()
  // Each call holds a list of arguments, so they are flattened first; other output is left out by
  // the prefix.
  const told = print.mock.calls.flat().filter((line) => String(line).startsWith('BT: '))
  expect(told).toEqual(['BT: redux build A', 'BT: redux build A'])
  // Boxes are compared by position, which works because the change adds and removes none.
  expect(boxes().filter((color, index) => color !== before[index])).toHaveLength(2)
})

test('a transparent bar lies over the page, and its arrow reacts', async () => {
  await button('导航相关').click()
  const top = () => button('变为Light界面').element().getBoundingClientRect().top
  await expect.poll(top).toBe(72)
  await button('变为视频蒙层界面').click()
  // Read without polling, as the other bar must not move the page even for a moment.
  expect(top()).toBe(72)
  await button('添加箭头').click()
  await button('UI规范 导航').click()
  await expect.element(page.getByText('箭头点击，目前为上')).toBeVisible()
  await button('UI规范 导航').click()
  await expect.element(page.getByText('箭头点击，目前为下')).toBeVisible()
})

test('the back button closes the bubble, too', async () => {
  await button('悬浮气泡组件').click()
  await button('点我呀').click()
  await expect.element(page.getByText('气泡提示组件')).toBeVisible()
  await button('返回').click()
  await expect.element(page.getByText('气泡提示组件')).not.toBeInTheDocument()
  await expect.element(button('build')).toBeVisible()
})
