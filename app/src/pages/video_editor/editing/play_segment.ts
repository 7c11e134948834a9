import { filter, map, merge, Subscription, take } from 'rxjs'
import { videoEditorChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import { PlayStateService } from '#app/grpcx_init/vela_services/host_reports.ts'
import { videoEditorPageState } from '#app/pages/video_editor/editing/editor_store.ts'
import { jumpTo } from '#app/pages/video_editor/editing/preview_control.ts'
import {
  updateCurrentTime,
  updateIsPlayingAction,
} from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import { realCurrentTime } from '#app/pages/video_editor/project/video_editor_time.ts'
import type { VideoEditorSDKTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { appState } from '#packages/page_lifecycle/index.ts'
import { PlayStatusType } from '#proto/gen/preview_pb.js'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'

/** Epsilon in seconds: so close to its end a segment counts as played. */
const kTolerance = 0.05

const stopped = new Set([PlayStatusType.Pause, PlayStatusType.End, PlayStatusType.Error])

let watch = new Subscription()

/**
 * Plays a part of the project and pauses at its end, unless the user or another part comes first.
 * Nothing plays where the user has left the app meanwhile.
 */
export async function playSegment(
  { trackAssets, resDuration }: VideoProjectWrapper,
  { start, end }: VideoEditorSDKTimeRange,
): Promise<void> {
  if (appState.value !== 'resumed') return
  watch.unsubscribe()
  const own = new Subscription()
  watch = own

  updateIsPlayingAction(true)
  try {
    const from = start === 0 ? 0 : start + kTolerance
    await jumpTo(from)
    updateCurrentTime(realCurrentTime(from, trackAssets))
    if (!videoEditorPageState().isPlaying) return
    await videoEditorChannelApi.play()
  } catch (error) {
    updateIsPlayingAction(false)
    throw error
  }

  const isPlayed = PlayStateService.onPlayTimeUpdate.pipe(
    filter(({ time }) => end - time <= kTolerance || time >= resDuration),
    map(() => true),
  )
  const isStopped = PlayStateService.onPlayStatusChanged.pipe(
    filter(({ status }) => stopped.has(status)),
    map(() => false),
  )
  own.add(
    merge(isPlayed, isStopped)
      .pipe(take(1))
      .subscribe((isEnd) => {
        if (isEnd) unawaited(pause(), 'pausing at the end of a segment')
      }),
  )

  async function pause() {
    await videoEditorChannelApi.pause()
    updateIsPlayingAction(false)
    updateCurrentTime(realCurrentTime(end, trackAssets))
  }
}
