/*
 * Checks how long toasts live, what ends them early and where they stand, with an overlay layer
 * mounted anew for each test. The shown toast and its timer belong to the module and not to a
 * root, so a toast left open would carry over into the next test. Time is controlled in two ways:
 * fake timers for the duration, and a mocked clock for the age of a toast when its page closes.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import * as PMToast from '#app/components/standard/standard_toast_widget.tsx'
import { Navigator } from '#toolkit/navigator/navigator.ts'
import { OverlayLayer } from '#toolkit/overlays.tsx'
import { phoneScreen } from '#toolkit/screen.ts'

const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

test('a new toast replaces the last one, and is shown for its full time', async () => {
  const frame = document.body.appendChild(document.createElement('div'))
  const root = createRoot(frame)
  flushSync(() => root.render(<OverlayLayer>{null}</OverlayLayer>))
  const shown = (show: () => void) => {
    flushSync(show)
    return frame.textContent
  }
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  expect(shown(() => PMToast.showQToast('下载中', { duration: 200 }))).toBe('下载中')
  vi.advanceTimersByTime(100)
  // The first toast has 100 of its 200 ms left. If its timer were not cleared, it would close the
  // second toast long before its 1000 ms are over.
  expect(shown(() => PMToast.showQToast('下载失败', { duration: 1000 }))).toBe('下载失败')
  expect(shown(() => vi.advanceTimersByTime(999))).toBe('下载失败')
  vi.advanceTimersByTime(1)
  vi.useRealTimers()
  await expect.poll(() => frame.textContent).toBe('')

  const speed = PMToast.buildQToast('1.5X')
  expect(shown(() => PMToast.showQToastWidget(speed))).toBe('1.5X')
  const next = () => {
    PMToast.disMissToast()
    PMToast.showQToast('已保存', { duration: 100 })
  }
  // Both texts are there because the dismissed toast keeps its own content while it fades, and the
  // new one opens beside it.
  expect(shown(next)).toBe('1.5X已保存')
  await expect.poll(() => frame.textContent).toBe('')
  root.unmount()
})

test('a toast closes with its page, unless it was shown just before', async () => {
  const frame = document.body.appendChild(document.createElement('div'))
  const root = createRoot(frame)
  flushSync(() => root.render(<OverlayLayer>{null}</OverlayLayer>))
  const navigator = new Navigator([PMToast.toastObserver])
  for (const name of ['first', 'second', 'third']) void navigator.push({ name, view: null })
  const now = vi.spyOn(performance, 'now').mockReturnValue(1000)
  // The long duration keeps the timer out of play, so only a pop can close the toast.
  PMToast.showQToast('已保存', { duration: 60_000 })
  // The clock still says 1000, so the toast's age is 0 and it survives. At 3000 its age is 2000
  // ms, above the limit of 500, and the next pop closes it.
  navigator.pop()
  await wait(400)
  expect(frame.textContent).toBe('已保存')
  now.mockReturnValue(3000)
  navigator.pop()
  await expect.poll(() => frame.textContent).toBe('')
  now.mockRestore()
  root.unmount()
})

test.each([
  { height: 844, keyboard: 336 },
  { height: 390, keyboard: 220 },
])('toasts stand above a keyboard: %o', async ({ height, keyboard }) => {
  const frame = document.body.appendChild(document.createElement('div'))
  frame.style.cssText = `position: fixed; inset: 0 0 auto; height: ${height}px`
  const root = createRoot(frame)
  flushSync(() => root.render(<OverlayLayer>{null}</OverlayLayer>))
  const { value: screen } = phoneScreen
  phoneScreen.value = { ...screen, height, keyboard }
  for (const position of ['top', 'center', 'bottom'] as const) {
    flushSync(() => PMToast.showQToast(position, { position }))
    // A missing paragraph counts as ending at the full height, which fails the check. With 844 and
    // 336 the limit is 508.
    const { bottom = height } = frame.querySelector('p')?.getBoundingClientRect() ?? {}
    expect(bottom).toBeLessThanOrEqual(height - keyboard)
  }
  // The screen is shared by the whole module graph, so the next case needs the old value back.
  phoneScreen.value = screen
  PMToast.disMissToast()
  root.unmount()
})
