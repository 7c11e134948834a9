/** The editor's screen with a large project. `bench/timeline.ts` puts fingers on it. */

import { create } from '@bufbuild/protobuf'
import { createRoot } from 'react-dom/client'
import '#app/components/standard/palette.css'
import { updatePreview } from '#app/pages/video_editor/editing/preview_control.ts'
import * as OpenProjectActions from '#app/pages/video_editor/editing/state/actions_video_editor.ts'
import { withBase } from '#app/pages/video_editor/project/project_element.ts'
import { updateData } from '#app/pages/video_editor/project/update_data.ts'
import { newVideoProject } from '#app/pages/video_editor/project/video_editor_project_utils.ts'
import { VideoEditorContent } from '#app/pages/video_editor/video_editor_content.tsx'
import * as QLog from '#app/utils/q_log.ts'
import { serveEngine } from '#host/engine/serve_engine.ts'
import { phoneLink } from '#host/page/phone_link.ts'
import { loadDeviceInfo } from '#platform/device_info.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { socketLink } from '#platform/socket_link.ts'
import { changed } from '#proto/changed.ts'
import { MediaSchema } from '#proto/gen/media_pb.js'
import { PMTimeRangeModelSchema } from '#proto/gen/saved_element_pb.js'
import { PMVideoSubtitleAssetModelSchema } from '#proto/gen/saved_overlays_pb.js'
import {
  PMVideoAudioAssetModelSchema,
  type VideoProjectWrapper,
} from '#proto/gen/saved_project_pb.js'
import { watchScreen } from '#toolkit/screen.ts'
import { countFrames } from '../count_frames.ts'

const counts = { renders: 0, measurements: 0, frames: 0, mostElements: 0 }

// Each view of the editor tells when it has been rendered.
QLog.setUp({
  print(line) {
    // The count rests on this text in the log line: if the views log another one, `renders` stays
    // at 0 without an error.
    if (line.includes('video_editor_build_redux')) counts.renders++
  },
})
/**
 * Taken before the method is replaced; looked up inside `measure`, it would be `measure` itself
 * and recurse without end.
 */
const { getBoundingClientRect } = Element.prototype
Element.prototype.getBoundingClientRect = function measure() {
  counts.measurements++
  return getBoundingClientRect.call(this)
}

const [app, page] = linkPair()
serveEngine(page)
connectHost(phoneLink(app, socketLink()))
await loadDeviceInfo()

const screen = document.getElementById('screen') as HTMLElement
watchScreen(screen)
// The project is opened before the first render, so the editor never starts without it. This
// action is not the `newVideoProject` imported by name, which `largeProject` uses to build its
// small project.
OpenProjectActions.newVideoProject(await largeProject())
createRoot(screen).render(<VideoEditorContent />)
await updatePreview()
// Runs only once the preview has been updated, whereas renders and measurements are counted from
// the moment they are hooked above.
countFrames(counts, () => {
  // Matches what lies inside the timeline, at any depth, but not the marked element itself.
  const timeline = document.querySelectorAll('[data-timeline] *')
  counts.mostElements = Math.max(counts.mostElements, timeline.length)
})
// Set last, after all the awaits above: whoever sees it finds the project open and the counting
// begun.
Object.assign(window, { isReady: true })

/** 10 minutes: 200 clips, 50 subtitles and 20 sounds. */
async function largeProject(): Promise<VideoProjectWrapper> {
  const photo = create(MediaSchema, { path: '/external/album/IMG_20260118_173512.jpg', type: 0 })
  const film = create(MediaSchema, { path: '/external/album/VID_20260503_153010.mp4', type: 1 })
  const small = await newVideoProject([photo, film])
  // Times are in seconds. `clipRange` is the part taken from the source, from its beginning, and
  // `displayRange` is its place in the project.
  const base = (id: number, startTime: number, duration: number) => ({
    assetId: BigInt(id),
    duration: 60,
    clipRange: { startTime: 0, duration },
    displayRange: { startTime, duration },
  })
  // The comma after `Value` is needed in a TSX file, where `<Value>` alone would be read as an
  // element.
  const many = <Value,>(count: number, make: (index: number) => Value) =>
    Array.from({ length: count }, (_, index) => make(index))
  // The small project's two clips are repeated 100 times. Index 0 gives the ids 1 and 2, index 99
  // gives 199 and 200; at 3 s each they fill 600 s. Sounds have the ids 301 to 320 and start every
  // 30 s, the last at 570. Subtitles have 401 to 450 and start at 3, 13 and so on up to 493. The
  // ranges of ids must stay apart if a count is raised.
  return updateData(
    changed(small, {
      trackAssets: many(100, (index) =>
        small.trackAssets.map((clip, place) =>
          withBase(clip, {
            assetId: BigInt(1 + 2 * index + place),
            clipRange: create(PMTimeRangeModelSchema, { startTime: place, duration: 3 }),
          }),
        ),
      ).flat(),
      audioAssets: many(20, (index) =>
        create(PMVideoAudioAssetModelSchema, {
          base: base(301 + index, index * 30, 20),
          type: 1 + (index % 3),
          name: '晴天午后',
          volume: 1,
        }),
      ),
      subtitleAssets: many(50, (index) =>
        create(PMVideoSubtitleAssetModelSchema, {
          // The finger moves between two of them: their text comes and goes over the preview.
          base: base(401 + index, index * 10 + 3, 3),
          subtitleItem: { itemPartList: [{ isTitle: true, content: '新品上市' }] },
        }),
      ),
    }),
  )
}
