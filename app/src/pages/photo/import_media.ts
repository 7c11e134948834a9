/** Hands the picks over to the video editor, or to the upload for one-click films. */

import { create } from '@bufbuild/protobuf'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { PhotoGenerateScaleType } from '#app/model/photo_generate_scale_type.ts'
import type { CropInfo } from '#app/pages/media/crop/crop_info.ts'
import { isVerticalChosen } from '#app/pages/photo/chosen_scale.ts'
import { importPicks } from '#app/pages/photo/import_picks.ts'
import { kTooLargeText, type PhotoPickBloc } from '#app/pages/photo/photo_pick_bloc.ts'
import { type AddClips, openMicroMovieUpload } from '#app/routers/photo_pick_pages.ts'
import { openVideoEditor } from '#app/routers/video_editor_pages.ts'
import { type Media, MediaSchema } from '#proto/gen/media_pb.js'
import { TransCodeType } from '#proto/gen/transcode_pb.js'

/** Opens the upload. The server gets the original files. */
export async function importToMicroMovie(bloc: PhotoPickBloc): Promise<void> {
  logImport(bloc, 'SFLIM')
  const picked = bloc.picked.kept.map(({ media }) => media)
  if (bloc.excess > 0) return showQToast(kTooLargeText)
  if (picked.length === 1) showQToast('素材偏少！')
  await openMicroMovieUpload(picked, isVerticalChosen())
  Logger.addClickEventLog(LogConstant.kActionClickProductMicroFilmEditClose)
}

/** Starts a new project with the picks. */
export const importToNewProject = (bloc: PhotoPickBloc, close: () => void): Promise<void> =>
  importClips(bloc, async (clips) => {
    close()
    const { VERTICAL_SCALE, LANDSCAPE_SCALE } = PhotoGenerateScaleType
    await openVideoEditor(clips, isVerticalChosen() ? VERTICAL_SCALE : LANDSCAPE_SCALE)
  })

/** Adds the picks to the project that is open in the editor. */
export const importToOpenProject = (
  bloc: PhotoPickBloc,
  addClips: AddClips,
  close: () => void,
): Promise<void> =>
  importClips(bloc, async (clips) => {
    const addition = addClips(clips)
    close()
    await addition
  })

/** Makes files that the editor can use. */
async function importClips(bloc: PhotoPickBloc, use: AddClips): Promise<void> {
  logImport(bloc, 'EDIT')
  await importPicks(bloc, {
    type: TransCodeType.MV,
    takesRest: true,
    cropOf: ({ media }) => wholeOf(media),
    use: (_, made) =>
      use(
        made.map(({ path, type, reqWidth, reqHeight }) =>
          create(MediaSchema, { path, type, width: reqWidth, height: reqHeight }),
        ),
      ),
  })
}

/** A crop that contains everything, in its original size. */
const wholeOf = ({ path, type, width, height }: Media): CropInfo => ({
  path,
  type,
  reqWidth: width,
  reqHeight: height,
  reqDuration: 0,
  positionX: 50,
  positionY: 50,
  scaleX: 100,
  scaleY: 100,
  timeStamp: 0,
  requireFace: false,
  requireClipBody: false,
  mvFeature: undefined,
})

function logImport({ tabName }: PhotoPickBloc, lastfrom: 'EDIT' | 'SFLIM'): void {
  const params = { photo_id: '', lastfrom, tab_type: tabName || undefined }
  Logger.addClickEventLog(LogConstant.kActionClickProductPhotoUpload, params)
}
