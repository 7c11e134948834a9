/** The full-screen player on a list of 300 films. `bench/player.ts` swipes through it. */

import { createRoot } from 'react-dom/client'
import type { ListContent } from '#app/blocs/paged_list.ts'
import { readVideoInfo, type VideoInfo } from '#app/model/video_info.ts'
import { VideoPlayList } from '#app/service/video_player/video_play_list.tsx'
import { serveEngine } from '#host/engine/serve_engine.ts'
import { phoneLink } from '#host/page/phone_link.ts'
import { serveScreenWakeLock } from '#host/page/screen_wake_lock.ts'
import { pageNavigatorObserver } from '#packages/page_lifecycle/index.ts'
import { loadDeviceInfo } from '#platform/device_info.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { socketLink } from '#platform/socket_link.ts'
import { Navigator } from '#toolkit/navigator/navigator.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { Notifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'
import { countFrames } from '../count_frames.ts'

const films: HTMLVideoElement[] = []
const counts = { frames: 0, mostPlayers: 0, rests: 0, restsWithoutPicture: 0 }

/**
 * Only elements made through this function after this point get into `films`, so the patch stands
 * before anything is rendered. Without `bind`, the browser's function would be called without its
 * document and throw.
 */
const createElement = document.createElement.bind(document)
document.createElement = (name: string) => {
  const element = createElement(name)
  if (element instanceof HTMLVideoElement) films.push(element)
  return element
}

// An element's `scrollend` does not bubble, so the document hears it only in the capture phase.
document.addEventListener(
  'scrollend',
  () => {
    counts.rests++
    // The list holds everything under that point, not just what is on top, so a canvas counts even
    // when controls lie over it.
    const picture = document.elementsFromPoint(200, 400).find(({ tagName }) => tagName === 'CANVAS')
    if (!picture) counts.restsWithoutPicture++
  },
  { capture: true },
)

const [app, page] = linkPair()
serveEngine(page)
serveScreenWakeLock(page)
connectHost(phoneLink(app, socketLink()))
await loadDeviceInfo()

/**
 * Seven files serve all 300 films. The query keeps the addresses distinct: index 9 gives
 * `clip_03.mp4?9`, and index 2 gives `clip_03.mp4?2`.
 */
const videos = Array.from({ length: 300 }, (_, index) =>
  readVideoInfo({
    photoId: index,
    caption: `Film ${index}`,
    mainMvUrls: [{ url: `${location.origin}/clip_0${(index % 7) + 1}.mp4?${index}` }],
  }),
)
/**
 * The list is complete from the start, with `noMore` set, so `getMoreData` has nothing to add.
 */
const source = {
  content: new Notifier<ListContent<VideoInfo>>({
    items: videos,
    isLoading: false,
    noMore: true,
    failure: null,
    isOldCopy: false,
    isOutdated: false,
  }),
  currentIndex: 0,
  updateCurrentPlayIndex() {},
  async getMoreData() {},
}
const navigator = new Navigator([pageNavigatorObserver])
createRoot(document.getElementById('screen') as HTMLElement).render(
  <NavigatorView navigator={navigator} />,
)
const view = <VideoPlayList source={source} opened={videos} />
unawaited(navigator.push({ name: 'player', view, transition: 'none' }), 'the player')
countFrames(counts, () => {
  // Players use the same elements again, one after the other.
  const open = films.filter((film) => film.hasAttribute('src'))
  // Keeps the peak: three open elements, then two, leave 3. `films` never shrinks, hence the
  // filter by `src` above.
  counts.mostPlayers = Math.max(counts.mostPlayers, open.length)
})
