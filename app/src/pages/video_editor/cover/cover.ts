/** The cover of the open project: a frame of it, with a text over it if the user wants one. */

import { create } from '@bufbuild/protobuf'
import { videoEditorChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import { saveCoverToLocal } from '#app/pages/media/video_editor_res_utils.ts'
import { drawStickerToCover } from '#app/pages/video_editor/cover/cover_picture.ts'
import {
  adjustProject,
  changeProject,
  runEdit,
} from '#app/pages/video_editor/editing/edit_queue.ts'
import { log, videoEditorPageProjectWrapper } from '#app/pages/video_editor/editing/editor_store.ts'
import { updateCoverData } from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import { showBrokenMediaNotice } from '#app/pages/video_editor/panels/clip/clip_actions.ts'
import { getVideoThumbnail } from '#app/pages/video_editor/project/video_editor_project_utils.ts'
import { createTextImageWithModel } from '#app/pages/video_editor/text/plumo_text_draw_tool.ts'
import { updateDisplaySize } from '#app/pages/video_editor/text/sticker_layout.ts'
import { store } from '#app/redux/store.ts'
import * as QLog from '#app/utils/q_log.ts'
import { getRandomID } from '#packages/bq_video_render/index.ts'
import { files } from '#platform/files.ts'
import { SerialQueue } from '#platform/serial_queue.ts'
import { changed } from '#proto/changed.ts'
import { PMVideoAssetModelSchema } from '#proto/gen/saved_element_pb.js'
import type { PMVideoSubtitleAssetModel } from '#proto/gen/saved_overlays_pb.js'
import {
  type PMVideoCoverModel,
  PMVideoCoverModelSchema,
  type VideoProjectWrapper,
} from '#proto/gen/saved_project_pb.js'
import { isSameMessage } from '#proto/same_message.ts'
import { unawaited } from '#toolkit/unawaited.ts'
import { withTimeout } from '#toolkit/with_timeout.ts'

/** After the preview has been made: a new project gets its first frame, another shape a new cover. */
export async function prepareCover(isInit: boolean): Promise<void> {
  const project = videoEditorPageProjectWrapper()
  if (!project) return
  const { base, coverTimeInSDK, coverModelList } =
    project.coverModel ?? create(PMVideoCoverModelSchema)
  if (!base?.path) {
    log('VE: project created')
    const cover = await firstFrame()
    if (cover) await storeCover(cover, project, { coverTimeInSDK: 0 })
    else showBrokenMediaNotice()
  } else if (isInit) await showCover()
  else {
    log('VE: project change size')
    await drawCover({ seconds: coverTimeInSDK, title: coverModelList[0] })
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

/** Where the user has chosen nothing else, the cover is the first frame, as it is after all edits. */
export const renewFirstFrame = (): Promise<void> => drawings.run(drawFirstFrame)

async function drawFirstFrame(): Promise<void> {
  const { coverTimeInSDK, coverModelList } =
    videoEditorPageProjectWrapper()?.coverModel ?? create(PMVideoCoverModelSchema)
  if (coverTimeInSDK > 0 || coverModelList.length > 0) return
  await withTimeout(drawCover({ seconds: 0 }), kDrawingTimeout).catch((error) => {
    QLog.w(`the cover stays as it was: ${error}`, 'video_editor_page')
  })
}

/** Debounce in milliseconds: sliders make many edits. */
const kRest = 500

/** Draws it anew after each edit that changes it. Returns the function that ends that. */
export function followFirstFrame(): () => void {
  let timer = 0
  let project = videoEditorPageProjectWrapper()
  const unsubscribe = store.subscribe(() => {
    const before = project
    project = videoEditorPageProjectWrapper()
    if (!project || project === before || project.projectId !== before?.projectId) return
    // The first cover comes with the preview, and so does that of another shape.
    if (!before.coverUrl || isSameMessage(firstFrameOf(project), firstFrameOf(before))) return
    window.clearTimeout(timer)
    timer = window.setTimeout(() => unawaited(renewFirstFrame(), 'drawing the cover anew'), kRest)
  })
  return () => {
    window.clearTimeout(timer)
    unsubscribe()
  }
}

/** What the engine makes it of. */
function firstFrameOf({ videoEditorProject }: VideoProjectWrapper) {
  const [clip] = videoEditorProject?.trackAssets ?? []
  return {
    file: clip?.assetPath,
    start: clip?.clippedRange?.start,
    isReversed: clip?.isReversed,
    turn: clip?.rotationDeg,
    place: clip?.assetTransform,
    filter: clip?.colorFilter,
    effects: videoEditorProject?.ae2Effects,
  }
}

interface Cover {
  /** Engine time of its frame. */
  readonly seconds: number
  readonly title?: PMVideoSubtitleAssetModel | undefined
}

/** What the user has chosen. Fails like `drawCover`. */
export const saveCover = (cover: Cover): Promise<void> => drawCover(cover, true)

/** Fails when the frame cannot be drawn or written. The project then keeps the cover that it has. */
async function drawCover({ seconds, title }: Cover, isChosen = false): Promise<void> {
  const project = videoEditorPageProjectWrapper()
  if (!project) return
  const size = { width: project.videoWidth, height: project.videoHeight }
  const frame = await getVideoThumbnail(size.width, size.height, seconds)
  const cover = title ? await drawStickerToCover(title, frame, size) : frame
  const settings = {
    coverTimeInSDK: seconds,
    coverModelList: title ? [title] : [],
    coverPictureOriginPath: title ? await saveTitlePicture(title, project.projectId) : '',
  }
  await storeCover(cover, project, settings, isChosen)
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

/**
 * `drawn`: the project that it is a picture of; `isChosen`: by the user, who may take it back. The old
 * picture stays until the editor is left: the last draft may need it, too.
 */
async function storeCover(
  cover: Uint8Array,
  drawn: VideoProjectWrapper,
  settings: Partial<
    Pick<PMVideoCoverModel, 'coverTimeInSDK' | 'coverModelList' | 'coverPictureOriginPath'>
  >,
  isChosen = false,
): Promise<void> {
  if (cover.length === 0) throw new Error('there is no picture for the cover')
  const assetId = getRandomID()
  const path = await savePicture(cover, assetId, drawn.projectId)
  if (!path) return
  const place = (project: VideoProjectWrapper) => {
    // Another one may have been opened meanwhile.
    if (project.projectId !== drawn.projectId) return project
    // Only the user replaces a cover that has come since, or gives one to another shape.
    const { videoWidth, coverUrl } = project
    const isAsDrawn = videoWidth === drawn.videoWidth && coverUrl === drawn.coverUrl
    if (!isAsDrawn && !isChosen) return project
    const coverModel = project.coverModel ?? create(PMVideoCoverModelSchema)
    const base = changed(coverModel.base ?? create(PMVideoAssetModelSchema), { assetId, path })
    return changed(project, {
      coverUrl: path,
      coverModel: changed(coverModel, { ...settings, base }),
    })
  }
  await (isChosen ? changeProject : adjustProject)(place, { isPreviewed: false })
  if (coverPath() === path) updateCoverData(cover)
}
