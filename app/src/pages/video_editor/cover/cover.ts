/** The cover of the open project: one of its frames, with a title if the user wants one. */

import { videoEditorChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import { reportFailure } from '#app/logger/produce_report/produce_report_util.ts'
import { saveCoverToLocal } from '#app/pages/media/video_editor_res_utils.ts'
import { showSameCover } from '#app/pages/video_editor/cover/cover_content.ts'
import { drawStickerToCover } from '#app/pages/video_editor/cover/cover_picture.ts'
import { showBrokenMediaNotice } from '#app/pages/video_editor/editing/broken_media_notice.ts'
import {
  adjustProject,
  changeProject,
  runEdit,
} from '#app/pages/video_editor/editing/edit_queue.ts'
import {
  log,
  rememberProject,
  videoEditorPageProjectWrapper,
} from '#app/pages/video_editor/editing/editor_store.ts'
import { updateCoverData } from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import {
  coverTimeOf,
  noCover,
  withCoverTime,
} from '#app/pages/video_editor/project/cover_moment.ts'
import { withBase } from '#app/pages/video_editor/project/project_element.ts'
import { updateDisplaySize } from '#app/pages/video_editor/project/stickers/sticker_layout.ts'
import { getVideoThumbnail } from '#app/pages/video_editor/project/video_editor_project_utils.ts'
import { createTextImageWithModel } from '#app/pages/video_editor/text/plumo_text_draw_tool.ts'
import { store } from '#app/redux/store.ts'
import * as QLog from '#app/utils/q_log.ts'
import { getRandomID } from '#packages/bq_video_render/index.ts'
import { files } from '#platform/files.ts'
import { SerialQueue } from '#platform/serial_queue.ts'
import { changed } from '#proto/changed.ts'
import type { PMVideoSubtitleAssetModel } from '#proto/gen/saved_overlays_pb.js'
import type { PMVideoCoverModel, VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'
import { withTimeout } from '#toolkit/with_timeout.ts'

/** Called when the preview has opened: draws a first cover for a new project or another format. */
export async function prepareCover(isInit: boolean): Promise<void> {
  const project = videoEditorPageProjectWrapper()
  if (!project) return
  if (!project.coverModel?.base?.path) {
    log('VE: project created')
    const cover = await firstFrame()
    if (cover) await storeCover(cover, project, { coverTimeInSDK: 0 })
    else showBrokenMediaNotice()
  } else if (isInit) await showCover()
  else {
    log('VE: project change size')
    await renewCover()
  }
}

/** Shows the stored cover of the project, as after opening a draft or undoing an edit. */
export async function showCover(): Promise<void> {
  const path = coverPath()
  if (!path) return
  const cover = await files.read(path)
  if (coverPath() === path) updateCoverData(cover)
}

const coverPath = () => videoEditorPageProjectWrapper()?.coverModel?.base?.path

async function firstFrame(): Promise<Uint8Array | undefined> {
  try {
    const { cover } = await videoEditorChannelApi.getVideoCover()
    return cover.length > 0 ? cover : undefined
  } catch (error) {
    QLog.e(`the project has no first frame: ${error}`, 'video_editor_page')
    return undefined
  }
}

/** The time-out for drawing a cover, in milliseconds. */
const kDrawingTimeout = 3000

/** Runs one drawing after the other. Its result is dropped if the cover has changed meanwhile. */
const drawings = new SerialQueue()

/** The projects from which the covers of this visit were drawn, by the paths of the covers. */
const drawn = new Map<string, VideoProjectWrapper>()

/** Draws the cover again if edits have changed its content. */
export const renewCover = (): Promise<void> =>
  drawings.run(async () => {
    const project = videoEditorPageProjectWrapper()
    if (!project) return
    const shown = drawn.get(project.coverUrl)
    if (shown?.videoWidth === project.videoWidth && showSameCover(shown, project)) return
    await withTimeout(drawCover(), kDrawingTimeout).catch((error) => {
      QLog.w(`the cover stays as it was: ${error}`, 'video_editor_page')
    })
  })

/** Debounce in milliseconds: sliders make many edits. */
const kRest = 500

/**
 * Draws the cover again after each edit that changes its content. Returns the function that ends
 * this.
 */
export function followCover(): () => void {
  let timer = 0
  let project = videoEditorPageProjectWrapper()
  const unsubscribe = store.subscribe(() => {
    const before = project
    project = videoEditorPageProjectWrapper()
    if (!project || project === before || project.projectId !== before?.projectId) return
    // The first cover is drawn when the preview opens, and so is that of another format.
    if (!before.coverUrl) return
    if (showSameCover(drawn.get(project.coverUrl) ?? before, project)) return
    window.clearTimeout(timer)
    timer = window.setTimeout(() => unawaited(renewCover(), 'drawing the cover anew'), kRest)
  })
  return () => {
    window.clearTimeout(timer)
    unsubscribe()
    drawn.clear()
  }
}

interface ChosenCover {
  /** The engine time of the frame. */
  readonly seconds: number
  readonly title?: PMVideoSubtitleAssetModel | undefined
}

/** Rejects if the frame cannot be drawn or written. The project then keeps its cover. */
export async function saveCover({ seconds, title }: ChosenCover): Promise<void> {
  const project = videoEditorPageProjectWrapper()
  if (!project) return
  const choose = (cover: PMVideoCoverModel) =>
    changed(withCoverTime(cover, seconds, project.trackAssets), {
      coverModelList: title ? [title] : [],
    })
  const coverModel = choose(project.coverModel ?? noCover)
  await drawCoverOf(changed(project, { coverModel }), choose)
}

/** Rejects like `saveCover`. */
async function drawCover(): Promise<void> {
  const project = videoEditorPageProjectWrapper()
  if (project) await drawCoverOf(project)
}

async function drawCoverOf(project: VideoProjectWrapper, choose?: Choose): Promise<void> {
  const size = { width: project.videoWidth, height: project.videoHeight }
  const seconds = coverTimeOf(project)
  const [title] = project.coverModel?.coverModelList ?? []
  const isOpen = rememberProject()
  const frame = await getVideoThumbnail(size.width, size.height, seconds).catch((error) => {
    // A project that has been closed has no frames any more.
    if (isOpen()) reportFailure('VideoEditorProjectUtils', 'getVideoThumbnail', error)
    throw error
  })
  const cover = title ? await drawStickerToCover(title, frame, size) : frame
  const coverPictureOriginPath = title ? await saveTitlePicture(title, project.projectId) : ''
  await storeCover(cover, project, { coverTimeInSDK: seconds, coverPictureOriginPath }, choose)
}

/**
 * The name of the title's picture in each project. Other versions of the app use this file for
 * covers.
 */
const kTitlePicture = 45938475983749583n

async function saveTitlePicture(title: PMVideoSubtitleAssetModel, projectId: bigint) {
  const picture = await createTextImageWithModel(updateDisplaySize(title))
  return savePicture(picture, kTitlePicture, projectId)
}

/**
 * An empty path if the project has been closed meanwhile, since its unsaved files are deleted then.
 */
const savePicture = (picture: Uint8Array, pictureId: bigint, projectId: bigint): Promise<string> =>
  runEdit(async () => {
    const isOpen = videoEditorPageProjectWrapper()?.projectId === projectId
    return isOpen ? saveCoverToLocal(picture, pictureId, projectId) : ''
  })

type Choose = (cover: PMVideoCoverModel) => PMVideoCoverModel

/**
 * Stores a cover. `shown` is the project from which it was drawn; `choose` applies the user's
 * choice, which can be undone. The old file is kept until the editor closes, since the last draft
 * may need it.
 */
async function storeCover(
  cover: Uint8Array,
  shown: VideoProjectWrapper,
  settings: Partial<Pick<PMVideoCoverModel, 'coverTimeInSDK' | 'coverPictureOriginPath'>>,
  choose?: Choose,
): Promise<void> {
  if (cover.length === 0) throw new Error('there is no picture for the cover')
  const assetId = getRandomID()
  const path = await savePicture(cover, assetId, shown.projectId)
  if (!path) return
  drawn.set(path, shown)
  const place = (project: VideoProjectWrapper) => {
    // Another project may have been opened meanwhile.
    if (project.projectId !== shown.projectId) return project
    // A cover that was drawn automatically must not replace a newer one, or that of another format.
    const { videoWidth, coverUrl } = project
    const isAsDrawn = videoWidth === shown.videoWidth && coverUrl === shown.coverUrl
    if (!isAsDrawn && !choose) return project
    const coverModel = project.coverModel ?? noCover
    return changed(project, {
      coverUrl: path,
      coverModel: changed(
        withBase(choose?.(coverModel) ?? coverModel, { assetId, path }),
        settings,
      ),
    })
  }
  await (choose ? changeProject : adjustProject)(place, { name: 'storeCover', isPreviewed: false })
  if (coverPath() === path) updateCoverData(cover)
}
