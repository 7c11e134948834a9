/*
 * Sets the film's shape and keeps the wrapping width of its subtitles at nine tenths of the
 * previewed frame. A change of shape first sets the output size, from which the shape is then read
 * back to wrap each subtitle. A change of screen width needs just the second step. Objects that
 * need no change are returned as they are, so callers can compare by identity.
 */
import { PhotoGenerateScaleType } from '#app/model/photo_generate_scale_type.ts'
import {
  titlePartOf,
  withTitlePart,
} from '#app/pages/video_editor/project/stickers/video_editor_sub_utils.ts'
import {
  kFilmSize,
  setVideoProgectOutSize,
} from '#app/pages/video_editor/project/video_editor_project_utils.ts'
import { changed } from '#proto/changed.ts'
import type { PMVideoSubtitleAssetModel } from '#proto/gen/saved_overlays_pb.js'
import { PMResolutionType, type VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/**
 * Switches between portrait and landscape, and wraps subtitles anew. `screenWidth` in logical
 * pixels.
 */
export function changeShape(
  project: VideoProjectWrapper,
  scaleType: PhotoGenerateScaleType,
  screenWidth: number,
): VideoProjectWrapper {
  const isLying = scaleType === PhotoGenerateScaleType.LANDSCAPE_SCALE
  // The size is kept for portrait, so landscape swaps the two sides.
  const { width: short, height: long } = kFilmSize
  const [width, height] = isLying ? [long, short] : [short, long]
  const resolutionType = isLying ? PMResolutionType.TYPE_16_9 : PMResolutionType.TYPE_9_16
  const shaped = changed(setVideoProgectOutSize(project, width, height), { resolutionType })
  // Must come after the new size is set: the shape is derived from the project's width and height,
  // and the old ones would give the old wrapping.
  return wrapSubtitles(shaped, screenWidth)
}

/** Wraps the subtitles anew for a screen of another width, so that none is cut off by the frame. */
export function wrapSubtitles(
  project: VideoProjectWrapper,
  screenWidth: number,
): VideoProjectWrapper {
  const before = project.subtitleAssets
  const subtitleAssets = before.map((subtitle) =>
    changeSubTitleMaxWidth(subtitle, shapeOf(project), screenWidth),
  )
  // Relies on unchanged subtitles coming back as the same objects. A project without subtitles
  // also counts as the same.
  const isSame = subtitleAssets.every((subtitle, index) => subtitle === before[index])
  return isSame ? project : changed(project, { subtitleAssets })
}

/**
 * A square film counts as vertical, since the height must be strictly smaller for landscape.
 */
export const shapeOf = ({ videoWidth, videoHeight }: VideoProjectWrapper) =>
  videoHeight < videoWidth
    ? PhotoGenerateScaleType.LANDSCAPE_SCALE
    : PhotoGenerateScaleType.VERTICAL_SCALE

/** The size of the frame in the editor's preview, in logical pixels. */
export function frameSizeOnScreen(scaleType: PhotoGenerateScaleType, screenWidth: number) {
  // Landscape fills the screen's width: 375 gives a height of about 210.9.
  if (scaleType === PhotoGenerateScaleType.LANDSCAPE_SCALE) {
    return { width: screenWidth, height: (screenWidth * 9) / 16 }
  }
  // In portrait the height is fixed first, in proportion to the screen's width, and the frame's
  // width follows from it: 375 gives 341 and about 191.8.
  const height = (screenWidth / 750) * 682
  return { width: (height * 9) / 16, height }
}

export function changeSubTitleMaxWidth(
  subtitle: PMVideoSubtitleAssetModel,
  scaleType: PhotoGenerateScaleType,
  screenWidth: number,
): PMVideoSubtitleAssetModel {
  const maxTextWidth = 0.9 * frameSizeOnScreen(scaleType, screenWidth).width
  // Exact comparison of fractions works here, because the same shape and screen width always
  // compute the same number.
  if (titlePartOf(subtitle)?.maxTextWidth === maxTextWidth) return subtitle
  return withTitlePart(subtitle, (title) => changed(title, { maxTextWidth }))
}
