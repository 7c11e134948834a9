/** Fills a time strip as the app does, and decodes the frames that this needs without all else. */

import { ALL_FORMATS, EncodedPacketSink, Input, UrlSource } from 'mediabunny'
import { videoTrack } from '#host/engine/media/film_file.ts'
import * as VideoThumbnails from '#packages/plumo_video_thumbnail_plugin/index.ts'
import { files } from '#platform/files.ts'

/** Seconds: 20 thumbnails of a film of three minutes. */
const times = Array.from({ length: 20 }, (_, index) => index * 9)

export async function fillStrip(path: string): Promise<void> {
  const pixelRatio = 3
  await Promise.all(
    times.map((time) =>
      VideoThumbnails.getThumbnail(path, time * 1000, 44 * pixelRatio, 78 * pixelRatio),
    ),
  )
}

/** Only the key frames before the times, or also all frames from there to the times. */
export async function decode(path: string, what: 'key frames' | 'frames'): Promise<void> {
  const source = new UrlSource(new URL(files.url(path), location.href))
  using film = new Input({ source, formats: ALL_FORMATS })
  const track = await videoTrack(film)
  const packets = new EncodedPacketSink(track)
  const decoder = new VideoDecoder({ output: (frame) => frame.close(), error: console.error })
  decoder.configure((await track.getDecoderConfig()) as VideoDecoderConfig)
  for (const time of times) {
    let packet = await packets.getKeyPacket(time)
    while (packet && packet.timestamp <= time) {
      decoder.decode(packet.toEncodedVideoChunk())
      packet = what === 'frames' ? await packets.getNextPacket(packet) : null
    }
    await decoder.flush()
  }
  decoder.close()
}
