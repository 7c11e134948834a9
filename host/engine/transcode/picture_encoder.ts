/** Encodes the pictures of a film, of whatever size they come, to H.264 of one size. */

import { EncodedPacket, type EncodedVideoPacketSource } from 'mediabunny'
import type { Size } from '#host/engine/media/canvas.ts'

export interface PictureEncoder {
  /** Takes over the picture, which is shown until the next one. Waits while many are on their way. */
  add(picture: VideoFrame): Promise<void>
  /** Writes what is left. The last picture is shown until `end`, in seconds. */
  finish(end: number): Promise<void>
  /** Frees the encoders, whatever they still have to do. */
  close(): void
}

/** A picture on its way: without a chunk it is still to be encoded. */
interface Picture {
  readonly timestamp: number
  readonly bytes: number
  chunk?: EncodedVideoChunk
  description?: EncodedVideoChunkMetadata | undefined
}

/**
 * A single encoder scales and encodes on one core only, slower than the pictures are decoded.
 * Several by turns keep up: each takes a stretch of pictures that begins with a key frame.
 */
export const encoderCount = 3
export const stretch = 15
const mostBytesOnTheirWay = 120 * 1024 ** 2

export function encoderSettings({ width, height }: Size): VideoEncoderConfig {
  const bitrate = width * height * 5
  return { codec: 'avc1.640034', width, height, bitrate, latencyMode: 'quality' }
}

export function pictureEncoder(track: EncodedVideoPacketSource, size: Size): PictureEncoder {
  const pictures: Picture[] = []
  let count = 0
  let described = false
  let written: Promise<unknown> = Promise.resolve()
  let failure: unknown
  let wake = () => {}

  const encoders = Array.from({ length: encoderCount }, () => {
    const encoder = new VideoEncoder({ output: take, error: fail })
    encoder.configure(encoderSettings(size))
    return encoder
  })

  function take(chunk: EncodedVideoChunk, description?: EncodedVideoChunkMetadata) {
    const picture = pictures.find(({ timestamp }) => timestamp === chunk.timestamp)
    if (picture) Object.assign(picture, { chunk, description })
    write()
    wake()
  }

  const bytesToEncode = () =>
    pictures.reduce((sum, { chunk, bytes }) => (chunk ? sum : sum + bytes), 0)

  function fail(error: unknown) {
    failure ??= error
    wake()
  }

  /** Hands on in order what is encoded and of which it is known how long it is shown. */
  function write(end?: number) {
    for (;;) {
      const [picture, next] = pictures
      const until = next ? next.timestamp / 1e6 : end
      if (!picture?.chunk || until === undefined) return
      pictures.shift()
      const packet = EncodedPacket.fromEncodedChunk(picture.chunk)
      const shown = packet.clone({ duration: until - packet.timestamp })
      const description = described ? undefined : picture.description
      described = true
      written = written.then(() => track.add(shown, description))
      written.catch(fail)
    }
  }

  return {
    async add(picture) {
      if (failure) {
        picture.close()
        throw failure
      }
      pictures.push({ timestamp: picture.timestamp, bytes: bytesOf(picture) })
      const encoder = encoders[Math.floor(count / stretch) % encoderCount]
      encoder?.encode(picture, { keyFrame: count % stretch === 0 })
      count += 1
      picture.close()
      while (bytesToEncode() > mostBytesOnTheirWay && !failure) {
        await new Promise<void>((resolve) => {
          wake = resolve
        })
      }
      if (failure) throw failure
      await written
    },

    async finish(end) {
      await Promise.all(encoders.map((encoder) => encoder.flush()))
      write(end)
      await written
    },

    close() {
      fail(new Error('nobody wants the film any more')) // for whoever still waits
      for (const encoder of encoders) if (encoder.state !== 'closed') encoder.close()
    },
  }
}

/** Decoders give pictures that need one and a half bytes for a pixel; drawn ones need four. */
function bytesOf({ format, codedWidth, codedHeight }: VideoFrame): number {
  const isDecoded = format === 'I420' || format === 'NV12'
  return codedWidth * codedHeight * (isDecoded ? 1.5 : 4)
}
