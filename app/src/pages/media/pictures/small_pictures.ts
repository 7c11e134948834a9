/** Thumbnails of media on the phone, which the phone makes in the size in which they are shown. */

import { photoPickChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import { disposeRequest, getMediaImage } from '#packages/plumo_album/index.ts'
import { getThumbnail } from '#packages/plumo_video_thumbnail_plugin/index.ts'
import { directories, files } from '#platform/files.ts'
import { md5Hex } from '#toolkit/md5_hex.ts'
import { PictureCache, type PictureSource } from '#toolkit/picture_cache.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** Makes as many at once as a screen shows, and keeps many more. */
export const smallPictures = new PictureCache(20, 600)

const imageCache = `${directories.documents}/imagecache`

/** Clears the memory as well, since it holds the addresses of the deleted files. */
export async function clearSmallPictures(): Promise<void> {
  smallPictures.clear()
  await files.remove(imageCache)
}

/**
 * A thumbnail of a photo or clip in the album. Sizes are whole pixels of the screen. `modified`: when
 * the user last edited it, in milliseconds since 1970.
 */
export const albumPicture = (
  assetId: string,
  width: number,
  height: number,
  modified = 0,
): PictureSource =>
  stored(describe('AlbumImageProvider', assetId, width, height), modified, (signal) => {
    const giveUp = () => unawaited(disposeRequest(assetId), 'giving up a picture of the album')
    signal.addEventListener('abort', giveUp, { once: true })
    return getMediaImage(assetId, width, height)
  })

/** A thumbnail of a photo or clip in a file. */
export const filePicture = (photoPath: string, width: number, height: number): PictureSource =>
  stored(describe('NativeImageProvider', photoPath, width, height), 0, async () => {
    const request = { photoPath, width, height }
    return (await photoPickChannelApi.getPhotoThumbnail(request)).thumbnailData
  })

/** A frame of a clip that was last changed at that time. The plug-in must have been initialised. */
export const clipFrame = (
  path: string,
  modifiedAt: number,
  milliseconds: number,
  width: number,
  height: number,
): PictureSource => {
  const key = `VideoThumbnailImageProvider("${path}", modified: ${modifiedAt}, time: ${milliseconds}, width: ${width}, height: ${height})`
  const load = async () =>
    objectUrl(some(await getThumbnail(path, milliseconds, width, height), key))
  return { key, load }
}

/**
 * Names a thumbnail. The names of stored files depend on these texts, so they must not change.
 */
const describe = (kind: string, what: string, width: number, height: number) =>
  `${kind}("${what}", scale: 1.0, width: ${width}, height: ${height})`

/**
 * Stores the picture in a file, from which the browser loads it the next time. Each picture has a
 * folder, where the file is named after the last edit, and takes the place of the one from before.
 */
function stored(
  name: string,
  modified: number,
  make: (signal: AbortSignal) => Promise<Uint8Array>,
): PictureSource {
  const folder = `${imageCache}/${md5Hex(name)}`
  const key = `${name}, modified: ${modified}`
  return {
    key,
    async load(signal) {
      const [edit] = await files.list(folder)
      if (edit && Number(edit) >= modified) return files.url(`${folder}/${edit}`)
      signal.throwIfAborted()
      const made = some(await make(signal), key)
      await replaceFolder(folder, String(modified), made).catch(() => {}) // the disk may be full
      return objectUrl(made)
    },
  }
}

/** Earlier versions of the app have left a file in place of the folder. */
async function replaceFolder(folder: string, name: string, bytes: Uint8Array): Promise<void> {
  await files.remove(folder)
  await files.write(`${folder}/${name}`, bytes)
}

const objectUrl = (bytes: Uint8Array) => URL.createObjectURL(new Blob([new Uint8Array(bytes)]))

function some(bytes: Uint8Array | null, key: string): Uint8Array {
  if (bytes?.length) return bytes
  throw new Error(`the phone has no picture for ${key}`)
}
