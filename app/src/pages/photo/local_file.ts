/** Gets files of photos and clips from the album. */

import { create } from '@bufbuild/protobuf'
import { type MediaFile, readMediaFile } from '#app/pages/media/media_file.ts'
import * as QLog from '#app/utils/q_log.ts'
import { type AlbumItem, getFullSizeFile } from '#packages/plumo_album/index.ts'
import { deviceInfo } from '#platform/device_info.ts'
import { changed } from '#proto/changed.ts'
import { type Media, MediaSchema } from '#proto/gen/media_pb.js'

const supported = /(^|\.)(jpg|jpeg|png|gif|bmp|mp4|jif|asf|avi|avs|m4v|mov|mpeg|wav|mp3)$/i

/** Decides by the extension. An iPhone converts everything into a usable format. */
export function isMediaSupport({ path }: AlbumItem): boolean {
  if (deviceInfo().platform === 'ios' || supported.test(path)) return true
  QLog.w(`media type not support: ${path}`, 'PhotoPick')
  return false
}

/** An item as the album lists it. */
export const mediaOf = ({ duration, created, modified = 0, ...item }: AlbumItem): Media =>
  create(MediaSchema, {
    ...item,
    duration: BigInt(duration),
    created: BigInt(created),
    modified: BigInt(modified),
  })

/** Rejects if the phone cannot provide the file, which it may first have to download. */
export async function localFile(item: AlbumItem): Promise<MediaFile> {
  const path = await getFullSizeFile(item.id)
  return readMediaFile(changed(mediaOf(item), { path }))
}
