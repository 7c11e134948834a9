/*
 * Runs the player view in a real browser, on pages of a navigator, with a generated film of five
 * seconds. Tests push a page through `show`, act on it with buttons and simulated fingers, and
 * read the outcome from the controller's notifiers or from the DOM. The navigator and the film
 * file are shared by the tests, so the pages are popped after each one and the next waits until no
 * canvas is left. Outcomes that take time are polled; those expected within the same step are read
 * directly.
 */
import { createRoot } from 'react-dom/client'
import { afterEach, beforeAll, expect, onTestFinished, test } from 'vitest'
import { page } from 'vitest/browser'
import { colourFilm } from '#host/engine/media/testing/colour_film.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import {
  type BQVideoPlayerUIConfig,
  BQVideoPlayerUIController,
  VideoPlayerWidget,
} from '#packages/bq_video_player_ui/index.ts'
import { pageNavigatorObserver } from '#packages/page_lifecycle/index.ts'
import { files } from '#platform/files.ts'
import { Navigator } from '#toolkit/navigator/navigator.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { phoneScreen } from '#toolkit/screen.ts'
import { finger } from '#toolkit/testing/hand.ts'
import { unawaited } from '#toolkit/unawaited.ts'

startEngine()
const path = '/temporary/player view/film.mp4'
const navigator = new Navigator([pageNavigatorObserver])
const everything: BQVideoPlayerUIConfig = {
  showNavigationBar: true,
  showCenterPlayButton: true,
  showFullScreenButton: true,
  showSpeedButton: true,
  showSeekBar: true,
  showPlayButton: true,
  title: '春日新品广告',
  fit: 'contain',
}
/**
 * The exact match keeps '播放' from also finding the failure button, whose name begins with the same
 * word.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true })

beforeAll(async () => {
  await files.write(path, await colourFilm(5))
  document.documentElement.style.setProperty('--inset-top', '24px')
  const screen = document.body.appendChild(document.createElement('div'))
  screen.style.cssText = 'position: fixed; inset: 0'
  createRoot(screen).render(<NavigatorView navigator={navigator} />)
  unawaited(navigator.push({ name: 'home', view: null, transition: 'none' }), 'home')
})

/**
 * Pushes a page with a new view. Calling it again with the same controller stands for a view that
 * comes back, since the controller keeps its state between views.
 */
function show(
  controller: BQVideoPlayerUIController,
  changes: Partial<BQVideoPlayerUIConfig> = {},
  videoUrl = path,
  transition: 'none' | 'fromRight' = 'none',
) {
  const config = { ...everything, ...changes }
  const view = (
    <VideoPlayerWidget controller={controller} config={config} videoInfo={{ videoUrl }} />
  )
  unawaited(navigator.push({ name: 'film', view, transition }), 'film')
}

afterEach(async () => {
  // No route meets this condition, so film pages are popped however many a test has left.
  navigator.popUntil(() => false)
  // The phone's players go with the page.
  await expect.poll(() => document.querySelector('canvas')).toBe(null)
})

test('a page that is covered pauses its film, and goes on with it unless the user had paused it', async () => {
  const controller = new BQVideoPlayerUIController({ autoStart: true, loop: true })
  const isPlaying = () => controller.playingNotifier.value
  show(controller)
  // Progress above 0 proves that the film runs before the page is covered.
  await expect.poll(() => controller.progress).toBeGreaterThan(0)
  const cover = () => unawaited(navigator.push({ name: 'other', view: null }), 'other')
  cover()
  // Read without polling: the pause has to reach the notifier during the push itself, and the same
  // holds for going on after the pop.
  expect(isPlaying()).toBe(false)
  navigator.pop()
  expect(isPlaying()).toBe(true)
  // From here the pause is the user's, so uncovering the page must not start the film.
  await button('暂停').click()
  cover()
  navigator.pop()
  expect(isPlaying()).toBe(false)
})

test('the buttons of a film that plays do not change while its page is left', async () => {
  const controller = new BQVideoPlayerUIController({ autoStart: true, loop: true })
  // The transition keeps the page in sight while it leaves, so its buttons can still be looked up
  // after the pop.
  show(controller, {}, path, 'fromRight')
  await expect.poll(() => controller.isRendered).toBe(true)
  navigator.pop()
  expect(controller.playingNotifier.value).toBe(false)
  // One frame gives React time to draw a changed button, if there were one.
  await new Promise(requestAnimationFrame)
  expect(button('暂停').elements()).toHaveLength(1)
  expect(button('播放').elements()).toEqual([])
})

test('the seek bar pauses a film that plays and goes on after that, also lying on its side', async () => {
  const controller = new BQVideoPlayerUIController({ autoStart: true, loop: true })
  const isPlaying = () => controller.playingNotifier.value
  show(controller)
  await expect.poll(() => controller.isRendered).toBe(true)
  // Drags from a tenth of the bar to 0.65 of it and checks the film while the finger is still
  // down. `along` is the direction in which the bar lies on the screen.
  const drag = async (along: 'x' | 'y') => {
    const { x, y, width, height } = page.getByRole('slider').element().getBoundingClientRect()
    const at = (part: number) =>
      along === 'x'
        ? ([x + width * part, y + height / 2] as const)
        : ([x + width / 2, y + height * part] as const)
    await finger.down(...at(0.1))
    await finger.move(...at(0.3))
    // 0.65 of 5000 ms is 3250 ms, which the slider reports as 3 whole seconds.
    await finger.move(...at(0.65))
    // A finger is not quite exact.
    await expect.poll(() => Math.abs(controller.progress - 3250)).toBeLessThan(100)
    expect(isPlaying()).toBe(false)
    await expect.element(page.getByRole('slider')).toHaveAttribute('aria-valuenow', '3')
    await finger.up()
  }
  await drag('x')
  await expect.poll(isPlaying).toBe(true)

  await button('全屏').click()
  // Paused before the drag, so letting go must leave the film paused, unlike in the first drag.
  controller.pauseVideo()
  await drag('y')
  expect(isPlaying()).toBe(false)
  // The thumb leaves the buttons behind the bar to the finger.
  const speed = button('倍速').element()
  const { x, y, width, height } = speed.getBoundingClientRect()
  // The topmost element at the middle of the speed button must be the button itself, not a part of
  // the seek bar.
  expect(document.elementFromPoint(x + width / 2, y + height / 2)).toBe(speed)
  // The back step is used up by leaving full screen.
  expect(await navigator.maybePop()).toBe(true)
  expect(controller.fullScreenNotifier.value).toBe(false)
})

test('where the host turns the screen a film in full screen is not turned once more', async () => {
  // The screen is shared state, so the test puts it back even when it fails.
  const upright = phoneScreen.value
  onTestFinished(() => {
    phoneScreen.value = upright
  })
  show(new BQVideoPlayerUIController())
  // The slider's box tells how the stage lies: wider than high means level, higher than wide means
  // turned.
  const isLevel = () => {
    const { width, height } = page.getByRole('slider').element().getBoundingClientRect()
    return width > height
  }
  await button('全屏').click()
  expect(isLevel()).toBe(false)
  // Now the screen itself is wide, so the stage has to drop its own turn.
  phoneScreen.value = { ...upright, width: 844, height: 390 }
  await expect.poll(isLevel).toBe(true)
})

test('a film lies whole in full screen, and stays paused when its view comes back', async () => {
  const controller = new BQVideoPlayerUIController({
    autoStart: true,
    loop: true,
    keepsPause: true,
  })
  show(controller)
  await expect.poll(() => controller.isRendered).toBe(true)
  await button('全屏').click()
  const { innerWidth: width, innerHeight: height } = window
  // Either side of the screen may be the shorter one for it.
  for (const size of [
    [width, height],
    [width, width],
    [height, width],
  ] as const) {
    await page.viewport(...size)
    const film = document.querySelector('canvas')?.getBoundingClientRect()
    // A missing canvas counts as infinitely large, so the check fails instead of passing on
    // nothing.
    expect(Math.round(film?.width ?? Infinity)).toBeLessThanOrEqual(size[0])
    expect(Math.round(film?.height ?? Infinity)).toBeLessThanOrEqual(size[1])
  }
  // Restores the size for what follows, as the viewport outlives the page.
  await page.viewport(width, height)
  await button('暂停').click()
  navigator.pop()

  // This view comes back right after the pop; the one below only once the canvas has gone. The
  // pause has to survive both ways.
  show(controller)
  await expect.poll(() => controller.isRendered).toBe(true)
  expect(controller.playingNotifier.value).toBe(false)
  navigator.pop()
  await expect.poll(() => document.querySelector('canvas')).toBe(null)
  show(controller)
  // The controls are configured with two play buttons, so the name alone may match more than one.
  await button('播放').last().click()
  await expect.poll(() => controller.progress).toBeGreaterThan(100)
})

test('taps show the bars, choose a speed, or play and pause', async () => {
  const controller = new BQVideoPlayerUIController({ loop: true })
  const isPlaying = () => controller.playingNotifier.value
  show(controller)
  // A film without a cover shows a still of its own.
  await button('播放').last().click()
  await expect.poll(isPlaying).toBe(true)
  await button('倍速').click()
  await button('1.5X').click()
  expect(controller.speedNotifier.value).toBe(1.5)
  // `onSpeeds` hides the controls, so the pause button goes although the film plays on.
  await expect.element(button('暂停')).not.toBeInTheDocument()
  await finger.tap(200, 300)
  await expect.element(button('1.5X').first()).toBeVisible()
  // Without `tapToPlayPause` it takes a double tap to pause; the single tap above only brought the
  // bars back.
  await finger.doubleTap(200, 300)
  await expect.poll(isPlaying).toBe(false)
  navigator.pop()
  await expect.poll(() => document.querySelector('canvas')).toBe(null)

  show(controller, { tapToPlayPause: true })
  // Nothing starts this film by itself; the picture awaited here is its still.
  await expect.poll(() => controller.isRendered).toBe(true)
  await finger.tap(100, 300)
  await expect.poll(isPlaying).toBe(true)
  // Where the large play button comes under the finger, the second tap still plays. On a busy machine
  // that may come late, so the button here takes no taps for longer.
  const style = document.createElement('style')
  style.textContent = 'button { animation-duration: 60s !important }'
  document.head.append(style)
  onTestFinished(() => style.remove())
  const { innerWidth, innerHeight } = window
  // Each change is recorded, because the end state alone could not tell two taps that worked from
  // two that were ignored: the film plays before and after.
  const plays: boolean[] = []
  controller.playingNotifier.listen(() => plays.push(isPlaying()))
  await finger.doubleTap(innerWidth / 2, innerHeight / 2)
  await expect.poll(() => plays).toEqual([false, true])
})

test('a film that cannot be played is tried again with a tap anywhere on it', async () => {
  const controller = new BQVideoPlayerUIController({ autoStart: true, loop: true })
  // Nothing is stored at this path yet, so the first attempt fails. The file is written later
  // under the same path, and the same player has to try again.
  const latePath = '/temporary/player view/late.mp4'
  show(controller, { tapToPlayPause: true }, latePath)
  await expect.element(button('播放失败，点击重试')).toBeVisible()
  await files.write(latePath, await colourFilm(5))
  await finger.tap(100, 300)
  await expect.poll(() => controller.progress).toBeGreaterThan(0)
})
