/*
 * Renders the thumbnails of one clip in a real browser and measures them at a hundred widths,
 * since gaps from rounding only appear in an actual layout.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, test } from 'vitest'
import { userRangeOf } from '#app/pages/video_editor/project/video_editor_time.ts'
import { sampleProject } from '#app/pages/video_editor/testing/sample_project.ts'
import { VideoTrackSingleTrack } from '#app/pages/video_editor/timeline/video_track_single_track.tsx'
import { VideoTransitionType } from '#proto/gen/engine/clip_pb.js'

test('no line of the background shows between thumbnails at any zoom', () => {
  const transition = VideoTransitionType.SLIDE_LEFT
  const project = sampleProject([{ seconds: 3, transition }, { seconds: 20 }])
  const [, clip] = project.trackAssets
  if (!clip) throw new Error('there is no second clip')
  const frame = document.body.appendChild(document.createElement('div'))
  frame.style.position = 'absolute'
  const place = { ...userRangeOf(clip, project), gapBefore: 2.5 }
  // The whole clip lies within this part, so its 20 seconds at a unit of 1 give the 20 pictures
  // expected below.
  const drawn = { from: 0, to: 30, timeUnit: 1 }
  // Renders synchronously, so the pictures can be queried right afterwards.
  flushSync(() =>
    createRoot(frame).render(<VideoTrackSingleTrack clip={clip} place={place} drawn={drawn} />),
  )
  const pictures = [...frame.querySelectorAll('img')]
  expect(pictures).toHaveLength(20)
  // Widths from 900 to 999 put the edges at many different fractions of a pixel.
  const lines = Array.from({ length: 100 }, (_, step) => {
    frame.style.width = `${900 + step}px`
    const boxes = pictures.map((picture) => picture.getBoundingClientRect())
    return boxes.filter(({ left }, index) => {
      const before = boxes[index - 1]
      // A gap counts only if the rounded edges differ: 45.4 and 45.6 leave a line, 45.6 and 46.4
      // do not.
      return before && Math.round(before.right) < Math.round(left)
    })
  })
  expect(lines.flat()).toEqual([])
})
