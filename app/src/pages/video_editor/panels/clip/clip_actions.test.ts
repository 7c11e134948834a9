/*
 * Checks which clip is the current one after a cut, by running the edits on sample projects with
 * an idle engine and a mocked toast. Each test opens a project, places the playhead, edits, and
 * then compares the lengths of the clips or looks up the clip at the playhead. The page's state is
 * disposed of before each test, so that no selection carries over.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import {
  videoEditorPageProjectWrapper,
  videoEditorPageState,
} from '#app/pages/video_editor/editing/editor_store.ts'
import { newVideoProject } from '#app/pages/video_editor/editing/state/actions_video_editor.ts'
import {
  disposeState,
  updateCurrentTime,
  updateSelectedKey,
} from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import { cutTrack, deleteTrack } from '#app/pages/video_editor/panels/clip/clip_actions.ts'
import { clipRangeOf } from '#app/pages/video_editor/project/project_element.ts'
import { getCurrentTrackAndIndex } from '#app/pages/video_editor/project/timeline_lookups.ts'
import {
  keyByType,
  VideoEditorTrackType,
} from '#app/pages/video_editor/project/track_display_key.ts'
import { userTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { sampleProject } from '#app/pages/video_editor/testing/sample_project.ts'
import { startIdleEngine } from '#app/pages/video_editor/testing/start_idle_engine.ts'

vi.mock('#app/components/standard/standard_toast_widget.tsx')

startIdleEngine()

beforeEach(() => disposeState())

const lengths = () =>
  videoEditorPageProjectWrapper()?.trackAssets.map((clip) => clipRangeOf(clip).duration)

test.each([
  ['under the playhead', undefined],
  ['that is selected', keyByType(VideoEditorTrackType.Video, 1n)],
])(
  'cutting the clip %s and deleting at once takes the piece that the preview shows',
  async (_, key) => {
    newVideoProject(sampleProject([{ seconds: 5 }]))
    updateCurrentTime(userTimeRange(2, 0))
    updateSelectedKey(key)
    // The deletion is requested before the cut is done, so it must find its clip when its turn
    // comes. The cut makes pieces of 2 and 3 s, and the second has to go.
    await Promise.all([cutTrack(), deleteTrack()])
    expect(lengths()).toEqual([2])
    // The only clip left is refused with a toast and keeps its length.
    await deleteTrack()
    expect(lengths()).toEqual([2])
    expect(showQToast).toHaveBeenLastCalledWith('不可删除')
  },
)

test('after a cut the second piece is the current one, at any length and speed', async () => {
  for (const speed of [0.3, 0.7, 1, 1.3, 3.7]) {
    for (const start of [1.1, 1.15, 1.23, 1.38]) {
      // The 1/3 s clip gives the second one a start without an exact decimal, where rounding could
      // put the playhead just before the cut.
      newVideoProject(sampleProject([{ seconds: 1 / 3 }, { seconds: 9.876, speed }]))
      updateCurrentTime(userTimeRange(start, 0))
      await cutTrack()
      expect(lengths()).toHaveLength(3)
      const { currentTime } = videoEditorPageState()
      const { index } = getCurrentTrackAndIndex(videoEditorPageProjectWrapper(), currentTime)
      expect(index, `${speed} × from ${start} s`).toBe(2)
    }
  }
})
