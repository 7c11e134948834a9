/*
 * Checks the frame rate worked out from frame durations, then shows the label in a real browser
 * and removes it with a long press.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { framesPerSecond, isFpsViewerShown, showFpsViewer } from '#app/utils/fps_utils.tsx'
import { OverlayLayer } from '#toolkit/overlays.tsx'
import { finger } from '#toolkit/testing/hand.ts'

// Each frame takes up whole intervals of 11, rounded up. The spans 1, 1 and 12 fill 1 + 1 + 2 = 4
// intervals with 3 frames, and 60 * 3 / 4 is 45.
test.each([
  ['frames within their interval', [1, 5, 10.9], 60],
  ['a frame of two and a half intervals takes three', [27], 20],
  ['one slow frame among quick ones', [1, 1, 12], 45],
])('frames per second: %s', (_, spans, rate) => {
  expect(framesPerSecond(spans, 11)).toBe(rate)
})

test('the label tells the rate until it is pressed long', async () => {
  const root = createRoot(document.body.appendChild(document.createElement('div')))
  flushSync(() => root.render(<OverlayLayer>{null}</OverlayLayer>))
  showFpsViewer()
  const label = await vi.waitFor(() => page.getByText(/^FPS: \d+\.\d$/).element(), 60_000)
  const { left, top } = label.getBoundingClientRect()
  await finger.down(left + 5, top + 5)
  // The finger is still down here, so the press itself hides the label, not its release.
  await expect.poll(() => isFpsViewerShown.value).toBe(false)
  await finger.up()
  await expect.poll(() => label.isConnected).toBe(false)
  root.unmount()
})
