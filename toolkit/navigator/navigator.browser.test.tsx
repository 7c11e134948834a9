/*
 * Runs a real `Navigator` in a rendered `NavigatorView`, with clicks and touches in a real
 * browser. Before each test a new navigator gets a home page at the bottom; the tests push pages
 * over it and look at the route list and at the elements. Transitions take time, so most checks of
 * the page poll until the expected state is there.
 */
import type { ReactNode } from 'react'
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { cdp, page as screen } from 'vitest/browser'
import { Navigator, type Route, type RouteSettings } from '#toolkit/navigator/navigator.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { useBackGuard, useRoute } from '#toolkit/navigator/use_route.ts'
import { finger } from '#toolkit/testing/hand.ts'
import { unawaited } from '#toolkit/unawaited.ts'

let navigator: Navigator
let root: ReturnType<typeof createRoot>

beforeEach(() => {
  navigator = new Navigator()
  // Else a finger from the edge takes the browser back: it asks the window, through the tests' frame.
  document.documentElement.style.overscrollBehavior = 'auto'
  window.top?.document.documentElement.style.setProperty('overscroll-behavior', 'none')
  const frame = document.body.appendChild(document.createElement('div'))
  frame.style.cssText = 'position: fixed; inset: 0; overflow: hidden'
  root = createRoot(frame)
  open('home', <Page name="home" />)
  // Commits the home page at once, so that it does not depend on React's scheduler when a test
  // begins.
  flushSync(() => root.render(<NavigatorView navigator={navigator} />))
})
afterEach(() => {
  // Some tests replace `Element.prototype.animate` or `console.error`, which the next test needs
  // as they were.
  vi.restoreAllMocks()
  root.unmount()
  document.body.replaceChildren()
})

/**
 * Writes what `useRoute` tells it into its own text, where the tests read it even while the page
 * is covered. The high block at the end gives it something to scroll.
 */
function Page({ name, children }: { name: string; children?: ReactNode }) {
  const { isTop, isVisible } = useRoute()
  return (
    <div
      style={{ height: '100%', overflow: 'auto', background: name === 'home' ? '#def' : '#fed' }}
    >
      <h1>{name}</h1>
      <output>{`${isTop ? 'top' : 'below'}, ${isVisible ? 'visible' : 'covered'}`}</output>
      <p>
        <button type="button" onClick={() => open('next', <Page name="next" />)}>
          {name} opens
        </button>
        <button type="button" onClick={() => navigator.pop()}>
          {name} closes
        </button>
      </p>
      {children}
      <div style={{ height: 2000 }} />
    </div>
  )
}

/**
 * Does not wait for the promise of `push`, but reads the new route from `top` right after the
 * call. This works only as long as `push` puts the route there synchronously.
 */
function open(name: string, view: ReactNode, settings: Partial<RouteSettings> = {}) {
  unawaited(navigator.push({ name, view, ...settings }), name)
  return navigator.top as Route
}
const home = () => navigator.routes.value[0]?.element as HTMLElement
const button = (name: string) => screen.getByRole('button', { name })
const names = () => navigator.routes.value.map(({ name }) => name)

test('covers a page and gives it back as it was', async () => {
  await expect.poll(() => home().textContent).toContain('top, visible')
  const scroller = home().firstElementChild as HTMLElement
  scroller.scrollTop = 30
  await button('home opens').click()
  await expect.poll(() => home().checkVisibility()).toBe(false)
  expect(home().textContent).toContain('below, covered')
  expect(navigator.top?.element?.contains(document.activeElement)).toBe(true)

  await button('next closes').click()
  await expect.poll(() => home().checkVisibility()).toBe(true)
  expect(scroller.scrollTop).toBe(30)
  // The click had focused this button, and the covering page then took the focus. It must come
  // back together with the page.
  expect(document.activeElement?.textContent).toBe('home opens')
})

test('leaves what lies below in sight until a late page has been loaded', async () => {
  let finish = () => {}
  const loading = new Promise<void>((resolve) => {
    finish = resolve
  })
  const { closed } = open('late', <Page name="late" />, { load: () => loading })
  // Gives a transition that does not wait for `load` the time to cover the page below, which the
  // next check would notice.
  await new Promise((resolve) => setTimeout(resolve, 400))
  expect(home().checkVisibility()).toBe(true)
  // While the page loads, the one below is still visible but must already refuse input, or a
  // second tap could open another page.
  await expect.poll(() => home().inert).toBe(true)
  finish()
  await expect.poll(() => home().checkVisibility()).toBe(false)
  // What `pop` is given is what the route's `closed` resolves to.
  navigator.pop('done')
  expect(await closed).toBe('done')
})

test('a popup leaves the page below in charge, a page that lets it through only in sight', async () => {
  open('popup', <Page name="popup" />, { kind: 'popup' })
  await expect.poll(() => home().inert).toBe(true)
  // `inert` and `isTop` are separate: under a popup the page takes no input, yet still counts as
  // the top one.
  expect(home().textContent).toContain('top, visible')
  open('glass', <Page name="glass" />, { opaque: false })
  await expect.poll(() => home().textContent).toContain('below, visible')
})

// Both pages have their button at the same spot. The first tap closes `two`; if the second reached
// `one`, it would close that as well and leave only `home`.
test('a second tap on the way back does not reach the page below', async () => {
  open('one', <Page name="same" />)
  open('two', <Page name="same" />)
  await expect.poll(() => home().checkVisibility()).toBe(false)
  // The button must be at rest before its place is read, or the taps would miss it.
  await expect.poll(() => document.getAnimations()).toHaveLength(0)
  const { x, y } = button('same closes').element().getBoundingClientRect()
  await finger.doubleTap(x + 10, y + 10)
  await expect.poll(() => document.getAnimations()).toHaveLength(0)
  expect(names()).toEqual(['home', 'one'])
})

function Broken(): ReactNode {
  throw new Error('broken')
}

test('a page that fails has a way back, and the app goes on', async () => {
  // React logs the error that the page throws, which would only clutter the output.
  vi.spyOn(console, 'error').mockImplementation(() => {})
  open('broken', <Broken />)
  // `Broken` renders nothing itself, so this button has to come from what is shown in its place.
  await button('返回').click()
  await button('home opens').click()
  expect(names()).toEqual(['home', 'next'])
})

test('moves nothing for those who want no motion', async () => {
  // A page cannot set this preference for itself, so it is emulated through the browser's DevTools
  // protocol. `reducesMotion` asks anew for each animation, so the wish counts from the next push
  // on.
  const wish = (value: string) =>
    cdp().send('Emulation.setEmulatedMedia', {
      features: [{ name: 'prefers-reduced-motion', value }],
    })
  await wish('reduce')
  const animate = vi.spyOn(Element.prototype, 'animate')
  open('next', <Page name="next" />)
  await expect.poll(() => home().checkVisibility()).toBe(false)
  navigator.pop()
  // Home is the last element again once the closed page has been removed.
  await expect.poll(() => home().nextSibling).toBe(null)
  expect(animate).not.toHaveBeenCalled()
  await wish('')
})

test('an animation that never ends keeps nobody waiting', async () => {
  // The real method is kept before the spy takes its place, or the replacement would call itself.
  const { animate } = Element.prototype
  const started = vi.spyOn(Element.prototype, 'animate').mockImplementation(function (
    this: Element,
    ...how
  ) {
    const animation = animate.apply(this, how)
    // The `finished` promise of a paused animation stays pending, so only the time limit in
    // `move`, 100 ms after the duration, can end the wait.
    animation.pause()
    return animation
  })
  open('next', <Page name="next" />)
  await expect.poll(() => home().checkVisibility()).toBe(false)
  // Taken before `pop`, after which `top` is another route.
  const { element } = navigator.top as Route
  navigator.pop()
  await expect.poll(() => element?.isConnected).toBe(false)
  // Shows that animations were really started and paused; without any, the checks above would pass
  // as well.
  expect(started).toHaveBeenCalledTimes(2)
})

/**
 * A guard that returns false refuses to let the page go back.
 */
function Guarded() {
  useBackGuard(() => false)
  return <Page name="guarded" />
}

// `to` is where the slow part of the swipe ends, `rollsBy` holds offsets from there for small
// moves before the lift, and `flungTo` is where a fling ends. With 305 and [-2, -18] the finger
// goes back to 303 and 287, which must not count as a change of mind.
test.each([
  { what: 'far enough', to: 300, stays: false },
  { what: 'not far enough', to: 60, stays: true },
  { what: 'over a guarded page', to: 300, stays: true, view: <Guarded /> },
  { what: 'from the middle', from: 100, to: 380, stays: true },
  { what: 'far enough, but flung back', to: 380, flungTo: 300, stays: true },
  { what: 'far enough, rolling back as it lifts', to: 305, rollsBy: [-2, -18], stays: false },
])('a finger from the left edge takes the page away: $what', async (swipe) => {
  const { from = 5, to, flungTo, rollsBy = [], stays, view = <Page name="next" /> } = swipe
  const { closed } = open('next', view)
  await expect.poll(() => home().checkVisibility()).toBe(false)
  await finger.down(from, 400)
  // The steps of 25 pixels may end short of `to`: from 5 towards 300 the last one is at 280.
  for (let x = from; x <= to; x += 25) await finger.move(x, 400)
  // The finger rests, so that the swipe before it does not pass for a quick flick.
  await new Promise((resolve) => setTimeout(resolve, 150))
  for (const way of rollsBy) await finger.move(to + way, 400)
  if (flungTo) await finger.fling(flungTo, 400)
  else await finger.up()
  await expect.poll(() => home().checkVisibility()).toBe(!stays)
  await expect.poll(() => document.getAnimations()).toHaveLength(0)
  expect(names()).toEqual(stays ? ['home', 'next'] : ['home'])
  // A swipe has no result to hand over, unlike `pop('done')`.
  if (!stays) expect(await closed).toBe(undefined)
})

test('a quick finger takes the page away, also where the phone reports its way as one move', async () => {
  open('next', <Page name="next" />)
  await expect.poll(() => home().checkVisibility()).toBe(false)
  // On a busy machine the finger may not be quick at first.
  const flick = async () => {
    await finger.down(5, 400)
    await finger.move(150, 400)
    await finger.up()
    return names()
  }
  // Each poll makes another swipe, until one has been quick enough to leave only home.
  await expect.poll(flick).toEqual(['home'])
})

test('a page that is covered under the finger falls back into its place', async () => {
  const route = open('dragged', <Page name="dragged" />)
  await expect.poll(() => home().checkVisibility()).toBe(false)
  await finger.down(5, 400)
  await finger.move(100, 400)
  await finger.move(200, 400)
  // The page must really be following the finger before another one covers it; otherwise there
  // would be no drag to interrupt.
  await expect.poll(() => route.element?.getBoundingClientRect().x).toBeGreaterThan(100)
  open('next', <Page name="next" />)
  await expect.poll(() => route.element?.checkVisibility()).toBe(false)
  // The finger lifts only when its page is already covered. This must neither close that page nor
  // leave it shifted.
  await finger.up()
  navigator.pop()
  await expect.poll(() => route.element?.inert).toBe(false)
  await expect.poll(() => route.element?.getBoundingClientRect().x).toBe(0)
  // With the page back at 0, home must be hidden again, although the drag had brought it into
  // sight.
  await expect.poll(() => home().checkVisibility()).toBe(false)
})
