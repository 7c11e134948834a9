/** The cover of the open project: a frame of it, with a text over it if the user wants one. */

import { videoEditorChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import { saveCoverToLocal } from '#app/pages/media/video_editor_res_utils.ts'
import { showSameCover } from '#app/pages/video_editor/cover/cover_content.ts'
import { drawStickerToCover } from '#app/pages/video_editor/cover/cover_picture.ts'
import { showBrokenMediaNotice } from '#app/pages/video_editor/editing/broken_media_notice.ts'
import {
  adjustProject,
  changeProject,
  runEdit,
} from '#app/pages/video_editor/editing/edit_queue.ts'
import { log, videoEditorPageProjectWrapper } from '#app/pages/video_editor/editing/editor_store.ts'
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

/** After the preview has been made: a new project gets its first frame, another shape a new cover. */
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
    await drawCover()
  }
}

/** Shows the cover that the project has, as in a draft or after an edit has been taken back. */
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

/** Milliseconds that drawing a cover may take. */
const kDrawingTimeout = 3000

/** One after another: a drawing is dropped if another cover has come since it began. */
const drawings = new SerialQueue()

/** The projects that the covers of this visit are pictures of, by the paths of the covers. */
const drawn = new Map<string, VideoProjectWrapper>()

/** Makes sure that the cover shows what the project shows at its moment, as it is after all edits. */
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

/** Draws it anew after each edit that changes it. Returns the function that ends that. */
export function followCover(): () => void {
  let timer = 0
  let project = videoEditorPageProjectWrapper()
  const unsubscribe = store.subscribe(() => {
    const before = project
    project = videoEditorPageProjectWrapper()
    if (!project || project === before || project.projectId !== before?.projectId) return
    // The first cover comes with the preview, and so does that of another shape.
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
  /** Engine time of its frame. */
  readonly seconds: number
  readonly title?: PMVideoSubtitleAssetModel | undefined
}

/** Fails when the frame cannot be drawn or written. The project then keeps the cover that it has. */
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

/** Fails like `saveCover`. */
async function drawCover(): Promise<void> {
  const project = videoEditorPageProjectWrapper()
  if (project) await drawCoverOf(project)
}

async function drawCoverOf(project: VideoProjectWrapper, choose?: Choose): Promise<void> {
  const size = { width: project.videoWidth, height: project.videoHeight }
  const seconds = coverTimeOf(project)
  const [title] = project.coverModel?.coverModelList ?? []
  const frame = await getVideoThumbnail(size.width, size.height, seconds)
  const cover = title ? await drawStickerToCover(title, frame, size) : frame
  const coverPictureOriginPath = title ? await saveTitlePicture(title, project.projectId) : ''
  await storeCover(cover, project, { coverTimeInSDK: seconds, coverPictureOriginPath }, choose)
}

/** Each project has one file of this name. Other versions of the app make its next covers with it. */
const kTitlePicture = 45938475983749583n

async function saveTitlePicture(title: PMVideoSubtitleAssetModel, projectId: bigint) {
  const picture = await createTextImageWithModel(updateDisplaySize(title))
  return savePicture(picture, kTitlePicture, projectId)
}

/** Empty when the project has been left meanwhile: its unsaved files are deleted already. */
const savePicture = (picture: Uint8Array, pictureId: bigint, projectId: bigint): Promise<string> =>
  runEdit(async () => {
    const isOpen = videoEditorPageProjectWrapper()?.projectId === projectId
    return isOpen ? saveCoverToLocal(picture, pictureId, projectId) : ''
  })

type Choose = (cover: PMVideoCoverModel) => PMVideoCoverModel

/**
 * `shown`: the project that it is a picture of; `choose`: what the user has chosen with it, and may take
 * back. The old picture stays until the editor is left: the last draft may need it, too.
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
    // Another one may have been opened meanwhile.
    if (project.projectId !== shown.projectId) return project
    // Only the user replaces a cover that has come since, or gives one to another shape.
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
  await (choose ? changeProject : adjustProject)(place, { isPreviewed: false })
  if (coverPath() === path) updateCoverData(cover)
}
