/** Gets files of photos and clips from the album. */

import { create } from '@bufbuild/protobuf'
import type { PickedFile } from '#app/pages/photo/picked/picked_items.ts'
import * as QLog from '#app/utils/q_log.ts'
import { type AlbumItem, getFullSizeFile } from '#packages/plumo_album/index.ts'
import { deviceInfo } from '#platform/device_info.ts'
import { files } from '#platform/files.ts'
import { changed } from '#proto/changed.ts'
import { type Media, MediaSchema } from '#proto/gen/media_pb.js'

const supported = /(^|\.)(jpg|jpeg|png|gif|bmp|mp4|jif|asf|avi|avs|m4v|mov|mpeg|wav|mp3)$/i

/** Decides by the extension. An iPhone converts everything into a usable format. */
export function isMediaSupport({ path }: AlbumItem): boolean {
  if (deviceInfo().platform === 'ios' || supported.test(path)) return true
  QLog.w(`media type not support: ${path}`, 'PhotoPick')
  return false
}

/** Rejects if the phone cannot provide the file, which it may first have to download. */
export async function localFile(item: AlbumItem): Promise<PickedFile> {
  const path = await getFullSizeFile(item.id)
  const { id, type, width, height } = item
  const media = create(MediaSchema, {
    id,
    path,
    type,
    width,
    height,
    name: '',
    duration: BigInt(item.duration),
    created: BigInt(item.created),
    modified: BigInt(item.modified ?? 0),
  })
  return fileOf(media)
}

export async function fileOf(media: Media): Promise<PickedFile> {
  const file = await files.info(media.path)
  if (!file) throw new Error(`${media.path} does not exist`)
  const { size, modifiedAt, changedAt } = file
  // What comes from a template is known by its path alone.
  const modified = media.id ? media.modified : BigInt(changedAt)
  return { media: changed(media, { modified }), size, modifiedAt }
}
