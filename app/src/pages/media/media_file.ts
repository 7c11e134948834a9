/** Reads the files of photos and clips, which users may edit in the phone's gallery at any time. */

import { imageChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import { openTrackAsset, trackAssetSize } from '#packages/bq_video_render/index.ts'
import { filmType } from '#packages/plumo_album/index.ts'
import { files } from '#platform/files.ts'
import { changed } from '#proto/changed.ts'
import type { Media } from '#proto/gen/media_pb.js'

export interface MediaFile {
  /** Its path leads to a file with the whole photo or clip. */
  readonly media: Media
  /** Bytes. */
  readonly size: number
  /** When the file was last changed, in milliseconds since 1970. */
  readonly modifiedAt: number
}

/**
 * Reads the file as it is now: what the album or a template tells of it may be older. Rejects if it is
 * gone, or a photo that the phone cannot read.
 */
export async function readMediaFile(media: Media): Promise<MediaFile> {
  // Before its size: whoever edits the file meanwhile changes its time, too, and it is read again.
  const file = await files.info(media.path)
  if (!file) throw new Error(`${media.path} does not exist`)
  const { size, modifiedAt, changedAt } = file
  const now = changed(media, await measure(media))
  // The album's own time is that of its small pictures. Not all phones tell it.
  const modified = media.modified && isAlike(media, now) ? media.modified : BigInt(changedAt)
  return { media: changed(now, { modified }), size, modifiedAt }
}

/**
 * Whether both have the same size, and the same length but for rounding. Then a crop of the one fits
 * the other, which may have got other colours.
 */
export const isAlike = (one: Media, other: Media) =>
  one.width === other.width &&
  one.height === other.height &&
  Math.abs(Number(one.duration - other.duration)) < 50

async function measure({ path, type }: Media) {
  if (type !== filmType) {
    const { width, height } = await imageChannelApi.getImageSize({ path })
    return { width, height }
  }
  try {
    const asset = await openTrackAsset(path)
    const duration = BigInt(Math.round((asset.probedAssetFile?.duration ?? 0) * 1000))
    return { ...trackAssetSize(asset), duration }
  } catch {
    // A film that this phone cannot decode may still be uploaded.
    return {}
  }
}
