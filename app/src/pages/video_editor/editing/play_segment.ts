import { filter, map, merge, take } from 'rxjs'
import { videoEditorChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import { PlayStateService } from '#app/grpcx_init/vela_services/host_reports.ts'
import { jumpTo, pauseAt } from '#app/pages/video_editor/editing/preview_control.ts'
import {
  updateCurrentTime,
  updateIsPlayingAction,
} from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import { touchPlayhead } from '#app/pages/video_editor/editing/touch_playhead.ts'
import { momentInClip } from '#app/pages/video_editor/project/playhead.ts'
import { getCurrentTrackAndIndex } from '#app/pages/video_editor/project/timeline_lookups.ts'
import { realCurrentTime } from '#app/pages/video_editor/project/video_editor_time.ts'
import type { VideoEditorSDKTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { appState } from '#packages/page_lifecycle/index.ts'
import { PlayStatusType } from '#proto/gen/preview_pb.js'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/** Epsilon in seconds. Within it, a segment counts as played to the end. */
const kTolerance = 0.05

const stopped = new Set([PlayStatusType.Pause, PlayStatusType.End, PlayStatusType.Error])

/** The last segment: its end in engine time, and whether it is still playing. */
let segment = { last: 0, isPlaying: () => false }

export const isPlayingSegment = (): boolean => segment.isPlaying()

/** Limits a reported time to the segment: engines also report a few frames of the next clip. */
export const withinSegment = (engineSeconds: number): number =>
  segment.isPlaying() ? Math.min(engineSeconds, segment.last) : engineSeconds

/**
 * Plays a segment of the project and pauses at its end, unless the user or another segment
 * interrupts it. The playhead stays in the clip that was played. Does nothing while the app is
 * hidden.
 */
export async function playSegment(
  project: VideoProjectWrapper,
  { start, end }: VideoEditorSDKTimeRange,
): Promise<void> {
  if (appState.value !== 'resumed') return
  const { trackAssets, resDuration } = project
  const last = end - kTolerance
  const isUntouched = touchPlayhead()
  segment = { last, isPlaying: isUntouched }

  updateIsPlayingAction(true)
  try {
    const from = start === 0 ? 0 : start + kTolerance
    updateCurrentTime(realCurrentTime(from, trackAssets))
    await jumpTo(from)
    if (!isUntouched()) return
    await videoEditorChannelApi.play()
  } catch (error) {
    if (isUntouched()) updateIsPlayingAction(false)
    throw error
  }

  const isPlayed = PlayStateService.onPlayTimeUpdate.pipe(
    filter(({ time }) => end - time <= kTolerance || time >= resDuration),
    map(() => true),
  )
  const isStopped = PlayStateService.onPlayStatusChanged.pipe(
    filter(({ status }) => stopped.has(status)),
    map(({ status }) => status === PlayStatusType.End),
  )
  merge(isPlayed, isStopped)
    .pipe(take(1))
    .subscribe((isEnd) => {
      if (!isEnd || !isUntouched()) return
      const { index } = getCurrentTrackAndIndex(project, realCurrentTime(last, trackAssets))
      pauseAt(momentInClip(project, index, realCurrentTime(end, trackAssets)))
    })
}
