/*
 * Opens a bubble on a page of a real navigator and measures where it lies, how it closes and what
 * happens to touches beside it. Before each test a fresh navigator, notifier and root are built;
 * `show` then pushes the page with the anchor, and `open` taps that anchor. Tests read the state
 * back from the shared `isShow` as well as from the document.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { FFloat, type FFloatAlignment } from '#app/components/standard/f_float.tsx'
import { Navigator } from '#toolkit/navigator/navigator.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { Notifier } from '#toolkit/notifier.ts'
import { finger } from '#toolkit/testing/hand.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const tapBelow = vi.fn()
let navigator: Navigator
let root: ReturnType<typeof createRoot>
let isShow: Notifier<boolean>

beforeEach(() => {
  tapBelow.mockReset()
  isShow = new Notifier(false)
  navigator = new Navigator()
  const frame = document.body.appendChild(document.createElement('div'))
  frame.style.cssText = 'position: fixed; inset: 0'
  root = createRoot(frame)
  flushSync(() => root.render(<NavigatorView navigator={navigator} />))
  // Stays below the page that `show` pushes, so that a test can pop that page.
  unawaited(navigator.push({ name: 'home', view: null }), 'opening a page')
})
afterEach(() => {
  // Ends the frame loop of a bubble that is still open; removing the nodes alone would leave it
  // running.
  root.unmount()
  document.body.replaceChildren()
})

/**
 * Puts the anchor at x 120 to 280 and y 300 to 330, the numbers behind the expected places below.
 * `settings` come last and so replace the defaults.
 */
function show(settings: Partial<Parameters<typeof FFloat>[0]> = {}) {
  const view = (
    <div style={{ paddingTop: 300, height: 3000 }}>
      <div style={{ display: 'grid', width: 160, height: 30, marginLeft: 120 }}>
        <FFloat
          isShow={isShow}
          alignment="topLeft"
          content={<div style={{ width: 100, height: 40 }}>values</div>}
          {...settings}
        >
          anchor
        </FFloat>
      </div>
      <button type="button" style={{ height: 100 }} onClick={tapBelow}>
        below
      </button>
    </div>
  )
  flushSync(() =>
    unawaited(navigator.push({ name: 'page', view, transition: 'none' }), 'opening a page'),
  )
}

const anchor = page.getByRole('button', { name: 'anchor' })
const bubble = page.getByRole('status')
test('a bubble that is opened again while it closes becomes visible', async () => {
  show({ canTouchOutside: false })
  await open()
  flushSync(() => {
    isShow.value = false
  })
  // A separate flush, so that closing has already begun when the value turns true again. Set
  // together, the two changes could pass as none.
  flushSync(() => {
    isShow.value = true
  })
  await expect.poll(() => bubble.element().getAnimations()).toEqual([])
  expect(bubble.element().getBoundingClientRect().width).toBeGreaterThan(90)
})

const open = async () => {
  await anchor.click()
  // The bubble grows from scale 0, so a measurement during the animation would give a wrong place
  // and size.
  await expect.poll(() => bubble.element().getAnimations()).toEqual([])
}
const isGone = () => expect.poll(() => bubble.elements()).toEqual([])
const placeOfBubble = () => {
  const { x, y } = bubble.element().getBoundingClientRect()
  return [x, y]
}

// The bubble is 100 by 40. For `topCenter`, x is 120 + (160 - 100) / 2 = 150 and y is 300 - 40 =
// 260; for `leftCenter`, y is 300 + (30 - 40) / 2 = 295.
test.each<[FFloatAlignment, number[]]>([
  ['topLeft', [120, 260]],
  ['topCenter', [150, 260]],
  ['topRight', [180, 260]],
  ['bottomCenter', [150, 330]],
  ['leftTop', [20, 300]],
  ['leftCenter', [20, 295]],
  ['rightBottom', [280, 290]],
])('it lies at %s of its view', async (alignment, place) => {
  show({ alignment })
  await open()
  expect(placeOfBubble()).toEqual(place)
})

test('a triangle points at the view and keeps the bubble away from it', async () => {
  const triangle = { width: 12, height: 6, alignment: 'end', offset: -2 } as const
  show({ alignment: 'bottomLeft', triangle, color: 'red' })
  await open()
  // The triangle's height moves the bubble from 330 to 336. The triangle fills that gap, and its x
  // is 120 + (100 - 12) - 2 = 206.
  expect(placeOfBubble()).toEqual([120, 336])
  const { x, y, width, height } = bubble.element().lastElementChild?.getBoundingClientRect() ?? {}
  expect([x, y, width, height]).toEqual([206, 330, 12, 6])
})

test('the next touch beside the bubble only closes it, however long it lasts', async () => {
  show()
  await open()
  // Lies within the bubble, so it must stay open.
  await finger.tap(150, 280)
  expect(isShow.value).toBe(true)

  const { x, y } = page.getByText('below').element().getBoundingClientRect()
  await finger.down(x + 5, y + 50)
  await isGone()
  await finger.up()
  // Gives a late click time to arrive, since the bubble went while the finger was still down.
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(tapBelow).not.toHaveBeenCalled()
  await finger.tap(x + 5, y + 50)
  await expect.poll(() => tapBelow).toHaveBeenCalledOnce()
})

test('the bubble opens and closes by key, and closes after its time', async () => {
  // Animation frames stay real, so the bubble can still open and close visibly.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  show({ autoDismissDuration: 300, canTouchOutside: false })
  anchor.element().focus()
  await userEvent.keyboard('{Enter}')
  await expect.element(bubble).toBeVisible()
  await userEvent.keyboard('{Enter}')
  await isGone()
  await userEvent.keyboard('{Enter}')
  await expect.element(bubble).toBeVisible()
  // Counts from the second opening; the first one's timer was cleared when the bubble closed.
  vi.advanceTimersByTime(300)
  await isGone()
  expect(isShow.value).toBe(false)
})

test('the bubble follows its view, and closes with its page', async () => {
  show({ canTouchOutside: false })
  await open()
  const wall = anchor.element().parentElement as HTMLElement
  // Causes neither a render nor an event, so the bubble can notice it only by measuring its anchor
  // on each frame.
  wall.style.marginLeft = '40px'
  await expect.poll(placeOfBubble).toEqual([40, 260])
  flushSync(() => navigator.pop())
  await isGone()
  expect(isShow.value).toBe(false)
})
