/*
 * Runs the player's list in a browser with a real film, and turns its pages by finger, mouse and
 * keys. The tests look at which caption is in view, which film elements play, what is logged and
 * what is asked of the list. Each test opens the player as a page of one shared navigator, and the
 * cleanup after it waits until its films are released. Scrolling and playback take time, so their
 * results are polled.
 */
import { createRoot } from 'react-dom/client'
import { afterEach, beforeAll, expect, type MockInstance, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import type { ListContent } from '#app/blocs/paged_list.ts'
import * as Logger from '#app/logger/logger.ts'
import { readVideoInfo, type VideoInfo } from '#app/model/video_info.ts'
import { VideoPlayList } from '#app/service/video_player/video_play_list.tsx'
import { networkSwitchChannel } from '#host/device/connectivity.ts'
import { colourFilm } from '#host/engine/media/testing/colour_film.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { appState, pageNavigatorObserver } from '#packages/page_lifecycle/index.ts'
import { files } from '#platform/files.ts'
import { hostService } from '#platform/host_service.ts'
import { socketLink } from '#platform/socket_link.ts'
import { Navigator } from '#toolkit/navigator/navigator.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { Notifier } from '#toolkit/notifier.ts'
import { OverlayLayer } from '#toolkit/overlays.tsx'
import { finger, mouse } from '#toolkit/testing/hand.ts'
import { unawaited } from '#toolkit/unawaited.ts'

vi.mock('#app/logger/logger.ts', { spy: true })

startEngine()
const path = '/temporary/pager/film.mp4'
const navigator = new Navigator([pageNavigatorObserver])
/**
 * All videos share one file and differ by id and caption: videosFrom(2, 2) gives the ids 2 and 3
 * with the captions 第2个 and 第3个.
 */
const videosFrom = (first: number, count: number) =>
  Array.from({ length: count }, (_, index) =>
    readVideoInfo({
      photoId: first + index,
      caption: `第${first + index}个`,
      mainMvUrls: [{ url: path }],
    }),
  )

/** A list that records its calls, and grows only when the test adds videos. */
class Feed {
  readonly content = new Notifier<ListContent<VideoInfo>>({
    items: [],
    isLoading: false,
    noMore: false,
    isOldCopy: false,
    isOutdated: false,
    failure: null,
  })
  readonly updateCurrentPlayIndex = vi.fn()
  readonly getMoreData = vi.fn(async () => {})

  constructor(
    count: number,
    readonly currentIndex = 0,
  ) {
    this.add(...videosFrom(0, count))
  }

  add(...videos: VideoInfo[]): void {
    this.replace(...this.content.value.items, ...videos)
  }

  replace(...items: VideoInfo[]): void {
    // Sets a new object even if the items are the same, so add() without videos can serve as an
    // empty reply.
    this.content.value = { ...this.content.value, items }
  }
}

/** The films that have played in this test: the engine requests frame callbacks for them. */
let frameCalls: MockInstance<HTMLVideoElement['requestVideoFrameCallback']>
/**
 * A film asks for frame callbacks again and again, and each call leaves its element in `contexts`;
 * the set keeps one of each, in the order of their first call.
 */
const films = () => [...new Set(frameCalls.mock.contexts as HTMLVideoElement[])]
const playing = () => films().filter(({ paused }) => !paused)
/**
 * An element whose networkState is NETWORK_EMPTY has no source, so this counts the films that
 * still hold one.
 */
const openFilms = () => films().filter((film) => film.networkState !== film.NETWORK_EMPTY).length

beforeAll(async () => {
  // Longer than any test: a film that ends begins anew, and records that.
  await files.write(path, await colourFilm(60))
  const screen = document.body.appendChild(document.createElement('div'))
  screen.style.cssText = 'position: fixed; inset: 0'
  createRoot(screen).render(
    <OverlayLayer>
      <NavigatorView navigator={navigator} />
    </OverlayLayer>,
  )
  unawaited(navigator.push({ name: 'home', view: null, transition: 'none' }), 'home')
})

afterEach(async () => {
  navigator.popUntil(() => false)
  // Films of this test must not run on into the next. The count reads the spy's calls, so it comes
  // before the spies are restored.
  await expect.poll(openFilms).toBe(0)
  vi.restoreAllMocks()
})

function open(feed: Feed): void {
  // Has to be in place before the page is shown, or the first requests of its films would be
  // missed.
  frameCalls = vi.spyOn(HTMLVideoElement.prototype, 'requestVideoFrameCallback')
  // `opened` is fixed to the items of this moment, while `source` goes on changing with the feed.
  const view = <VideoPlayList source={feed} opened={feed.content.value.items} />
  unawaited(navigator.push({ name: 'player', view, transition: 'none' }), 'player')
}

async function swipe(direction: 'up' | 'down') {
  // Fingers scroll only to what has been painted.
  for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame)
  // Six steps of 100 pixels: a swipe up runs from 700 to 100, a swipe down from 200 to 800, both
  // within a screen 844 pixels high.
  const step = direction === 'up' ? -100 : 100
  const start = direction === 'up' ? 700 : 200
  await finger.down(200, start)
  for (let move = 1; move <= 6; move++) await finger.move(200, start + move * step)
  await finger.up()
}

const captionOf = (index: number) => page.getByText(`第${index}个`, { exact: true })

/**
 * Asks only that the page exists, not that it is in view. Tests wait for this before they swipe to
 * a page that has just been added.
 */
const expectToFollow = (index: number) => expect.element(captionOf(index)).toBeInTheDocument()

async function expectInView(index: number) {
  const caption = captionOf(index)
  await expect.poll(() => caption.element().getBoundingClientRect().bottom).toBeLessThan(844)
  await expect.poll(() => caption.element().getBoundingClientRect().top).toBeGreaterThan(0)
}

test('a swipe leads to the next video; only that plays, and is reported once', async () => {
  const feed = new Feed(6, 2)
  open(feed)
  const view = ['VIDEO_PLAY', 'VIDEO_PAUSE', 'VIDEO_OVER']
  const records = () => vi.mocked(Logger.addClickEventLog).mock.calls.map(([action]) => action)
  await expectInView(2)
  // A video that is left before its first picture has come is not recorded.
  await expect.poll(records).toEqual(['VIDEO_PLAY'])
  await expect.poll(() => playing().length).toBe(1)
  const [first] = playing()
  await swipe('up')
  await expectInView(3)
  // Both conditions belong in one poll: for a moment the old film may still be the only one that
  // plays.
  await expect.poll(() => playing().length === 1 && playing()[0] !== first).toBe(true)
  // Six videos are in the list, but only three films hold a source.
  await expect.poll(openFilms).toBe(3)
  await expect.poll(records).toEqual([...view, 'VIDEO_PLAY'])
  await swipe('down')
  await expectInView(2)
  // The same element plays again, so the page was not built anew on the way back.
  await expect.poll(playing).toEqual([first])
  expect(feed.updateCurrentPlayIndex.mock.calls).toEqual([[2], [3], [2]])
  await expect.poll(records).toEqual([...view, ...view, 'VIDEO_PLAY'])
})

test('a video that stands twice in a row plays in both places, also where a page repeats it', async () => {
  const [film] = videosFrom(0, 1) as [VideoInfo]
  // The copies keep the photoId, so only the caption tells them apart.
  const again = (index: number) => ({ ...film, caption: `第${index}个` })
  const feed = new Feed(0)
  feed.add(film, again(1))
  open(feed)
  const hasPicture = () =>
    [...document.querySelectorAll('canvas')].some((canvas) => {
      // Looks for a canvas across the middle of the screen, 422 being half of 844. A film may play
      // while its picture is drawn in the wrong page.
      const { top, bottom } = canvas.getBoundingClientRect()
      return top < 422 && bottom > 422
    })
  for (const index of [0, 1, 2]) {
    await expectInView(index)
    await expect.poll(() => playing().length).toBe(1)
    await expect.poll(hasPicture).toBe(true)
    // Adds the page after the next, so that there is always one to swipe to. With two copies known
    // and three in the list, withNew finds none left for the third and appends it.
    feed.add(again(index + 2))
    await expectToFollow(index + 1)
    await swipe('up')
  }
})

test('an app that is hidden during a swipe comes back with the new video alone', async () => {
  open(new Feed(3))
  await expect.poll(() => playing().length).toBe(1)
  const [first] = playing()
  appState.value = 'paused'
  await swipe('up')
  // The page in view is the one outside `inert`, so this waits for the turn to be complete before
  // it checks that nothing plays.
  await expect.poll(() => captionOf(1).element().closest('[inert]')).toBeNull()
  expect(playing()).toEqual([])
  appState.value = 'resumed'
  const second = () => playing().find((film) => film !== first)
  // A film can count as playing while it stands still, so its time has to advance as well.
  await expect.poll(() => second()?.currentTime).toBeGreaterThan(0.3)
  expect(playing()).toEqual([second()])
})

test('a phone that is turned shows the same video', async () => {
  open(new Feed(6, 3))
  await expectInView(3)
  // With pages as tall as the screen, the fourth begins at 3 × 844 = 2532 pixels, but at 3 × 390 =
  // 1170 once the phone is turned. An unchanged scroll position would show another video.
  await page.viewport(844, 390)
  await expectInView(3)
  await page.viewport(390, 844)
  await expectInView(3)
})

test('the end of a list requests one page at a time', async () => {
  const feed = new Feed(2, 1)
  open(feed)
  await expect.poll(() => playing().length).toBe(1)
  const [film] = playing()
  await swipe('up')
  // First an empty reply, then one with two videos.
  feed.add()
  feed.add(...videosFrom(2, 2))
  await expectInView(1)
  // Neither the swipe past the end nor the two replies may report index 1 a second time.
  expect(feed.updateCurrentPlayIndex.mock.calls).toEqual([[1]])
  expect(playing()).toEqual([film])
  await expectToFollow(2)
  await swipe('up')
  await expectInView(2)
  await expect.poll(() => feed.updateCurrentPlayIndex.mock.calls).toEqual([[1], [2]])
})

test('a list that is refreshed leaves the videos of the player alone, and goes on after them', async () => {
  const feed = new Feed(4, 3)
  open(feed)
  await expect.poll(() => playing().length).toBe(1)
  const [film] = playing()
  // The player holds 0 to 3 and the list now has 2, 0 and 1, so there is nothing to append.
  feed.replace(...videosFrom(2, 1), ...videosFrom(0, 2))
  // Its first page has nothing new for the player, which needs the next one, too.
  await expect.poll(() => feed.updateCurrentPlayIndex.mock.calls).toEqual([[3], [3]])
  // Of 3 and 4 only 4 is new, and it takes its place after the player's own 3.
  feed.add(...videosFrom(3, 2))
  await expectInView(3)
  expect(playing()).toEqual([film])
  await expectToFollow(4)
  await swipe('up')
  await expectInView(4)
})

test('a video without a film says so, and does not keep the next one from playing', async () => {
  const feed = new Feed(1)
  // Without mainMvUrls the video has nothing to play. It stands between 0 and 8, so the swipes
  // have to pass through it.
  const bare = readVideoInfo({ photoId: 7, caption: '第7个' })
  feed.add(bare, ...videosFrom(8, 1))
  open(feed)
  await expect.poll(() => playing().length).toBe(1)
  await swipe('up')
  await expectInView(7)
  await expect.element(page.getByText('视频无法播放')).toBeVisible()
  await expect.poll(() => playing().length).toBe(0)
  await swipe('up')
  await expectInView(8)
  await expect.poll(() => playing().length).toBe(1)
})

test('a swipe past the last video asks for more, and tells why there is none', async () => {
  const feed = new Feed(2, 1)
  feed.getMoreData.mockImplementation(async () => {
    // The failure is written into the content of the list, where the player finds the message for
    // its toast.
    const failure = { message: '服务繁忙', offline: false }
    feed.content.value = { ...feed.content.value, failure }
  })
  open(feed)
  await expectInView(1)
  await swipe('up')
  await expect.element(page.getByText('服务繁忙')).toBeVisible()
  expect(feed.getMoreData).toHaveBeenCalledTimes(1)
  // A key press past the end counts as an attempt of its own, like the swipe before it.
  await userEvent.keyboard('{ArrowDown}')
  await expect.poll(() => feed.getMoreData.mock.calls.length).toBe(2)

  await swipe('down')
  await expectInView(0)
  await swipe('up')
  await expectInView(1)
  // Coming back to the last video is not an attempt to go past it, so the count stays at 2.
  expect(feed.getMoreData).toHaveBeenCalledTimes(2)
})

test('the list loads more when the phone has its network back', async () => {
  const network = hostService(networkSwitchChannel, socketLink())
  const feed = new Feed(2, 1)
  open(feed)
  const loseNetwork = async () => {
    await network.setConnection('none')
    await network.setConnection('wifi')
    return feed.updateCurrentPlayIndex.mock.calls.length
  }
  // Repeated, since the page may not be listening yet.
  await expect.poll(loseNetwork).toBeGreaterThan(1)
  expect(feed.updateCurrentPlayIndex).toHaveBeenLastCalledWith(1)
})

test('mouse and keys lead to the next video, too; the current one has the focus', async () => {
  open(new Feed(4, 1))
  // Elements within `inert` cannot take the focus, so what is left is the caption of the current
  // page.
  const focusable = () =>
    page
      .getByText(/^第/)
      .elements()
      .filter((caption) => !caption.closest('[inert]'))
      .map(({ textContent }) => textContent)
  await expect.poll(focusable).toEqual(['第1个'])
  await expect.poll(() => playing().length).toBe(1)
  // The space key pauses the film only if the focus is in its page, though nothing has been
  // clicked.
  await userEvent.keyboard(' ')
  await expect.poll(() => playing().length).toBe(0)
  await userEvent.keyboard('{ArrowDown}')
  await expect.poll(focusable).toEqual(['第2个'])
  await mouse.down(200, 500)
  // The drag covers 150 of 844 pixels, about 0.18 of a page and so more than the 0.1 of leastDrag
  // in turn_pages.ts.
  for (const y of [450, 400, 350]) await mouse.move(200, y)
  await mouse.up()
  await expect.poll(focusable).toEqual(['第3个'])
  await userEvent.keyboard('{ArrowUp}')
  await expect.poll(focusable).toEqual(['第2个'])
  await expectInView(2)
})
