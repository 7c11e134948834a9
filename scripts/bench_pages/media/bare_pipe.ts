/** The baseline for transcoding: decodes and encodes a video with nothing in between. */

import { EncodedPacketSink } from 'mediabunny'
import { readFilm, videoTrack } from '#host/engine/media/film_file.ts'
import { encoderCount, encoderSettings, gopLength } from '#host/engine/transcode/h264_encoder.ts'
import type { Size } from '#proto/size.ts'

/** As many encoders take turns as in the engine. */
export function decodeAndEncode(path: string, size: Size): Promise<void> {
  return readFilm(path, async (film) => {
    const track = await videoTrack(film)
    let wake = () => {}
    const encoders = Array.from({ length: encoderCount }, () => {
      const encoder = new VideoEncoder({ output() {}, error: console.error })
      encoder.configure(encoderSettings(size))
      return encoder
    })
    let count = 0
    const decoder = new VideoDecoder({
      output(picture) {
        const encoder = encoders[Math.floor(count / gopLength) % encoderCount]
        encoder?.encode(picture, { keyFrame: count % gopLength === 0 })
        picture.close()
        count += 1
      },
      error: console.error,
    })
    decoder.configure((await track.getDecoderConfig()) as VideoDecoderConfig)
    const coders = [decoder, ...encoders]
    for (const coder of coders) coder.addEventListener('dequeue', () => wake())
    const isFull = () =>
      decoder.decodeQueueSize > 8 || encoders.some(({ encodeQueueSize }) => encodeQueueSize > 20)
    for await (const packet of new EncodedPacketSink(track).packets()) {
      decoder.decode(packet.toEncodedVideoChunk())
      while (isFull()) {
        await new Promise<void>((resolve) => {
          wake = resolve
        })
      }
    }
    await decoder.flush()
    await Promise.all(encoders.map((encoder) => encoder.flush()))
    for (const coder of coders) coder.close()
  })
}
