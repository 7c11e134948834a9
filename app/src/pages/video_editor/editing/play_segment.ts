import { filter, map, merge, Subscription, take } from 'rxjs'
import { videoEditorChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import { PlayStateService } from '#app/grpcx_init/vela_services/host_reports.ts'
import { videoEditorPageState } from '#app/pages/video_editor/editing/editor_store.ts'
import { jumpTo, pauseAt } from '#app/pages/video_editor/editing/preview_control.ts'
import {
  updateCurrentTime,
  updateIsPlayingAction,
} from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import { momentInClip } from '#app/pages/video_editor/project/playhead.ts'
import { getCurrentTrackAndIndex } from '#app/pages/video_editor/project/timeline_lookups.ts'
import { realCurrentTime } from '#app/pages/video_editor/project/video_editor_time.ts'
import type { VideoEditorSDKTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { appState } from '#packages/page_lifecycle/index.ts'
import { PlayStatusType } from '#proto/gen/preview_pb.js'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/** Epsilon in seconds: so close to its end a segment counts as played. */
const kTolerance = 0.05

const stopped = new Set([PlayStatusType.Pause, PlayStatusType.End, PlayStatusType.Error])

let watch = new Subscription()
/** Engine time that the playhead does not pass while only a part is played. */
let limit = Number.POSITIVE_INFINITY

/** Engines report a few frames behind the end of a part, which are those of another clip. */
export const withinSegment = (engineSeconds: number): number => Math.min(engineSeconds, limit)

/**
 * Plays a part of the project and pauses at its end, unless the user or another part comes first. The
 * playhead comes to rest in the clip that was played last. Nothing plays where the user has left the
 * app meanwhile.
 */
export async function playSegment(
  project: VideoProjectWrapper,
  { start, end }: VideoEditorSDKTimeRange,
): Promise<void> {
  if (appState.value !== 'resumed') return
  const { trackAssets, resDuration } = project
  watch.unsubscribe()
  const own = new Subscription()
  watch = own
  const last = end - kTolerance
  limit = last
  own.add(() => {
    limit = Number.POSITIVE_INFINITY
  })

  updateIsPlayingAction(true)
  try {
    const from = start === 0 ? 0 : start + kTolerance
    updateCurrentTime(realCurrentTime(from, trackAssets))
    await jumpTo(from)
    if (own.closed) return
    if (videoEditorPageState().isPlaying) await videoEditorChannelApi.play()
    else own.unsubscribe()
  } catch (error) {
    if (!own.closed) updateIsPlayingAction(false)
    own.unsubscribe()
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
  own.add(
    merge(isPlayed, isStopped)
      .pipe(take(1))
      .subscribe((isEnd) => {
        own.unsubscribe()
        if (!isEnd) return
        const { index } = getCurrentTrackAndIndex(project, realCurrentTime(last, trackAssets))
        pauseAt(momentInClip(project, index, realCurrentTime(end, trackAssets)))
      }),
  )
}
