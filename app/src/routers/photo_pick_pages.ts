/** Opens the picker of photos and clips, and the page that shows one of them. */

import * as LogConstant from '#app/logger/log_constant.ts'
import type { CropInfo } from '#app/pages/media/crop/crop_info.ts'
import { PhotoPickMode, PhotoPickType, TabMode } from '#app/pages/media/photo_pick_options.ts'
import type { PickModel } from '#app/pages/media/pick_model.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import type { Media } from '#proto/gen/media_pb.js'
import type { MvReplaceableAsset } from '#proto/gen/template_pb.js'

/**
 * Receives the picks for a template. `picked` is the model that the picker was opened with, and
 * holds the picks and their crops in the order of the slots; of a photo movie, the first slots. The
 * picker stays open, with all picks, until `closePicker` is called. If this rejects, the user is
 * told and can try again.
 */
export type TakeOverPicks<Result = void> = (
  picked: PickModel & Required<Pick<PickModel, 'pickedResult' | 'cropInfoDataList'>>,
  closePicker: (result: Result) => void,
) => Promise<void>

/** Opens the picker for all slots of a template. */
export const openTemplatePicker = (
  pickModel: PickModel,
  tabMode: TabMode,
  takeOver: TakeOverPicks,
) =>
  appNavigator.pushWithObjects('plumo://dock/photoPick', {
    pickMode: PhotoPickMode.MULTI_MODE,
    tabMode,
    pickType: PhotoPickType.TEMPLATE_VIDEO,
    logPageName: LogConstant.kPageProductPhotoUpload,
    pickModel,
    takeOver,
  })

/**
 * Opens the picker for slots that are filled already. Resolves with the argument of `closePicker`.
 */
export const openBatchReplacePicker = <Result>(
  pickModel: PickModel,
  takeOver: TakeOverPicks<Result>,
) =>
  appNavigator.pushWithObjects<Result>('plumo://dock/photoPick', {
    pickMode: PhotoPickMode.ULTRA_REPLACE_MODE,
    pickModel,
    takeOver,
  })

/** Opens the picker for one slot. Resolves with the pick and the slot's default crop. */
export const openReplacementPicker = (replaceableAsset: MvReplaceableAsset, tabMode: TabMode) =>
  appNavigator.pushWithObjects<CropInfo>('plumo://dock/photoPick', {
    pickMode: PhotoPickMode.SINGLE_MODE,
    tabMode,
    replaceableAsset,
  })

const clipsForEditor = {
  pickMode: PhotoPickMode.MULTI_MODE,
  tabMode: TabMode.MIX,
  pickType: PhotoPickType.EDIT_VIDEO,
  pickModel: { microPickedNum: 1000, fromTemplate: false } satisfies PickModel,
}

/** Opens the picker for a new video of the editor. */
export const openEditorPicker = () =>
  appNavigator.pushWithObjects('plumo://dock/common/photoPick', {
    ...clipsForEditor,
    fromPickedMedia: false,
    logParams: { lastfrom: 'EDIT' },
  })

/** Adds the picked clips to the open project. */
export type AddClips = (clips: readonly Media[]) => Promise<void>

/** Opens the picker for more clips of the open project. */
export const openClipPicker = (addClips: AddClips) =>
  appNavigator.pushWithObjects('plumo://dock/common/photoPick', {
    ...clipsForEditor,
    fromPickedMedia: true,
    addClips,
  })

/** Opens the picker for a one-click film, with a limit for the number of picks. */
export const openMicroMoviePicker = (microPickedNum: number) =>
  appNavigator.pushWithObjects('plumo://dock/common/photoPick', {
    pickMode: PhotoPickMode.MULTI_MODE,
    tabMode: TabMode.MIX,
    pickType: PhotoPickType.MICRO_MOVIE,
    pickModel: { microPickedNum, fromTemplate: false } satisfies PickModel,
    fromPickedMedia: false,
    logParams: { lastfrom: 'SFLIM' },
  })

interface MediaPreview {
  readonly media: Media
  /** Whether the photo or clip is not picked yet. */
  readonly needShowAdd: boolean
  readonly pickType: PhotoPickType | undefined
}

/** Opens a preview. Resolves with the photo or clip if the user picks it there. */
export const openPhotoPreview = (preview: MediaPreview) =>
  appNavigator.pushWithObjects<Media>('plumo://dock/photo/preview', { ...preview })

/** Lets the user choose the visible part for a slot. Resolves with nothing if they cancel. */
export const openCropForPick = (cropInfo: CropInfo) =>
  appNavigator.pushWithObjects<CropInfo>('plumo://dock/crop', { cropInfo, needTransCode: false })

/** Makes a one-click film of the media: 9:16 with `chooseMaxScale`, else 16:9. */
export const openMicroMovieUpload = (mediaList: readonly Media[], chooseMaxScale: boolean) =>
  appNavigator.pushWithObjects('plumo://dock/microMovie/upload', { mediaList, chooseMaxScale })
