/*
 * Renders the same strip with three lists in turn and compares the cards with the list after each
 * one.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { readVideoInfo } from '#app/model/video_info.ts'
import { AdVideos } from '#app/pages/home/widget/sections/ad_videos.tsx'

test('a section that names a video twice does not grow when it is refreshed', () => {
  const root = createRoot(document.body.appendChild(document.createElement('div')))
  const names = () =>
    page
      .getByRole('button', { name: /^广告/ })
      .elements()
      .map((card) => card.getAttribute('aria-label'))
  // Video 1 occurs twice in each list but changes places, so cards matched by photo id alone could
  // be left over or doubled.
  for (const ids of [
    [1, 2, 3, 1],
    [4, 1, 2, 1],
    [1, 4, 1, 3],
  ]) {
    const videos = ids.map((photoId) => readVideoInfo({ photoId, caption: `广告${photoId}` }))
    // Forces the render to finish at once, so the names can be read on the next line without
    // waiting.
    flushSync(() => root.render(<AdVideos videos={videos} />))
    expect(names()).toEqual(ids.map((id) => `广告${id}`))
  }
  root.unmount()
})
