/*
 * Drives the debug panel in a real browser, through its floating button and the overlay layer's
 * way back. The tests share one rendered layer and one started debugger, and they depend on their
 * order: the first shows the button that the second taps, and the third removes it and shows a new
 * one for the fourth. So each test must leave the panel closed and the button on the screen.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { startEngine } from '#host/testing/start_engine.ts'
import { Debugger, showDebugger } from '#packages/q_debug_tools/index.ts'
import { OverlayLayer, overlays } from '#toolkit/overlays.tsx'
import { phoneScreen, watchScreen } from '#toolkit/screen.ts'
import { finger } from '#toolkit/testing/hand.ts'

startEngine()
const frame = document.body.appendChild(document.createElement('div'))
frame.style.cssText = 'position: fixed; inset: 0; --inset-top: 0px; --inset-bottom: 0px'
const root = createRoot(frame)

beforeAll(async () => {
  watchScreen(frame)
  // Rendered synchronously, so that the layer is mounted before the debugger starts or a test
  // opens an overlay.
  flushSync(() => root.render(<OverlayLayer>{null}</OverlayLayer>))
  await Debugger.init([])
  // The least that the debugger is given of an app: a root, and a `pushNamed` that does nothing.
  const app = { root: frame, pushNamed: async () => {} }
  Debugger.start(app, { staticContentOrigin: '', startWebServer: false })
})
afterAll(() => root.unmount())

const button = (name: string) => page.getByRole('button', { name, exact: true })
const panel = page.getByRole('region', { name: 'QDebugTools' })
/**
 * Measured anew at each call, since the button can be dragged and is placed again when it is shown
 * again.
 */
const bug = () => button('调试工具').element().getBoundingClientRect()
/**
 * Half of the button's 66 pixels is 33, so the finger lands in its middle.
 */
const tapBug = () => finger.tap(bug().x + 33, bug().y + 33)

test('opens over a dialog that does not close, and closes its pages one by one', async () => {
  const hanging = overlays.open(<p>hanging</p>, { barrier: '#000', closesOnTapBeside: false })
  showDebugger()
  await expect.element(button('调试工具')).toBeVisible()
  await tapBug()
  await button('设备信息').click()
  await expect.element(page.getByText('numberOfProcessors')).toBeVisible()
  // Going back reaches the panel's own navigator, which pops one page: first the tool's, then the
  // home. Only with the home gone does the window close, and the dialog below must survive both
  // steps.
  overlays.back()
  await expect.element(page.getByText('numberOfProcessors')).not.toBeInTheDocument()
  await expect.element(button('设备信息')).toBeVisible()
  overlays.back()
  await expect.element(panel).not.toBeInTheDocument()
  await expect.element(page.getByText('hanging')).toBeVisible()
  // Nothing else closes this dialog, and its barrier would stay under the following tests.
  hanging.close()
})

test('a second tap on the button closes the panel with all its pages', async () => {
  await tapBug()
  await button('文件浏览').click()
  await expect.element(button('AppDir')).toBeVisible()
  // The panel has two pages open now, its home and the file browser, and this one tap must pop
  // both.
  await tapBug()
  await expect.element(panel).not.toBeInTheDocument()
  await tapBug()
  await expect.element(button('文件浏览')).toBeVisible()
  await tapBug()
  await expect.element(panel).not.toBeInTheDocument()
})

test('the button cannot be dragged off the screen, and a double tap removes it', async () => {
  const { width, height } = phoneScreen.value
  await finger.down(bug().x + 33, bug().y + 33)
  await finger.move(width / 2, height / 2)
  // The finger holds the button by its middle, so without a limit its right edge would end near
  // width - 1 + 33, which is 32 pixels off the screen.
  await finger.move(width - 1, height - 1)
  await finger.up()
  await expect.poll(() => [bug().right, bug().bottom]).toEqual([width, height])
  await finger.doubleTap(bug().x + 33, bug().y + 33)
  await expect.element(button('调试工具')).not.toBeInTheDocument()
  showDebugger()
  // A new button starts at its initial place, not where the old one was dragged. On a screen 800
  // pixels high, y is 512; it is rounded because other heights give fractions.
  await expect.poll(() => [bug().x, Math.round(bug().y)]).toEqual([30, Math.round(height * 0.64)])
})

test('a second quick tap hits nothing that has moved under the finger', async () => {
  await tapBug()
  await expect.element(panel).toBeVisible()
  // It would lie over the switches.
  await finger.doubleTap(bug().x + 33, bug().y + 33)
  const toggle = (name: string) => page.getByRole('switch', { name, exact: true })
  const middleOf = async (target: ReturnType<typeof button>) => {
    await expect.element(target).toBeVisible()
    const { x, y, width, height } = target.element().getBoundingClientRect()
    // The tuple type lets callers spread the result into the two coordinates of a tap.
    return [x + width / 2, y + height / 2] as const
  }
  // What appears with the first tap leaves the switch in its place.
  const place = await middleOf(toggle('网络抓包'))
  await finger.tap(...place)
  await expect.element(toggle('网络抓包')).toBeChecked()
  // The place is not measured again, so this tap misses if the first one has shifted the row.
  await finger.tap(...place)
  await expect.element(toggle('网络抓包')).not.toBeChecked()
  await toggle('网络抓包').click()
  await toggle('网络代理').click()
  // The first tap turns the proxy off and may rearrange the rows; the second lands on the same
  // spot and must not switch off the capture.
  await finger.doubleTap(...(await middleOf(button('关闭代理'))))
  await expect.element(toggle('网络代理')).not.toBeChecked()
  await expect.element(toggle('网络抓包')).toBeChecked()
  // Ends the capture that was switched on above, so that it does not outlast the test.
  await button('停止').click()
  await expect.element(toggle('网络抓包')).not.toBeChecked()
  overlays.back()
})
