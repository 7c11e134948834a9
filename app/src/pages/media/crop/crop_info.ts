/**
 * The crop of a photo or clip: how it fills a slot of a template, or becomes a clip of the editor.
 */

import { cropPosition, croppedLength } from '#proto/crop.ts'
import type { Media } from '#proto/gen/media_pb.js'
import type { MvFeature, MvReplaceableAsset } from '#proto/gen/template_pb.js'
import type { TransCodeCropInfo } from '#proto/gen/transcode_pb.js'
import type { Size } from '#proto/size.ts'

/** Immutable, since it may be in use elsewhere, and a cancelled crop keeps the old one. */
export interface CropInfo {
  /** The file of the photo or clip. */
  readonly path: string
  /** 0 for a photo, 1 for a clip. */
  readonly type: number
  /** The slot's size in pixels. */
  readonly reqWidth: number
  readonly reqHeight: number
  /** The seconds for which the slot is visible. */
  readonly reqDuration: number
  /** The position of its centre, in percent of the slot: 50 is the middle. */
  readonly positionX: number
  readonly positionY: number
  /** Percent: at 100 one of its pixels fills one of the slot. 0 while no scale has been chosen. */
  readonly scaleX: number
  readonly scaleY: number
  /** The second of the clip at which the slot begins. */
  readonly timeStamp: number
  readonly requireFace: boolean
  /** Whether the person will be cut out of the photo. */
  readonly requireClipBody: boolean
  readonly mvFeature: MvFeature | undefined
  /** The photo or clip as it was when this crop was chosen. */
  readonly media?: Media | undefined
}

export interface CropInfoData {
  /** The picked photo or clip with its crop. */
  readonly cropInfoOrigin: CropInfo
  /** The file made of it for the slot; the same as the origin if none was made. */
  readonly cropInfoTransCode: CropInfo
  /** Whether this is a newly picked photo or clip, which is still to be cropped. */
  readonly replaced: boolean
}

/** The data of a crop for which no file has been made. */
export const withoutOwnFile = (crop: CropInfo, replaced: boolean): CropInfoData => ({
  cropInfoOrigin: crop,
  cropInfoTransCode: crop,
  replaced,
})

export const cropInfoOfPhoto = (slot: MvReplaceableAsset): CropInfo =>
  cropInfoOf(slot, 0, lengthOfOrigin(slot))

export const cropInfoOfVideo = (slot: MvReplaceableAsset): CropInfo =>
  cropInfoOf(slot, 1, slot.realCropDuration > 0 ? slot.realCropDuration : lengthOfOrigin(slot))

function lengthOfOrigin({ replaceFileOrigin }: MvReplaceableAsset): number {
  const { startTime = 0, endTime = 0 } = replaceFileOrigin?.clippedRange ?? {}
  return endTime - startTime
}

function cropInfoOf(slot: MvReplaceableAsset, type: number, reqDuration: number): CropInfo {
  const { path = '', transform, clippedRange, media } = slot.replaceFileOrigin ?? {}
  return {
    path,
    type,
    reqWidth: slot.width,
    reqHeight: slot.height,
    reqDuration,
    positionX: transform?.positionX ?? 0,
    positionY: transform?.positionY ?? 0,
    scaleX: transform?.scaleX ?? 0,
    scaleY: transform?.scaleY ?? 0,
    timeStamp: clippedRange?.startTime ?? 0,
    requireFace: slot.extraRequirement?.requireFace ?? false,
    requireClipBody: slot.extraRequirement?.requireClipBody ?? false,
    mvFeature: slot.mvFeature,
    media,
  }
}

/** The crop of a file that the phone has made. */
export const cropInfoOfTransCoded = (made: TransCodeCropInfo): CropInfo => ({
  path: made.path,
  type: made.type,
  reqWidth: made.reqWidth,
  reqHeight: made.reqHeight,
  reqDuration: made.reqDuration,
  positionX: made.positionX,
  positionY: made.positionY,
  scaleX: made.scaleX,
  scaleY: made.scaleY,
  timeStamp: made.timeStamp,
  requireFace: made.extraRequirement?.requireFace ?? false,
  requireClipBody: made.extraRequirement?.requireClipBody ?? false,
  mvFeature: made.mvFeature,
})

/** A rectangle in pixels of the photo. */
export interface CropRect extends Size {
  readonly left: number
  readonly top: number
}

/**
 * Makes the slot show this part of the photo; one with another aspect ratio is centred as a whole.
 */
export function calcCrop(cropInfo: CropInfo, photo: Size, part: CropRect): CropInfo {
  const { reqWidth, reqHeight } = cropInfo
  const scale = 100 * Math.min(reqWidth / part.width, reqHeight / part.height)
  const width = croppedLength(reqWidth, scale)
  const height = croppedLength(reqHeight, scale)
  return {
    ...cropInfo,
    positionX: cropPosition(photo.width, width, part.left + part.width / 2),
    positionY: cropPosition(photo.height, height, part.top + part.height / 2),
    scaleX: scale,
    scaleY: scale,
  }
}

/** For the log. */
export function cropInfoText(cropInfo: CropInfo): string {
  const { path, type, reqDuration, reqWidth, reqHeight, positionX, positionY } = cropInfo
  const { scaleX, scaleY, timeStamp, requireFace, requireClipBody, mvFeature } = cropInfo
  const inOrder = { path, type, reqDuration, reqWidth, reqHeight, positionX, positionY }
  const fields = { ...inOrder, scaleX, scaleY, timeStamp, requireFace, requireClipBody }
  const texts = Object.entries(fields).map(([name, value]) => `${name} is ${value}`)
  return `cropinfo ${texts.join(', ')}, mvFeature is ${mvFeature ? 'set' : 'null'}`
}
