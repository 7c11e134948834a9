/** One visit of the editor: opens a project, follows its preview, and leaves nothing open behind. */

import { PlayStateService } from '#app/grpcx_init/vela_services/host_reports.ts'
import { PhotoGenerateScaleType } from '#app/model/photo_generate_scale_type.ts'
import { assetIdOf } from '#app/pages/video_editor/models/project_element.ts'
import { showBrokenMediaNotice } from '#app/pages/video_editor/tool/clip_actions.ts'
import { releaseClipFrames } from '#app/pages/video_editor/tool/clip_frames.ts'
import { runEdit } from '#app/pages/video_editor/tool/edit_queue.ts'
import {
  videoEditorPageProjectWrapper,
  videoEditorPageState,
} from '#app/pages/video_editor/tool/editor_store.ts'
import { showMineTab } from '#app/pages/video_editor/tool/leave_editor.ts'
import {
  doReleasePreview,
  isAtEnd,
  updatePreview,
} from '#app/pages/video_editor/tool/preview_control.ts'
import { itemWidthForTime } from '#app/pages/video_editor/tool/timeline_geometry.ts'
import { getCurrentTrackAndIndex } from '#app/pages/video_editor/tool/timeline_lookups.ts'
import type { TrackScrollController } from '#app/pages/video_editor/tool/track_scroll_controller.ts'
import { realCurrentTime } from '#app/pages/video_editor/tool/video_editor_time.ts'
import { updateData } from '#app/pages/video_editor/utils/update_data.ts'
import { deleteUnsavedFiles } from '#app/pages/video_editor/utils/video_editor_db_utils.ts'
import { newVideoProject } from '#app/pages/video_editor/utils/video_editor_project_utils.ts'
import * as OpenProjectActions from '#app/redux/actions_video_editor.ts'
import {
  disposeState,
  updateCurrentTime,
  updateIsPlayingAction,
  updateSelectedKey,
} from '#app/redux/actions_video_editor_page.ts'
import {
  checkKeyId,
  checkKeyType,
  VideoEditorTrackType,
} from '#app/redux/state/track_display_key.ts'
import { store } from '#app/redux/store.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import * as QLog from '#app/utils/q_log.ts'
import * as PlumoVideoThumbnailPlugin from '#packages/plumo_video_thumbnail_plugin/index.ts'
import type { Media } from '#proto/gen/media_pb.js'
import { PlayStatusType } from '#proto/gen/preview_pb.js'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * Picked media win where both are given. With neither of them, or with a draft that holds no
 * project, `findProject` throws and the visit ends through `leave`.
 */
export interface ProjectSource {
  /** For a new project. */
  readonly pickedMedia?: readonly Media[]
  /** A draft, where nothing is picked. */
  readonly videoProjectWrapper?: VideoProjectWrapper
  /**
   * Used for the first preview of the visit; without it the vertical scale is taken.
   */
  readonly scaleType?: PhotoGenerateScaleType
}

/** Returns what ends the visit. `leave` is called where there is nothing to edit. */
export function openEditor(
  source: ProjectSource,
  timeline: TrackScrollController,
  leave: () => void,
): () => void {
  // Opening waits for the project, and the visit can end meanwhile. The function returned below
  // sets this to false, and `open` looks at it after its wait, so a late project is not put in the
  // store.
  let isOpen = true
  // Stays undefined until the project is in the store, so a visit that ends earlier has no session
  // to compare.
  let session: number | undefined
  unawaited(PlumoVideoThumbnailPlugin.init(), 'preparing frames of videos')
  // Subscribed before the project is opened, so reports from the first preview are heard too.
  // Times that come while the store has no project are dropped in `followPlaying`.
  const reports = followPreview(timeline)
  // Catches a failure of any step in `open`, the first preview included. After the visit has ended
  // it is only logged, since a notice or a second departure would then hit another page.
  open().catch((error) => {
    QLog.e(`the project cannot be opened: ${error}`, 'video_editor_page')
    if (!isOpen) return
    showBrokenMediaNotice()
    leave()
  })

  async function open() {
    const project = await findProject(source)
    // A project that comes too late never reaches the store, where `closeProject` would look for
    // its id. Its unsaved files are therefore deleted in the other branch.
    if (isOpen) {
      OpenProjectActions.newVideoProject(updateData(project))
      // Read before the next wait, so no other visit can have put its own project in the store in
      // between.
      session = store.getState().videoState.session
      await updatePreview(true, source.scaleType ?? PhotoGenerateScaleType.VERTICAL_SCALE)
    } else await deleteUnsavedFiles(project.projectId)
  }

  return () => {
    isOpen = false
    for (const report of reports) report.unsubscribe()
    unawaited(PlumoVideoThumbnailPlugin.dispose(), 'forgetting frames of videos')
    // The next visit may have begun while this page was on its way out of sight.
    const { videoState } = store.getState()
    // If this visit noted session 4 and the store now holds a project under session 5, that
    // project belongs to the next visit and must stay. A visit that never got its project cleans
    // up only where none is open.
    if (session === videoState.session || !videoState.projectWrapper) closeProject()
  }
}

async function findProject({
  pickedMedia = [],
  videoProjectWrapper,
}: ProjectSource): Promise<VideoProjectWrapper> {
  // An empty list counts as nothing picked and falls through to the draft.
  if (pickedMedia.length > 0) return newVideoProject(pickedMedia)
  // A draft that could not be read has nothing for the engine.
  if (!videoProjectWrapper?.videoEditorProject) throw new Error('there is no project')
  return videoProjectWrapper
}

function closeProject(): void {
  // Must be read before the store is emptied on the next line; afterwards there is no id left to
  // delete files by.
  const projectId = videoEditorPageProjectWrapper()?.projectId
  OpenProjectActions.newVideoProject(undefined)
  doReleasePreview()
  disposeState()
  releaseClipFrames()
  if (projectId === undefined) return
  // An edit that is still running may write another file.
  unawaited(
    runEdit(() => deleteUnsavedFiles(projectId)),
    'deleting unsaved files',
  )
}

/**
 * The caller owns these subscriptions and must end each one, or an old visit would go on moving
 * its timeline.
 */
function followPreview(timeline: TrackScrollController) {
  return [
    PlayStateService.onPlayTimeUpdate.subscribe(({ time }) => followPlaying(time, timeline)),
    PlayStateService.onPlayStatusChanged.subscribe(({ status }) => {
      // Other statuses change nothing here; the normal end of playing is found from the time, in
      // `followPlaying`.
      if (status === PlayStatusType.Error) updateIsPlayingAction(false)
    }),
    PlayStateService.onExportFinished.subscribe(() => {
      appNavigator.popUntil(({ name }) => name === '/')
      showMineTab(0, 500)
    }),
  ]
}

/**
 * The selection is looked after even while paused; playhead and timeline move only while playing.
 */
function followPlaying(engineSeconds: number, timeline: TrackScrollController): void {
  const project = videoEditorPageProjectWrapper()
  if (!project) return
  const time = realCurrentTime(engineSeconds, project.trackAssets)
  deselectPassedClip(project)
  const { isPlaying, currentVideoTimeUnit } = videoEditorPageState()
  // A report can still arrive after playing has stopped. Without this check it would pull the
  // timeline away from where the user has put it.
  if (!isPlaying) return
  updateCurrentTime(time)
  // At a time unit of 2.5 a second is 45 / 2.5 = 18 pixels wide, so 3 seconds scroll to 54.
  // `jumpTo` also remembers the offset, by which the scroll event that follows is not taken for
  // the user's.
  timeline.jumpTo(itemWidthForTime(time.start, currentVideoTimeUnit))
  if (!isAtEnd(time, project)) return
  QLog.d(
    `video play completed,realCurrentTime: ${time.start}, mark as stopped.`,
    'video_editor_page',
  )
  updateIsPlayingAction(false)
}

/** A clip stays selected while the playhead is on it, or one of its edges is being dragged. */
function deselectPassedClip(project: VideoProjectWrapper): void {
  const { selectedKey, movingKey, currentTime } = videoEditorPageState()
  const { Video } = VideoEditorTrackType
  // Selected sounds, subtitles and other elements that are not clips are left alone.
  if (checkKeyType(selectedKey) !== Video || checkKeyType(movingKey) === Video) return
  const { clip } = getCurrentTrackAndIndex(project, currentTime)
  // Where no clip lies under the playhead, the selection stays.
  if (clip && assetIdOf(clip) !== checkKeyId(selectedKey)) updateSelectedKey(undefined)
}
