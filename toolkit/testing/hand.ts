/** Real input for tests in the browser: touches and a mouse, as the operating system sends them. */

import { cdp } from 'vitest/browser'
import { untilTappable } from '#toolkit/testing/patience.ts'

/** The page under test may be shown smaller than it is. */
function onScreen(x: number, y: number) {
  const frame = window.frameElement?.getBoundingClientRect()
  if (!frame) return { x, y }
  const scale = frame.width / window.innerWidth
  return { x: frame.x + x * scale, y: frame.y + y * scale }
}

const fingers = new Map<number, { id: number; x: number; y: number }>()

/** Several fingers have different ids. */
export const finger = {
  async down(x: number, y: number, id = 1) {
    fingers.set(id, { id, ...onScreen(x, y) })
    await cdp().send('Input.dispatchTouchEvent', {
      type: 'touchStart',
      touchPoints: [...fingers.values()],
    })
  },
  async move(x: number, y: number, id = 1) {
    fingers.set(id, { id, ...onScreen(x, y) })
    await cdp().send('Input.dispatchTouchEvent', {
      type: 'touchMove',
      touchPoints: [...fingers.values()],
    })
  },
  async up(id = 1) {
    const lifted = fingers.get(id)
    fingers.delete(id)
    // Here the browser wants the fingers that leave, and none when the last one does.
    const touchPoints = lifted && fingers.size > 0 ? [lifted] : []
    await cdp().send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints })
  },
  /** Looks first. A hasty finger comes down and up instead, or taps twice. */
  async tap(x: number, y: number) {
    await untilTappable(() => document.elementFromPoint(x, y))
    await finger.down(x, y)
    await finger.up()
  },
  /** As broad as a real one: the browser looks for buttons all over the place that it covers. */
  async broadTap(x: number, y: number) {
    const touchPoints = [{ ...onScreen(x, y), radiusX: 12, radiusY: 12 }]
    await cdp().send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints })
    await cdp().send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  },
  /** As quick, or as slow, on a busy machine as on any other: `pause` is in seconds. */
  async doubleTap(x: number, y: number, pause = 0.1) {
    await untilTappable(() => document.elementFromPoint(x, y))
    const touchPoints = [{ id: 1, ...onScreen(x, y) }]
    const start = Date.now() / 1000
    for (const timestamp of [start, start + pause]) {
      await cdp().send('Input.dispatchTouchEvent', { type: 'touchStart', timestamp, touchPoints })
      await cdp().send('Input.dispatchTouchEvent', { type: 'touchEnd', timestamp, touchPoints: [] })
    }
  },
}

let mousePlace = { x: 0, y: 0 }
/** Seconds since 1970. The mouse moves at the same speed on a busy machine. */
let mouseTime = 0
const timeOfStep = 0.01

async function press(type: 'mousePressed' | 'mouseMoved' | 'mouseReleased', place = mousePlace) {
  mousePlace = place
  mouseTime = type === 'mousePressed' ? Date.now() / 1000 : mouseTime + timeOfStep
  await cdp().send('Input.dispatchMouseEvent', {
    type,
    timestamp: mouseTime,
    ...place,
    button: 'left',
    buttons: type === 'mouseReleased' ? 0 : 1,
    clickCount: 1,
  })
}

/** With its left button held between "down" and "up". */
export const mouse = {
  down: (x: number, y: number) => press('mousePressed', onScreen(x, y)),
  move: (x: number, y: number) => press('mouseMoved', onScreen(x, y)),
  up: () => press('mouseReleased'),
}
