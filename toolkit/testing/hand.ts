/** Real input for tests in the browser: touches and a mouse, as the operating system sends them. */

import { cdp } from 'vitest/browser'

/** The page under test may be scaled down on the screen. */
function onScreen(x: number, y: number) {
  const frame = window.frameElement?.getBoundingClientRect()
  if (!frame) return { x, y }
  const scale = frame.width / window.innerWidth
  return { x: frame.x + x * scale, y: frame.y + y * scale }
}

// Taken here, since a test may replace it.
const { requestAnimationFrame } = window
/** By then the page has heard of a touch, which the browser may answer earlier while it scrolls. */
const frame = () => new Promise<number>(requestAnimationFrame)

/** Users tap on what has been in sight for a moment, and so does a finger here. */
async function see() {
  await frame()
  const seen = (await frame()) + 450
  while ((await frame()) < seen);
}

const fingers = new Map<number, { id: number; x: number; y: number }>()

/** Several fingers have different ids. */
export const finger = {
  async down(x: number, y: number, id = 1, timestamp = Date.now() / 1000) {
    fingers.set(id, { id, ...onScreen(x, y) })
    await cdp().send('Input.dispatchTouchEvent', {
      type: 'touchStart',
      timestamp,
      touchPoints: [...fingers.values()],
    })
  },
  async move(x: number, y: number, id = 1) {
    fingers.set(id, { id, ...onScreen(x, y) })
    await cdp().send('Input.dispatchTouchEvent', {
      type: 'touchMove',
      touchPoints: [...fingers.values()],
    })
    await frame()
  },
  async up(id = 1) {
    const lifted = fingers.get(id)
    fingers.delete(id)
    // The browser wants the lifted fingers here, but none when the last one is lifted.
    const touchPoints = lifted && fingers.size > 0 ? [lifted] : []
    await cdp().send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints })
    await frame()
  },
  /** The phone takes all fingers away, as it does for a call. */
  async cancel() {
    fingers.clear()
    await cdp().send('Input.dispatchTouchEvent', { type: 'touchCancel', touchPoints: [] })
  },
  /** Moves a finger that is down on to there, and lifts it: in 50 ms, on a busy machine too. */
  async fling(x: number, y: number) {
    const { x: fromX = 0, y: fromY = 0 } = fingers.get(1) ?? {}
    const to = onScreen(x, y)
    fingers.clear()
    const start = Date.now() / 1000
    for (const part of [0.2, 0.4, 0.6, 0.8, 1]) {
      const place = { x: fromX + part * (to.x - fromX), y: fromY + part * (to.y - fromY) }
      await cdp().send('Input.dispatchTouchEvent', {
        type: 'touchMove',
        timestamp: start + part * 0.05,
        touchPoints: [{ id: 1, ...place }],
      })
    }
    const timestamp = start + 0.05
    await cdp().send('Input.dispatchTouchEvent', { type: 'touchEnd', timestamp, touchPoints: [] })
    await frame()
  },
  async tap(x: number, y: number) {
    await see()
    await finger.down(x, y)
    await finger.up()
  },
  /** A tap with the area of a real finger: browsers look for buttons within all of it. */
  async broadTap(x: number, y: number) {
    const touchPoints = [{ ...onScreen(x, y), radiusX: 12, radiusY: 12 }]
    await cdp().send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints })
    await cdp().send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
    await frame()
  },
  /** The pause between the taps, in seconds, holds on a busy machine too. */
  async doubleTap(x: number, y: number, pause = 0.1) {
    await see()
    const touchPoints = [{ id: 1, ...onScreen(x, y) }]
    const start = Date.now() / 1000
    for (const timestamp of [start, start + pause]) {
      await cdp().send('Input.dispatchTouchEvent', { type: 'touchStart', timestamp, touchPoints })
      await cdp().send('Input.dispatchTouchEvent', { type: 'touchEnd', timestamp, touchPoints: [] })
    }
    await frame()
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
