/** A visit of the editor, from opening a project to releasing all that belongs to it. */

import { filter } from 'rxjs'
import { showMineList } from '#app/blocs/mine_tab.ts'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { VideoDraftGeneratedEvent } from '#app/events/video_draft_generated_event.ts'
import { PlayStateService } from '#app/grpcx_init/vela_services/host_reports.ts'
import { reportFailure, reportingFailure } from '#app/logger/produce_report/produce_report_util.ts'
import { PhotoGenerateScaleType } from '#app/model/photo_generate_scale_type.ts'
import { projectsWithFiles } from '#app/pages/media/video_editor_res_utils.ts'
import { followCover } from '#app/pages/video_editor/cover/cover.ts'
import { draftsStored } from '#app/pages/video_editor/editing/automatic_draft.ts'
import { showBrokenMediaNotice } from '#app/pages/video_editor/editing/broken_media_notice.ts'
import { releaseClipFrames } from '#app/pages/video_editor/editing/clip_frames.ts'
import { getVideoDarft, type VideoDarft } from '#app/pages/video_editor/editing/drafts_table.ts'
import { runEdit } from '#app/pages/video_editor/editing/edit_queue.ts'
import { videoEditorPageProjectWrapper } from '#app/pages/video_editor/editing/editor_store.ts'
import { keepDraftWhileOpen } from '#app/pages/video_editor/editing/keep_draft.ts'
import { holdProject } from '#app/pages/video_editor/editing/open_projects.ts'
import { withinSegment } from '#app/pages/video_editor/editing/play_segment.ts'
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
  latestDraft,
} from '#app/pages/video_editor/editing/video_editor_db_utils.ts'
import { bringLostFilters } from '#app/pages/video_editor/panels/filter/lost_filters.ts'
import { withBoundCover } from '#app/pages/video_editor/project/cover_moment.ts'
import { changeShape, shapeOf } from '#app/pages/video_editor/project/edits/change_shape.ts'
import { updateData } from '#app/pages/video_editor/project/update_data.ts'
import {
  newVideoProject,
  openAllAssets,
  syncSDKVideoProject,
} from '#app/pages/video_editor/project/video_editor_project_utils.ts'
import { realCurrentTime } from '#app/pages/video_editor/project/video_editor_time.ts'
import { store } from '#app/redux/store.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import * as QLog from '#app/utils/q_log.ts'
import { getRandomID } from '#packages/bq_video_render/index.ts'
import * as PlumoVideoThumbnailPlugin from '#packages/plumo_video_thumbnail_plugin/index.ts'
import { connectionChanges } from '#platform/connectivity.ts'
import type { Media } from '#proto/gen/media_pb.js'
import { PlayStatusType } from '#proto/gen/preview_pb.js'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { phoneScreen, upright } from '#toolkit/screen.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export interface ProjectSource {
  /** The media for a new project. */
  readonly pickedMedia?: readonly Media[]
  /** The draft to open, if nothing was picked. */
  readonly videoProjectWrapper?: VideoProjectWrapper
  /** The format of a new project; a draft has its own. */
  readonly scaleType?: PhotoGenerateScaleType
}

/**
 * Opens the editor. Returns the function that closes it. `leave` is called if the project fails to
 * open.
 */
export function openEditor(source: ProjectSource, leave: () => void): () => void {
  let isOpen = true
  let session: number | undefined
  let endKeeping = () => {}
  const { pickedMedia = [], videoProjectWrapper: draft } = source
  const isNew = pickedMedia.length > 0
  const projectId = isNew ? getRandomID() : (draft?.projectId ?? 0n)
  const held = holdProject(projectId)
  const opened = held.then(() =>
    isNew
      ? makeProject(pickedMedia, projectId)
      : reportingFailure('VideoEditorCacheModel', 'getProjectDraft', openDraft(draft)),
  )
  unawaited(deleteAbandonedProjects(), 'deleting abandoned projects')
  unawaited(PlumoVideoThumbnailPlugin.init(), 'preparing frames of videos')
  const reports = [...followPreview(), bringFiltersWhenOnline()]
  const unfollow = followCover()
  open().catch((error) => {
    QLog.e(`the project cannot be opened: ${error}`, 'video_editor_page')
    if (!isOpen) return
    reportFailure('video_editor_page', 'initProject', error)
    showBrokenMediaNotice(error)
    leave()
  })

  async function open() {
    const result = await opened
    if (!isOpen) return
    if (!result) {
      showQToast('草稿已被删除')
      eventBus.fire(new VideoDraftGeneratedEvent(projectId))
      leave()
      return
    }
    const { project, before } = result
    const { scaleType = PhotoGenerateScaleType.VERTICAL_SCALE } = source
    const shape = isNew ? scaleType : shapeOf(project)
    const shaped = changeShape(project, shape, upright(phoneScreen.value).width)
    // The page of the last visit may still be closing. Its preview would keep the old film.
    if (videoEditorPageProjectWrapper()) closeProject()
    OpenProjectActions.newVideoProject(withBoundCover(updateData(shaped)))
    session = store.getState().videoState.session
    endKeeping = keepDraftWhileOpen(before)
    await updatePreview()
    await bringLostFilters().catch((error) => {
      QLog.e(`a filter is missing: ${error}`, 'video_editor_page')
      if (isOpen) showQToast('滤镜加载失败，请检查网络后重试')
    })
  }

  /** Waits for the creation of the project and for running edits, which may still write files. */
  async function deleteFiles() {
    const isMade = await opened.then(
      () => true,
      () => false,
    )
    await runEdit(async () => {
      await draftsStored()
      const release = await held
      await release()
      // If the draft was unreadable, its files are not known, and must not be deleted.
      if (isMade) await deleteUnsavedFiles(projectId)
    })
  }

  return () => {
    isOpen = false
    for (const report of reports) report.unsubscribe()
    unfollow()
    endKeeping()
    unawaited(PlumoVideoThumbnailPlugin.dispose(), 'forgetting frames of videos')
    // Another visit may have begun during the closing animation of this page.
    const { videoState } = store.getState()
    if (session === videoState.session || !videoState.projectWrapper) closeProject()
    unawaited(deleteFiles(), 'deleting unsaved files')
  }
}

interface OpenedProject {
  readonly project: VideoProjectWrapper
  /** Its draft; undefined for a new project, null if the draft was deleted elsewhere. */
  readonly before: VideoDarft | null | undefined
}

async function makeProject(media: readonly Media[], projectId: bigint): Promise<OpenedProject> {
  return { project: await newVideoProject(media, projectId), before: undefined }
}

/** Undefined for a draft that was deleted with its files, in another window. */
async function openDraft(
  shown: VideoProjectWrapper | undefined,
): Promise<OpenedProject | undefined> {
  if (!shown) throw new Error('there is no project')
  // The last visit may still be storing it.
  await draftsStored()
  const before = await getVideoDarft(shown.projectId)
  // A draft that was lost with a damaged database still has its files, and is saved anew.
  if (!before && !(await projectsWithFiles()).includes(shown.projectId)) return undefined
  const draft = await latestDraft(shown, before)
  if (draft.videoEditorProject) return { project: draft, before }
  // A draft that could not be read has no clips.
  if (!draft.trackAssets.length) throw new Error('the draft cannot be read')
  const project = await reportingFailure(
    'VideoEditorProjectUtils',
    'openAllAssets',
    openAllAssets(draft),
  )
  return { project: await syncSDKVideoProject(project), before }
}

function closeProject(): void {
  OpenProjectActions.newVideoProject(undefined)
  doReleasePreview()
  disposeState()
  releaseClipFrames()
}

function followPreview() {
  return [
    PlayStateService.onPlayTimeUpdate.subscribe(({ time }) => followPlaying(time)),
    PlayStateService.onPlayStatusChanged.subscribe(({ status }) => {
      if (status === PlayStatusType.Error) updateIsPlayingAction(false)
      // The last time that was reported may be that of the last frame.
      if (status === PlayStatusType.End) followPlaying(Number.POSITIVE_INFINITY)
    }),
    PlayStateService.onExportFinished.subscribe(() => {
      appNavigator.popUntil(({ name }) => name === '/')
      showMineList('edited')
    }),
  ]
}

/** A draft may have been opened offline. */
const bringFiltersWhenOnline = () =>
  connectionChanges
    .pipe(filter((connection) => connection !== 'none'))
    .subscribe(() => unawaited(bringLostFilters(), 'finding lost filters'))

function followPlaying(engineSeconds: number): void {
  const project = videoEditorPageProjectWrapper()
  if (!project || !isFollowingPreview()) return
  const time = realCurrentTime(withinSegment(engineSeconds), project.trackAssets)
  updateCurrentTime(time)
  if (!isAtEnd(time, project)) return
  QLog.d(
    `video play completed,realCurrentTime: ${time.start}, mark as stopped.`,
    'video_editor_page',
  )
  updateIsPlayingAction(false)
}
