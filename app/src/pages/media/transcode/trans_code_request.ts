/** Builds the phone's requests for files made from picked media. */

import type { MessageInitShape } from '@bufbuild/protobuf'
import type { CropInfo } from '#app/pages/media/crop/crop_info.ts'
import { transCodeFolder } from '#app/pages/media/transcode/made_files.ts'
import { type FileInfo, files } from '#platform/files.ts'
import type { TransCodeCropInfoSchema } from '#proto/gen/transcode_pb.js'
import { decimalText } from '#toolkit/decimal_text.ts'
import { md5Hex } from '#toolkit/md5_hex.ts'

/** Rejects when the photo or clip is gone. */
export async function transCodeItem(
  cropInfo: CropInfo,
): Promise<MessageInitShape<typeof TransCodeCropInfoSchema>> {
  const { requireFace, requireClipBody, mvFeature, ...crop } = cropInfo
  const source = await files.info(crop.path)
  if (!source) throw new Error(`${crop.path} does not exist`)
  return {
    ...crop,
    extraRequirement: { requireFace, requireClipBody },
    mvFeature: mvFeature ?? {},
    targetPath: `${transCodeFolder()}/${targetName(cropInfo, source)}`,
  }
}

/**
 * The name depends on everything that changes the content, so that no two slots share a file, and
 * no view shows an outdated one.
 */
function targetName(cropInfo: CropInfo, { size, modifiedAt }: FileInfo): string {
  const { path, reqWidth, reqHeight, positionX, positionY, scaleX, scaleY } = cropInfo
  const { requireFace, requireClipBody, timeStamp, reqDuration } = cropInfo
  const placement = [reqWidth, reqHeight, positionX, positionY, scaleX, scaleY]
  const hash = numberOf([path, modifiedAt, ...placement, requireFace, requireClipBody].join('\n'))
  const name = path.slice(path.lastIndexOf('/') + 1).replace(/(?<=.)\.[^.]*$/, '')
  const times = [timeStamp, reqDuration].map(decimalText)
  // File names have at most 255 bytes, and a Chinese character takes three.
  return `${name.slice(0, 60)}_s${[hash, size, ...times].join('_')}${endingOf(cropInfo)}`
}

const numberOf = (text: string) => Number.parseInt(md5Hex(text).slice(0, 12), 16)

function endingOf({ type, path, requireClipBody, mvFeature }: CropInfo): string {
  const moves = mvFeature?.features.some(({ name }) => name === 'feature_face_magic')
  if (type === 1 || moves) return '.mp4'
  return requireClipBody || /\.png$/i.test(path) ? '.png' : '.jpg'
}
