/** The template, film or project for which a picker picks. */

import type { CropInfoData } from '#app/pages/media/crop/crop_info.ts'
import { TabMode } from '#app/pages/media/photo_pick_options.ts'
import type { Media } from '#proto/gen/media_pb.js'
import type { Feature } from '#proto/gen/template_pb.js'
import type { ParseMvDataResult } from '#proto/gen/template_preview_pb.js'

export interface PickModel {
  /** The parsed template with its slots, in their order. */
  readonly parseMvDataResult?: ParseMvDataResult
  readonly photoMv?: PhotoMv
  /** The largest number of picks, if there is no template. */
  readonly microPickedNum?: number
  /** The picks: at first those from before, in the end the user's choice. */
  readonly pickedResult?: readonly Media[]
  /** The crops of `pickedResult`, in the same order. */
  readonly cropInfoDataList?: readonly CropInfoData[]
  /** The folder of the unpacked template. */
  readonly templatePath?: string
  readonly fromTemplate: boolean
}

/** A template, also one that has been filled. All times are seconds. */
export interface PhotoMv {
  readonly templateId: string
  /**
   * The material that it takes: "mv_normal", "mv_video", "mv_mix" and two kinds of photo movies.
   */
  readonly type: string
  readonly resDir: string
  readonly timeOfCover: number
  readonly timeOfUserPictures: readonly number[]
  readonly overlapTimeOfTail: number
  readonly features: readonly Feature[]
}

/** Whether the template puts one face into all of its slots. */
export const isFaceReplace = (mv: Pick<PhotoMv, 'features'> | undefined): boolean =>
  mv?.features.some(({ name }) => name === 'feature_face_replace') ?? false

/** Whether the template ends early if there are fewer picks than slots. */
export const isPhotoMovie = (mv: Pick<PhotoMv, 'type'> | undefined): boolean =>
  mv?.type === 'mv_photo_movie_normal' || mv?.type === 'mv_photo_movie_mix'

/** The media that a template of this type takes. */
export function getPhotoPickTabMode(type: string | undefined): TabMode {
  if (type === 'mv_normal' || type === 'mv_photo_movie_normal') return TabMode.PHOTO
  return type === 'mv_video' ? TabMode.VIDEO : TabMode.MIX
}
