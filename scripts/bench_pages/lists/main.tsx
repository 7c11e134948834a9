/** The inspiration feed with 5,000 ads, which can be pulled at its beginning. `bench/lists.ts` moves it. */

import { createRoot } from 'react-dom/client'
import '#app/components/standard/palette.css'
import { VideoListBloc } from '#app/blocs/video_list_bloc.ts'
import { readVideoInfo } from '#app/model/video_info.ts'
import { InspirationFeed } from '#app/pages/afflatus/inspiration_feed.tsx'
import { watchScreen } from '#toolkit/screen.ts'
import { countFrames } from '../count_frames.ts'

const covers = 24

/**
 * 5,000 ads share 24 covers and 8 portraits, so images come back while scrolling: ads 0 and 24
 * both have cover 01. Every fifth ad is lying, with a height of 405 instead of 1280.
 */
const videos = Array.from({ length: 5000 }, (_, number) => {
  const cover = String((number % covers) + 1).padStart(2, '0')
  return readVideoInfo({
    photoId: number,
    caption: `Ad ${number}`,
    coverThumbnailUrls: [{ url: `${location.origin}/covers/cover_${cover}.jpg` }],
    headUrls: [{ url: `${location.origin}/portraits/portrait_${(number % 8) + 1}.png` }],
    width: 720,
    height: number % 5 ? 1280 : 405,
  })
})

const counts = { changes: 0, frames: 0, mostElements: 0 }
countFrames(counts, () => {
  counts.mostElements = Math.max(counts.mostElements, document.querySelectorAll('*').length)
})

const list = document.getElementById('list') as HTMLElement
watchScreen(list)
const feed = new VideoListBloc()
// The feed gets its ads before it is rendered for the first time.
feed.restart(videos)
createRoot(list).render(<InspirationFeed feed={feed} canRefresh />)
// Counts records, not elements: one record can hold several nodes that were added or removed
// together. Attributes are not observed, so moving an element by its style adds nothing.
new MutationObserver((changes) => {
  counts.changes += changes.length
}).observe(list, { childList: true, subtree: true })
