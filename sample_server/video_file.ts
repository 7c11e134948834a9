/** Reads what an uploaded film tells about itself. */

import { stat, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { type VideoFile, videoFile } from '#sample_server/content/media.ts'
import { uploadAddress } from '#sample_server/uploads.ts'

/** Null when it is no film. Its cover is the picture stored in it, if there is one. */
export async function describeVideo(
  folder: string,
  fileName: string,
): Promise<(VideoFile & { bytes: number }) | null> {
  // Loaded here, because most runs of the server never need it.
  const { ALL_FORMATS, FilePathSource, Input } = await import('mediabunny')
  const path = join(folder, fileName)
  const input = new Input({ formats: ALL_FORMATS, source: new FilePathSource(path) })
  try {
    const track = await input.getPrimaryVideoTrack()
    if (!track) return null
    const { images = [] } = await input.getMetadataTags()
    const cover = images.find(({ kind }) => kind === 'coverFront') ?? images[0]
    const coverName = `${fileName}.${cover?.mimeType === 'image/png' ? 'png' : 'jpg'}`
    if (cover) await writeFile(join(folder, coverName), cover.data)
    return {
      videoUrl: uploadAddress(fileName),
      coverUrl: cover ? uploadAddress(coverName) : videoFile(0).coverUrl,
      width: track.displayWidth,
      height: track.displayHeight,
      milliseconds: Math.round((await input.computeDuration()) * 1000),
      bytes: (await stat(path)).size,
    }
  } catch {
    return null // not a film, or one that breaks off
  } finally {
    input.dispose()
  }
}
