/** The picker on the phone's album. `bench/picker.ts` opens it and scrolls through it. */

import { createRoot } from 'react-dom/client'
import { PhotoPickMode, PhotoPickType, TabMode } from '#app/pages/media/photo_pick_options.ts'
import CommonPhotoPick from '#app/pages/photo/common_photo_pick.tsx'
import { albumFolderChannel } from '#host/device/native/album_contract.ts'
import { picturesChannel } from '#host/engine/media/pictures_contract.ts'
import { serveEngine } from '#host/engine/serve_engine.ts'
import { serveAlbum } from '#host/page/album.ts'
import { phoneLink } from '#host/page/phone_link.ts'
import { pageNavigatorObserver } from '#packages/page_lifecycle/index.ts'
import { loadDeviceInfo } from '#platform/device_info.ts'
import { files } from '#platform/files.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { hostService } from '#platform/host_service.ts'
import { socketLink } from '#platform/socket_link.ts'
import { Navigator } from '#toolkit/navigator/navigator.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { kFlingTime } from '#toolkit/picture_cache.ts'
import { watchScreen } from '#toolkit/screen.ts'
import { ratio } from '../../bench/ratio.ts'
import { countFrames } from '../count_frames.ts'

const counts = { frames: 0, pictures: 0 }

/**
 * Two links: the pair joins the app to what is served within this page, and the socket leads to
 * the device.
 */
const [app, page] = linkPair()
const device = socketLink()
serveEngine(page)
const pictures = hostService(picturesChannel, app)
// The album gets its folders from the device and its pictures from the engine. The object in
// between only adds the counting.
serveAlbum(
  page,
  hostService(albumFolderChannel, device),
  {
    // Counted after the answer, so a request that fails or is still under way is not included.
    async picture(...request) {
      const picture = await pictures.picture(...request)
      counts.pictures++
      return picture
    },
    giveUp: (path) => pictures.giveUp(path),
    checkAhead: (path) => pictures.checkAhead(path),
  },
  () => {},
)
connectHost(phoneLink(app, device))
// The module stops here until the device's details are loaded. `openPicker` and `costOfNewPhotos`
// are published only at its end, so callers have to wait for them.
await loadDeviceInfo()

const screen = document.getElementById('screen') as HTMLElement
watchScreen(screen)
const navigator = new Navigator([pageNavigatorObserver])
createRoot(screen).render(<NavigatorView navigator={navigator} />)
// An empty first page, so that the picker has something to slide over.
void navigator.push({ name: 'start', view: null, transition: 'none' })

function openPicker() {
  const settings = {
    pickMode: PhotoPickMode.MULTI_MODE,
    tabMode: TabMode.MIX,
    pickType: PhotoPickType.EDIT_VIDEO,
    pickModel: { microPickedNum: 1000, fromTemplate: false },
  }
  const view = <CommonPhotoPick {...settings} />
  void navigator.push({ name: 'picker', view, transition: 'fromBottom' })
}
/**
 * Looks at one screen of photos after the other, beside decoding as many of them without all else.
 * The picker must be open.
 */
async function costOfNewPhotos(): Promise<number> {
  // The baseline decodes as many photos as are in view now, at least twelve.
  const { length } = await photosInView()
  // Fetched before the timing begins, so that the baseline pays only for decoding and not for
  // loading.
  const photos = await Promise.all(
    Array.from({ length }, async (_, index) => {
      const answer = await fetch(files.url(`/external/album/IMG_${index}.jpg`))
      return answer.blob()
    }),
  )
  const scroller = document.querySelector('[role="tabpanel"]') as HTMLElement
  return ratio(
    async () => {
      // Moves by two screens and so skips one, which leaves none of the photos from the turn
      // before in view. Seven turns need an album at least 14 screens longer than where it starts.
      scroller.scrollTop += 2 * innerHeight
      await photosInView()
    },
    async () => {
      // The picker waits as long for a list that is flung.
      await new Promise((resolve) => setTimeout(resolve, kFlingTime))
      // The bitmaps are closed at once, as their memory would otherwise pile up over the turns.
      const decoded = await Promise.all(photos.map((photo) => createImageBitmap(photo)))
      for (const bitmap of decoded) bitmap.close()
    },
    7,
  )
}

/** Resolves when all of them are there. */
async function photosInView(): Promise<readonly HTMLImageElement[]> {
  // Looks again every two frames, which leaves the list time to react to a scroll before its
  // photos are judged. It has no time limit: without twelve loaded photos in view it never
  // resolves.
  for (;;) {
    await new Promise(requestAnimationFrame)
    await new Promise(requestAnimationFrame)
    const photos = [
      ...document.querySelectorAll<HTMLImageElement>('[data-index] [aria-pressed] img'),
    ].filter((photo) => {
      const { top, bottom } = photo.getBoundingClientRect()
      // Photos that end within the top 100 pixels are left out, as are those that begin below the
      // window.
      return bottom > 100 && top < innerHeight
    })
    // An image without a source counts as complete too, so `src` is checked as well. The minimum
    // of twelve is needed because `every` is true for an empty list.
    if (photos.length >= 12 && photos.every(({ complete, src }) => src && complete)) return photos
  }
}
countFrames(counts)
Object.assign(window, { openPicker, costOfNewPhotos })
