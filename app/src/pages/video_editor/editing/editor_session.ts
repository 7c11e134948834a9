/** One visit of the editor: opens a project, follows its preview, and leaves nothing open behind. */

import { showMineList } from '#app/blocs/mine_tab.ts'
import { PlayStateService } from '#app/grpcx_init/vela_services/host_reports.ts'
import { PhotoGenerateScaleType } from '#app/model/photo_generate_scale_type.ts'
import { followFirstFrame } from '#app/pages/video_editor/cover/cover.ts'
import { runEdit } from '#app/pages/video_editor/editing/edit_queue.ts'
import { videoEditorPageProjectWrapper } from '#app/pages/video_editor/editing/editor_store.ts'
import {
  doReleasePreview,
  isAtEnd,
  isFollowingPreview,
  updatePreview,
} from '#app/pages/video_editor/editing/preview_control.ts'
import * as OpenProjectActions from '#app/pages/video_editor/editing/state/actions_video_editor.ts'
import {
  disposeState,
  updateCurrentTime,
  updateIsPlayingAction,
} from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import {
  deleteAbandonedProjects,
  deleteUnsavedFiles,
} from '#app/pages/video_editor/editing/video_editor_db_utils.ts'
import { showBrokenMediaNotice } from '#app/pages/video_editor/panels/clip/clip_actions.ts'
import { updateData } from '#app/pages/video_editor/project/update_data.ts'
import { newVideoProject } from '#app/pages/video_editor/project/video_editor_project_utils.ts'
import { realCurrentTime } from '#app/pages/video_editor/project/video_editor_time.ts'
import { releaseClipFrames } from '#app/pages/video_editor/timeline/clip_frames.ts'
import { store } from '#app/redux/store.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import * as QLog from '#app/utils/q_log.ts'
import * as PlumoVideoThumbnailPlugin from '#packages/plumo_video_thumbnail_plugin/index.ts'
import type { Media } from '#proto/gen/media_pb.js'
import { PlayStatusType } from '#proto/gen/preview_pb.js'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'

export interface ProjectSource {
  /** For a new project. */
  readonly pickedMedia?: readonly Media[]
  /** A draft, where nothing is picked. */
  readonly videoProjectWrapper?: VideoProjectWrapper
  readonly scaleType?: PhotoGenerateScaleType
}

/** Returns the function that ends the visit. `leave` is called where there is nothing to edit. */
export function openEditor(source: ProjectSource, leave: () => void): () => void {
  let isOpen = true
  let session: number | undefined
  const visit = beginVisit()
  unawaited(PlumoVideoThumbnailPlugin.init(), 'preparing frames of videos')
  const reports = followPreview()
  const unfollow = followFirstFrame()
  open().catch((error) => {
    QLog.e(`the project cannot be opened: ${error}`, 'video_editor_page')
    if (!isOpen) return
    showBrokenMediaNotice()
    leave()
  })

  async function open() {
    const project = await findProject(source)
    if (isOpen) {
      OpenProjectActions.newVideoProject(updateData(project))
      session = store.getState().videoState.session
      await updatePreview(true, source.scaleType ?? PhotoGenerateScaleType.VERTICAL_SCALE)
    } else await deleteUnsavedFiles(project.projectId)
  }

  return () => {
    isOpen = false
    for (const report of reports) report.unsubscribe()
    unfollow()
    unawaited(PlumoVideoThumbnailPlugin.dispose(), 'forgetting frames of videos')
    // The next visit may have begun while this page was animating out.
    const { videoState } = store.getState()
    if (session === videoState.session || !videoState.projectWrapper) closeProject()
    visit.end()
  }
}

/**
 * Clears away what earlier visits have left behind that the phone has cut short, unless an editor is
 * open in another window: the project there may have no draft yet.
 */
function beginVisit(): { readonly end: () => void } {
  const name = 'the video editor is open'
  const clear = async (lock: Lock | null) => {
    if (lock) await deleteAbandonedProjects(performance.timeOrigin)
  }
  let end = () => {}
  const ended = new Promise<void>((resolve) => {
    end = resolve
  })
  const { locks } = navigator
  unawaited(locks.request(name, { ifAvailable: true }, clear), 'deleting abandoned projects')
  unawaited(
    locks.request(name, { mode: 'shared' }, () => ended),
    'holding the editor',
  )
  return { end }
}

async function findProject({
  pickedMedia = [],
  videoProjectWrapper,
}: ProjectSource): Promise<VideoProjectWrapper> {
  if (pickedMedia.length > 0) return newVideoProject(pickedMedia)
  // A draft that could not be read has nothing for the engine.
  if (!videoProjectWrapper?.videoEditorProject) throw new Error('there is no project')
  return videoProjectWrapper
}

function closeProject(): void {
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

function followPreview() {
  return [
    PlayStateService.onPlayTimeUpdate.subscribe(({ time }) => followPlaying(time)),
    PlayStateService.onPlayStatusChanged.subscribe(({ status }) => {
      if (status === PlayStatusType.Error) updateIsPlayingAction(false)
    }),
    PlayStateService.onExportFinished.subscribe(() => {
      appNavigator.popUntil(({ name }) => name === '/')
      showMineList('edited')
    }),
  ]
}

function followPlaying(engineSeconds: number): void {
  const project = videoEditorPageProjectWrapper()
  if (!project || !isFollowingPreview()) return
  const time = realCurrentTime(engineSeconds, project.trackAssets)
  updateCurrentTime(time)
  if (!isAtEnd(time, project)) return
  QLog.d(
    `video play completed,realCurrentTime: ${time.start}, mark as stopped.`,
    'video_editor_page',
  )
  updateIsPlayingAction(false)
}
